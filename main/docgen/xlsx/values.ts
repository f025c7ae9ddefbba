/*
 * Turns the given rows into cell values in two passes: first each column is judged by its title
 * and cells, then each cell is read in the light of its column.
 */
import { addCell, amountIn, holdsAmounts, noCells } from '../shared/amounts.ts';
import { plainValue, type Value } from './cells.ts';
import { dayOfNumber, figureIn, withPlainMinus } from './written.ts';

const DATES = /(日期|日|(^|[^a-z])date)([（(].*)?$/i;
/** "3 万元" says more in an agent's words than as 30,000. */
const IN_WORDS = /[十百千万亿萬億]/;

function hasAmounts(title: string, rows: unknown[][], at: number): boolean {
  const cells = noCells();
  for (const row of rows) addCell(cells, row[at], title);
  return holdsAmounts(title, cells);
}

/** The values of the rows. Texts of the `read` columns become the figures that they say, codes aside. */
export function valuesOf(rows: unknown[][], titles: string[], read: boolean[]): Value[][] {
  // Judged once for a column, not for each cell, since `hasAmounts` goes through all the rows.
  const columns = read.map((wanted, at) => {
    const title = titles[at] ?? '';
    return {
      title,
      hasAmounts: wanted && hasAmounts(title, rows, at),
      hasDates: wanted && DATES.test(title.trim()),
    };
  });
  return rows.map((row) =>
    row.map((given, at) => {
      const value = plainValue(given);
      const column = columns[at];
      if (!read[at] || !column || value === null || typeof value === 'boolean') return value;
      // Days go first, as 20250305 in a date column would otherwise stay a plain number.
      const day = column.hasDates && typeof value !== 'object' && dayOfNumber(value);
      if (day || typeof value !== 'string') return day || value;
      const isAmount = column.hasAmounts && !IN_WORDS.test(value);
      const amount = isAmount ? amountIn(value, column.title) : undefined;
      // `??` and not `||`, so that an amount of 0 stands. A text that nothing can read stays as it
      // was given.
      return amount ?? figureIn(withPlainMinus(value)) ?? value;
    }),
  );
}
