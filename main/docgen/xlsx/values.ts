import { plainValue, type Value } from './cells.ts';
import { namesCodes } from './number-format.ts';
import { amountIn, dayOfNumber, figureIn, isInBrackets, withPlainMinus } from './written.ts';

/** As a number, such a text would lose a digit. */
const CODE = /^(0\d+|\d{16,})$/;
const isCode = (value: unknown): boolean =>
  typeof value === 'string' && value >= '0' && value < ':' && CODE.test(value);

const holdsCodes = (title: string, rows: unknown[][], at: number): boolean =>
  namesCodes(title) || rows.some((row) => isCode(row[at]));

const DATES = /(日期|日|(^|[^a-z])date)([（(].*)?$/i;
const NUMBERS_ITEMS = /^(序号|项次|行次|项目)$/;

const isWholeBelowZero = (value: unknown): boolean =>
  typeof value === 'string' && isInBrackets(value);

/** Among plain amounts, "(200)" is one below zero; in a list of items it is the number of one. */
function hasWholeBelowZero(title: string, rows: unknown[][], at: number): boolean {
  if (NUMBERS_ITEMS.test(title.trim()) || !rows.some((row) => isWholeBelowZero(row[at])))
    return false;
  const others = rows
    .map((row) => row[at] ?? '')
    .filter((value) => value !== '' && !isWholeBelowZero(value));
  return (
    others.length > 0 &&
    others.every(
      (value) =>
        typeof value === 'number' || (typeof value === 'string' && amountIn(value) !== undefined),
    )
  );
}

/** The values of the rows. Texts of the `read` columns become the figures that they say, codes aside. */
export function valuesOf(rows: unknown[][], titles: string[], read: boolean[]): Value[][] {
  const columns = read.map((wanted, at) => {
    const title = titles[at] ?? '';
    const hasAmounts = wanted && !holdsCodes(title, rows, at);
    return {
      hasAmounts,
      hasDates: wanted && DATES.test(title.trim()),
      hasBrackets: hasAmounts && hasWholeBelowZero(title, rows, at),
    };
  });
  return rows.map((row) =>
    row.map((given, at) => {
      const value = plainValue(given);
      const column = columns[at];
      if (!read[at] || !column || value === null || typeof value === 'boolean') return value;
      const day = column.hasDates && typeof value !== 'object' && dayOfNumber(value);
      if (day || typeof value !== 'string') return day || value;
      const text = withPlainMinus(value);
      const amount = column.hasAmounts ? amountIn(text, column.hasBrackets) : undefined;
      return amount ?? figureIn(text) ?? value;
    }),
  );
}
