import type { RichText } from '#bridge/records/documents.ts';
import { plain } from '#bridge/markdown/plain-lines.ts';
import { wrap } from '../shared/measure.ts';
import { padded, type TablePart } from '../shared/table.ts';

// PowerPoint lets text run over the edge of its box and of the slide. Sizes here are in points.

export interface Box {
  x: number;
  y: number;
  w: number;
  h: number;
}

export const INCH = 72;
/** What text boxes and table cells keep free, both sides together. */
export const INSET = { across: 14.4, down: 7.2 };
/** Of the tallest font that may stand in for ours. */
const LINE_HEIGHT = 1.4;
const BULLET_INDENT = 27;
const SMALLEST = 10;

const linesIn = (text: string, width: number, size: number): string[] =>
  wrap(text, ((width - INSET.across) * 0.96) / size);

/** A title is set smaller until it fits. What doesn't even then is cut, and the caller keeps it elsewhere. */
export function shrink(text: string, { w, h }: Box, wanted: number) {
  for (let size = wanted; ; size -= 1) {
    const lines = linesIn(text, w * INCH, size);
    const most = Math.max(1, Math.floor((h * INCH) / (size * LINE_HEIGHT)));
    if (lines.length <= most) return { text, size, cut: false };
    if (size <= SMALLEST) {
      return {
        text: lines
          .slice(0, most)
          .join('')
          .replace(/.{0,2}\n?$/u, '…'),
        size,
        cut: true,
      };
    }
  }
}

/** Lines joined again, so many at a time. */
const pieces = (lines: string[], most: number) =>
  Array.from({ length: Math.ceil(lines.length / most) }, (_, index) => {
    const own = lines.slice(index * most, (index + 1) * most);
    return { text: own.join('').replace(/\n$/, ''), lines: own.length };
  });

/** At least one page, also for nothing. */
function intoPages<Entry extends { height: number }>(entries: Entry[], room: number): Entry[][] {
  const pages: Entry[][] = [];
  let page: Entry[] = [];
  let used = 0;
  for (const entry of entries) {
    if (page.length > 0 && used + entry.height > room) {
      pages.push(page);
      [page, used] = [[], 0];
    }
    page.push(entry);
    used += entry.height;
  }
  return [...pages, page];
}

export interface ListStyle {
  fontSize: number;
  lineSpacing: number;
  paraSpaceAfter: number;
}

/** The items of each slide. Only one that is longer than a whole slide is divided. */
export function listPages(items: string[], { w, h }: Box, style: ListStyle): string[][] {
  const { fontSize, lineSpacing, paraSpaceAfter } = style;
  const room = h * INCH - INSET.down;
  const entries = items
    .map((item) => linesIn(item, w * INCH - BULLET_INDENT, fontSize))
    .flatMap((lines) => pieces(lines, Math.floor(room / lineSpacing)))
    .map(({ text, lines }) => ({ text, height: lines * lineSpacing + paraSpaceAfter }));
  return intoPages(entries, room + paraSpaceAfter).map((page) => page.map(({ text }) => text));
}

export interface Row {
  cells: string[];
  height: number;
  header: boolean;
}

/** The rows of each slide, the header row first. Only a row that is taller than a whole slide is divided. */
export function tablePages(
  { widths, headers, rows }: TablePart,
  { h }: Box,
  size: number,
): Row[][] {
  const line = size * LINE_HEIGHT;
  const divided = (row: RichText[], room: number, header = false): Row[] => {
    const most = Math.floor((room - INSET.down) / line);
    const cells = row.map((cell, at) => pieces(linesIn(plain(cell), widths[at] ?? 0, size), most));
    return Array.from({ length: Math.max(0, ...cells.map(({ length }) => length)) }, (_, at) => ({
      cells: cells.map((cell) => cell[at]?.text ?? ''),
      height: Math.max(...cells.map((cell) => cell[at]?.lines ?? 1)) * line + INSET.down,
      header,
    }));
  };
  const head = divided(headers, h * INCH, true);
  const headHeight = head.reduce((sum, { height }) => sum + height, 0);
  // A header row that fills half a slide is shown once.
  const repeated = headHeight < (h * INCH) / 2;
  const room = h * INCH - (repeated ? headHeight : 0);
  const body = rows.flatMap((row) => divided(padded(row, widths.length), room));
  if (!repeated) return intoPages([...head, ...body], room);
  return intoPages(body, room).map((page) => [...head, ...page]);
}
