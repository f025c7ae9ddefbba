import { cut, NEEDS_PASSWORD, Unreadable, type Content } from '../../content.ts';
import { openLegacyDocument } from './file.ts';
import { textOfLegacy } from './text.ts';

function textIn(bytes: Buffer): string {
  try {
    const document = openLegacyDocument(bytes);
    if (document === 'encrypted') throw new Unreadable(NEEDS_PASSWORD);
    return textOfLegacy(document).replace(/\t+$/gm, '');
  } catch (error) {
    if (error instanceof Unreadable) throw error;
    return '';
  }
}

/** The text of a `.doc` file. Those from before 1997, and damaged ones, Word saves anew. */
export function parseLegacyWord(bytes: Buffer, maxChars: number): Content {
  const text = textIn(bytes);
  if (!text) throw new Unreadable('无法读取旧版 Word 文档（.doc），请另存为 .docx 后重试');
  return cut(text, maxChars);
}
