import { setImmediate as nextTurn } from 'node:timers/promises';
import type { TableOrigin } from '#bridge/records/readers.ts';
import { fieldOf, textIn } from '../datum.ts';
import type { Run } from './step.ts';
import { summaryIn } from './summary-rows.ts';

type Row = Record<string, unknown>;

interface Source {
  fileName: string;
  columns: string[];
  rows: Row[];
}

/** So many rows are gone through before other work gets its turn. */
const AT_ONCE = 1000;
const NAMED_AT_MOST = 10;

const sourcesIn = (item: unknown): Source[] => {
  const [tables, columns] = [fieldOf(item, 'tables'), fieldOf(item, 'columns')] as [
    Row[][] | undefined,
    string[][] | undefined,
  ];
  return (tables ?? []).map((rows, at) => ({
    fileName: textIn(item, 'fileName'),
    columns: columns?.[at] ?? Object.keys(rows[0] ?? {}),
    rows,
  }));
};

/** Blanks, full-width forms and 元 make no other column: "金额 （元）" is "金额". */
const sameName = (name: string): string =>
  name
    .normalize('NFKC')
    .replace(/\s+|\(元\)$/g, '')
    .toLowerCase();

const renamed = (row: Row, names: Map<string, string>): Row =>
  Object.fromEntries(Object.entries(row).map(([name, cell]) => [names.get(name) ?? name, cell]));

const listed = (names: string[], unit: string): string =>
  names.length > NAMED_AT_MOST
    ? `${names.slice(0, NAMED_AT_MOST).join('、')}等 ${names.length} ${unit}`
    : names.join('、');

/** What the reader of the merged table has to know about one file. */
interface Notes {
  unmatched: string[];
  leftOut: string[];
}

/** One list of all rows, their columns matched by name. What matches nothing, and what was left out, is named. */
export async function mergeTables(items: unknown[], run: Run): Promise<Row[]> {
  const sources = items.flatMap(sourcesIn);
  if (sources.length === 0) throw new Error('没有可合并的表格数据');
  const merged: Row[] = [];
  /** By what makes two names the same: the name as the first table has it, and the tables that have it. */
  const columns = new Map<string, { name: string; count: number }>();
  const ownNames = sources.map((source) => {
    const names = new Map<string, string>();
    const taken = new Set<string>();
    for (const name of source.columns) {
      // Two columns of one table stay two.
      const key = taken.has(sameName(name)) ? name : sameName(name);
      const column = columns.get(key) ?? { name, count: 0 };
      taken.add(key);
      column.count += 1;
      columns.set(key, column);
      if (column.name !== name) names.set(name, column.name);
    }
    return names;
  });
  const alone = new Set(
    [...columns.values()].filter(({ count }) => count === 1).map(({ name }) => name),
  );
  for (const item of items) {
    const origins = fieldOf(item, 'origins') as TableOrigin[] | undefined;
    const units = new Set(origins?.map(({ unit }) => unit).filter((unit) => unit && unit !== '元'));
    if (units.size > 0) {
      run.warnings.push(
        `「${textIn(item, 'fileName')}」的金额以${[...units].join('、')}为单位，未经换算`,
      );
    }
  }
  const notes = new Map<string, Notes>();
  for (const [index, { fileName, columns: own, rows }] of sources.entries()) {
    const names = ownNames[index]!;
    const { unmatched, leftOut } = notes.get(fileName) ?? { unmatched: [], leftOut: [] };
    notes.set(fileName, { unmatched, leftOut });
    unmatched.push(...own.filter((name) => alone.has(names.get(name) ?? name)));
    for (let start = 0; start < rows.length; start += AT_ONCE) {
      for (let at = start; at < Math.min(start + AT_ONCE, rows.length); at += 1) {
        const summary = summaryIn(rows[at]!, own.length, rows[at - 1]);
        if (summary !== undefined) leftOut.push(summary);
        else merged.push(names.size > 0 ? renamed(rows[at]!, names) : rows[at]!);
      }
      await nextTurn();
    }
  }
  for (const [fileName, { unmatched, leftOut }] of notes) {
    if (sources.length > 1 && unmatched.length > 0) {
      run.warnings.push(
        `「${fileName}」中的列在其他表格里没有对应的列：${listed(unmatched, '列')}`,
      );
    }
    if (leftOut.length > 0) {
      run.warnings.push(
        `「${fileName}」的合计、重复表头或表尾说明未并入：${listed(leftOut, '行')}`,
      );
    }
  }
  run.columns = [...columns.values()].map(({ name }) => name);
  return merged;
}
