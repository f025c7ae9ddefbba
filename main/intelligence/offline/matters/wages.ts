import type { Labels, Told } from '../reading/reading.ts';

/** How people tell what they earn. */
const WAGE = /月薪|年薪|工资条?|薪水|薪资|薪酬|底薪|月入|年入|收入|人工|应发|税前|挣|赚/;
const RHYTHM = /每个?月|一个月|月(?![租供])|[一每全]年/;

/** What is earned by the month up to here, when nobody says for how long. */
const MONTHLY_UP_TO = 100_000;
/** Nobody earns so little in a year. */
const SURELY_MONTHLY = 20_000;

export const WAGE_LABELS = {
  wage: { words: WAGE, loosely: RHYTHM },
  /** Comes with it every month: 底薪 5000，提成 7000 */
  extra: { words: /提成|绩效|津贴|补贴|餐补|房补|全勤|加班费/, adds: true },
} satisfies Labels<string>;

/** The wage of a month; "open" when it could as well be a year's. */
export function monthlyWage({ told, around }: Told<string>): number | 'open' | undefined {
  const { wage } = told;
  if (wage === undefined) return undefined;
  const words = around['wage'] ?? '';
  if (!/月薪|月工资|个月/.test(words)) {
    const isYearly =
      /年薪|年入|年收入|年工资|年度|年总/.test(words) || /[一全每]年[^#]*#/.test(words);
    if (isYearly || (/[一全每]年/.test(words) && wage > MONTHLY_UP_TO)) return wage / 12;
    // 工资 8000 一年交多少税 is a month's wage, 工资 6 万一年 may be either.
    if (/[一全每]年/.test(words) && wage > SURELY_MONTHLY) return 'open';
  }
  const whole = wage + (told['extra'] ?? 0);
  if (/月/.test(words)) return whole;
  return wage <= MONTHLY_UP_TO && /工资|薪|人工|应发|税前/.test(words) ? whole : 'open';
}
