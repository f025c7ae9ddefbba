import { isRecord } from '#page/service/requests/schema.ts';
import type { SelectedStock } from '../../shared/navigation/nav-store.ts';
import { displayField } from './display.ts';
import { asList, pick, type InvestRecord } from './values.ts';

/** Words of company names and themes that look like tickers. */
const TICKER_STOPWORDS = new Set('AI ALPHA CORP INC LTD PLC LLC GROUP HOLDINGS COMPANY'.split(' '));

export const normalizeTicker = (text: string): string => text.trim().toUpperCase();

export function isValidTicker(text: string): boolean {
  const ticker = normalizeTicker(text);
  return /^[A-Z\d]{1,6}(\.[A-Z]{1,3})?$/.test(ticker) && !TICKER_STOPWORDS.has(ticker);
}

const tickerIn = (entry: unknown) => pick(entry, 'ticker', 'symbol', 'code');

function relatedTickers(related: unknown): unknown[] {
  if (typeof related === 'string') return related.split(/[,，\s]+/);
  if (isRecord(related))
    return Object.entries(related).flatMap(([key, entry]) => [key, tickerIn(entry)]);
  return asList(related).map((entry) => (isRecord(entry) ? tickerIn(entry) : entry));
}

/** The first valid ticker among a candidate's own, its related ones and the words of its title; else ''. */
export function extractTicker(candidate: InvestRecord): string {
  const title = pick(candidate, 'title', 'opportunity_title');
  const found = [
    pick(candidate, 'ticker', 'symbol', 'code', 'stock_code'),
    ...relatedTickers(pick(candidate, 'related_tickers', 'tickers')),
    ...asList(typeof title === 'string' && title.match(/\b[A-Z]{1,6}(\.[A-Z]{1,3})?\b/g)),
  ];
  return normalizeTicker(
    found.filter((text) => typeof text === 'string').find(isValidTicker) ?? '',
  );
}

/** The `ticker` field alone, valid or not. */
export const ownTicker = (record: unknown): string =>
  normalizeTicker(displayField(record, 'ticker', ''));

/** What an order for this candidate is placed under. */
export const orderTicker = (candidate: InvestRecord): string =>
  extractTicker(candidate) || ownTicker(candidate);

export function marketOfTicker(ticker: string): SelectedStock['market'] {
  const code = ticker.toUpperCase();
  if (code.includes('.HK') || (code.length === 5 && code.startsWith('0'))) return 'HK';
  return /^\d{6}(\.(SH|SZ|BJ))?$/.test(code) ? 'A' : 'US';
}

export const BENCHMARKS = { A: '000300.SH', HK: '^HSI', US: 'SPY' };

export const benchmarkForTicker = (ticker: string): string => BENCHMARKS[marketOfTicker(ticker)];
