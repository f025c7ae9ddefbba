/** The months' wages of 《劳动合同法》第四十七条: a started half year counts half a month, a longer rest a whole one. */
export function severanceMonths(monthsWorked: number): number {
  const rest = monthsWorked % 12;
  return Math.floor(monthsWorked / 12) + (rest === 0 ? 0 : rest < 6 ? 0.5 : 1);
}
