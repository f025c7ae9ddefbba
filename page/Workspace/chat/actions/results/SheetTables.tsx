import { useMemo } from 'react';
import type { LocalReadResult } from '#bridge/records/readers.ts';
import { Table, type Column } from '#page/ui/data/Table.tsx';
import { shorten } from '#page/ui/format/index.ts';
import { Remark } from './ResultCard.tsx';

interface Sheet {
  name: string;
  /** What stands above the table, such as its unit. */
  titles: string[];
  head: string[];
  rows: string[][];
}

const LONGEST_CELL = 40;
const FIGURE = /^[-+¥￥$(（]*\d[\d,.]*[%)）]?$/;

const filled = (cells: string[]): number => cells.filter((cell) => cell.trim()).length;

/** The line with the names that the reader found, where only shorter ones stand above it. */
function headIn(lines: string[][], known: string[][]): number {
  const isHead = (cells: string[]): boolean =>
    known.some((names) => cells.every((cell, at) => !cell || cell === names[at]));
  const found = lines.findIndex((cells) => filled(cells) > 1 && isHead(cells));
  const isBelowTitles = lines
    .slice(0, Math.max(found, 0))
    .every((above) => filled(above) < filled(lines[found]!));
  if (found >= 0 && isBelowTitles) return found;
  return Math.max(
    lines.findIndex((cells) => filled(cells) > 1),
    0,
  );
}

function sheetOf(name: string, lines: string[][], known: string[][]): Sheet {
  const start = headIn(lines, known);
  const [head = [], ...rows] = lines.slice(start);
  const titles = lines.slice(0, start).map((cells) => cells.filter(Boolean).join(' ').trim());
  return { name, titles, head, rows };
}

/** A workbook's sheets whole, titles and remarks included; of a CSV file the table. */
function sheetsOf({ text = '', tables = [], columns = [], meta }: LocalReadResult): Sheet[] {
  if (!meta?.sheets) {
    return tables.map((rows, at) => {
      const head = columns[at] ?? Object.keys(rows[0] ?? {});
      return {
        name: '',
        titles: [],
        head,
        rows: rows.map((row) => head.map((name) => row[name] ?? '')),
      };
    });
  }
  const names = new Set(meta.sheets.map((name) => `[Sheet: ${name}]`));
  const sheets: { name: string; lines: string[][] }[] = [];
  for (const line of text.split('\n')) {
    if (names.has(line)) sheets.push({ name: line.slice(8, -1), lines: [] });
    else sheets.at(-1)?.lines.push(line.split('\t'));
  }
  return sheets
    .filter(({ lines }) => lines.length > 0)
    .map(({ name, lines }) => sheetOf(name, lines, columns));
}

function columnsOf({ head, rows }: Sheet): Column<string[]>[] {
  const first = rows.slice(0, 100);
  const width = Math.max(head.length, ...first.map(({ length }) => length));
  const used = new Set<string>();
  return Array.from({ length: width }, (_, at) => {
    // Each name has to be another one; a blank at its end doesn't show.
    let name = head[at] ?? '';
    while (used.has(name)) name += ' ';
    used.add(name);
    const cells = first.map((row) => row[at] ?? '').filter(Boolean);
    return {
      head: name,
      figure: cells.length > 0 && cells.every((cell) => FIGURE.test(cell)),
      cell: (row) => shorten(row[at] ?? '', LONGEST_CELL),
    };
  });
}

export function SheetTables({ file }: { file: LocalReadResult }) {
  const sheets = useMemo(() => sheetsOf(file), [file]);
  return (
    <div className="max-h-96 overflow-auto">
      {/* As wide as its tables, so that the bar to see their last columns is always in view. */}
      <div className="w-max min-w-full space-y-4">
        {sheets.map((sheet, at) => (
          <SheetTable key={at} sheet={sheet} />
        ))}
      </div>
    </div>
  );
}

function SheetTable({ sheet }: { sheet: Sheet }) {
  const { name, titles, rows } = sheet;
  const { columns, keys } = useMemo(
    () => ({
      columns: columnsOf(sheet),
      keys: new Map(sheet.rows.map((row, at) => [row, `${at}`])),
    }),
    [sheet],
  );
  return (
    <div>
      {[name, ...titles].filter(Boolean).map((title, at) => (
        <Remark key={at}>{title}</Remark>
      ))}
      <Table
        label={name || '表格'}
        columns={columns}
        rows={rows}
        rowKey={(row) => keys.get(row)!}
      />
    </div>
  );
}
