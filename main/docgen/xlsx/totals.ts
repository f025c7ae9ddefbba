import { colLetter, type Value } from './cells.ts';

/** Carries the rounding error of each addition along, so that a long column is still right to the cent. */
function sum(numbers: number[]): number {
  let total = 0;
  let lost = 0;
  for (const number of numbers) {
    const next = total + number;
    lost += Math.abs(total) >= Math.abs(number) ? total - next + number : number - next + total;
    total = next;
  }
  return total + lost;
}

const extreme = (pick: (a: number, b: number) => number) => (numbers: number[]) =>
  numbers.reduce((a, b) => pick(a, b), numbers[0] ?? 0);

/** As Excel works them out: texts and empty cells don't count. */
const FUNCTIONS = {
  sum,
  average: (numbers: number[]) => sum(numbers) / numbers.length,
  count: (numbers: number[]) => numbers.length,
  max: extreme(Math.max),
  min: extreme(Math.min),
};

export type TotalFunction = keyof typeof FUNCTIONS;

/** In either letter case, as agents write them. */
export const totalFunction = (name: unknown): TotalFunction | undefined =>
  (Object.keys(FUNCTIONS) as TotalFunction[]).find(
    (known) => typeof name === 'string' && known === name.trim().toLowerCase(),
  );

export interface Total {
  formula: string;
  /** What previews and the protected view show, which calculate nothing. */
  result: number;
}

/** Nothing where it would mislead: "#DIV/0!" as the average of no numbers, or 0 below texts such as "3 万元". */
export function totalOf(name: TotalFunction, rows: Value[][], column: number): Total | undefined {
  const values = rows.map((row) => row[column]);
  const numbers = values.flatMap((value) =>
    typeof value === 'number' ? value : value && typeof value === 'object' ? value.value : [],
  );
  if (name !== 'count' && numbers.length === 0 && values.some(Boolean)) return undefined;
  const result = Number(FUNCTIONS[name](numbers).toPrecision(15));
  if (!Number.isFinite(result)) return undefined;
  const letter = colLetter(column + 1);
  return { formula: `${name.toUpperCase()}(${letter}2:${letter}${rows.length + 1})`, result };
}
