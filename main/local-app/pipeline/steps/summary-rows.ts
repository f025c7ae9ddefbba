import { amountIn } from '../../../docgen/shared/amounts.ts';
import { cut } from '../../../readers/parsers/content.ts';
import { simplified } from '../../../support/values/simplified.ts';
import { eachRow, type Row } from './rows.ts';

// Rows of a table that are no records: the next sum would count them again, or they only tell about the table.

/** Whatever is a total has one of these signs. Most cells have none. */
const SIGN = /[计計总總均页頁额額]/;
/** "合计", "本页小计", "合计（大写）：壹万元整", and what a ledger carries from page to page */
const TOTAL =
  /^((本[页日周月季期年]|当[日月季期年])?(发生额)?(合计|总计|小计|累计|平均)(数|值|金额|发生额|人民币)?([（(:：].*)?|本[日月季期年]发生额|(承|接)[前上]页|(过|结?转)[次下]页)$/;
/** "华东区小计", and "华东 汇总" as Excel writes it. */
const OF_GROUP = /(合计|总计|小计|累计|汇总)[:：]?$/;
/** "注：含税", "以上数据未经审计", "共 20 笔", a line that is drawn with hyphens, or "制表人：张三" */
const NOTE =
  /^((注|备注|说明)\s?\d*\s?[:：]|以上数据|第\s*\S{1,3}\s*页([\s,，/]|$)|共\s*\d+\s*[笔条页](记录)?([\s,，。；]|$)|[-=—*]{5})|(制表|填表|编制|审核|复核|审批|经办|签[字名]|盖章)人?([:：]|\s)/;
/** "日期：2025-03-31" may stand beside a signature. Alone it is a record, as "李四：经理" is. */
const SAID = /\p{Script=Han}[:：]/u;
const LABEL = 12;
const AMOUNT = /^[-(（¥￥]*\d[\d,.]*[)）%元]*$/;

const isFilled = (cell: unknown): boolean =>
  typeof cell === 'string' ? cell.trim() !== '' : cell !== null && cell !== undefined;
const isWord = (cell: unknown): cell is string =>
  typeof cell === 'string' && !AMOUNT.test(cell.trim());

const names = (total: RegExp, text = ''): boolean =>
  SIGN.test(text) && total.test(simplified(text));

/** Stands below a table, and is no record of it. */
const isNote = (cells: unknown[]): boolean =>
  cells.every((cell) => typeof cell === 'string' && (SAID.test(cell) || NOTE.test(cell))) &&
  cells.some((cell) => NOTE.test(cell as string));

/**
 * What names a row as a total. A group's total has no words but its name, and the groups that stand merged beside it.
 * "1-3月房租合计" may be a payment.
 */
function totalIn(cells: [name: string, cell: unknown][], above: Row): string | undefined {
  if (!cells.some(([, cell]) => typeof cell === 'string' && SIGN.test(cell))) return undefined;
  const words = cells.flatMap(([name, cell]) =>
    isWord(cell) ? [{ name, text: cell.replace(/\s+/g, '') }] : [],
  );
  const groups = words.slice(0, -1);
  const isOfGroup =
    names(OF_GROUP, words.at(-1)?.text) &&
    groups.every(({ name, text }) => above[name] === text && !/\d/.test(text)) &&
    (groups.length === 0 || cells.length < Object.values(above).filter(isFilled).length);
  const last = isOfGroup ? groups.length : words.findIndex(({ text }) => names(TOTAL, text));
  if (last < 0) return undefined;
  // Not the day that a ledger's total is of.
  const named = words.slice(0, last + 1).filter(({ text }, at) => at === last || !/\d/.test(text));
  // "累计：5 年" behind a record's amount only remarks on it.
  const [lastCell] = cells.at(-1)!;
  if (named.length > 1 && lastCell === words[last]!.name) return undefined;
  return named.map(({ text }) => text).join('');
}

/** What a row says that is no record, or nothing for one that is. `above` is the row before it. */
export function summaryIn(row: Row, width: number, above: Row = {}): string | undefined {
  const cells = Object.entries(row).filter(([, cell]) => isFilled(cell));
  // The header of a printed page stands in the middle.
  const isHeader =
    cells.every(([name, cell]) => cell === name) && (cells.length !== 1 || width === 1);
  const total = isHeader ? undefined : totalIn(cells, above);
  const values = cells.map(([, cell]) => cell);
  if (!isHeader && total === undefined && !(width >= 3 && isNote(values))) return undefined;
  return shortened(total ?? values.find(isWord) ?? '');
}

/** "工 资 表" loses its blanks, "报销人：李四 部门：市场部" keeps the one between its cells. */
export function shortened(words: string): string {
  const text = words.trim().replace(/\s+(?!\p{Script=Han}{2,}[:：])/gu, '');
  return text.length > LABEL ? `${cut(text, LABEL).text}…` : text;
}

const amountOf = (cell: unknown, name: string): number | undefined => {
  if (typeof cell === 'string') return amountIn(cell, name);
  return typeof cell === 'number' ? cell : undefined;
};

/** Whether the last row holds the sums of all others, though no word says so. */
export async function endsWithSums(rows: Row[]): Promise<boolean> {
  const last = rows.at(-1);
  if (!last || rows.length < 3) return false;
  const cells = Object.entries(last).filter(([, cell]) => isFilled(cell));
  const isNamed = Object.values(rows[0]!).some(isWord);
  if (!isNamed || cells.some(([name, cell]) => amountOf(cell, name) === undefined)) return false;
  // The last one is among them: what is left of twice its amount is nothing.
  const left = new Map(cells.map(([name, cell]) => [name, -2 * amountOf(cell, name)!]));
  await eachRow(rows, (row) => {
    for (const [name, sum] of left) left.set(name, sum + (amountOf(row[name], name) ?? 0));
  });
  return [...left.values()].every((sum) => Math.abs(sum) < 0.005);
}
