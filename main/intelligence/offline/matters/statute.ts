import type { Reading } from '../reading/reading.ts';
import type { Reply } from './matter.ts';

const KINDS: readonly [type: string, words: RegExp][] = [
  ['labor', /劳动|工资|辞退|离职|加班费|仲裁/],
  ['body_injury', /受伤|人身|打伤|撞伤|车祸|交通事故/],
  ['product_defect', /产品|质量/],
  ['general', /欠|借|还款|货款|合同|租金|债|诉讼时效/],
];

const twoDigits = (value = 0): string => `${value}`.padStart(2, '0');

/** When a limitation period that began on a day of the question ends. */
export function statute({ text, figures }: Reading): Reply | undefined {
  if (
    !/时效|(?:还能|可以|能不能).{0,4}(?:起诉|仲裁|告|追)|过期/.test(text) ||
    /行政|刑事|执行|上诉/.test(text)
  )
    return undefined;
  const dates = figures.flatMap(({ date }) => (date ? [date] : []));
  const [date] = dates;
  const kind = KINDS.find(([, words]) => words.test(text))?.[0];
  if (dates.length !== 1 || !date || !kind) return undefined;
  const [year, month, day] = date;
  if (!month || !day) {
    return {
      is: 'asked',
      topic: '诉讼时效',
      missing: ['起算的年月日'],
      example: '货款 2024 年 5 月 10 日到期没付，诉讼时效到什么时候',
    };
  }
  return {
    is: 'calculated',
    name: 'calc_statute',
    args: ['--case-type', kind, '--start-date', `${year}-${twoDigits(month)}-${twoDigits(day)}`],
    assumes: ['从这一天起知道权利受损；期间催过款、对方承认过债务的，从那时重新计算。'],
  };
}
