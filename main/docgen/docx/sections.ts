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
import {
  flag,
  number,
  optional,
  table,
  tableParts,
  text,
  texts,
  type TablePart,
} from '../payload.ts';
import { points, runs, type Theme } from './style.ts';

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

const TABLE_WIDTH = 9000;
/** With more, not even one sign fits into a cell. */
const MOST_COLUMNS = 20;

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
  const { heading, size, before } = HEADINGS[level - 1] ?? OTHER_HEADING;
  return new Paragraph({
    heading,
    keepNext: true,
    spacing: { before: points(before), after: points(10) },
    children: runs(content, size, theme.heading, { bold: true }),
  });
}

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

function tableBlock({ columns, headers, rows }: TablePart, theme: Theme): Table {
  const width = { size: Math.floor(TABLE_WIDTH / columns), type: 'dxa' } as const;
  const headerCell = (value: string) => {
    const children = runs(value, 10, theme.heading, { bold: true });
    return new TableCell({
      width,
      shading: { type: 'clear', color: 'auto', fill: theme.tableBg },
      verticalAlign: 'center',
      children: [new Paragraph({ alignment: 'center', children })],
    });
  };
  const cell = (value: string) => {
    const children = runs(value, 10, theme.text);
    return new TableCell({ width, children: [new Paragraph({ alignment: 'left', children })] });
  };
  const headerRow = () =>
    new TableRow({
      tableHeader: true,
      height: { value: 500, rule: 'atLeast' },
      children: headers.map(headerCell),
    });
  const line = { style: 'single', size: 1, color: theme.tableBorder } as const;
  return new Table({
    width: { size: TABLE_WIDTH, type: 'dxa' },
    columnWidths: Array.from({ length: columns }, () => width.size),
    // Otherwise a long number widens its column and pushes the table off the page.
    layout: 'fixed',
    margins: { left: 80, right: 80 },
    borders: {
      top: line,
      bottom: line,
      left: line,
      right: line,
      insideHorizontal: line,
      insideVertical: line,
    },
    rows: [
      ...(headers.length > 0 ? [headerRow()] : []),
      // Word refuses a row without a cell.
      ...rows.map((row) => new TableRow({ children: (row.length > 0 ? row : ['']).map(cell) })),
    ],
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
      return items.map((item, index) => listItem(`${index + 1}. ${item}`, theme));
    case 'table':
      return (entry.table ? tableParts(entry.table, MOST_COLUMNS) : []).flatMap((part) => [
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
