import * as z from 'zod/mini';
import { plain } from '#bridge/markdown/plain-lines.ts';
import type { Alignment, RichText } from '#bridge/records/documents.ts';
import { optional, rich } from '../payload.ts';
import { textWidth } from './measure.ts';

export const table = z.object({
  headers: z.array(rich),
  rows: optional(z.array(z.array(rich))),
  aligns: optional(z.array(optional(z.enum(['left', 'center', 'right'])))),
});
export type Table = z.infer<typeof table>;

/** What a page or a slide offers a table, in points. */
export interface TableRoom {
  width: number;
  fontSize: number;
  /** What a cell keeps free, both sides together. */
  inset: number;
  mostColumns: number;
}

export interface TablePart {
  /** Of each column, in points. */
  widths: number[];
  /** Empty, or as many as there are columns. */
  headers: RichText[];
  rows: RichText[][];
  /** Empty where the table says nothing. */
  aligns: (Alignment | '' | undefined)[];
}

export const padded = <Cell>(row: Cell[], length: number): (Cell | '')[] =>
  Array.from({ length }, (_, index) => row[index] ?? '');

const FIGURE = /^[-+−(（¥￥$]{0,2}\d[\d,.]{0,20}[%)）]?(?:[万亿]?元)?$/;
/** The digits of a font that stands in for ours may be this much wider. */
const WIDER_FONT = 1.08;
/** The signs in a line that a column keeps of its share when others need more. */
const KEPT = { forWords: 4, forSentences: 7 };
const SENTENCE_LENGTH = 20;

interface Column {
  /** In multiples of the font size. */
  widestFigure: number;
  hasSentence: boolean;
}

function columnAt(rows: RichText[][], at: number): Column {
  const cells = rows.map((row) => plain(row[at] ?? ''));
  const figures = cells.filter((cell) => FIGURE.test(cell));
  return {
    widestFigure: figures.reduce((most, cell) => Math.max(most, textWidth(cell) * WIDER_FONT), 0),
    hasSentence: cells.some((cell) => cell.length > SENTENCE_LENGTH),
  };
}

/** Equal shares, but more for the columns that need it. Nothing when the others would get too little. */
function shareOut(columns: Column[], { width, fontSize, inset }: TableRoom): number[] | undefined {
  const equal = width / columns.length;
  const widthOf = (signs: number) => signs * fontSize + inset;
  const needs = columns.map(({ widestFigure, hasSentence }) =>
    Math.max(
      widthOf(widestFigure),
      Math.min(equal, widthOf(hasSentence ? KEPT.forSentences : KEPT.forWords)),
    ),
  );
  let share = equal;
  let taken = 0;
  for (const [done, need] of needs.toSorted((a, b) => b - a).entries()) {
    if (need <= share) break;
    taken += need;
    if (done === needs.length - 1) return undefined;
    share = (width - taken) / (needs.length - done - 1);
  }
  return needs.map((need) => Math.max(need, share));
}

/** How many columns say whose row it is. Its number alone doesn't, where a name stands beside it. */
function leadOf(rows: RichText[][], columns: Column[]): number {
  const areNumbers = rows.every(([first = '']) => /^\s*\d{0,4}\s*$/.test(plain(first)));
  return areNumbers && columns.length > 3 && columns[1]!.widestFigure === 0 ? 2 : 1;
}

/**
 * A figure broken over two lines reads as two, its minus sign as a dash; so its column grows. A table that is then too
 * wide becomes several, and each begins with what says whose row it is.
 */
export function tableParts(
  { headers, rows = [], aligns = [] }: Table,
  room: TableRoom,
): TablePart[] {
  const columns = rows.reduce((most, row) => Math.max(most, row.length), headers.length);
  if (columns === 0) return [];
  const named = headers.length > 0 ? padded(headers, columns) : [];
  const all = Array.from({ length: columns }, (_, at) => columnAt(rows, at));
  const lead = leadOf(rows, all);
  const others = Math.max(1, columns - lead);
  for (let most = room.mostColumns - lead; ; most -= 1) {
    const count = Math.ceil(others / most);
    const each = Math.ceil(others / count);
    const cut = <Cell>(row: Cell[], part: number) => [
      ...row.slice(0, lead),
      ...row.slice(lead + part * each, lead + (part + 1) * each),
    ];
    const parts = Array.from({ length: count }, (_, part) => shareOut(cut(all, part), room));
    // The two widest figures still fit side by side, so this ends.
    if (!parts.every((widths) => widths !== undefined)) continue;
    return parts.map((widths, part) => ({
      widths,
      headers: cut(named, part),
      rows: rows.map((row) => cut(row, part)),
      aligns: cut(padded(aligns, columns), part),
    }));
  }
}
