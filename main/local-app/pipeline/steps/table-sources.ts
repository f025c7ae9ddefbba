import { basename, dirname, join } from 'node:path';
import type { TableOrigin } from '#bridge/records/readers.ts';
import { addCell, holdsAmounts, noCells } from '../../../docgen/shared/amounts.ts';
import { simplified } from '#main/support/values/simplified.ts';
import { asText, fieldOf, textIn } from '../datum.ts';
import type { Row } from './rows.ts';
import { summaryIn } from './summary-rows.ts';

/** One table of one file. */
export interface Source {
  file: string;
  sheet: string;
  /** As the rows have them, and as the merged table calls them: 金额 of a table in 万元 is 金额（万元）. */
  columns: { own: string; name: string }[];
  rows: Row[];
  /** What stands above them and is no record. */
  titles: string[];
}

/** Blanks, full-width forms and 元 make no other column: "金额 （元）" is "金额". */
export const sameName = (name: string): string =>
  name
    .normalize('NFKC')
    .replaceAll(/\s+|单位:|人民币(?=.*元\)$)/g, '')
    .replace(/\(元\)$|\/元$/, '')
    .toLowerCase();

/** Above which a column's unit stands: 金额 of 金额（万元）. */
export const withoutUnit = (key: string): string =>
  key.replace(/\(([^()]*元|hk\$|us\$|hkd|usd|rmb|cny)\)$/, '');

const HAS_UNIT = /[(（].+[)）]$/;
/** Numbers that no title above the table can mean by its unit. */
const NO_MONEY = /^(序号|[行项]次|附注)$|数量?$|人次$|天$|率$|比例?$|[年月日]$|年限$|龄$/;
/** 一月, 61-90天, 全年 and 期末数 are amounts of that time. */
const OF_TIME = /([\d〇一二三四五六七八九十本上下半全当今去明] *[年月日天期]|[初末计])数?$/;

const isMoney = (name: string, rows: Row[]): boolean => {
  const cells = noCells();
  for (const row of rows) addCell(cells, row[name], name);
  const what = simplified(name.trim());
  return (
    cells.amounts > 0 && holdsAmounts(name, cells) && (OF_TIME.test(what) || !NO_MONEY.test(what))
  );
};

function tablesOf(item: unknown): Source[] {
  const tables = (fieldOf(item, 'tables') ?? []) as Row[][];
  const columns = fieldOf(item, 'columns') as string[][] | undefined;
  const origins = fieldOf(item, 'origins') as TableOrigin[] | undefined;
  return tables.map((rows, at) => {
    const { sheet = '', unit = '元', titles = [] } = origins?.[at] ?? {};
    const nameOf = (own: string): string =>
      unit === '元' || HAS_UNIT.test(own) || !isMoney(own, rows) ? own : `${own}（${unit}）`;
    const names = columns?.[at] ?? Object.keys(rows[0] ?? {});
    return {
      file: textIn(item, 'filePath') || textIn(item, 'fileName'),
      sheet,
      columns: names.map((own) => ({ own, name: nameOf(own) })),
      rows,
      titles,
    };
  });
}

/** Whether a record has an amount there. Totals and signatures are no records. */
const isFilled = ({ columns, rows }: Source, own: string): boolean =>
  rows.some(
    (row, at) =>
      /\p{N}/u.test(asText(row[own])) && summaryIn(row, columns.length, rows[at - 1]) === undefined,
  );

/** Months still to come have no amounts, and so no unit: they take the name that they have in another table. */
function nameEmptyColumns(sources: Source[]): void {
  const withUnit = new Map<string, string>();
  const filled = new Set<string>();
  for (const source of sources) {
    for (const { own, name } of source.columns) {
      const key = sameName(name);
      const what = own === name ? withoutUnit(key) : sameName(own);
      if (what !== key) withUnit.set(what, name);
      else if (isFilled(source, own)) filled.add(key);
    }
  }
  for (const { columns } of sources) {
    const taken = new Set(columns.map(({ name }) => sameName(name)));
    for (const column of columns) {
      const key = sameName(column.name);
      const name = filled.has(key) ? undefined : withUnit.get(key);
      // Of two columns with one name, the empty one would hide the other's amounts.
      if (name === undefined || taken.has(sameName(name))) continue;
      column.name = name;
      taken.add(sameName(name));
    }
  }
}

/** The tables of all files. Two files of the same name are told apart by their folders. */
export function sourcesIn(items: unknown[]): Source[] {
  const sources = items.flatMap(tablesOf);
  nameEmptyColumns(sources);
  const paths = [...new Set(sources.map(({ file }) => file))];
  const names = paths.map((path) => basename(path));
  const isUnique = (name: string): boolean => names.indexOf(name) === names.lastIndexOf(name);
  return sources.map((source) => {
    const name = basename(source.file);
    const folder = basename(dirname(source.file));
    return { ...source, file: isUnique(name) ? name : join(folder, name) };
  });
}
