import type { CellValue, DocxSection, RichText, TableData } from '../records/documents.ts';

/** A note stands where it belongs: only Word has a place for it elsewhere. */
export const plain = (text: RichText): string =>
  typeof text === 'string'
    ? text
    : text.map((run) => run.text + (run.note ? `（注：${run.note}）` : '')).join('');

const plainCell = (cell: CellValue | RichText): string =>
  cell !== null && typeof cell === 'object' ? plain(cell) : `${cell ?? ''}`;

export const rowsOf = ({ headers, rows }: TableData): string[][] =>
  [headers, ...rows].map((row) => row.map(plainCell));

/** Sections where only text fits: a cell, a slide's list, a text file. Their order tells what their looks said. */
export function plainLines(sections: DocxSection[], bullet = '• '): string[] {
  return sections.flatMap(({ type, text = '', items = [], start = 1, depth = 0, table }) => {
    const indent = '　'.repeat(depth);
    if (type === 'table' && table) {
      return rowsOf(table).map((row) => row.join(' | '));
    }
    if (type === 'bullets') return items.map((item) => indent + bullet + plain(item));
    if (type === 'numbered') {
      return items.map((item, at) => `${indent}${start + at}. ${plain(item)}`);
    }
    return text ? [indent + plain(text)] : [];
  });
}
