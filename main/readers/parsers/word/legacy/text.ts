import { drawnText, FORMULA_OBJECT, UNREAD_FORMULA } from '../drawn-field.ts';
import { valuesIn, type LegacyDocument } from './file.ts';
import { numberLegacyParagraphs } from './lists.ts';

const [DELETED, ROW_END] = [0x0800, 0x2417];
const [FIELD, RESULT, FIELD_END] = ['\x13', '\x14', '\x15'];

/** What stands for other signs. The rest of the control characters stand for pictures and the like. */
const SIGNS: Record<string, string> = {
  '\t': '\t',
  '\r': '\n',
  '\n': '\n',
  '\v': '\n',
  '\f': '\n',
  '\x07': '\t',
  '\x1e': '-',
};

/** The notes by the place of their marks. */
function notesIn(
  document: LegacyDocument,
  kind: 'footnote' | 'endnote',
): [number, [number, number]][] {
  const [marks, texts] = [document.table(`${kind}Marks`), document.table(`${kind}s`)];
  const [start] = document.range(`${kind}s`);
  return Array.from({ length: Math.max(0, Math.floor((marks.length - 4) / 6)) }, (_, at) => [
    marks.readUInt32LE(at * 4),
    [start + texts.readUInt32LE(at * 4), start + texts.readUInt32LE(at * 4 + 4)],
  ]);
}

/** The words of a document: a table's row is one line, a clause has its number, and the notes follow. */
export function textOfLegacy(document: LegacyDocument): string {
  const { text } = document;
  const numberOf = numberLegacyParagraphs(document);
  const paragraphs = new Map(
    document.properties('paragraphs').map((one) => [one.end - 1, one.bytes]),
  );
  const deleted = new Uint8Array(text.length);
  for (const { start, end, bytes } of document.properties('characters')) {
    if (valuesIn(bytes, [DELETED]).get(DELETED)) deleted.fill(1, start, end);
  }
  const notes = new Map(
    [...notesIn(document, 'footnote'), ...notesIn(document, 'endnote')].toSorted(
      ([a], [b]) => a - b,
    ),
  );
  const marks = new Map(Array.from(notes.keys(), (at, index) => [at, `[注${index + 1}]`]));

  /** Of a paragraph. Where that was deleted, it goes on in the next one. */
  const isEnd = (at: number): boolean => '\r\x07\f'.includes(text[at]!) && !deleted[at];

  function between(start: number, end: number): string {
    let written = '';
    let begins = true;
    // What a field is told to do is no text; what came of it is.
    const fields: { hasResult: boolean; start: number }[] = [];
    for (let at = start; at < end; at += 1) {
      if (begins) {
        let last = at;
        while (last < end - 1 && !isEnd(last)) last += 1;
        written += numberOf(paragraphs.get(last) ?? Buffer.alloc(0));
      }
      const sign = text[at]!;
      begins = isEnd(at);
      const field = fields.at(-1);
      if (sign === FIELD) fields.push({ hasResult: false, start: at + 1 });
      else if (sign === RESULT && field) {
        field.hasResult = true;
        const isFormula = FORMULA_OBJECT.test(text.slice(field.start, at));
        if (isFormula && fields.every(({ hasResult }) => hasResult)) written += UNREAD_FORMULA;
      } else if (sign === FIELD_END) fields.pop();
      if (deleted[at] || fields.some(({ hasResult }) => !hasResult)) continue;
      if (sign === FIELD_END && field && !field.hasResult)
        written += drawnText(text.slice(field.start, at));
      written += marks.get(at) ?? '';
      const properties = sign === '\x07' && paragraphs.get(at);
      if (properties && valuesIn(properties.subarray(2), [ROW_END]).get(ROW_END)) written += '\n';
      else written += SIGNS[sign] ?? (sign < ' ' ? '' : sign);
    }
    return written.trim();
  }

  return [
    between(...document.range('body')),
    between(...document.range('boxes')),
    Array.from(notes.values(), ([start, end], at) => `[注${at + 1}] ${between(start, end)}`).join(
      '\n',
    ),
  ]
    .filter(Boolean)
    .join('\n\n');
}
