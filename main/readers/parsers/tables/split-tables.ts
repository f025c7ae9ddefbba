import { textOfCell } from './cell-text.ts';
import type { Row, Table } from '../content.ts';
import { simplified } from '../../../support/values/simplified.ts';
import {
  filledIn,
  findHeader,
  HEADER_SEARCH,
  holdsData,
  isFilled,
  namesOfFigures,
  type Header,
} from './header.ts';

/** Has one value only, as titles and remarks do. */
function isAlone({ cells }: Row): boolean {
  let filled = 0;
  for (const cell of cells) if (isFilled(cell) && (filled += 1) > 1) return false;
  return true;
}

const isApart = (rows: Row[], at: number): boolean =>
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
  // Of a header in two lines, the upper one is no title.
  const lines = header.names === texts[header.at] ? 1 : 2;
  return {
    ...header,
    titles: rows.slice(0, Math.max(header.at + 1 - lines, 0)),
    namesFigures: namesOfFigures(header, texts),
    isData: holdsData(header.names, texts.slice(header.at + 1)),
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

/**
 * A header below an empty row or a title. It shares a name with the last one, or is wider: else it may be a record with
 * words in place of its amounts.
 */
function nextHeader(rows: Row[], at: number, known: string[]): TopHeader | undefined {
  if (!isApart(rows, at) && !(known.length > 2 && isAlone(rows[at - 1]!))) return undefined;
  let end = at + 1;
  while (end < rows.length && end - at < HEADER_SEARCH && !isApart(rows, end)) end += 1;
  const header = headerOf(rows.slice(at, end));
  const { names, namesFigures, titles, isData } = header;
  if (isData || !titles.every(isAlone)) return undefined;
  const isWider = filledIn(names) > filledIn(known);
  const hasTitle = titles.length > 0 || !isApart(rows, at);
  const isShared = (hasTitle ? names.filter(isFilled) : namesFigures).some((name) =>
    known.includes(name),
  );
  return namesFigures.length > 0 && (isWider || isShared) ? header : undefined;
}

const textIn = ({ cells }: Row): string => cells.map(textOfCell).filter(isFilled).join(' ');

const UNIT = /单位[:：]\s*(?:人民币\s*)?((?:港币|美元|欧元)?\s*[百千万亿]*[元圆]|港币|美元|欧元)/;

/** A merged table has no titles, and 100 beside 1,000,000 must not look like less. */
const unitIn = (titles: Row[]): string | undefined =>
  UNIT.exec(simplified(titles.map(textIn).join(' ')))?.[1]?.replace(/\s/g, '');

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
  const begin = ({ names, titles }: TopHeader): void => {
    tables.push({
      header: names,
      rows: [],
      unit: unitIn(titles) ?? tables.at(-1)?.unit,
      titles: titles.map(textIn),
    });
  };
  begin(first);
  for (let at = 0; at < rows.length; at += 1) {
    const { header: known, rows: own } = tables.at(-1)!;
    const next = own.length > 0 && nextHeader(rows, at, known);
    if (next) {
      let top = at;
      while (at - top < own.length && isAlone(rows[top - 1]!)) top -= 1;
      // What stands close below a table, and apart from the next one, belongs to it.
      if (at - top < own.length && (isApart(rows, top) || !isApart(rows, at))) {
        next.titles.unshift(...rows.slice(top, at));
        own.length -= at - top;
      }
      begin(next);
      at += next.at;
    } else own.push(rows[at]!.cells);
  }
  return tables.flatMap(apart).filter(({ rows: own }) => own.length > 0);
}
