import { createRequire } from 'node:module';
import { cut, NEEDS_PASSWORD, Unreadable, type Content } from './content.ts';

interface Extractor {
  extract: (bytes: Buffer) => Promise<{
    getBody: (options: { filterUnicode: boolean }) => string;
  }>;
}

const SECTOR = 512;
const DOCUMENT_MARK = 0xa5ec;
const ENCRYPTED = 0x0100;

/** The facts about the document begin one of the file's sectors. */
function isEncrypted(bytes: Buffer): boolean {
  for (let at = SECTOR; at + 12 <= bytes.length; at += SECTOR) {
    if (bytes.readUInt16LE(at) === DOCUMENT_MARK) {
      return (bytes.readUInt16LE(at + 10) & ENCRYPTED) !== 0;
    }
  }
  return false;
}

async function bodyOf(bytes: Buffer): Promise<string> {
  const WordExtractor = createRequire(import.meta.url)('word-extractor') as new () => Extractor;
  const document = await new WordExtractor().extract(bytes);
  // Chinese quotes are to stay what they are.
  return document.getBody({ filterUnicode: false });
}

/** The text of a `.doc` file, a table's row as one line. Some are beyond the library: Word saves those anew. */
export async function parseLegacyWord(bytes: Buffer, maxChars: number): Promise<Content> {
  if (isEncrypted(bytes)) throw new Unreadable(NEEDS_PASSWORD);
  const body = await bodyOf(bytes).catch(() => '');
  const text = body.replace(/\t$/gm, '').trim();
  if (!text) throw new Unreadable('无法读取旧版 Word 文档（.doc），请另存为 .docx 后重试');
  return cut(text, maxChars);
}
