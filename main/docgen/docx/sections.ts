/*
 * Turns one section of a document into Word paragraphs and tables in the colours of a theme.
 * `sectionBlocks` chooses by the section's type and hands the text to a builder, which sets size
 * and spacing and leaves the runs to `runs`. Tables first go through `tableParts`, which divides
 * those too wide for the page, and each part becomes a table of its own. Sizes are kept in points
 * and converted with `points` where Word wants twentieths.
 */
import {
  PageBreak,
  Paragraph,
  Table,
  TableCell,
  TableOfContents,
  TableRow,
  type FileChild,
} from 'docx';
import * as z from 'zod/mini';
import { wrap } from '../shared/measure.ts';
import { flag, number, optional, text, texts } from '../payload.ts';
import { table, tableParts, type TablePart, type TableRoom } from '../shared/table.ts';
import { points, runs, type Theme } from './style.ts';

/**
 * The readers turn null into undefined, which the defaults in the builders below rely on: a
 * default in a destructuring doesn't step in for null.
 */
export const section = z.object({
  type: optional(text),
  text: optional(text),
  level: number,
  align: optional(text),
  bold: flag,
  italic: flag,
  items: optional(texts),
  table: optional(table),
});
type Section = z.infer<typeof section>;

/** With more than 20 columns, not even one sign fits into a cell. */
const ROOM: TableRoom = { width: 450, fontSize: 10, inset: 8, mostColumns: 20 };
/** A row of up to so many lines stays on one page. Word would cut off one that is taller than a page. */
const MOST_UNBROKEN_LINES = 15;

const HEADINGS = [
  { heading: 'Heading1', size: 18, before: 20 },
  { heading: 'Heading2', size: 15, before: 15 },
  { heading: 'Heading3', size: 13, before: 15 },
] as const;
const OTHER_HEADING = { heading: 'Heading1', size: 15, before: 15 } as const;

export const pageBreak = (): Paragraph => new Paragraph({ children: [new PageBreak()] });

export const contents = (): TableOfContents =>
  new TableOfContents('目录', { hyperlink: true, headingStyleRange: '1-3' });

function headingBlock({ text: content = '', level = 1 }: Section, theme: Theme): Paragraph {
  // Level 4 finds nothing at index 3 and gets `OTHER_HEADING`: the style of a chapter, so it still
  // has an entry in the contents, but in 15 points instead of 18. Level 0 ends there too.
  const { heading, size, before } = HEADINGS[level - 1] ?? OTHER_HEADING;
  return new Paragraph({
    heading,
    keepNext: true,
    spacing: { before: points(before), after: points(10) },
    children: runs(content, size, theme.heading, { bold: true }),
  });
}

/**
 * An automatic line height counts in 240ths of a line, so 360 is one and a half lines. Any
 * alignment but centre and right becomes left.
 */
const paragraphBlock = ({ text: content = '', align, bold, italic }: Section, theme: Theme) =>
  new Paragraph({
    alignment: align === 'center' || align === 'right' ? align : 'left',
    spacing: { line: 360, lineRule: 'auto', after: points(10) },
    children: runs(content, 12, theme.text, { bold, italics: italic }),
  });

const listItem = (item: string, theme: Theme, bullet?: { level: number }) =>
  new Paragraph({
    bullet,
    spacing: { line: 340, lineRule: 'auto', after: points(6) },
    children: runs(item, 11, theme.text),
  });

function tableBlock({ widths, headers, rows }: TablePart, theme: Theme): Table {
  // Word takes whole twentieths. Rounding down keeps the columns from adding up to more than the
  // table: seven equal ones get 1285 each, 8995 of 9000.
  const columnWidths = widths.map((width) => Math.floor(points(width)));
  const widthOf = (column: number) => ({ size: columnWidths[column] ?? 0, type: 'dxa' }) as const;
  const headerCell = (value: string, column: number) => {
    const children = runs(value, ROOM.fontSize, theme.heading, { bold: true });
    return new TableCell({
      width: widthOf(column),
      shading: { type: 'clear', color: 'auto', fill: theme.tableBg },
      verticalAlign: 'center',
      children: [new Paragraph({ alignment: 'center', children })],
    });
  };
  const cell = (value: string, column: number) => {
    const children = runs(value, ROOM.fontSize, theme.text);
    return new TableCell({
      width: widthOf(column),
      children: [new Paragraph({ alignment: 'left', children })],
    });
  };
  // `tableHeader` has Word repeat the row on every page the table reaches. Its height of 500
  // twentieths, or 25 points, can grow with the text.
  const headerRow = () =>
    new TableRow({
      tableHeader: true,
      height: { value: 500, rule: 'atLeast' },
      children: headers.map(headerCell),
    });
  // The width is measured in multiples of the font size: a column of 90 points leaves (90 - 8) /
  // 10 = 8.2. One cell of more than 15 lines is enough to let its row break across pages.
  const isShort = (value: string, column: number) =>
    wrap(value, ((widths[column] ?? 0) - ROOM.inset) / ROOM.fontSize).length <= MOST_UNBROKEN_LINES;
  // Word refuses a row without a cell.
  const dataRow = (row: string[]) =>
    new TableRow({
      cantSplit: row.every(isShort),
      children: (row.length > 0 ? row : ['']).map(cell),
    });
  // Borders are measured in eighths of a point, unlike the distances.
  const line = { style: 'single', size: 1, color: theme.tableBorder } as const;
  return new Table({
    width: { size: points(ROOM.width), type: 'dxa' },
    columnWidths,
    // Otherwise a long number widens its column and pushes the table off the page.
    layout: 'fixed',
    margins: { left: points(ROOM.inset / 2), right: points(ROOM.inset / 2) },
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

export function sectionBlocks(entry: Section, theme: Theme): FileChild[] {
  const { type = '', items = [] } = entry;
  switch (type) {
    case 'heading':
      return [headingBlock(entry, theme)];
    case 'paragraph':
      return [paragraphBlock(entry, theme)];
    case 'bullets':
      return items.map((item) => listItem(item, theme, { level: 0 }));
    case 'numbered':
      // The number is part of the text, not a Word list, so each section counts from 1 again.
      return items.map((item, index) => listItem(`${index + 1}. ${item}`, theme));
    case 'table':
      // The paragraph after each part also keeps neighbouring tables apart, which Word would
      // otherwise join into one.
      return (entry.table ? tableParts(entry.table, ROOM) : []).flatMap((part) => [
        tableBlock(part, theme),
        new Paragraph({ spacing: { after: points(10) } }),
      ]);
    case 'pagebreak':
      return [pageBreak()];
    case 'toc':
      return [contents()];
    default:
      return [];
  }
}
