import type { Labels, Reading, Told } from '../reading/reading.ts';

/** How people tell what they earn. */
const WAGE = /月薪|年薪|[日时]薪|工资条?|薪水|薪资|薪酬|底薪|月入|年入|收入|人工|应发|税前|挣|赚/;
const RHYTHM = /每个?月|一个月|月(?![租供])|[一每全]年/;

/** What is earned by the month up to here, when nobody says for how long. */
const MONTHLY_UP_TO = 100_000;
/** Nobody earns so little in a year. */
const SURELY_MONTHLY = 20_000;
/** Nor this in a month. */
const SURELY_DAILY = 1000;

export const WAGE_LABELS = {
  wage: { words: WAGE, loosely: RHYTHM },
  /** Comes with it every month: 底薪 5000，提成 7000 */
  extra: { words: /提成|绩效|津贴|补贴|餐补|房补|全勤|加班费/, adds: true },
} satisfies Labels<string>;

const HOURS_A_DAY = 8;
export const DAYS_A_MONTH = 21.75;

/** For how many hours a wage is paid that is told by the day or the hour: 日薪 300, 每小时 25 元工资. */
function hoursPaid(words: string): number | undefined {
  if (/月薪|月工资/.test(words)) return undefined;
  if (/(?:时薪|小时工资|[每一]个?小时)[^#]{0,3}#|#(?:每|一个?|\/)?小时(?!工资)/.test(words))
    return 1;
  return /(?:日薪|日工资|[每一][天日](?:的?工资)?)[^#]{0,3}#|#[每/][天日](?![加上干工])/.test(words)
    ? HOURS_A_DAY
    : undefined;
}

/** With the way it comes from what was told. */
export function hourlyWage(found: Told<string>): { pay: number; formula: string } | undefined {
  const { wage } = found.told;
  const hours = hoursPaid(found.around['wage'] ?? '');
  if (hours === 1) return { pay: wage!, formula: `${wage}` };
  if (hours) return { pay: wage! / hours, formula: `${wage} ÷ ${hours}` };
  const monthly = monthlyWage(found);
  if (typeof monthly !== 'number') return undefined;
  return {
    pay: monthly / DAYS_A_MONTH / HOURS_A_DAY,
    formula: `${monthly} ÷ ${DAYS_A_MONTH} ÷ ${HOURS_A_DAY}`,
  };
}

/** The wage of a month; "open" when it could as well be a year's or a day's. */
export function monthlyWage({ told, around }: Told<string>): number | 'open' | undefined {
  const { wage } = told;
  if (wage === undefined) return undefined;
  const words = around['wage'] ?? '';
  if (hoursPaid(words) !== undefined) return 'open';
  if (!/月薪|月工资|个月/.test(words)) {
    const isYearly =
      /年薪|年入|年收入|年工资|年度|年总/.test(words) || /[一全每]年[^#]*#/.test(words);
    if (isYearly || (/[一全每]年/.test(words) && wage > MONTHLY_UP_TO)) return wage / 12;
    // 工资 8000 一年交多少税 is a month's wage, 工资 6 万一年 may be either.
    if (/[一全每]年/.test(words) && wage > SURELY_MONTHLY) return 'open';
  }
  const whole = wage + (told['extra'] ?? 0);
  if (/月/.test(words)) return whole;
  return wage >= SURELY_DAILY && wage <= MONTHLY_UP_TO && /工资|薪|人工|应发|税前/.test(words)
    ? whole
    : 'open';
}

/** 10 个员工每人月薪 6000, 我和老婆月薪各 1 万 */
export function peopleIn({ text, figures: all }: Reading): number {
  if (!/每人|每个人|人均|各|都是/.test(text)) return 1;
  const counted = all.find(
    ({ unit, end }) => unit === 'count' && !/^孩|^小孩|^子女/.test(text.slice(end)),
  );
  return counted?.value ?? (/夫妻|我[和跟与]|我们俩/.test(text) ? 2 : 1);
}
