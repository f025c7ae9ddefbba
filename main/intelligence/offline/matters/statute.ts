import { STATUTE_RULES } from '../../../calc/rates/limitation.ts';
import { twoDigits } from '#bridge/rules/local-day.ts';
import type { Figure } from '../reading/figures.ts';
import type { Reading } from '../reading/reading.ts';
import type { Reply } from './matter.ts';

const KINDS: readonly [type: keyof typeof STATUTE_RULES, words: RegExp][] = [
  ['labor', /劳动|工资|辞退|离职|加班费|仲裁/],
  ['body_injury', /受伤|人身|[打撞摔咬]伤|被.{0,4}[撞咬]|车祸|交通事故/],
  // Goods that are merely bad are a matter of the contract.
  ['product_defect', /产品.{0,4}缺陷|缺陷产品|产品责任/],
  ['general', /欠|借|还款|货|质量|合同|租金|债|诉讼时效/],
];

/** 还款, not 还能起诉 */
const IS_TO_BE_PAID =
  /^(?:之?内|以内|之?后)(?!.{0,3}[没未不]).{0,4}(?:付|结清|归还|偿还|还(?:[款清钱本完给]|$|[,。;!?]))/;

/** 验收后 30 日内付清, 借期一年, 写了 2 年还: until then the debtor isn't late. */
const termToPay = ({ text, figures }: Reading): Figure | undefined =>
  figures.find(
    ({ unit, at, end }) =>
      (unit === 'days' || unit === 'years') &&
      (/(?:借期|账期|付款期|期限)(?:为|是)?$/.test(text.slice(0, at)) ||
        IS_TO_BE_PAID.test(text.slice(end)) ||
        (/(?:写[了着明]?|约定|说好)$/.test(text.slice(0, at)) &&
          /^[归偿]?还(?![没未不])/.test(text.slice(end)))),
  );

/** Months end with their last day: a month after 31 January is the end of February. */
function dayAfter([year = 0, month = 1, day = 1]: number[], { unit, value }: Figure): string {
  const months = unit === 'years' ? Math.round(value * 12) : 0;
  const lastDay = new Date(Date.UTC(year, month + months, 0)).getUTCDate();
  const days = unit === 'days' ? day + value : Math.min(day, lastDay);
  return new Date(Date.UTC(year, month - 1 + months, days)).toISOString().slice(0, 10);
}

/** 2024年6月1日还, 到期, 前付清 */
const IS_DUE =
  /^(?:[^,。;!?\n年月天]{0,4}(?:到期|届满)|(?:之?前|以前)?(?:应?[付还](?![了过]|能)|偿还|归还|结清))/;
/** Then the period begins anew. */
const IS_CLAIMED = /^[^,。;!?\n]{0,8}(?:催|要过|追讨|承认|答应|[还付][了过]|发.{0,4}函)/;

/** Even after the period is over. */
const IS_PROMISED = /^[^,。;!?\n]{0,8}(?:答应|同意)/;

/** The only date; of several the last on which the debt was due, or was claimed or acknowledged in time. */
function beginning({ text, figures }: Reading, years: number): Figure | undefined {
  const dates = figures.filter(({ date }) => date);
  const telling = dates.filter(({ end }) => {
    const behind = text.slice(end);
    return IS_DUE.test(behind) || IS_CLAIMED.test(behind);
  });
  const dayOf = ({ date: [year = 0, month = 0, day = 0] = [] }: Figure) =>
    (year * 12 + month) * 31 + day;
  if (dates.length < 2) return dates[0];
  const [first, ...later] = telling.toSorted((a, b) => dayOf(a) - dayOf(b));
  let last = first;
  for (const one of later) {
    const isInTime = dayOf(one) <= dayOf(last!) + years * 12 * 31;
    if (isInTime || IS_PROMISED.test(text.slice(one.end))) last = one;
  }
  return last;
}

/** When a limitation period that began on a day of the question ends. */
export function statute(reading: Reading): Reply | undefined {
  const { text, figures } = reading;
  if (
    !/时效|(?:还能|可以|能不能).{0,4}(?:起诉|仲裁|告|追)|过期/.test(text) ||
    /行政|刑事|执行|上诉/.test(text)
  )
    return undefined;
  const kind = KINDS.find(([, words]) => words.test(text))?.[0];
  const first = kind && beginning(reading, STATUTE_RULES[kind].years);
  if (!kind || !first?.date) return undefined;
  const [year, month, day] = first.date;
  if (!month || !day) {
    return {
      is: 'asked',
      topic: '诉讼时效',
      missing: ['起算的年月日'],
      example: '货款 2024 年 5 月 10 日到期没付，诉讼时效到什么时候',
    };
  }
  const isOnly = figures.filter((one) => one.date).length === 1;
  const term = isOnly ? termToPay(reading) : undefined;
  const start = term ? dayAfter(first.date, term) : `${year}-${twoDigits(month)}-${twoDigits(day)}`;
  const since = term
    ? `付款期到 ${start} 届满，从这一天起算`
    : IS_CLAIMED.test(text.slice(first.end))
      ? '从这一天起重新计算'
      : '从这一天起知道权利受损';
  return {
    is: 'calculated',
    name: 'calc_statute',
    args: ['--case-type', kind, '--start-date', start],
    assumes: [`${since}；期间催过款、对方承认过债务的，从那时重新计算。`],
  };
}
