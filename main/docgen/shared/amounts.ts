import { readTypedNumber } from '#bridge/rules/typed-number.ts';

// Amounts that a table holds as texts, and the codes, dates and numbers of items that only look like them.

const CODES =
  /(?<!序)号|码|电话|手机|传真|联系方式|证件|邮编|规格|批次|版本|条款$|章节?$|科目$|[账帐]户$|(?<![a-z])(id|no|sku)(?![a-z])/i;
/** 电话费 is paid, and 账户余额 is an amount. */
const COUNTED =
  /([费额金税薪酬贴]|(?<!条)款|(?<!评)价|利息|工资|资本|收入|支出|成本|利润|数量|合计|总计|[(（].*元[)）])$/;
const ITEMS = /^(序号|项次|行次|项目)$/;
const PERIODS = /^(会计|所属|税款所属)?(年度?|年份|月份?|年月|期间|账期|日期|日|时间|date)$|日期$/i;

/** Such names hold codes, which nobody adds up: "货号", "身份证号码", "SKU". */
export const namesCodes = (column: string): boolean =>
  CODES.test(column) && !COUNTED.test(column.trim());

/** As a number, such a text would lose a digit. */
const LOSES_DIGITS = /^([0０][\d０-９]+|[\d０-９]{16,})$/;
/** Phones and bank accounts have at least so many, and no separators. */
const LONG = /^\d{7,}$/;
const MOST_DIGITS = 15;
/** Among long texts there are no amounts, and some would take their time. */
const MOST_SIGNS = 60;

const PLAIN = /^-?(0|[1-9]\d{0,8})(\.\d{1,6})?$/;
/** Before the digits a sign or a currency, behind them a unit. Most cells begin with a word, and no share is an amount. */
const FIGURE =
  /^(?:人民币|RMB|CNY|负|[-+−–－¥￥(（\s\p{Cf}])*[\d０-９.．][\d０-９,.，．。\s]*(?:E[-+]\d+)?[十百千万亿萬億]*[元圆块]?整?[-−)）\s\p{Cf}]*$/iu;
/** Tells most words from all of these by their first sign. */
const MAY_BEGIN = /^[-—–−－+¥￥$＄(（\s\d０-９.．/人负港美rchu\p{Cf}]/iu;
const DOLLARS = /HK\$|US\$|HKD|USD|港[币元]|美元|[$＄]/i;
/** "None" in a column of amounts, or a share. */
const NO_AMOUNT = /%$|^[-—–−－/\s]*$/;
/** With cents it is below zero for certain. A whole number may also be that of an item. */
const MAY_BE_ITEM = /^[(（]\d+([.．]\d)?[)）]$/;

/** Which ones a text or the name of a column tells. */
function dollarsIn(text: string): string {
  const [found = ''] = DOLLARS.exec(text) ?? [];
  if (/^[h港]/i.test(found)) return 'HK$';
  return /^[u美]/i.test(found) ? 'US$' : found && '$';
}
export const withoutDollars = (text: string): string => text.replace(DOLLARS, '');

/** What the text says in the unit of its column, which is 元 where the name tells none. */
export function amountIn(text: string, column = ''): number | undefined {
  const unit = /([百千万亿]+元)[)）]$/.exec(column)?.[1];
  // Item 1.10 is not 1.1.
  if (text.includes('.') && ITEMS.test(column.trim())) return undefined;
  if (!unit && PLAIN.test(text)) return Number(text);
  if (text.length > MOST_SIGNS) return undefined;
  if (!FIGURE.test(text)) {
    const dollars = dollarsIn(text);
    const own = dollarsIn(column);
    const isOwn = dollars && own && (dollars === own || dollars === '$');
    return isOwn ? amountIn(withoutDollars(text), column) : undefined;
  }
  if (LOSES_DIGITS.test(text)) return undefined;
  return text.replaceAll(/\D/g, '').length > MOST_DIGITS ? undefined : readTypedNumber(text, unit);
}

export const saysNoAmount = (text: string): boolean => NO_AMOUNT.test(text);

/** What the cells of a column are. */
export interface Cells {
  texts: number;
  amounts: number;
  /** Amounts below zero, if there are others beside them. */
  inBrackets: number;
  long: number;
  others: number;
  /** Of those, what begins like an amount and says more: 3件, 200.00 贷. */
  unsure: number;
  /** Of those, the amounts in each kind of dollars. */
  dollars: Map<string, number>;
  hasCodes: boolean;
}

export const noCells = (): Cells => ({
  texts: 0,
  amounts: 0,
  inBrackets: 0,
  long: 0,
  others: 0,
  unsure: 0,
  dollars: new Map(),
  hasCodes: false,
});

export function addCell(cells: Cells, value: unknown, column: string): void {
  if (typeof value === 'number') cells.amounts += 1;
  if (typeof value !== 'string' || value === '') return;
  const isWord = !MAY_BEGIN.test(value);
  if (!isWord && saysNoAmount(value)) return;
  cells.texts += 1;
  if (isWord) cells.others += 1;
  else if (LOSES_DIGITS.test(value)) cells.hasCodes = true;
  else if (amountIn(value, column) === undefined) {
    cells.others += 1;
    if (/\d/.test(value)) cells.unsure += 1;
    const kind = dollarsIn(value);
    if (kind && amountIn(withoutDollars(value), column) !== undefined)
      cells.dollars.set(kind, (cells.dollars.get(kind) ?? 0) + 1);
  } else if (MAY_BE_ITEM.test(value)) cells.inBrackets += 1;
  else {
    cells.amounts += 1;
    if (LONG.test(value)) cells.long += 1;
  }
}

/** The one kind that all amounts are in. Beside others, "$500" is no amount that could be added to them. */
export function dollarsOf({ amounts, inBrackets, dollars }: Cells): string {
  const [first = ''] = dollars.keys();
  return dollars.size === 1 && amounts + inBrackets === 0 ? first : '';
}

/** Whether what looks like a number in this column is one. */
export function holdsAmounts(column: string, cells: Cells): boolean {
  const { inBrackets, long, hasCodes } = cells;
  const dollars = [...cells.dollars.values()].reduce((sum, count) => sum + count, 0);
  const [amounts, others] = [cells.amounts + dollars, cells.others - dollars];
  const name = column.trim();
  if (COUNTED.test(name)) return (amounts + inBrackets + cells.unsure) * 4 >= others;
  if (hasCodes || namesCodes(name) || PERIODS.test(name)) return false;
  // 房租 is an item too, and no amount that is wanting.
  if (ITEMS.test(name)) return inBrackets + others === 0;
  return amounts > long && amounts + inBrackets >= others;
}
