import { textWidth, wrap } from '../shared/measure.ts';
import { asText } from '../shared/text.ts';

export type Value = string | number | boolean | null;

const MOST_SIGNS = 32_767;
const TALLEST_ROW = 409;
/** Column widths count digits of the workbook's own font; this is one of them in points. */
const WIDTH_UNIT = 5.25;

/** Handed to the writer, a record would become a formula or a link. */
export function plainValue(value: unknown): Value {
  if (typeof value === 'boolean') return value;
  if (typeof value === 'number') return Number.isFinite(value) ? value : null;
  return value === null || value === undefined ? null : asText(value);
}

/** Excel reads `_x0041_` as "A" unless its first sign is written in the same way. */
export const escapeCodes = (text: string): string =>
  text.replaceAll(/_(?=x[0-9a-f]{4}_)/gi, '_x005F_');

/** The first so many signs, without half an emoji at the end. */
export const cutTo = (text: string, length: number): string =>
  text.slice(0, length).replace(/\p{Surrogate}$/u, '');

const tooLong = (value: Value): value is string =>
  typeof value === 'string' && value.length > MOST_SIGNS;

/** A text that no cell can hold goes on in the cells below. */
export function continued(row: Value[]): Value[][] {
  if (!row.some(tooLong)) return [row];
  const first = row.map((value) => (tooLong(value) ? cutTo(value, MOST_SIGNS) : value));
  const rest = row.map((value) =>
    tooLong(value) ? value.slice(cutTo(value, MOST_SIGNS).length) : null,
  );
  return [first, ...continued(rest)];
}

export const isAmount = (value: number): boolean => Math.abs(value) >= 100;

const amounts = new Intl.NumberFormat('en-US', {
  minimumFractionDigits: 2,
  maximumFractionDigits: 2,
});

/** In a narrower column Excel shows "#####" for it. */
export const widthFor = (amount: number, signWidth: number): number =>
  Math.ceil((textWidth(amounts.format(amount)) * signWidth) / WIDTH_UNIT) + 2;

/** The height that shows all its lines. */
function fullHeight(text: string, columnWidth: number, signWidth: number): number {
  const room = (columnWidth * WIDTH_UNIT) / signWidth;
  if (text.length <= room && !text.includes('\n')) return 0;
  return Math.ceil(wrap(text, room).length * signWidth * 1.65) + 4;
}

/** A row of fixed height hides the lines that don't fit. */
export const heightFor = (text: string, columnWidth: number, signWidth: number): number =>
  Math.min(TALLEST_ROW, fullHeight(text, columnWidth, signWidth));

/** In a narrow column even the tallest row hides part of a long text. */
export const isHidden = (text: string, columnWidth: number, signWidth: number): boolean =>
  text.length > 40 && fullHeight(text, columnWidth, signWidth) > TALLEST_ROW;

/** 1 is A, 27 is AA. */
export const colLetter = (n: number): string =>
  n > 0 ? colLetter(Math.floor((n - 1) / 26)) + String.fromCharCode(65 + ((n - 1) % 26)) : '';
