import { isParsedFile, textIn } from '../datum.ts';
import { listed, notesByFile } from './listed.ts';
import { readAmounts } from './read-amounts.ts';
import { eachRow, type Row } from './rows.ts';
import type { Run } from './step.ts';
import { endsWithSums, shortened, summaryIn } from './summary-rows.ts';
import { sameName, sourcesIn, withoutUnit, type Source } from './table-sources.ts';

interface Column {
  name: string;
  /** The tables that have it. */
  count: number;
}

/** The columns by what makes two names the same, and for each table its own names with those of the merged one. */
function matchColumns(sources: Source[]) {
  const columns = new Map<string, Column>();
  const ownNames = sources.map((source) => {
    const taken = new Set<string>();
    return source.columns.map(({ own, name }): [own: string, column: Column] => {
      // Two columns of one table stay two.
      const key = taken.has(sameName(name)) ? name : sameName(name);
      const column = columns.get(key) ?? { name, count: 0 };
      taken.add(key);
      column.count += 1;
      columns.set(key, column);
      return [own, column];
    });
  });
  return { columns, ownNames };
}

/** The columns of one amount that count it in different units. */
function unitNotes(columns: Map<string, Column>): string[] {
  const groups = new Map<string, string[]>();
  for (const [key, { name }] of columns) {
    groups.set(withoutUnit(key), [...(groups.get(withoutUnit(key)) ?? []), name]);
  }
  return [...groups.values()]
    .filter((names) => names.length > 1)
    .map((names) => `金额单位不同，已分列且未经换算，请勿直接相加：${names.join('、')}`);
}

/** Where a row came from, as far as that tells the rows apart. */
function originColumns(sources: Source[], taken: string[]) {
  const free = (name: string): string => (taken.includes(name) ? free(`${name} (2)`) : name);
  const differ = (values: string[]): boolean => new Set(values.filter(Boolean)).size > 1;
  return {
    file: differ(sources.map(({ file }) => file)) && free('来源文件'),
    sheet: differ(sources.map(({ sheet }) => sheet)) && free('来源工作表'),
  };
}

const renamed = (row: Row, columns: [own: string, column: Column][]): Row =>
  Object.fromEntries(columns.map(([own, { name }]) => [name, row[own]]));

/** What the reader of the merged table has to know about one file. */
interface Notes {
  unmatched: string[];
  leftOut: string[];
}

/** One list of all rows, their columns matched by name. What matches nothing, and what was left out, is named. */
export async function mergeTables(items: unknown[], run: Run): Promise<Row[]> {
  const sources = sourcesIn(items);
  if (sources.length === 0) throw new Error('没有可合并的表格数据');
  const merged: Row[] = [];
  const { columns, ownNames } = matchColumns(sources);
  const names = [...columns.values()].map(({ name }) => name);
  const origin = originColumns(sources, names);
  const notes = new Map<string, Notes>();
  for (const [index, { file, sheet, rows, titles }] of sources.entries()) {
    const own = ownNames[index]!;
    const { unmatched, leftOut } = notes.get(file) ?? { unmatched: [], leftOut: [] };
    notes.set(file, { unmatched, leftOut });
    leftOut.push(...titles.map(shortened));
    unmatched.push(...own.flatMap(([, { name, count }]) => (count === 1 ? name : [])));
    const from = {
      ...(origin.file && { [origin.file]: file }),
      ...(origin.sheet && { [origin.sheet]: sheet }),
    };
    const isSame = own.every(([name, column]) => name === column.name);
    const kept: Row[] = [];
    await eachRow(rows, (row, above) => {
      const summary = summaryIn(row, own.length, above);
      if (summary !== undefined) leftOut.push(summary);
      else kept.push(isSame ? row : renamed(row, own));
    });
    if (await endsWithSums(kept)) {
      kept.pop();
      leftOut.push('未写明的合计');
    }
    // Only now: what a row's neighbour holds is looked at above.
    await eachRow(kept, (row) => {
      merged.push(Object.assign(row, from));
    });
  }
  const ofFiles = [...notes].flatMap(([file, { unmatched, leftOut }]) => {
    const own: [string, string][] = [];
    if (sources.length > 1 && unmatched.length > 0) {
      own.push([file, `中的列在其他表格里没有对应的列：${listed(unmatched, '列')}`]);
    }
    if (leftOut.length > 0) {
      own.push([file, `的标题、合计、重复表头或说明未并入：${listed(leftOut, '行')}`]);
    }
    return own;
  });
  const empty = items.filter((item) => isParsedFile(item) && item.success && !item.tables?.length);
  run.warnings.push(
    ...notesByFile([
      ...empty.map((item): [string, string] => [textIn(item, 'fileName'), '中没有数据行，未并入']),
      ...ofFiles,
    ]),
  );
  run.warnings.push(...unitNotes(columns), ...(await readAmounts(merged, names)));
  run.columns = [...names, ...[origin.file, origin.sheet].filter((name) => name !== false)];
  return merged;
}
