/*
 * Turns the bytes of a PDF into text, both as a whole and by page. Damage is refused before the
 * library sees the file, then the pages are read one after another. The whole text is joined from
 * uncut pages, so the limit for a page doesn't shorten it.
 */
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs';
import { pageText } from '#main/support/pdf/page-text.ts';
import { cut, NEEDS_PASSWORD, Unreadable, type Content } from './content.ts';
import { refuseDamaged } from './pdf-damage.ts';

const PAGE_CHARS = 5000;

const library = dirname(createRequire(import.meta.url).resolve('pdfjs-dist/package.json'));

export async function parsePdf(bytes: Buffer, maxChars: number): Promise<Content> {
  refuseDamaged(bytes);
  const loading = getDocument({
    data: new Uint8Array(bytes),
    // Chinese fonts that the file doesn't embed give no text without these; only a plain path with a slash works.
    cMapUrl: `${join(library, 'cmaps')}/`,
    standardFontDataUrl: `${join(library, 'standard_fonts')}/`,
    isEvalSupported: false,
    verbosity: 0,
  });
  try {
    const document = await loading.promise;
    const texts: string[] = [];
    for (let number = 1; number <= document.numPages; number += 1) {
      texts.push(await pageText(document, number));
    }
    // Numbered before the empty ones go: with no text on page 2, the third is still 3.
    const pages = texts
      .map((text, at) => ({ pageNum: at + 1, text: cut(text, PAGE_CHARS).text }))
      .filter(({ text }) => text);
    return {
      ...cut(pages.length > 0 ? texts.join('\f') : '', maxChars),
      pages: pages.length > 1 ? pages : undefined,
      pageCount: document.numPages,
    };
  } catch (error) {
    throw (error as Error).name === 'PasswordException' ? new Unreadable(NEEDS_PASSWORD) : error;
  } finally {
    // Needed after a failure too, such as a missing password.
    await loading.destroy();
  }
}
