import { groupAmounts } from '#bridge/calculators/rows.ts';
import { periodOf } from '../../reading/period.ts';
import type { Unit } from '../../reading/figures.ts';
import { assign, type Labels, type Reading } from '../../reading/reading.ts';
import { BUILTIN_SNIPPETS } from '../../knowledge/snippets.ts';
import { percent, yuan, type Bare, type Reply } from '../matter.ts';

/** A prepared answer for one matter under one law. */
export interface Rule {
  id: string;
  /** A question is about it when it has a word of each. */
  about: readonly RegExp[];
  not?: RegExp;
  /** Markdown; names the law. */
  text: string;
  /** Answers what is left when nothing could be calculated. */
  general?: true;
  bare?: Bare;
  /** Says nothing without its figure. */
  needsFigure?: true;
  /** The figure that the rule gives for those in the question. */
  figure?: (reading: Reading) => string | undefined;
}

export const HOW_LONG =
  /多久|多长|几耐|几[年天日月周号]|几个[月星]|多少[天日年月周]|哪一?[天日]|期限|期间|时效|时限|截止|最长|最[晚迟]|什么时候|过期|还能|来得及|过了/;
export const HOW_MUCH =
  /多少|什么|哪些|还是|几[个点倍成天]|标准|怎么?(?:样|算|计|收|交|发|赔|扣|规定|征)|如何|比例|税率|费率|收费|要[交收扣给]|[交缴收扣].{0,3}吗|要钱|免费|费用|上限|最高|计算|算一?下|有没有|(?:有|要|可以|能).{0,8}[吗么]/;

/** The one amount that a question names. */
export function amountIn({ figures }: Reading): number | undefined {
  const amounts = figures.filter(({ unit }) => unit === 'yuan');
  const [amount] = amounts;
  return amounts.length === 1 && !amount!.vague && !amount!.currency ? amount!.value : undefined;
}

const ACCOUNTS = {
  revenue: { words: /收入|营业额|营收|流水|销售额|卖了/ },
  cost: { words: /成本|费用|支出|开支/, adds: true },
} satisfies Labels<string>;

/** What a year's tax is counted on; nothing when only a month or a quarter was told. */
export function amountAYear(reading: Reading): number | undefined {
  const { told, open, unclear } = assign(reading, ACCOUNTS);
  const isWhole = !unclear && !open.some(({ unit }) => unit === 'yuan');
  const profit =
    isWhole && told.revenue && told.cost ? Math.max(told.revenue - told.cost, 0) : undefined;
  const amount = profit ?? amountIn(reading);
  const period = periodOf(reading.text);
  if (amount === undefined || period === 'month' || period === 'quarter') return undefined;
  return period === 'everyMonth' ? amount * 12 : amount;
}

/** A flat rate on the one amount. */
export const shareOf =
  (rate: number, name: string) =>
  (reading: Reading): string | undefined => {
    const amount = amountIn(reading);
    return amount === undefined
      ? undefined
      : `**${name}：${yuan(amount * rate)}**（${amount} × ${percent(rate)}）`;
  };

/** A schedule that rises step by step: each part of the amount at its own rate. */
export function inSteps(amount: number, steps: readonly [upTo: number, rate: number][]): number {
  let [total, from] = [0, 0];
  for (const [upTo, rate] of steps) {
    if (amount > from) total += (Math.min(amount, upTo) - from) * rate;
    from = upTo;
  }
  return total;
}

export function answerOf(
  { id: name, text, figure, needsFigure, bare }: Rule,
  reading: Reading,
): Reply | undefined {
  const first = figure?.(reading);
  if (first)
    return { is: 'rule', name, text: `${groupAmounts(first)}\n\n${text}`, isCounted: true };
  return needsFigure ? undefined : { is: 'rule', name, text, ...(bare && { bare }) };
}

const COUNTS = new Set<Unit>(['yuan', 'years', 'days', 'hours']);

/** Whoever gives an amount or a time wants one: 月薪 8700，周末加班 8 小时的加班费. */
export const isAbout = ({ about, not }: Rule, { text, figures }: Reading): boolean =>
  about.every(
    (words) =>
      words.test(text) || (words === HOW_MUCH && figures.some(({ unit }) => COUNTS.has(unit))),
  ) && !not?.test(text);

/** The text of a built-in answer, for a rule that adds a figure or hears more questions. */
export const prepared = (id: string): string =>
  BUILTIN_SNIPPETS.find((snippet) => snippet.id === id)!.answer;
