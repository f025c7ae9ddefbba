import Papa from 'papaparse';
import { cut, type Content } from '../content.ts';
import { HEADER_SEARCH } from './header.ts';
import { firstHeader, isApart, splitTables } from './split-tables.ts';

const SAMPLE = 20_000;

/** What shops and banks put around a code to keep Excel from making it a number: `="0012"`, `'0012`. */
const GUARDED = /^(?:="([^"]*)"|'(\d+))$/;

function clean(field: string): string {
  const text = field.trim();
  const [, quoted, digits] = GUARDED.exec(text) ?? [];
  return quoted ?? digits ?? text.replaceAll('\r\n', '\n');
}

/** A quote that is never closed must not swallow the lines below it. */
function lineByLine(text: string, delimiter: string): string[][] {
  const lines = text.split('\n').filter((line) => line.trim());
  return lines.map((line) => {
    const { data, errors } = Papa.parse<string[]>(line.trimEnd(), { delimiter, newline: '\n' });
    if (errors.length === 0 && data[0]) return data[0].map(clean);
    return line.split(delimiter).map((field) => field.trim().replace(/^"|"$/g, ''));
  });
}

/** `end` is where the last row that was taken ends. Of a text that was cut, the last one is not taken. */
export function splitRows(text: string, delimiter: string, wasCut = false) {
  // One kind of line end, at the same offsets.
  const lines = text.replace(/\r(?!\n)/g, '\n');
  const rows: string[][] = [];
  let end = 0;
  Papa.parse<string[]>(lines, {
    delimiter,
    newline: '\n',
    step: ({ data, errors, meta }) => {
      const written = lines.slice(end, meta.cursor);
      const unfinished = errors.length > 0 || !written.endsWith('\n');
      if (wasCut && meta.cursor >= lines.length && unfinished) return;
      end = meta.cursor;
      if (errors.length > 0) for (const row of lineByLine(written, delimiter)) rows.push(row);
      else rows.push(data.map(clean));
    },
  });
  return { rows, end };
}

/** How many of the rows have the width that most of them have. One column is no table. */
function agreement(rows: string[][]): number {
  const widths = new Map<number, number>();
  for (const { length } of rows) if (length > 1) widths.set(length, (widths.get(length) ?? 0) + 1);
  return Math.max(0, ...widths.values());
}

/** Whatever the name promises: banks and ERP systems write tabs, semicolons or bars, and commas stand in amounts. */
function delimiterOf(text: string): string {
  const lines = text
    .slice(0, SAMPLE)
    .split(/[\r\n]+/)
    .slice(0, HEADER_SEARCH)
    .join('\n');
  const [comma, ...others] = [',', '\t', ';', '|'].map((sign) => {
    const { rows } = splitRows(lines, sign);
    const first = rows.find((row) => row.some(Boolean)) ?? [];
    // Below the name of a single column, 红;绿 is one value.
    const isInValues = first.length === 1 && (sign === ';' || sign === '|');
    return { sign, fit: isInValues ? 0 : agreement(rows) };
  });
  return others.reduce((best, other) => (other.fit > best.fit ? other : best), comma!).sign;
}

export function parseCsv(whole: string, delimiter: string | undefined, maxChars: number): Content {
  const { text, truncated } = cut(whole, maxChars);
  if (!text.trim()) return { text: '', truncated, tables: [] };
  const { rows, end } = splitRows(text, delimiter ?? delimiterOf(text), truncated);
  const filled = rows
    .map((cells, number) => ({ number, cells }))
    .filter(({ cells }) => cells.some(Boolean));
  // Where an empty line follows each, it parts no tables.
  if (filled.every((_, at) => isApart(filled, at)))
    for (const [at, row] of filled.entries()) row.number = at;
  const header = firstHeader(filled.slice(0, HEADER_SEARCH));
  return {
    // Half a row would show half an amount.
    text: truncated && rows.length > 0 ? text.slice(0, end) : text,
    truncated,
    tables: splitTables(header, filled.slice(header.at + 1)),
  };
}
