import {
  read,
  set_cptable,
  utils,
  type CellObject,
  type WorkBook,
  type WorkSheet,
} from '@e965/xlsx';
import { cellText, numberKind, textOfCell, typedCell } from './cell-text.ts';
import {
  NEEDS_PASSWORD,
  Unreadable,
  type Cell,
  type Content,
  type ParseJob,
  type Row,
  type Table,
} from '../content.ts';
import { splitRows } from './csv.ts';
import { HEADER_SEARCH } from './header.ts';
import { isLegacyWorkbook, recordsOf } from './legacy-workbook.ts';
import { isClosed, isZip, repack, unpackParts } from '../office-file.ts';
import { firstHeader, splitTables } from './split-tables.ts';
import { decodeText } from '../text.ts';

const options = { dense: true, cellNF: true, cellFormula: false, cellHTML: false };

const [DIGIT_0, DIGIT_9, MINUS, TAG_END] = Buffer.from('09->');
const LONG = 16;

const isDigit = (byte = 0): boolean => byte >= DIGIT_0! && byte <= DIGIT_9!;

/** Whether a number begins an element and has more digits than a spreadsheet keeps. Most sheets have none. */
function hasLongNumber(sheet: Buffer): boolean {
  // So many digits in a row can't lie between two of the bytes that are looked at.
  for (let at = LONG - 1; at < sheet.length; at += LONG) {
    if (!isDigit(sheet[at])) continue;
    let [start, end] = [at, at + 1];
    while (isDigit(sheet[start - 1])) start -= 1;
    while (isDigit(sheet[end])) end += 1;
    const before = sheet[start - 1];
    if (end - start >= LONG && (before === TAG_END || before === MINUS)) return true;
    at = end;
  }
  return false;
}

/** Other programs than Excel store a card's nineteen digits as a number. Read as one, it would lose the last three. */
function withLongNumbersAsText(sheet: Buffer): Buffer {
  if (!hasLongNumber(sheet)) return sheet;
  const marked = sheet
    .toString('latin1')
    .replace(
      /<c( [^<>]*)?>(?=\s*<v>-?\d{16,}<)/g,
      (_, attributes: string = '') => `<c${attributes.replace(/ t="\w+"/, '')} t="str">`,
    );
  return Buffer.from(marked, 'latin1');
}

const REFERENCE = /&#(?:(\d{3,})|x([\da-f]{2,}));/gi;

/** Written as what they stand for: of each, the library makes one sign of 16 bits, and 𠮷 needs two. */
const withoutReferences = (xml: string, write = (sign: string): string => sign): string =>
  xml.replace(REFERENCE, (reference, decimal?: string, hex = '') => {
    const code = decimal ? Number(decimal) : parseInt(hex, 16);
    return code > 127 && code <= 0x10ffff ? write(String.fromCodePoint(code)) : reference;
  });

const withoutReferencesIn = (part: Buffer): Buffer =>
  part.includes('&#')
    ? Buffer.from(
        withoutReferences(part.toString('latin1'), (sign) => Buffer.from(sign).toString('latin1')),
        'latin1',
      )
    : part;

const NOT_CALCULATED = '有公式尚未计算，其结果为空，请用 Excel 或 WPS 打开并保存后重试';
const NO_VALUE = ['</f></c>', '</f><v></v>', '</f><v/>', '</f><v />'];
/** An empty text is a value. */
const UNCALCULATED = /<c(?![^<>]* t="str")[^<>]*><f[^<>]*>[^<]*<\/f>(<\/c>|<v *\/>|<v><\/v>)/;

/** Scripts and ERP systems write formulas and leave their values to Excel. */
const hasUncalculated = (sheet: Buffer): boolean =>
  sheet.includes('</f>') &&
  NO_VALUE.some((sign) => sheet.includes(sign)) &&
  UNCALCULATED.test(sheet.toString('latin1'));

const hidesSomething = (sheet: Buffer): boolean =>
  ['hidden="1"', 'hidden="true"'].some((sign) => sheet.includes(sign));

/**
 * The look of a cell in a format that each language of Excel shows in its own way, 2024年3月5日 among them. The library
 * knows them by what they show. Some programs define one in every workbook, whether or not a cell has it.
 */
