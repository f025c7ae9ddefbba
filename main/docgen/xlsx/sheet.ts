import type { Worksheet } from 'exceljs';
import * as z from 'zod/mini';
import { flag, number, optional, text } from '../payload.ts';
import { cleanText } from '../shared/text.ts';
import {
  colLetter,
  continued,
  escapeCodes,
  heightFor,
  isAmount,
  isHidden,
  plainValue,
  widthFor,
  type Value,
} from './cells.ts';
import type { RowStyle, RowStyles } from './style.ts';
import { asSummand, TOTAL_FUNCTIONS, totalOf, type Total } from './totals.ts';

const MOST_COLUMNS = 16_384;
const DEFAULT_WIDTH = 8.43;
const WIDEST = 255;
/** What a column grows to for the sake of a long text. */
const TEXT_WIDTHS = [40, 80, 120];

const cells = z.array(z.unknown()).check(z.maxLength(MOST_COLUMNS));
const header = z.object({
  text: z.union([z.string(), z.number()]),
  key: z.nullish(z.union([z.string(), z.number()])),
  width: number,
});

export const sheetEntry = z.object({
  name: optional(text),
  headers: optional(z.array(header).check(z.maxLength(MOST_COLUMNS))),
  rows: optional(z.array(z.union([cells, z.record(z.string(), z.unknown())]))),
  rawRows: optional(z.array(cells)),
  autoFilter: flag,
  totals: optional(z.record(z.string(), z.enum(TOTAL_FUNCTIONS))),
  freezeRow: number,
  freezeCol: number,
});
type Entry = z.infer<typeof sheetEntry>;

interface Line {
  values: (Value | Total)[];
  style: RowStyle;
}

const numberIn = (value: Value | Total): number | undefined => {
  if (typeof value === 'number') return value;
  return value && typeof value === 'object' ? value.result : undefined;
};

/** The given widths, but more where an amount or a long text would not fit. */
function widthsFor(lines: Line[], given: number[]): (number | undefined)[] {
  const largest = new Map<RowStyle, number[]>();
  for (const { values, style } of lines) {
    const columns = largest.get(style) ?? [];
    largest.set(style, columns);
    values.forEach((value, at) => {
      const amount = numberIn(value) ?? 0;
      if (Math.abs(amount) > Math.abs(columns[at] ?? 0)) columns[at] = amount;
    });
  }
  const widths: (number | undefined)[] = [...given];
  for (const [{ signWidth }, columns] of largest) {
    columns.forEach((amount, at) => {
      const needed = isAmount(amount) ? widthFor(amount, signWidth) : 0;
      if (needed > (widths[at] ?? DEFAULT_WIDTH)) widths[at] = needed;
    });
  }
  for (const { values, style } of lines) {
    for (const [at, value] of values.entries()) {
      if (typeof value !== 'string') continue;
      for (const wider of TEXT_WIDTHS) {
        const width = widths[at] ?? DEFAULT_WIDTH;
        if (!isHidden(value, width, style.signWidth)) break;
        widths[at] = Math.max(width, wider);
      }
    }
  }
  return widths;
}

function addLines(sheet: Worksheet, lines: Line[], given: number[] = []): void {
  const widths = widthsFor(lines, given);
  widths.forEach((width, at) => {
    if (width) sheet.getColumn(at + 1).width = Math.min(width, WIDEST);
  });
  for (const [index, { values, style }] of lines.entries()) {
    const row = sheet.getRow(index + 1);
    let { height } = style;
    for (const [at, value] of values.entries()) {
      if (value === null) continue;
      const cell = row.getCell(at + 1);
      const figure = numberIn(value);
      if (figure === undefined) cell.style = style.text;
      else cell.style = isAmount(figure) && !isCount(value) ? style.amount : style.number;
      cell.value = typeof value === 'string' ? escapeCodes(value) : value;
      if (typeof value === 'string') {
        height = Math.max(height, heightFor(value, widths[at] ?? DEFAULT_WIDTH, style.signWidth));
      }
    }
    row.height = height;
  }
}

const isCount = (value: Value | Total): boolean =>
  typeof value === 'object' && Boolean(value?.formula.startsWith('COUNT'));

const plainRows = (rows: unknown[][]): Value[][] =>
  rows.flatMap((row) => continued(row.map(plainValue)));

/** The first row is the header row. */
const linesOf = (rows: Value[][], styles: RowStyles): Line[] =>
  rows.map((values, index) => {
    if (index === 0) return { values, style: styles.header };
    return { values, style: index % 2 === 1 ? styles.shaded : styles.plain };
  });

export function fillSheet(sheet: Worksheet, entry: Entry, styles: RowStyles): void {
  const { headers = [], rows = [], rawRows, totals } = entry;
  if (headers.length === 0) {
    addLines(sheet, linesOf(plainRows(rawRows ?? rows.map(Object.values)), styles));
    return;
  }
  // Keys stay as they came: the rows hold them so.
  const keys = headers.map((column) => `${column.key || column.text}`);
  const titles = headers.map((column) => cleanText(`${column.text}`));
  const byKey = (row: Record<string, unknown>) =>
    keys.map((key) => (Object.hasOwn(row, key) ? row[key] : null));
  const functions = new Map(Object.entries(totals ?? {}));
  const summed = keys.map((key) => (functions.get(key) ?? 'count') !== 'count');
  const valuesOf = (row: (typeof rows)[number]) =>
    (Array.isArray(row) ? row : byKey(row)).map((value, at) =>
      summed[at] ? asSummand(value) : value,
    );
  const all = plainRows([titles, ...rows.map(valuesOf)]);
  const lines = linesOf(all, styles);
  if (totals && rows.length > 0) {
    const [first, ...others] = keys.map((key, at) => {
      const name = functions.get(key);
      return name ? totalOf(name, all.slice(1), at) : null;
    });
    lines.push({ values: [first ?? '合计', ...others], style: styles.totals });
  }
  const widths = titles.map((title, at) => {
    const width = headers[at]?.width ?? 0;
    return width > 0 ? width : Math.max(2 * title.length + 4, 12);
  });
  addLines(sheet, lines, widths);
  if (entry.autoFilter !== false) sheet.autoFilter = `A1:${colLetter(keys.length)}${all.length}`;
}
