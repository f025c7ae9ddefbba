import type { PDFPageProxy } from 'pdfjs-dist/legacy/build/pdf.mjs';

/** A piece of a page's text, where it stands: from the lower left corner. */
export interface Piece {
  text: string;
  x: number;
  y: number;
  width: number;
  height: number;
}

/** What the library tells of a form's field, or of words typed onto the page. */
interface Annotation {
  subtype?: string;
  rect: [number, number, number, number];
  annotationFlags?: number;
  fieldType?: string;
  fieldValue?: string | string[] | null;
  password?: boolean;
  checkBox?: boolean;
  radioButton?: boolean;
  exportValue?: string;
  buttonValue?: string;
  options?: { exportValue: string; displayValue: string }[];
  contentsObj?: { str: string };
}

const HIDDEN = 2;
/** Around a value, until it is known what stands beside it. */
const [BEFORE, AFTER] = ['\ue000', '\ue001'];

function valueOf(field: Annotation): string {
  const { subtype, fieldType, fieldValue, options = [] } = field;
  if ((field.annotationFlags ?? 0) & HIDDEN || field.password) return '';
  if (subtype === 'FreeText') return field.contentsObj?.str ?? '';
  if (subtype !== 'Widget') return '';
  if (field.checkBox || field.radioButton) {
    const chosen = field.checkBox ? field.exportValue : field.buttonValue;
    return fieldValue === chosen ? '☑' : '☐';
  }
  if (fieldType !== 'Tx' && fieldType !== 'Ch') return '';
  const values = [fieldValue ?? ''].flat();
  const shown = values.map(
    (value) => options.find(({ exportValue }) => exportValue === value)?.displayValue ?? value,
  );
  return shown.join('、').replace(/\r\n?/g, '\n').trim();
}

export const widthOf = (sign: string): number => (sign > '\u2e80' ? 2 : 1);

/** Within a text that reaches over a field: the line or gap that was left for its value. */
function gapAt({ text, x, width }: Piece, from: number): [start: number, end: number] {
  const signs = Array.from(text, widthOf);
  const all = signs.reduce((sum, one) => sum + one, 0);
  const wanted = ((from - x) / width) * all;
  let [at, passed] = [0, 0];
  while (at < signs.length && passed + signs[at]! / 2 < wanted) passed += signs[at++]!;
  const gap = Array.from(text.matchAll(/[_＿.…]{2,}|\s{2,}/g)).find(
    ({ index, 0: { length } }) => index - 2 <= at && at < index + length,
  );
  return gap ? [gap.index, gap.index + gap[0].length] : [at, at];
}

interface Filling {
  start: number;
  end: number;
  value: string;
}

function filledIn(text: string, fillings: Filling[]): string {
  let [filled, done] = ['', 0];
  for (const { start, end, value } of fillings.toSorted((a, b) => a.start - b.start)) {
    filled += text.slice(done, start) + BEFORE + value + AFTER;
    done = Math.max(done, end);
  }
  return filled + text.slice(done);
}

/** Puts what was filled into a page's form where it is to be seen: beside its label, or between the lines. */
export async function fillFields(page: PDFPageProxy, pieces: Piece[]): Promise<void> {
  const fields = ((await page.getAnnotations()) as Annotation[])
    .map((field) => ({ value: valueOf(field), rect: field.rect }))
    .filter(({ value }) => value)
    .toSorted((a, b) => a.rect[0] - b.rect[0]);
  const printed = pieces.filter(({ text }) => text.trim());
  const fillings = new Map<Piece, Filling[]>();
  for (const { value, rect } of fields) {
    const [x, bottom, , top] = rect;
    const fill = (piece: Piece, [start, end]: [number, number]): void => {
      fillings.set(piece, [...(fillings.get(piece) ?? []), { start, end, value }]);
    };
    const line = printed.filter(({ y, height }) => y + height / 2 > bottom && y + height / 4 < top);
    const left = line.filter((piece) => piece.x <= x + 1).toSorted((a, b) => b.x - a.x)[0];
    const right = line.toSorted((a, b) => a.x - b.x)[0];
    if (left && left.x + left.width > x + 1) fill(left, gapAt(left, x));
    else if (left) fill(left, [left.text.length, left.text.length]);
    else if (right) fill(right, [0, 0]);
    else {
      const next = pieces.findIndex(({ text, y }) => text.trim() && y < bottom);
      const at = next < 0 ? pieces.length : next;
      // The other fields beside it go on in its line.
      const own = { text: BEFORE, x, y: bottom, width: 0, height: top - bottom };
      const end = { ...own, text: '\n' };
      pieces.splice(at, 0, ...(/(^|\n)$/.test(pieces[at - 1]?.text ?? '') ? [] : [end]), own, end);
      printed.push(own);
      fill(own, [1, 1]);
    }
  }
  for (const [piece, own] of fillings) piece.text = filledIn(piece.text, own);
}

/** A value keeps apart from the words beside it. */
export const joinValues = (text: string): string =>
  text
    .replace(/(?<=[\p{L}\p{N}])\ue000|\ue001(?=[\p{L}\p{N}\ue000])/gu, ' ')
    .replace(/[\ue000\ue001]/g, '');
