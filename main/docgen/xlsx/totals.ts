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

type TotalFunction = keyof typeof FUNCTIONS;
export const TOTAL_FUNCTIONS = Object.keys(FUNCTIONS) as TotalFunction[];

const WRITTEN_NUMBER = /^-?(\d{1,13}|\d{1,3}(,\d{3}){1,4})(\.\d+)?$/;

/** Excel leaves a number that is written as text out of a total, without a word. */
export const asSummand = (value: unknown): unknown =>
  typeof value === 'string' && WRITTEN_NUMBER.test(value.trim())
    ? Number(value.replaceAll(',', ''))
    : value;

export interface Total {
  formula: string;
  /** What previews and the protected view show, which calculate nothing. */
  result: number;
}

/** Nothing where it would mislead: "#DIV/0!" as the average of no numbers, or 0 below texts such as "3 万元". */
export function totalOf(name: TotalFunction, rows: Value[][], column: number): Total | null {
  const values = rows.map((row) => row[column]);
  const numbers = values.filter((value) => typeof value === 'number');
  if (name !== 'count' && numbers.length === 0 && values.some(Boolean)) return null;
  const result = Number(FUNCTIONS[name](numbers).toPrecision(15));
  if (!Number.isFinite(result)) return null;
  const letter = colLetter(column + 1);
  return { formula: `${name.toUpperCase()}(${letter}2:${letter}${rows.length + 1})`, result };
}
