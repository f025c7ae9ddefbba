/** What holds until a date. The period that is asked about decides; all of these begin and end with a year. */
export interface Relief {
  from: string;
  until: string;
  value: number;
  source: string;
}

const SMALL_TAXPAYERS = {
  from: '2023-01-01',
  until: '2027-12-31',
  source: '财政部 税务总局公告 2023 年第 19 号',
};
const SMALL_COMPANIES = {
  from: '2023-01-01',
  until: '2027-12-31',
  source: '财政部 税务总局公告 2023 年第 12 号',
};

/** 小规模纳税人: what the levy of 3% is reduced to */
export const REDUCED_LEVY: Relief = { ...SMALL_TAXPAYERS, value: 0.01 };
/** 小规模纳税人: sales of a month before tax that are exempt; a quarter's are three times as much */
export const EXEMPT_SALES: Relief = { ...SMALL_TAXPAYERS, value: 100_000 };
/** 小规模纳税人、小型微利企业、个体工商户: the part of the surcharges that is levied */
export const HALVED_SURCHARGES: Relief = { ...SMALL_COMPANIES, value: 0.5 };
/** 小型微利企业: what the company tax comes to */
export const SMALL_PROFITS: Relief = { ...SMALL_COMPANIES, value: 0.05 };
/** 西部地区鼓励类产业企业 */
export const WESTERN_REGION: Relief = {
  from: '2021-01-01',
  until: '2030-12-31',
  value: 0.15,
  source: '财政部 税务总局 国家发展改革委公告 2020 年第 23 号',
};
/** 全年一次性奖金 may be taxed apart from the year's wages. */
export const BONUS_APART: Relief = {
  from: '2019-01-01',
  until: '2027-12-31',
  value: 1,
  source: '财税〔2018〕164号',
};

/** Until then both the income tax and VAT had other rates. */
export const FIRST_YEAR = 2020;

const yearOf = (day: string): number => Number(day.slice(0, 4));

export const isInForce = ({ from, until }: Relief, year: number): boolean =>
  year >= yearOf(from) && year <= yearOf(until);

/** 2027 年底 */
export const endOf = ({ until }: Relief): string => `${yearOf(until)} 年底`;

/** Said of every other year, for which the ordinary rule stands. */
export const outsideOf = ({ from, until, source }: Relief): string =>
  `本机的减免数据只适用于 ${yearOf(from)} 至 ${yearOf(until)} 年（${source}）；其他年份按法定规则，有无新的减免请另行核对`;
