/*
 * Invents stock quotes by pure arithmetic: no price is stored or fetched. Text from a request
 * becomes a ticker in capitals through tickerIn, marketOf reads the market from its shape, and
 * closeOn computes a price from ticker and day. quoteOf joins these with the last two weekdays
 * from lastTradingDays. Days travel as UTC yyyy-mm-dd strings, the form that tradingDays makes and
 * closeOn parses.
 */
import { HttpError, textOf } from '#local-service/http/routes.ts';
import { chance } from '../tools/research.ts';

/** All invented, as are their prices. */
export const COMPANIES = [
  { ticker: '609101', name: '澄芯科技', market: 'A股', layer: 'chip', trade: '先进封装' },
  {
    ticker: '609202',
    name: '岚川液冷',
    market: 'A股',
    layer: 'infrastructure',
    trade: '数据中心液冷',
  },
  {
    ticker: '609303',
    name: '衡岳传动',
    market: 'A股',
    layer: 'application',
    trade: '机器人减速器',
  },
  { ticker: '609404', name: '青屿电力', market: 'A股', layer: 'grid', trade: '绿电直供' },
  {
    ticker: '609505',
    name: '晴野储能',
    market: 'A股',
    layer: 'battery_storage',
    trade: '工商业储能',
  },
  { ticker: '07901.HK', name: '译桥服务', market: '港股', layer: 'data', trade: '翻译与客服外包' },
  { ticker: 'QLSM', name: '启澜半导体', market: 'NASDAQ', layer: 'chip', trade: '端侧推理芯片' },
];

/**
 * Compares exactly, capitals included; a ticker outside the list gets a made-up label instead of
 * an error.
 */
export const nameOf = (ticker: string): string =>
  COMPANIES.find((company) => company.ticker === ticker)?.name ?? `演示公司 ${ticker}`;

/**
 * Checks the shape only, in either case: 07901.HK and qlsm pass, while ^ABC or a seven-digit code
 * does not.
 */
export const isTicker = (text: string): boolean => /^[A-Z\d]{1,6}(\.[A-Z]{1,3})?$/i.test(text);

/** A ticker that was sent, in capitals; else status 422. */
export function tickerIn(value: unknown): string {
  // Trimming and capitals come before the check, so " qlsm " is accepted and returned as QLSM.
  const ticker = textOf(value).trim().toUpperCase();
  if (!isTicker(ticker)) throw new HttpError(422, '股票代码格式不正确');
  return ticker;
}

/**
 * Expects capitals, as tickerIn returns them. 07901.HK and a bare 07901 are HK, 609101 is A, and
 * QLSM falls through to US. The HK test runs first, so a .HK ending wins even over six leading
 * digits.
 */
export function marketOf(ticker: string): 'A' | 'HK' | 'US' {
  if (/\.HK$|^0\d{4}$/.test(ticker)) return 'HK';
  return /^\d{6}/.test(ticker) ? 'A' : 'US';
}

/**
 * Gives a number, not text, so trailing zeros vanish: 3.10 becomes 3.1.
 */
export const round = (value: number, digits = 2): number => Number(value.toFixed(digits));

/**
 * An empty list gives 0, because its sum of 0 is divided by 1 instead of 0.
 */
export const mean = (values: number[]): number =>
  values.reduce((sum, value) => sum + value, 0) / (values.length || 1);

export const DAY_MS = 86_400_000;

/** Slow and quick waves that belong to the ticker: the same day always has the same price. */
export function closeOn(ticker: string, day: string): number {
  const seed = chance(ticker);
  const time = Date.parse(day) / DAY_MS;
  // The ticker's seed shifts each wave, so two tickers do not rise and fall together. A wave
  // repeats after 2π × days: 67 makes about 421 days, 0.37 a little over two.
  const wave = (days: number, height: number) => height * Math.sin(time / days + seed * days * 900);
  // The heights add up to 0.265, so after the exponential a share stays between about 0.77 and
  // 1.30 times its base price, and never reaches zero.
  const move = wave(67, 0.16) + wave(13, 0.07) + wave(3.1, 0.025) + wave(0.37, 0.01);
  // An index moves less than its shares.
  return round((18 + seed * 90) * Math.exp(/^(\^|SPY$|000300)/.test(ticker) ? move / 3 : move));
}

/** Monday to Friday, both ends included. */
export function tradingDays(from: number, to: number): string[] {
  const days: string[] = [];
  for (let time = from; time <= to; time += DAY_MS) {
    const date = new Date(time);
    // Sunday is 0 and Saturday 6, and both leave 0 when divided by 6. Public holidays are not left
    // out.
    if (date.getUTCDay() % 6 !== 0) days.push(date.toISOString().slice(0, 10));
  }
  return days;
}

export function lastTradingDays(count: number): string[] {
  const now = Date.now();
  // Looks back over more calendar days than needed, then keeps the newest: for 2 it spans 7 days
  // back, which holds enough weekdays wherever the weekend falls. The result runs from oldest to
  // newest. The count must be at least 1, since slice(-0) keeps the whole list.
  return tradingDays(now - (count * 2 + 3) * DAY_MS, now).slice(-count);
}

const currencyOf = (ticker: string) => ({ A: '元', HK: '港元', US: '美元' })[marketOf(ticker)];

export function quoteOf(ticker: string) {
  // On a Monday yesterday is the Friday before; at a weekend today is Friday.
  const [yesterday, today] = lastTradingDays(2) as [string, string];
  const price = closeOn(ticker, today);
  return {
    ticker,
    price,
    currency: currencyOf(ticker),
    change_pct: round((price / closeOn(ticker, yesterday) - 1) * 100),
    source: '虚构行情',
    timestamp: today,
  };
}

/** A whole number from 45 to 95 that belongs to a name. */
export const scoreOf = (name: string): number => Math.round(45 + ((chance(name) * 997) % 1) * 50);
