import { textOfCell } from './cell-text.ts';
import type { Cell, Row, Table } from '../content.ts';
import { simplified } from '../../../support/values/simplified.ts';
import {
  filledIn,
  findHeader,
  HEADER_SEARCH,
  holdsData,
  isFigure,
  isFilled,
  isForm,
  isSaid,
  namesOfFigures,
  type Header,
} from './header.ts';

/** Has one value only, as titles and remarks do. */
function isAlone({ cells }: Row): boolean {
  let filled = 0;
  for (const cell of cells) if (isFilled(cell) && (filled += 1) > 1) return false;
  return true;
}

export const isApart = (rows: Row[], at: number): boolean =>
  at === 0 || rows[at]!.number > rows[at - 1]!.number + 1;

interface TopHeader extends Header {
  /** The rows above it. */
  titles: Row[];
  namesFigures: string[];
  /** It is a record, as far as one can tell. */
  isData: boolean;
}

function headerOf(rows: Row[]): TopHeader {
  const texts = rows.map(({ cells }) => cells.map(textOfCell));
  const header = findHeader(texts, rows);
  const { names, at } = header;
  // Of a header in two lines, the upper one is no title.
  const lines = names === texts[at] ? 1 : 2;
  // Spread into it, the header would take a third of a long list's time.
  return {
    names,
    at,
    titles: rows.slice(0, Math.max(at + 1 - lines, 0)),
    namesFigures: namesOfFigures(header, texts),
    isData: holdsData(names, texts.slice(at + 1)),
  };
}

/** Of the first rows: the header of the first table. */
export function firstHeader(rows: Row[]): TopHeader {
  const header = headerOf(rows);
  if (!header.isData) return header;
  // The number of an account may stand above its list without a colon.
  const width = filledIn(header.names);
  const start = rows.findIndex(({ cells }) => filledIn(cells) > width);
  const next = headerOf(rows.slice(Math.max(start, 0)));
  if (next.isData || next.namesFigures.length < 2) return header;
  return { ...next, at: start + next.at, titles: rows.slice(0, start + next.titles.length) };
}

const textIn = ({ cells }: Row): string => cells.map(textOfCell).filter(isFilled).join(' ');

/** "二、设备采购" */
const NUMBERED = /^[(（]?([一二三四五六七八九十]+|\d\d?)[)）、.．](?!\d)/;
const isNumbered = (row: Row): boolean => NUMBERED.test(textIn(row));

/** A title, what a form says, or the one with the other beside it. */
function isCaption(row: Row): boolean {
  const cells = row.cells.map(textOfCell).filter(isFilled);
  return cells.length === 1 || isForm(cells) || isForm(cells.slice(1));
}

/** The titles right above a row. What stands close below a table, and apart from the next one, belongs to it. */
function titlesAbove(rows: Row[], at: number, { rows: own }: Table): Row[] {
  const most = Math.min(own.length, HEADER_SEARCH);
  let top = at;
  while (at - top < most && isAlone(rows[top - 1]!)) top -= 1;
  const areTitles = at - top < most && (isApart(rows, top) || !isApart(rows, at));
  return areTitles ? rows.slice(top, at) : [];
}

/** 面议, 待定, 未付 */
const NO_AMOUNT = /^([待未暂无免缺见].{0,2}|.议|时价)$/;

/** SH03 and SH04 are of one kind. */
const lettersIn = (cell: Cell = ''): string => textOfCell(cell).replaceAll(/\P{L}/gu, '');

/**
 * Has such a word for its only amount, nothing where the next record has an amount, one word for two, or 盒 where another
 * record has it. A header has none of these.
 */
const isRecord = ({ names, namesFigures }: TopHeader, next: Cell[], above: Cell[][]): boolean =>
  namesFigures.every((name) => NO_AMOUNT.test(simplified(name))) ||
  next.some((cell, at) => at > 0 && isFigure(textOfCell(cell)) && !isSaid(names[at])) ||
  names.some((name, at) => {
    const letters = lettersIn(name);
    return (
      letters !== '' &&
      (names.indexOf(name) < at ||
        [next, ...above].some((cells) => lettersIn(cells[at]) === letters))
    );
  });

/**
 * A header below an empty row or a title. It shares a name with the last one, is wider, or has a title as that one has:
 * else it may be a record with words in place of its amounts.
 */
