/** For how long an amount was earned: every month again, or in one month, quarter or year. */
export type Period = 'month' | 'everyMonth' | 'quarter' | 'year';

export function periodOf(text: string): Period | undefined {
  if (/季/.test(text)) return 'quarter';
  if (/(?:这个?|本|上个?|当|\d)月/.test(text)) return 'month';
  if (/每个?月|一个月|月(?:收入|营业额|销售额|流水|均|利润|赚|净|租)/.test(text))
    return 'everyMonth';
  return /年/.test(text) ? 'year' : undefined;
}

export const TIMES_A_YEAR: Readonly<Record<Period, number>> = {
  month: 12,
  everyMonth: 12,
  quarter: 4,
  year: 1,
};
