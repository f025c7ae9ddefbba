/*
 * Turns a finished sheet into worksheet XML, handed out as UTF-8 pieces while it is being made.
 * sheetXml writes the opening, passes each row to the function that rowWriter returns, then writes
 * the closing parts. Both add to one Utf8 buffer, which is emptied between rows, so a large sheet
 * never stands in memory as a whole. Being a generator, it does nothing until its pieces are asked
 * for.
 */
import { Utf8 } from '../shared/utf8.ts';
import { colLetter, heightFor } from './cells.ts';
import { CENTS } from './number-format.ts';
import { DEFAULT_WIDTH, isTotal, kindOf, type Cell, type Sheet } from './sheet.ts';
import { ROWS, type RowKind, type StyleBook } from './style.ts';

/** So many bytes are compressed at a time. */
const PIECE = 200_000;

/**
 * Begins with the quote that closes the style attribute, since addRest writes only the number
 * before it.
 */
const TEXT = '" t="inlineStr"><is><t>';
const TEXT_WITH_SPACE = '" t="inlineStr"><is><t xml:space="preserve">';

/** Excel reads `_x0041_` as "A" unless its first sign is written in the same way. */
const withoutCodes = (text: string): string =>
  text.includes('_x') ? text.replaceAll(/_(?=x[0-9a-f]{4}_)/gi, '_x005F_') : text;

/** Writes the rows of one sheet, each cell with its look. */
function rowWriter({ formats, widths }: Sheet, styles: StyleBook, out: Utf8) {
  // Made once per sheet, as each row needs them. A row longer than the widths adds its missing
  // letters when it is written.
  const letters = widths.map((_, at) => colLetter(at + 1));
  /** By kind of row: the look of texts, then that of the numbers in each column. */
  const looks = new Map<RowKind, { text: number; numbers: number[] }>();
  const looksOf = (kind: RowKind) => {
    const own = looks.get(kind) ?? { text: styles.placeOf(kind), numbers: [] };
    looks.set(kind, own);
    return own;
  };

  // An empty text still gives a cell, so its look is kept.
  function addText(text: string): void {
    if (!text) out.add('"/>');
    else {
      // Without the attribute, spaces at the ends and line feeds may be lost on reading.
      out.add(/^\s|\s$|\n/.test(text) ? TEXT_WITH_SPACE : TEXT);
      out.addEscaped(withoutCodes(text));
      out.add('</t></is></c>');
    }
  }

  /** Of its look and its value; all before that is the same for each cell. */
  function addRest(value: NonNullable<Cell>, kind: RowKind, at: number): void {
    const { text, numbers } = looksOf(kind);
    if (typeof value === 'string') {
      out.add(`${text}`);
      addText(value);
    } else if (typeof value === 'number') {
      // The look depends on kind and column alone, so it is looked up once for each pair and then
      // reused.
      out.add(`${(numbers[at] ??= styles.placeOf(kind, formats[at] ?? ''))}"><v>${value}</v></c>`);
    } else if (typeof value === 'boolean') {
      out.add(`${text}" t="b"><v>${Number(value)}</v></c>`);
    } else if (isTotal(value)) {
      const { formula, result } = value;
      // A result with a fraction gets two decimals even in a column of whole numbers: 2.5 under
      // `#,##0` shows as 2.50. Counts take the plain format instead.
      const own = Number.isInteger(result) ? formats[at] : CENTS;
      const place = styles.placeOf(kind, formula.startsWith('COUNT') ? '0' : own);
      out.add(`${place}"><f>${formula}</f><v>${result}</v></c>`);
    } else out.add(`${styles.placeOf(kind, value.format)}"><v>${value.value}</v></c>`);
  }

  // Starts from the usual height of the kind and grows to the tallest text. Numbers don't wrap, so
  // they are passed over.
  function heightOf(cells: Cell[], kind: RowKind): number {
    let { height } = ROWS[kind];
    for (let at = 0; at < cells.length; at += 1) {
      const value = cells[at];
      if (typeof value !== 'string') continue;
      const needed = heightFor(value, widths[at] ?? DEFAULT_WIDTH, ROWS[kind].signWidth);
      if (needed > height) height = needed;
    }
    return height;
  }

  return (cells: Cell[], kind: RowKind, row: number): void => {
    // For row 7 and the second column, the pieces join to `<c r="B7" s="`, and addRest goes on
    // from there.
    const toStyle = `${row}" s="`;
    out.add(`<row r="${row}" ht="${heightOf(cells, kind)}" customHeight="1">`);
    for (let at = 0; at < cells.length; at += 1) {
      const value = cells[at];
      // Each cell names its own place, so a gap doesn't shift those after it.
      if (value === null || value === undefined) continue;
      out.add('<c r="');
      out.add((letters[at] ??= colLetter(at + 1)));
      out.add(toStyle);
      addRest(value, kind, at);
    }
    out.add('</row>');
  };
}

function view({ rows, columns }: Sheet['frozen']): string {
  if (!rows && !columns) return '<sheetView workbookViewId="0"/>';
  const pane = rows && columns ? 'bottomRight' : rows ? 'bottomLeft' : 'topRight';
  const split = `${columns ? ` xSplit="${columns}"` : ''}${rows ? ` ySplit="${rows}"` : ''}`;
  // The first cell that scrolls: one frozen row and no column give A2.
  const corner = `${colLetter(columns + 1)}${rows + 1}`;
  return `<sheetView workbookViewId="0"><pane${split} topLeftCell="${corner}" activePane="${pane}" state="frozen"/></sheetView>`;
}

function columnList(widths: Sheet['widths']): string {
  const columns = widths.map((width, at) =>
    width ? `<col min="${at + 1}" max="${at + 1}" width="${width}" customWidth="1"/>` : '',
  );
  // The format allows no empty `cols` element, so it is left out when no width is known.
  return columns.some(Boolean) ? `<cols>${columns.join('')}</cols>` : '';
}

/** On paper: A4 across, one page wide and as many long as it takes. */
export function* sheetXml(sheet: Sheet, styles: StyleBook): Generator<Uint8Array> {
  const { rows, totals, widths, filter, frozen } = sheet;
  const out = new Utf8();
  const write = rowWriter(sheet, styles, out);
  out.add(
    '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\n' +
      '<worksheet xmlns="http://schemas.openxmlformats.org/spreadsheetml/2006/main">' +
      '<sheetPr><pageSetUpPr fitToPage="1"/></sheetPr>' +
      `<sheetViews>${view(frozen)}</sheetViews><sheetFormatPr defaultRowHeight="22" customHeight="1"/>` +
      `${columnList(widths)}<sheetData>`,
  );
  for (let at = 0; at < rows.length; at += 1) {
    write(rows[at]!, kindOf(at), at + 1);
    // Gives nothing until more than PIECE bytes have gathered, so pieces end between rows.
    yield* out.take(PIECE);
  }
  // Has to come before `sheetData` is closed, directly below the last row.
  if (totals) write(totals, 'totals', rows.length + 1);
  out.add(
    `</sheetData>${filter ? `<autoFilter ref="${filter}"/>` : ''}` +
      '<pageMargins left="0.5" right="0.5" top="0.6" bottom="0.6" header="0.3" footer="0.3"/>' +
      '<pageSetup paperSize="9" orientation="landscape" fitToHeight="0"/></worksheet>',
  );
  // Hands out what is left, however little.
  yield* out.take();
}
