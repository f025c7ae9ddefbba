import type { PDFDocumentProxy } from 'pdfjs-dist/legacy/build/pdf.mjs';
import { textWithColumns } from './columns.ts';
import { fillFields, joinValues, type Piece } from './fields.ts';
import { withoutLookAlikes } from './look-alikes.ts';

/** A page's words, with what was filled into its form. */
export async function pageText(document: PDFDocumentProxy, number: number): Promise<string> {
  const page = await document.getPage(number);
  const { items } = await page.getTextContent();
  const pieces = items.flatMap((item): Piece[] => {
    if (!('str' in item)) return [];
    const [, , , , x, y] = item.transform as number[];
    const { width, height } = item;
    const end = { text: '\n', x: x!, y: y!, width: 0, height };
    return [{ text: item.str, x: x!, y: y!, width, height }, ...(item.hasEOL ? [end] : [])];
  });
  await fillFields(page, pieces);
  page.cleanup();
  const text = joinValues(withoutLookAlikes(textWithColumns(pieces))).trimEnd();
  // What the first line begins with keeps its columns in place.
  return text.replace(/^\s*\n/, '');
}
