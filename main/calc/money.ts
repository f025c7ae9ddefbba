/** Rounds halves up. The binary product decides at the border: 1.005 gives 1. For money take `cents`. */
export function round(n: number, dp = 2): number {
  const factor = 10 ** dp;
  return Math.floor(n * factor + 0.5) / factor;
}

export const pct = (n: number, dp = 2): string => `${round(n, dp)}%`;

/** Removes the trace of binary fractions, so that 100.49999999999999 is the 100.5 it stands for. */
export const settled = (n: number): number => Number(n.toPrecision(14));

/** An amount to the cent, halves up as tax offices and courts do it: 11 × 0.015 is 0.17, not 0.16. */
export const cents = (n: number): number =>
  Math.floor(Number((n * 100).toPrecision(15)) + 0.5) / 100;

/** The row of a rising table that an amount falls into; its last row has no limit. */
export function bracketOf<Row extends { upTo: number }>(
  table: readonly Row[],
  amount: number,
): Row {
  const found = table.find(({ upTo }) => amount <= upTo) ?? table.at(-1);
  if (!found) throw new Error('empty table');
  return found;
}