function nextHeader(rows: Row[], at: number, last: Table, isTitled: boolean) {
  const { header: known, rows: own } = last;
  const before = rows[at - 1]!;
  const isBelowTitle = isAlone(before) && (known.length > 2 || isNumbered(before));
  if (!isBelowTitle && !isApart(rows, at)) return undefined;
  let end = at + 1;
  while (end < rows.length && end - at < HEADER_SEARCH && !isApart(rows, end)) end += 1;
  const header = headerOf(rows.slice(at, end));
  const { names, namesFigures, isData } = header;
  if (isData || namesFigures.length === 0 || !header.titles.every(isCaption)) return undefined;
  const above = titlesAbove(rows, at, last);
  const titles = [...above, ...header.titles];
  const shared = titles.length > 0 ? names.filter(isFilled) : namesFigures;
  const isOther =
    filledIn(names) > filledIn(known) ||
    shared.some((name) => known.includes(name)) ||
    (isTitled &&
      (titles.some(isNumbered) ||
        (titles.length > 0 && filledIn(names) > 2 && isApart(rows, at - above.length))) &&
      !isRecord(header, rows[at + header.at + 1]!.cells, own.slice(0, own.length - above.length)));
  return isOther ? { ...header, titles, above } : undefined;
}

const UNIT =
  /单位[:：]\s*(?:人民币\s*)?((?:港[币元]|美元|欧元)?\s*[百千万亿]*[港美欧]?[元圆]|港币|(?:HK|US)\$(?:['’]000)?|HKD|USD)/;

/** A merged table has no titles, and 100 beside 1,000,000 must not look like less. */
const unitIn = (titles: Row[]): string | undefined =>
  UNIT.exec(simplified(titles.map(textIn).join(' ')))?.[1]
    ?.replace(/\s/g, '')
    .replace(/^(HK\$|HKD|港币元?)$/, '港元');

/** Where the table beside this one begins: below the same names once more, or below one of them past an empty column. */
function besideIn({ header, rows }: Table): { end: number; start: number } | undefined {
  const again = header.indexOf(header[0] ?? '', 1);
  const isRepeated =
    again > 1 && isFilled(header[0]) && header.every((name, at) => name === header[at % again]);
  if (isRepeated) return { end: again, start: again };
  const end = header.findIndex(
    (name, at) =>
      !name.trim() &&
      header.slice(at + 1).some((other) => other.trim() && header.indexOf(other) < at) &&
      !rows.some((row) => isFilled(row[at] ?? '')),
  );
  return end > 0 ? { end, start: end + 1 } : undefined;
}

/** A long list is printed in several columns, and small tables stand side by side. */
function apart(table: Table): Table[] {
  const beside = besideIn(table);
  if (!beside) return [table];
  const part = (from: number, to?: number): Table => ({
    ...table,
    titles: from > 0 ? [] : table.titles,
    header: table.header.slice(from, to),
    rows: table.rows.map((row) => row.slice(from, to)).filter((row) => row.some(isFilled)),
  });
  return [part(0, beside.end), ...apart(part(beside.start))];
}

/** A sheet may hold several tables, one below the other, each with a header of its own. `rows` stand below the first. */
export function splitTables(first: TopHeader, rows: Row[]): Table[] {
  const tables: Table[] = [];
  let isTitled = false;
  const begin = ({ names, titles }: TopHeader): void => {
    isTitled = titles.length > 0;
    tables.push({
      header: names,
      rows: [],
      unit: unitIn(titles) ?? tables.at(-1)?.unit,
      titles: titles.map(textIn),
    });
  };
  begin(first);
  for (let at = 0; at < rows.length; at += 1) {
    const last = tables.at(-1)!;
    const { rows: own } = last;
    const next = own.length > 0 && nextHeader(rows, at, last, isTitled);
    if (next) {
      own.length -= next.above.length;
      begin(next);
      at += next.at;
    } else {
      // Titles among the records are those of groups.
      if (isTitled && own.length > 0 && isAlone(rows[at - 1]!)) isTitled = isCaption(rows[at]!);
      own.push(rows[at]!.cells);
    }
  }
  return tables.flatMap(apart).filter(({ rows: own }) => own.length > 0);
}
