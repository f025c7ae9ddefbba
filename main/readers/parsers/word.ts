import mammoth from 'mammoth';
import { cut, type Content } from './content.ts';
import { isClosed, isCompoundFile, refuseEncrypted, repack, unpackParts } from './office-file.ts';

const SECTION_CHARS = 2000;

/** What the extractor makes of a document before it writes HTML. */
interface Element {
  type: string;
  value?: string;
  children?: Element[];
}

/** A table's row is one line with tabs between its cells, so that a figure stays beside its name. */
function textOf({ type, value = '', children = [] }: Element): string {
  if (type === 'text') return value;
  if (type === 'tab') return '\t';
  if (type === 'break') return '\n';
  const inner = children.map(textOf);
  if (type === 'tableRow') return `${inner.join('\t')}\n`;
  const text = inner.join('');
  if (type === 'tableCell') return text.trim().replace(/[\t\n]+/g, ' ');
  if (type === 'table') return `${text}\n`;
  return type === 'paragraph' ? `${text}\n\n` : text;
}

const withoutTags = (html: string, gap: string): string => html.replace(/<[^<>]*>/g, gap).trim();

function sectionsOf(html: string): Content['sections'] {
  const sections: Content['sections'] = [];
  let heading = '（无标题段落）';
  let start = 0;
  const close = (end: number): void => {
    const content = cut(withoutTags(html.slice(start, end), ' '), SECTION_CHARS).text;
    if (content) sections.push({ heading, content });
  };
  for (const found of html.matchAll(/<h(\d)[^>]*>(.*?)<\/h\1>/gi)) {
    close(found.index);
    heading = withoutTags(found[2]!, '');
    start = found.index + found[0].length;
  }
  close(html.length);
  return sections.length > 0 ? sections : undefined;
}

async function extract(buffer: Buffer, maxChars: number): Promise<Content> {
  let text = '';
  const { value: html } = await mammoth.convertToHtml(
    { buffer },
    {
      includeEmbeddedStyleMap: false,
      convertImage: mammoth.images.imgElement(() => Promise.resolve({ src: '' })),
      // Text and HTML from one pass over the file.
      transformDocument: (document: Element) => {
        text = textOf(document);
        return document;
      },
    },
  );
  return { ...cut(text, maxChars), sections: sectionsOf(html) };
}

const isLegacyWord = (bytes: Buffer): boolean =>
  isCompoundFile(bytes) && bytes.includes('WordDocument', 0, 'utf16le');

export async function parseWord(bytes: Buffer, maxChars: number): Promise<Content> {
  refuseEncrypted(bytes);
  if (isLegacyWord(bytes)) {
    return (await import('./legacy-document.ts')).parseLegacyWord(bytes, maxChars);
  }
  const parts = await unpackParts(bytes);
  const body = parts.get('word/document.xml');
  if (body && !isClosed(body, 'document')) throw new Error('the body breaks off');
  try {
    return await extract(repack(parts), maxChars);
  } catch (error) {
    // The extractor gives up over styles and markup it doesn't know, while the text itself is whole.
    const text = withoutTags(body?.toString() ?? '', ' ').replace(/\s+/g, ' ');
    if (!text) throw error;
    return cut(text, maxChars);
  }
}
