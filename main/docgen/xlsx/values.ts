import { plainValue, type Value } from './cells.ts';
import { namesCodes } from './number-format.ts';
import { amountIn, figureIn, withPlainMinus } from './written.ts';

/** As a number, such a text would lose a digit. */
const CODE = /^(0\d+|\d{16,})$/;
const isCode = (value: unknown): boolean =>
  typeof value === 'string' && value >= '0' && value < ':' && CODE.test(value);

const holdsCodes = (title: string, rows: unknown[][], at: number): boolean =>
  namesCodes(title) || rows.some((row) => isCode(row[at]));

/** The values of the rows. Texts of the `read` columns become the figures that they say, codes aside. */
export function valuesOf(rows: unknown[][], titles: string[], read: boolean[]): Value[][] {
  const amounts = read.map((wanted, at) => wanted && !holdsCodes(titles[at] ?? '', rows, at));
  return rows.map((row) =>
    row.map((given, at) => {
      const value = plainValue(given);
      if (typeof value !== 'string' || !read[at]) return value;
      const text = withPlainMinus(value);
      return (amounts[at] ? amountIn(text) : undefined) ?? figureIn(text) ?? value;
    }),
  );
}
