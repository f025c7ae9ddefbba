/*
 * Reads one sheet of a payload and settles all that the writer needs: values, totals, number
 * formats, widths, filter and frozen panes. readSheet first brings keyed records, lists and raw
 * rows into one shape, a header row and a body. Values are then converted and overlong texts
 * split, and only after that are totals and formats worked out, so that they match the rows as
 * written. Widths come last because they depend on all of these.
 */
import * as z from 'zod/mini';
import { flag, number, text } from '../payload.ts';
import { field, readFields, type Note } from '../shared/fields.ts';
import {
  colLetter,
  continued,
  isHidden,
  surelyFits,
  widthFor,
  widthForText,
  type Value,
} from './cells.ts';
import { addTotals, columnsOf, isRecord, type Column } from './columns.ts';
import { addNumber, formatFor, noNumbers } from './number-format.ts';
import { ROWS, type RowKind } from './style.ts';
import { totalOf, type Total } from './totals.ts';
import { valuesOf } from './values.ts';

const MOST_COLUMNS = 16_384;
/**
 * Stands in wherever a column has no width of its own, here and when row heights are measured.
 */
export const DEFAULT_WIDTH = 8.43;
/** Excel refuses a file with a wider column. */
const WIDEST = 255;
/** Up to so much a column fits its texts, unless its width was given. */
const FITTED = 32;
/** What a column grows to for the sake of a text that the tallest row would hide. */
const TEXT_WIDTHS = [40, 80, 120];

const rowList = z.array(z.unknown());
const FIELDS = {
  name: field('名称', text),
  headers: field('表头', rowList.check(z.maxLength(MOST_COLUMNS))),
  rows: field('数据行', rowList),
  rawRows: field('数据行', rowList),
  autoFilter: field('筛选', flag),
  typed: field('数据类型', flag),
  totals: field('合计', z.record(z.string(), z.unknown())),
  freezeRow: field('冻结行数', number),
  freezeCol: field('冻结列数', number),
};

export type Cell = Value | Total;

/** A sheet as it is written. */
export interface Sheet {
  name: string;
  /** The first is the header row. */
  rows: Value[][];
  /**
   * One cell per column, kept apart from `rows` because it has its own look and lies outside the
   * filter.
   */
  totals?: Cell[];
  /** Of the numbers in each column. */
  formats: string[];
  /**
   * May be shorter than a row or have gaps; such columns keep the default width.
   */
  widths: (number | undefined)[];
  /**
   * Three columns and ten rows give A1:C11. Absent without headers or when switched off.
   */
  filter?: string;
  frozen: { rows: number; columns: number };
}

/**
 * Measuring and writing both use this, so a width is reckoned with the sign size that its row will
 * have.
 */
export const kindOf = (index: number): RowKind =>
  index === 0 ? 'header' : index % 2 === 1 ? 'shaded' : 'plain';

/**
 * Lists go by position and keep their length. Anything that is neither list nor record gives a row
 * of nulls.
 */
const byKey = (row: unknown, columns: Column[]): unknown[] => {
  if (Array.isArray(row)) return row;
  const record = isRecord(row) ? row : {};
  // Only own keys count, so a column called "constructor" doesn't pick up an inherited function.
  return columns.map(({ key }) => (Object.hasOwn(record, key) ? record[key] : null));
};

/**
 * A single value becomes a row of one cell: 5 gives [5].
 */
const valuesIn = (row: unknown): unknown[] => (isRecord(row) ? Object.values(row) : [row].flat());

function formatsOf(names: string[], rows: Value[][]): string[] {
  const numbers = names.map(noNumbers);
  for (const row of rows) {
    for (let at = 0; at < row.length; at += 1) {
      const value = row[at];
      // A row may be longer than the header, so the tally for an extra column starts at its first
      // number.
      if (typeof value === 'number') addNumber((numbers[at] ??= noNumbers()), value);
    }
  }
  return numbers.map((own, at) => formatFor(names[at] ?? '', own));
}

