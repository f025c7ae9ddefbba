/*
 * Lays a table out over as many slides as it needs. `tableParts` splits it, `widthsOf` settles the
 * columns of each part, and `rowsFor` makes rows that know their height but learn their `y` only
 * when drawn. `drawTable` hands them to `pages` and calls `goOn` where one does not fit. `goOn`
 * has to begin a slide, because rows are added right after it without another test.
 */
import { plain } from '#bridge/markdown/plain-lines.ts';
import type { RichText } from '#bridge/records/documents.ts';
import { tableParts, type TablePart, type TableRoom } from '#main/docgen/shared/table.ts';
import {
  BOTTOM,
  heightOf,
  MARGIN,
  text,
  textWidth,
  TOP,
  WIDTH,
  type Mark,
  type Tone,
} from './marks.ts';
import type { Pages } from './pages.ts';

const CELL: TableRoom = { width: WIDTH - 2 * MARGIN, fontSize: 18, inset: 16, mostColumns: 12 };
const ROW_PADDING = 14;

interface Row {
  height: number;
  draw: (y: number) => Mark[];
}

/**
 * Stands in for the body of a table that has only a header, so that the loop still runs once and
 * draws it.
 */
const NO_ROW: Row = { height: 0, draw: () => [] };

/** A row, or its parts where it is taller than half a slide. */
function rowsFor(cells: string[], widths: number[], tone: Tone): Row[] {
  let x = MARGIN;
  const texts = widths.map((width, column) => {
    const cell = text(x, 0, cells[column] ?? '', width - CELL.inset, CELL.fontSize, { tone });
    x += width;
    return cell;
  });
  // Half of the 480 pixels between TOP and BOTTOM holds 8 lines with a leading of 27. A cell of 20
  // lines thus makes three parts of 8, 8 and 4 lines; shorter cells are empty in the later parts.
  // An empty cell still counts one line, so there is at least one part.
  const most = Math.floor((BOTTOM - TOP) / 2 / texts[0]!.leading);
  const parts = Math.ceil(Math.max(...texts.map(({ lines }) => lines.length)) / most);
  return Array.from({ length: parts }, (_, part) => {
    const own = texts.map((cell) => ({
      ...cell,
      lines: cell.lines.slice(part * most, (part + 1) * most),
    }));
    const height = Math.max(...own.map(heightOf)) + ROW_PADDING;
    const line = { kind: 'box', x: MARGIN, width: CELL.width, height: 1, tone: 'line' } as const;
    return {
      height,
      draw: (y) => [...own.map((cell) => ({ ...cell, y: y + 6 })), { ...line, y: y + height - 1 }],
    };
  });
}

/** By their longest cells, where every word then has its room; else as the table's figures need it. */
function widthsOf({ headers, rows, widths }: TablePart): number[] {
  const cells = [headers, ...rows].map((row) => row.map(plain));
  // Counted in characters and held between 6 and 30, so that neither a tiny nor a huge column
  // takes over. Needs of 10 and 30 share the 1120 pixels as 280 and 840.
  const needs = widths.map((_, at) =>
    Math.min(30, Math.max(6, ...cells.map((row) => (row[at] ?? '').length))),
  );
  const unit = CELL.width / needs.reduce((sum, need) => sum + need, 0);
  const hasRoom = cells.every((row) =>
    row.every((cell, at) =>
      (cell.match(/[!-~]{1,30}/g) ?? []).every(
        (word) => textWidth(word, CELL.fontSize) <= needs[at]! * unit - CELL.inset,
      ),
    ),
  );
  return hasRoom ? needs.map((need) => need * unit) : widths;
}

const sumOf = (rows: Row[]): number => rows.reduce((sum, { height }) => sum + height, 0);

/** The header stands above the rows of each slide, and never alone; a short table stays whole. */
export function drawTable(
  [headers = [], ...rows]: string[][],
  pages: Pages,
  goOn: () => void,
): void {
  for (const part of tableParts({ headers, rows, aligns: undefined }, CELL)) {
    const widths = widthsOf(part);
    const rowsOf = (row: RichText[], tone: Tone) => rowsFor(row.map(plain), widths, tone);
    const head = rowsOf(part.headers, 'muted');
    const headHeight = sumOf(head);
    const body = part.rows.flatMap((row) => rowsOf(row, 'fg'));
    const whole = headHeight + sumOf(body);
    // Only a table of at most half a slide is moved on whole; a longer one starts where it is and
    // breaks between rows.
    if (whole <= (BOTTOM - TOP) / 2 && !pages.fits(whole)) goOn();
    let isOpen = false;
    for (const row of body.length > 0 ? body : [NO_ROW]) {
      // The first row always opens the header; later ones do so only after running out of room.
      // The test then includes the header, so that it never stands without a row.
      if (!isOpen || !pages.fits(row.height)) {
        if (!pages.fits(headHeight + row.height)) goOn();
        for (const { height, draw } of head) pages.add(height, draw);
        isOpen = true;
      }
      pages.add(row.height, row.draw);
    }
    // A gap below the table. It may pass BOTTOM, after which nothing more fits on this slide.
    pages.add(16, () => []);
  }
}
