import type { CellValue, DocxSection, RichText } from '../records/documents.ts';

export const plain = (text: RichText): string =>
  typeof text === 'string' ? text : text.map((run) => run.text).join('');

const plainCell = (cell: CellValue | RichText): string =>
  cell !== null && typeof cell === 'object' ? plain(cell) : `${cell ?? ''}`;

/** Sections where only text fits: a cell, a slide's list, a text file. Their order tells what their looks said. */
export function plainLines(sections: DocxSection[], bullet = '• '): string[] {
  return sections.flatMap(({ type, text = '', items = [], start = 1, depth = 0, table }) => {
    const indent = '　'.repeat(depth);
    if (type === 'table' && table) {
      return [table.headers, ...table.rows].map((row) => row.map(plainCell).join(' | '));
    }
    if (type === 'bullets') return items.map((item) => indent + bullet + plain(item));
    if (type === 'numbered') {
      return items.map((item, at) => `${indent}${start + at}. ${plain(item)}`);
    }
    return text ? [indent + plain(text)] : [];
  });
}
