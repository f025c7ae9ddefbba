import { Paragraph, Table, TableCell, TableRow, type FileChild } from 'docx';
import type { RichText } from '#bridge/records/documents.ts';
import { plain } from '#bridge/markdown/plain-lines.ts';
import { wrap } from '../shared/measure.ts';
import {
  tableParts,
  type Table as TableData,
  type TablePart,
  type TableRoom,
} from '../shared/table.ts';
import { points, runs, type Theme } from './style.ts';

/** With more than 20 columns, not even one sign fits into a cell. */
const ROOM: TableRoom = { width: 450, fontSize: 10, inset: 8, mostColumns: 20 };
/** A row of up to so many lines stays on one page. Word would cut off one that is taller than a page. */
const MOST_UNBROKEN_LINES = 15;

function tableBlock({ widths, headers, rows, aligns }: TablePart, theme: Theme): Table {
  const columnWidths = widths.map((width) => Math.floor(points(width)));
  const widthOf = (column: number) => ({ size: columnWidths[column] ?? 0, type: 'dxa' }) as const;
  const headerCell = (value: RichText, column: number) => {
    const children = runs(value, ROOM.fontSize, theme.heading, { bold: true });
    return new TableCell({
      width: widthOf(column),
      shading: { type: 'clear', color: 'auto', fill: theme.tableBg },
      verticalAlign: 'center',
      children: [new Paragraph({ alignment: 'center', children })],
    });
  };
  const cell = (value: RichText, column: number) => {
    const children = runs(value, ROOM.fontSize, theme.text);
    return new TableCell({
      width: widthOf(column),
      children: [new Paragraph({ alignment: aligns[column] || 'left', children })],
    });
  };
  const headerRow = () =>
    new TableRow({
      tableHeader: true,
      height: { value: 500, rule: 'atLeast' },
      children: headers.map(headerCell),
    });
  const isShort = (value: RichText, column: number) =>
    wrap(plain(value), ((widths[column] ?? 0) - ROOM.inset) / ROOM.fontSize).length <=
    MOST_UNBROKEN_LINES;
  // Word refuses a row without a cell.
  const dataRow = (row: RichText[]) =>
    new TableRow({
      cantSplit: row.every(isShort),
      children: (row.length > 0 ? row : ['']).map(cell),
    });
  const line = { style: 'single', size: 1, color: theme.tableBorder } as const;
  return new Table({
    width: { size: points(ROOM.width), type: 'dxa' },
    columnWidths,
    // Otherwise a long number widens its column and pushes the table off the page.
    layout: 'fixed',
    margins: {
      top: points(3),
      bottom: points(3),
      left: points(ROOM.inset / 2),
      right: points(ROOM.inset / 2),
    },
    borders: {
      top: line,
      bottom: line,
      left: line,
      right: line,
      insideHorizontal: line,
      insideVertical: line,
    },
    rows: [...(headers.length > 0 ? [headerRow()] : []), ...rows.map(dataRow)],
  });
}

/** Each followed by an empty line. */
export const tableBlocks = (table: TableData, theme: Theme): FileChild[] =>
  tableParts(table, ROOM).flatMap((part) => [
    tableBlock(part, theme),
    new Paragraph({ spacing: { after: points(10) } }),
  ]);
