import { drawnText, FORMULA_OBJECT, UNREAD_FORMULA } from './drawn-field.ts';
import { textOf } from './formula.ts';
import { numberParagraphs } from './numbering.ts';
import { childOf, escaped, localName, parseXml, TAG, valueIn, type XmlElement } from './xml.ts';

/** Of these the extractor skips all that is in them. */
const UNWRAPPED = new Set(['fldSimple', 'ruby', 'rubyBase', 'oMathPara', 'dir', 'bdo']);
/** Among them the reading above a word, which is not part of the sentence. */
const LEFT_OUT = new Set(['rt', 'rubyPr']);
/** Read as a whole, once they are complete. */
const REPLACED = new Set([...LEFT_OUT, 'oMath', 'pPr', 'fldChar', 'instrText', 'AlternateContent']);

/** Deleted ones have another name. */
const WORDS = /<(\w+:)?t[\s>]/;

/** What was chosen from the list of a form. */
function chosenIn(field: XmlElement): string {
  const list = childOf(field, 'ffData', 'ddList');
  const entries = list?.children.filter(({ name }) => name === 'listEntry') ?? [];
  const chosen = valueIn(list, 'result') ?? valueIn(list, 'default') ?? 0;
  return entries[Number(chosen)]?.attributes['val'] ?? '';
}

/** The newer and the older form of a drawing, which may hold other drawings. */
function formsOf(xml: string): [newer: string, older: string] {
  let depth = 0;
  let start = 0;
  for (const { 0: all, 1: closing, 2: name = '', 4: empty, index } of xml.matchAll(TAG)) {
    if (localName(name) === 'AlternateContent') depth += closing ? -1 : 1;
    if (localName(name) !== 'Fallback' || depth !== 1 || empty) continue;
    if (closing) return [xml.slice(0, start), xml.slice(start, index)];
    start = index + all.length;
  }
  return [xml, ''];
}

/** The body with all its words in plain runs: fields, words with a reading, formulas, and the numbers of clauses. */
export function withPlainRuns(body: string, numbering?: string, styles?: string): string {
  const numberOf = numberParagraphs(numbering, styles);
  const prefix = /<([^\s:<>]+:)document\b/.exec(body)?.[1] ?? '';
  const run = (text: string): string =>
    text &&
    `<${prefix}r><${prefix}t xml:space="preserve">${escaped(text)}</${prefix}t></${prefix}r>`;

  /** A drawing stands there in two forms. Some programs write its words only into the newer one. */
  function drawing(xml: string): string {
    const [newer, older] = formsOf(xml);
    const boxes = newer.match(/<([^\s<>]*txbxContent)\b[^]*?<\/\1>/g);
    const isOnlyThere = boxes && !older.includes('txbxContent');
    return plain(isOnlyThere ? `<${prefix}pict>${boxes.join('')}</${prefix}pict>` : older);
  }

  /** A paragraph whose end was deleted goes on in the next one: together they have one number, before their first word. */
  const paragraph = { isNumbered: false, goesOn: false };
  function numberBefore(properties: XmlElement, hasWords: () => boolean): string {
    paragraph.goesOn = childOf(properties, 'rPr', 'del') !== undefined;
    if (paragraph.isNumbered || (paragraph.goesOn && !hasWords())) return '';
    paragraph.isNumbered = true;
    return run(numberOf(properties));
  }

  /** What an element becomes that was read as a whole. */
  function replacement(name: string, xml: string, hasWords: () => boolean): string {
    if (LEFT_OUT.has(name) || name === 't') return '';
    if (name === 'AlternateContent') return drawing(xml);
    const element = parseXml(xml).children[0]!;
    if (name === 'oMath') return run(textOf(element));
    if (name === 'fldChar') return xml + afterField(xml) + run(chosenIn(element));
    if (name === 'instrText') {
      const field = fields.at(-1);
      if (field) field.instruction += element.text;
      return xml;
    }
    return xml + numberBefore(element, hasWords);
  }

  /** Those that are open. */
  const fields: { instruction: string; hasResult: boolean }[] = [];
  /** What a field draws that has no result. */
  function afterField(tag: string): string {
    if (tag.includes('"end"')) {
      const { instruction = '', hasResult } = fields.pop() ?? {};
      return hasResult ? '' : run(drawnText(instruction));
    }
    const field = fields.at(-1);
    if (!tag.includes('"separate"')) fields.push({ instruction: '', hasResult: false });
    else if (field) field.hasResult = true;
    return '';
  }
  /** What another field gives to an instruction, such as the 男 that makes it write 先生. */
  const isInstruction = (name: string): boolean =>
    name === 't' && fields.length > 1 && fields.some(({ hasResult }) => !hasResult);

  function plain(xml: string): string {
    const pieces: string[] = [];
    let done = 0;
    let whole: { name: string; start: number; depth: number } | undefined;
    for (const tag of xml.matchAll(TAG)) {
      const [all, closing, written, , empty] = tag;
      if (!written) continue;
      const name = localName(written);
      const end = tag.index + all.length;
      if (whole) {
        if (name !== whole.name || empty) continue;
        whole.depth += closing ? -1 : 1;
        if (whole.depth > 0) continue;
        const hasWords = (): boolean =>
          WORDS.test(xml.slice(end, xml.indexOf(`</${prefix}p>`, end)));
        pieces.push(replacement(name, xml.slice(whole.start, end), hasWords));
        [done, whole] = [end, undefined];
      } else if ((REPLACED.has(name) || isInstruction(name)) && !closing && !empty) {
        pieces.push(xml.slice(done, tag.index));
        whole = { name, start: tag.index, depth: 1 };
      } else if (name === 'p' && closing) {
        paragraph.isNumbered &&= paragraph.goesOn;
        paragraph.goesOn = false;
      } else if (name === 'fldChar' && empty) {
        pieces.push(xml.slice(done, end), afterField(all));
        done = end;
      } else if (name === 'OLEObject' && FORMULA_OBJECT.test(all)) {
        pieces.push(xml.slice(done, tag.index), run(UNREAD_FORMULA));
        done = tag.index;
      } else if (UNWRAPPED.has(name) || name === 'cr') {
        pieces.push(xml.slice(done, tag.index), name === 'cr' ? `<${prefix}br/>` : '');
        done = end;
      }
    }
    pieces.push(xml.slice(whole?.start ?? done));
    return pieces.join('');
  }
  return plain(body);
}
