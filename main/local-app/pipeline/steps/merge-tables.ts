import { setImmediate as nextTurn } from 'node:timers/promises';
import { fieldOf, textIn } from '../datum.ts';
import type { Run } from './step.ts';

type Row = Record<string, unknown>;

interface Source {
  fileName: string;
  columns: string[];
  rows: Row[];
}

/** So many rows are gone through before other work gets its turn. */
const AT_ONCE = 1000;
const NAMED_AT_MOST = 10;

const TOTAL = /^(本[页月年])?(合计|总计|小计|累计)(数|金额)?[:：]?$/;
/** "制表人：张三" */
const REMARK = /\p{Script=Han}[:：]/u;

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

/** Blanks and full-width forms make no other column: "金额 （元）" is "金额(元)". */
const sameName = (name: string): string => name.normalize('NFKC').replace(/\s+/g, '').toLowerCase();

const isFilled = (cell: unknown): boolean =>
  typeof cell === 'string' ? cell.trim() !== '' : cell !== null && cell !== undefined;

const isTotal = (cell: unknown): boolean =>
  typeof cell === 'string' && cell.includes('计') && TOTAL.test(cell.replace(/\s+/g, ''));
const isRemark = (cell: unknown): boolean => typeof cell === 'string' && REMARK.test(cell);

/** The next sum would count a total again; the header of a printed page stands in the middle; and the last line tells who made the table. */
function isRecord(row: Row, width: number): boolean {
  if (Object.values(row).some(isTotal)) return false;
  const cells = Object.entries(row).filter(([, cell]) => isFilled(cell));
  return (
    cells.some(([name, cell]) => cell !== name) &&
    (width < 3 || cells.some(([, cell]) => !isRemark(cell)))
  );
}

const renamed = (row: Row, names: Map<string, string>): Row =>
  Object.fromEntries(Object.entries(row).map(([name, cell]) => [names.get(name) ?? name, cell]));

const listed = (names: string[]): string =>
  names.length > NAMED_AT_MOST
    ? `${names.slice(0, NAMED_AT_MOST).join('、')}等 ${names.length} 列`
    : names.join('、');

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
  for (const [index, { fileName, columns: own, rows }] of sources.entries()) {
    const names = ownNames[index]!;
    let left = 0;
    for (let start = 0; start < rows.length; start += AT_ONCE) {
      for (const row of rows.slice(start, start + AT_ONCE)) {
        if (!isRecord(row, own.length)) left += 1;
        else merged.push(names.size > 0 ? renamed(row, names) : row);
      }
      await nextTurn();
    }
    const unmatched = own.filter((name) => alone.has(names.get(name) ?? name));
    if (sources.length > 1 && unmatched.length > 0) {
      run.warnings.push(`「${fileName}」中的列在其他表格里没有对应的列：${listed(unmatched)}`);
    }
    if (left > 0) run.warnings.push(`「${fileName}」有 ${left} 行合计、重复表头或表尾说明未并入`);
  }
  run.columns = [...columns.values()].map(({ name }) => name);
  return merged;
}
