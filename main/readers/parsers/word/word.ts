/*
 * Turns the bytes of a Word file into plain text and headed sections. `parseWord` hands the older
 * binary format to its own parser; otherwise it unpacks the parts, rewrites the body with
 * `withPlainRuns`, repacks them and lets mammoth read the result. During that one pass
 * `documentText` walks mammoth's element tree for the text, while `sectionsOf` later splits the
 * HTML at its headings. If mammoth throws, the body's markup with its tags removed serves as the
 * text, without sections.
 */
import mammoth from 'mammoth';
import { cut, type Content } from '../content.ts';
import { isClosed, isCompoundFile, refuseEncrypted, repack, unpackParts } from '../office-file.ts';
import { withPlainRuns } from './plain-runs.ts';

const SECTION_CHARS = 2000;
/** Of a table in Word. */
const MOST_COLUMNS = 63;
/**
 * A soft hyphen only marks where a word may break, so `textOf` drops it; the non-breaking one
 * becomes a plain "-".
 */
const SOFT_HYPHEN = '\u00ad';
const FIRM_HYPHEN = '\u2011';

/** What the extractor makes of a document before it writes HTML. */
interface Element {
  type: string;
  value?: string;
  checked?: boolean;
  colSpan?: number;
  rowSpan?: number;
  children?: Element[];
}

interface Document extends Element {
  notes: { resolve: (reference: Element) => { body: Element[] } | undefined };
}

type Notes = Element[];

/** Line by line, each cell below the one it belongs to: a merged one leaves the place empty that it covers. */
function tableText(rows: Element[], notes: Notes): string {
  // For each column, how many rows below are still taken by a merged cell. With A spanning two
  // rows beside B, it holds [1, 0] after the first row; the next row's only cell C then lands in
  // the second column, as "\tC".
  const covered: number[] = [];
  const lines = rows.map(({ children = [] }) => {
    const line: string[] = [];
    const skip = (): void => {
      for (; (covered[line.length] ?? 0) > 0; line.push('')) covered[line.length]! -= 1;
    };
    for (const cell of children) {
      skip();
      const { colSpan, rowSpan = 1 } = cell;
      const text = textOf(cell, notes)
        .trim()
        .replace(/[\t\n]+/g, ' ');
      // A missing or zero span counts as one column, and the cap keeps a huge number in the file
      // from producing endless empty cells.
      for (let at = 0; at < Math.min(colSpan || 1, MOST_COLUMNS); at += 1) {
        covered[line.length] = rowSpan - 1;
        line.push(at === 0 ? text : '');
      }
    }
    // Columns covered to the right of the last cell must be counted down too, or the span would
    // reach into a later row.
    skip();
    return `${line.join('\t').trimEnd()}\n`;
  });
  return `${lines.join('')}\n`;
}

/** Notes that are referred to are numbered, and kept in `notes`. */
function textOf(element: Element, notes: Notes): string {
  const { type, value = '', checked, children = [] } = element;
  if (type === 'text') return value.replaceAll(SOFT_HYPHEN, '').replaceAll(FIRM_HYPHEN, '-');
  if (type === 'tab') return '\t';
  if (type === 'break') return '\n';
  if (type === 'checkbox') return checked ? '☑' : '☐';
  // `push` answers the new length, so the first reference becomes 1 and its number is its place in
  // the list plus one.
  if (type === 'noteReference') return `[注${notes.push(element)}]`;
  if (type === 'table') return tableText(children, notes);
  const text = children.map((child) => textOf(child, notes)).join('');
  return type === 'paragraph' ? `${text}\n\n` : text;
}

function documentText(document: Document): string {
  const references: Notes = [];
  // This walk fills `references`, so it has to come before the notes are written out.
  const body = textOf(document, references);
  const notes = references.map((reference, at) => {
    const text = document.notes
      .resolve(reference)
      ?.body.map((one) => textOf(one, []))
      .join('');
    return `[注${at + 1}] ${text?.trim().replace(/\n+/g, '\n') ?? ''}\n`;
  });
  return body + notes.join('');
}

const withoutTags = (html: string, gap: string): string => html.replace(/<[^<>]*>/g, gap).trim();

function sectionsOf(html: string): Content['sections'] {
  const sections: Content['sections'] = [];
  let heading = '（无标题段落）';
  let start = 0;
  // Files the text since the last heading under the heading in force, so it must run before
  // `heading` and `start` move on. A heading with nothing below it leaves no section.
  const close = (end: number): void => {
    const content = cut(withoutTags(html.slice(start, end), ' '), SECTION_CHARS).text;
    if (content) sections.push({ heading, content });
  };
  for (const found of html.matchAll(/<h(\d)[^>]*>(.*?)<\/h\1>/gi)) {
    close(found.index);
    // No gap here, so that a word partly in bold stays whole; in the running text a space keeps
    // neighbouring paragraphs apart.
    heading = withoutTags(found[2]!, '');
    start = found.index + found[0].length;
  }
  close(html.length);
  return sections.length > 0 ? sections : undefined;
}

async function extract(buffer: Buffer, maxChars: number): Promise<Content> {
  let text = '';
  // `text` is set from inside this call, so it can be read only once the promise has settled.
  const { value: html } = await mammoth.convertToHtml(
    { buffer },
    {
      includeEmbeddedStyleMap: false,
      convertImage: mammoth.images.imgElement(() => Promise.resolve({ src: '' })),
      // Text and HTML from one pass over the file.
      transformDocument: (document: Document) => {
        text = documentText(document);
        return document;
      },
    },
  );
  return { ...cut(text, maxChars), sections: sectionsOf(html) };
}

/**
 * Names in a compound file's directory are stored as UTF-16, hence the encoding of the search.
 */
const isLegacyWord = (bytes: Buffer): boolean =>
  isCompoundFile(bytes) && bytes.includes('WordDocument', 0, 'utf16le');

export async function parseWord(bytes: Buffer, maxChars: number): Promise<Content> {
  // An encrypted .docx is itself wrapped in a compound file, so this comes before the formats are
  // told apart.
  refuseEncrypted(bytes);
  if (isLegacyWord(bytes)) {
    return (await import('./legacy/document.ts')).parseLegacyWord(bytes, maxChars);
  }
  const parts = await unpackParts(bytes);
  const body = parts.get('word/document.xml');
  if (body && !isClosed(body, 'document')) throw new Error('the body breaks off');
  const partText = (name: string): string | undefined => parts.get(`word/${name}.xml`)?.toString();
  const plain = withPlainRuns(body?.toString() ?? '', partText('numbering'), partText('styles'));
  if (body) parts.set('word/document.xml', Buffer.from(plain));
  try {
    return await extract(repack(parts), maxChars);
  } catch (error) {
    // The extractor gives up over styles and markup it doesn't know, while the text itself is whole.
    const text = withoutTags(plain, ' ').replace(/\s+/g, ' ');
    if (!text) throw error;
    return cut(text, maxChars);
  }
}