/** The given widths, but more where a number or a text would not fit. */
function widthsOf({ rows, totals = [], formats }: Sheet, columns: Column[]): Sheet['widths'] {
  const widths: (number | undefined)[] = columns.map(({ width }) => Math.min(width, WIDEST));
  const grow = (at: number, needed: number): void => {
    // Widths only ever grow, so a later short value can't undo what an earlier one needed.
    if (needed > (widths[at] ?? DEFAULT_WIDTH)) widths[at] = Math.min(needed, WIDEST);
  };
  // Of each column only the number furthest from zero is measured, after the loop: of 100 and
  // -150, the latter.
  const largest: number[] = [];
  for (let index = 0; index < rows.length; index += 1) {
    const row = rows[index]!;
    const { signWidth } = ROWS[kindOf(index)];
    for (let at = 0; at < row.length; at += 1) {
      const value = row[at];
      if (typeof value === 'number') {
        if (Math.abs(value) > Math.abs(largest[at] ?? 0)) largest[at] = value;
      } else if (typeof value === 'string') {
        // A cheap test on length, which spares most short texts the real measuring.
        if (surelyFits(value, widths[at] ?? DEFAULT_WIDTH, signWidth)) continue;
        if (!columns[at]?.isFixed) grow(at, Math.min(widthForText(value, signWidth), FITTED));
        for (const wider of TEXT_WIDTHS) {
          // Tries 40, 80 and 120 in turn and stops growing once the text shows. This widens even a
          // column whose width was given.
          if (isHidden(value, widths[at] ?? DEFAULT_WIDTH, signWidth)) grow(at, wider);
        }
      } else if (value && typeof value === 'object') grow(at, value.format.length + 2);
    }
  }
  const fit = (at: number, value: number, kind: RowKind): void =>
    grow(at, widthFor(value, formats[at] ?? '', ROWS[kind].signWidth));
  largest.forEach((value, at) => fit(at, value, 'plain'));
  totals.forEach((total, at) => isTotal(total) && fit(at, total.result, 'totals'));
  return widths;
}

export const isTotal = (cell: Cell): cell is Total =>
  cell !== null && typeof cell === 'object' && 'formula' in cell;

function totalsRow(columns: Column[], body: Value[][]): Cell[] | undefined {
  if (body.length === 0 || !columns.some(({ total }) => total)) return undefined;
  // Where totalOf gives nothing, the cell stays empty.
  const [first, ...others] = columns.map(({ total }, at) =>
    total ? (totalOf(total, body, at) ?? null) : null,
  );
  // The label stands in the first column unless that column has a total of its own.
  return [first ?? '合计', ...others];
}

/**
 * Rounds down and keeps within 0 to 1000: 2.7 gives 2, -1 gives 0.
 */
const count = (wanted: number): number => Math.min(Math.max(Math.floor(wanted), 0), 1000);

export function readSheet(given: unknown, position: number, note: Note): Sheet {
  const place = `第 ${position} 个工作表`;
  const entry = readFields(FIELDS, given, place, note);
  const { name = '', headers = [], rows = [], rawRows, totals = {}, typed = false } = entry;
  const columns = columnsOf(headers, place, note);
  addTotals(columns, totals, place, note);

  const isKeyed = columns.length > 0;
  // With headers, only `rows` is read. Without them `rawRows` goes first, and its first row serves
  // as the header.
  const [head = [], ...body] = isKeyed
    ? [columns.map(({ title }) => title), ...rows.map((row) => byKey(row, columns))]
    : (rawRows ?? rows).map(valuesIn);
  const header = valuesOf([head], [], [])[0]!;
  // Titles that aren't text become empty, as the names must be strings for formatFor.
  const names = header.map((title) => (typeof title === 'string' ? title : ''));
  // Excel leaves a number that is written as text out of a total, without a word.
  const summed = columns.map(({ total }) => total !== undefined && total !== 'count');
  // Flags every column when `typed` is set, otherwise just those whose total needs numbers; a
  // count doesn't.
  const read = typed ? head.map(() => true) : summed;
  // Splitting can add rows, so the filter's end is counted from `values`, not from `body`.
  const [titles = [], ...values] = continued([header, ...valuesOf(body, names, read)]);
  const sheet: Sheet = {
    name,
    rows: head.length > 0 || body.length > 0 ? [titles, ...values] : [],
    totals: totalsRow(columns, values),
    formats: formatsOf(names, values),
    widths: [],
    ...(isKeyed &&
      entry.autoFilter !== false && {
        filter: `A1:${colLetter(columns.length)}${values.length + 1}`,
      }),
    frozen: { rows: count(entry.freezeRow ?? 1), columns: count(entry.freezeCol ?? 0) },
  };
  // Needs the rows, totals and formats already in place, hence the empty list above.
  sheet.widths = widthsOf(sheet, columns);
  return sheet;
}
