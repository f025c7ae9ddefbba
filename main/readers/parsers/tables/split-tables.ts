import { textOfCell } from './cell-text.ts';
import type { Row, Table } from '../content.ts';
import { findHeader, HEADER_SEARCH, isFigure, type Header } from './header.ts';

const YEAR = /^(19|20)\d\d年?$/;

const isFilled = (cell: string | number): boolean => typeof cell === 'number' || cell.trim() !== '';

/** Has one value only, as titles and remarks do. */
function isAlone({ cells }: Row): boolean {
  let filled = 0;
  for (const cell of cells) if (isFilled(cell) && (filled += 1) > 1) return false;
  return true;
}

/** The rows from here on, up to an empty one. */
function blockAt(rows: Row[], start: number): string[][] {
  let end = start + 1;
  while (end < rows.length && end - start < HEADER_SEARCH && !isApart(rows, end)) end += 1;
  return rows.slice(start, end).map(({ cells }) => cells.map(textOfCell));
}

const isApart = (rows: Row[], at: number): boolean =>
  at === 0 || rows[at]!.number > rows[at - 1]!.number + 1;

/** The header that a block begins with, and how many of its names stand above figures. */
function headerOf(block: string[][]): (Header & { aboveFigures: number }) | undefined {
  const header = findHeader(block);
  const below = block.slice(header.at + 1);
  const isNamed = header.names.every((name) => !isFigure(name) || YEAR.test(name));
  if (below.length === 0 || !isNamed) return undefined;
  const aboveFigures = header.names.filter(
    (name, column) => name.trim() && below.some((row) => isFigure(row[column] ?? '')),
  ).length;
  return { ...header, aboveFigures };
}

/** Of the first rows: the header of the first table. An account's name and number above it make no table of their own. */
export function firstHeader(rows: Row[]): Header {
  for (let at = 0; at < rows.length; at += 1) {
    if (!isApart(rows, at)) continue;
    const header = headerOf(blockAt(rows, at));
    if (header && (header.aboveFigures > 0 || header.names.filter(isFilled).length > 2)) {
      return { ...header, at: at + header.at };
    }
  }
  return findHeader(rows.map(({ cells }) => cells.map(textOfCell)));
}

/**
 * A header below an empty row or a title. It shares a name with the last one, or has a title of its own: else it may be a
 * row of data with words in place of its amounts.
 */
function nextHeader(rows: Row[], at: number, known: string[]): Header | undefined {
  const isTitled = known.length > 2 && isAlone(rows[at - 1]!);
  if (!isTitled && !isApart(rows, at)) return undefined;
  const header = headerOf(blockAt(rows, at));
  if (!header) return undefined;
  const above = rows.slice(at, at + header.at);
  const titles = above.filter(isAlone);
  // Besides them, only the upper line of a header.
  if (above.length > titles.length + 1) return undefined;
  const hasTitle = titles.length > 0 || (isTitled && isApart(rows, at - 1));
  const isKnown = header.names.some((name) => name.trim() && known.includes(name));
  return isKnown || (hasTitle && header.aboveFigures > 0) ? header : undefined;
}

const UNIT = /单位[:：]\s*(?:人民币\s*)?((?:港币|美元|欧元)?\s*[百千万亿]*[元圆]|港币|美元|欧元)/;

/** A merged table has no titles, and 100 beside 1,000,000 must not look like less. */
export const unitIn = (titles: Row[]): string | undefined =>
  UNIT.exec(titles.flatMap(({ cells }) => cells).join(' '))?.[1]?.replace(/\s/g, '');

/** Where the table beside this one begins: below the same names once more, or below one of them past an empty column. */
function besideIn({ header, rows }: Table): { end: number; start: number } | undefined {
  const again = header.indexOf(header[0] ?? '', 1);
  const isRepeated = again > 1 && header.every((name, at) => name === header[at % again]);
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
    header: table.header.slice(from, to),
    rows: table.rows.map((row) => row.slice(from, to)).filter((row) => row.some(isFilled)),
  });
  return [part(0, beside.end), ...apart(part(beside.start))];
}

/** A sheet may hold several tables, one below the other, each with a header of its own. */
export function splitTables(names: string[], rows: Row[], unit?: string): Table[] {
  const tables: Table[] = [{ header: names, rows: [], unit }];
  for (let at = 0; at < rows.length; at += 1) {
    const { header: known, rows: own } = tables.at(-1)!;
    const header = own.length > 0 && nextHeader(rows, at, known);
    if (header) {
      const titles = rows.slice(at, at + header.at);
      while (own.length > 0 && isAlone({ number: 0, cells: own.at(-1)! })) {
        titles.push({ number: 0, cells: own.pop()! });
      }
      tables.push({
        header: header.names,
        rows: [],
        unit: unitIn(titles) ?? tables.at(-1)!.unit,
      });
      at += header.at;
    } else own.push(rows[at]!.cells);
  }
  return tables.flatMap(apart).filter(({ rows: own }) => own.length > 0);
}