const LOCAL_FORMAT = /<(?:\w+:)?xf\s[^<>]*numFmtId=["'](2[7-9]|3[0-6]|5[0-8]|7[1-9]|8[01])["']/;

/** What is shown in each cell, rather than stored, takes the library a tenth of its time. */
const needsShownText = (name: string, part: Buffer): boolean =>
  name === 'xl/styles.xml'
    ? LOCAL_FORMAT.test(part.toString('latin1'))
    : [' t="e"', " t='e'"].some((error) => part.includes(error));

async function openZipped(bytes: Buffer, notes: string[]): Promise<WorkBook> {
  const parts = await unpackParts(bytes);
  // Only then does the library tell which rows and columns are hidden, and takes its time for it.
  let cellStyles = false;
  let showsText = false;
  for (const [name, part] of parts) {
    showsText ||= /^xl\/(styles|worksheets\/[^/]+)\.xml$/.test(name) && needsShownText(name, part);
    if (/^xl\/[^/]+\.xml$/.test(name)) parts.set(name, withoutReferencesIn(part));
    if (!/^xl\/worksheets\/[^/]+\.xml$/.test(name)) continue;
    if (!isClosed(part, 'worksheet')) throw new Error(`${name} breaks off`);
    cellStyles ||= hidesSomething(part);
    parts.set(name, withLongNumbersAsText(withoutReferencesIn(part)));
    if (notes.length === 0 && hasUncalculated(part)) notes.push(NOT_CALCULATED);
  }
  return read(repack(parts), { ...options, cellStyles, cellText: showsText });
}

async function openLegacy(bytes: Buffer): Promise<WorkBook> {
  const records = recordsOf(bytes);
  // Before 1997 texts were stored in the system's code page.
  set_cptable(await import('@e965/xlsx/dist/cpexcel.full.mjs'));
  try {
    return read(records, options);
  } catch (error) {
    throw /password|encrypt/i.test(String(error)) ? new Unreadable(NEEDS_PASSWORD) : error;
  }
}

/** Banks and ERP systems export web tables and tab-separated text under the name of a workbook. */
function openDisguised(bytes: Buffer): WorkBook {
  const text = decodeText(bytes);
  if (/^\s*</.test(text) && /<\/(table|(\w+:)?Workbook)>/i.test(text)) {
    return read(withoutReferences(text.trimStart()), { ...options, type: 'string', raw: true });
  }
  const rows = text.includes('\t') ? splitRows(text, '\t').rows : [];
  if (rows.filter((row) => row.length > 1).length < 2) throw new Error('no table');
  return utils.book_new(utils.aoa_to_sheet(rows, { dense: true }), 'Sheet1');
}

/** Goes by the first bytes: left to itself, the library reads any noise as a workbook. */
async function openWorkbook(bytes: Buffer, notes: string[]): Promise<WorkBook> {
  if (isZip(bytes)) return openZipped(bytes, notes);
  return isLegacyWorkbook(bytes) ? openLegacy(bytes) : openDisguised(bytes);
}

/**
 * The rows that hold a value, each up to its last value. A label merged over several rows stands in each of them; a
 * merged number stays in the first, or a sum would count it again.
 */
function* rowsOf(sheet: WorkSheet, date1904: boolean, typed = false): Generator<Row> {
  const data: (CellObject[] | undefined)[] = sheet['!data'] ?? [];
  const merges = (sheet['!merges'] ?? []).toSorted((a, b) => b.s.r - a.s.r);
  const wide = new Set(merges.map(({ s: start, e: end }) => (end.c > start.c ? start.r : -1)));
  const labels = new Map<number, { text: string; lastRow: number }>();
  const valueOf = typed ? typedCell : cellText;
  for (const key of Object.keys(data)) {
    const at = Number(key);
    const cells: Cell[] = Array.from(data[at] ?? [], (cell) => valueOf(cell, date1904));
    while (cells.at(-1) === '') cells.pop();
    if (cells.length === 0) continue;
    while (merges.length > 0 && merges.at(-1)!.s.r < at) {
      const { s: start, e: end } = merges.pop()!;
      const cell = data[start.r]?.[start.c];
      const isLabel = cell && (cell.t === 's' || numberKind(cell) === 'date');
      if (isLabel) labels.set(start.c, { text: cellText(cell, date1904), lastRow: end.r });
    }
    for (const [column, { text, lastRow }] of labels) {
      if (lastRow < at || !text) labels.delete(column);
      else if ((cells[column] ?? '') === '') cells[column] = text;
    }
    yield {
      number: at + 1,
      cells: labels.size > 0 ? Array.from(cells, (cell?: Cell) => cell ?? '') : cells,
      isMerged: labels.size > 0,
      isWide: wide.has(at),
    };
  }
}

/** The first items of what may be a long way to go. */
function take<Item>(items: Iterator<Item>, count: number): Item[] {
  const taken: Item[] = [];
  while (taken.length < count) {
    const { done, value } = items.next();
    if (done) break;
    taken.push(value);
  }
  return taken;
}

function* both<Item>(first: Item[], others: Iterable<Item>): Generator<Item> {
  yield* first;
  yield* others;
}

/** A line break within a cell would shift the cells after it. */
function lineOf(cells: string[]): string {
  const line = cells.join('\t');
  return /[\r\n]/.test(line) ? cells.map((cell) => cell.replace(/\s+/g, ' ')).join('\t') : line;
}

/** Titles above the header belong to the text, but to no table. */
function readSheet(all: Generator<Row>, { headerRow, maxChars, tablesOnly }: ParseJob) {
  const lines: string[] = [];
  const body: Row[] = [];
  let count = 0;
  let truncated = false;
  const first = headerRow === undefined ? take(all, HEADER_SEARCH) : [];
  const found = firstHeader(first);
  const last = headerRow ?? first[found.at]?.number ?? 0;
  let { names } = found;
  for (const row of both(first, all)) {
    const { number, cells } = row;
    truncated = count >= maxChars;
    if (truncated) break;
    if (headerRow !== undefined && number < headerRow) continue;
    if (number === headerRow) names = cells.map(textOfCell);
    if (number > last) body.push(row);
    if (tablesOnly) continue;
    const line = lineOf(cells.map(textOfCell));
    lines.push(line);
    if (number > last) count += line.length;
  }
  const tables =
    headerRow === undefined
      ? splitTables(found, body)
      : [{ header: names, rows: body.map(({ cells }) => cells) }];
  return { lines, body, tables, count, truncated, isEmpty: first.length === 0 };
}

export async function parseExcel(bytes: Buffer, job: ParseJob): Promise<Content> {
  const { maxChars, sheetName } = job;
  const notes: string[] = [];
  const book = await openWorkbook(bytes, notes);
  const sheets = book.SheetNames;
  if (sheets.length === 0) throw new Error('no sheets');
  const date1904 = Boolean(book.Workbook?.WBProps?.date1904);
  const text: string[] = [];
  const tables: Table[] = [];
  let left = maxChars;
  let truncated = false;
  let hiddenRows = 0;
  const hiddenColumns = new Set<string>();
  const withoutRecords: string[] = [];

  // Lists that a template chooses from, mostly: no rows that anyone wants merged.
  const hidden = job.tablesOnly
    ? sheets.filter((_, at) => book.Workbook?.Sheets?.[at]?.Hidden)
    : [];
  if (hidden.length > 0) notes.push(`的隐藏工作表未并入：${hidden.join('、')}`);

  for (const name of sheets.filter((each) => !sheetName || each === sheetName)) {
    if (hidden.includes(name)) continue;
    const sheet = book.Sheets[name];
    // The library drops a sheet that it can't read and goes on.
    if (!sheet) throw new Unreadable(`工作表「${name}」已损坏，无法读取`);
    const rows = rowsOf(sheet, date1904, job.typed);
    if (left <= 0) {
      truncated ||= !rows.next().done;
      continue;
    }
    const { lines, body, tables: own, ...found } = readSheet(rows, { ...job, maxChars: left });
    text.push(`[Sheet: ${name}]`, ...lines);
    left -= found.count;
    truncated = found.truncated;
    const filled = own.filter((table) => table.rows.length > 0);
    tables.push(...filled.map((table) => ({ ...table, sheet: name })));
    if (filled.length === 0 && !found.isEmpty) withoutRecords.push(name);
    const about = sheet['!rows'] ?? [];
    hiddenRows += body.filter(({ number }) => about[number - 1]?.hidden).length;
    for (const [at, column] of (sheet['!cols'] ?? []).entries()) {
      const title = filled[0]?.header[at]?.trim();
      if (column?.hidden && title) hiddenColumns.add(title);
    }
  }
  if (tables.length > 0 && withoutRecords.length > 0 && job.tablesOnly) {
    notes.push(`的工作表中没有数据行，未并入：${withoutRecords.join('、')}`);
  }
  // By a filter, mostly, that somebody has left on.
  if (hiddenRows > 0 && job.tablesOnly) {
    notes.push(`有 ${hiddenRows} 行在原表中是隐藏的，已一并读取`);
  }
  // What nobody was meant to see, such as the numbers of identity cards.
  if (hiddenColumns.size > 0 && job.tablesOnly) {
    notes.push(`有在原表中隐藏的列，已一并读取：${[...hiddenColumns].join('、')}`);
  }
  return { text: text.join('\n'), truncated, tables, sheets, notes };
}
