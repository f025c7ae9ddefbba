import { plain } from '#bridge/markdown/plain-lines.ts';
import { withoutMarks } from '#bridge/markdown/runs.ts';
import { textWidth, wrap } from '../shared/measure.ts';
import { asText } from '../shared/text.ts';
import type { Figure } from './written.ts';

export type Value = string | number | boolean | null | Figure;

const MOST_SIGNS = 32_767;
const TALLEST_ROW = 409;
/** Column widths count digits of the workbook's own font; this is one of them in points. */
const WIDTH_UNIT = 5.25;

/** Handed on as it is, a record could become a formula or a link. */
export function plainValue(value: unknown): Value {
  if (typeof value === 'boolean') return value;
  if (typeof value === 'number') return Number.isFinite(value) ? value : null;
  if (value === null || value === undefined) return null;
  const text = asText(value);
  // A total that an agent wrote in bold. Elsewhere in a cell, stars may stand for hidden digits.
  return text.startsWith('**') ? plain(withoutMarks(text)) : text;
}

/** The first so many signs, without half an emoji at the end. */
export const cutTo = (text: string, length: number): string =>
  text.slice(0, length).replace(/\p{Surrogate}$/u, '');

const tooLong = (value: Value): value is string =>
  typeof value === 'string' && value.length > MOST_SIGNS;

/** A text that no cell can hold goes on in the cells below. */
export const continued = (rows: Value[][]): Value[][] =>
  rows.some((row) => row.some(tooLong)) ? rows.flatMap(parted) : rows;

function parted(row: Value[]): Value[][] {
  if (!row.some(tooLong)) return [row];
  const first = row.map((value) => (tooLong(value) ? cutTo(value, MOST_SIGNS) : value));
  const rest = row.map((value) =>
    tooLong(value) ? value.slice(cutTo(value, MOST_SIGNS).length) : null,
  );
  return [first, ...parted(rest)];
}

const grouped = new Intl.NumberFormat('en-US', { maximumFractionDigits: 0 });

/** In a narrower column Excel shows "#####" for a number. */
export function widthFor(value: number, format: string, signWidth: number): number {
  const decimals = /[.][0#]+/.exec(format)?.[0] ?? '';
  const shown = format.includes(',') ? grouped.format(value) + decimals : format;
  const text = /^0$/.test(format) ? value.toFixed(0) : shown;
  return widthForText(text, signWidth) + 1;
}

/** Known from its length alone: no sign is wider than the font's size. */
export const surelyFits = (text: string, width: number, signWidth: number): boolean =>
  (text.length * signWidth) / WIDTH_UNIT + 2 <= width;

/** What shows the text in one line. */
export const widthForText = (text: string, signWidth: number): number =>
  Math.ceil((textWidth(text) * signWidth) / WIDTH_UNIT) + 2;

/** The height that shows all its lines. */
function fullHeight(text: string, columnWidth: number, signWidth: number): number {
  const room = (columnWidth * WIDTH_UNIT) / signWidth;
  if (!text.includes('\n') && textWidth(text) <= room) return 0;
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
