import { anything, isRecord, list, member, text } from '#page/service/requests/schema.ts';
import type { SelectedStock } from '../../shared/navigation/nav-store.ts';

/** Words of company names and themes that look like tickers. */
const TICKER_STOPWORDS = new Set('AI ALPHA CORP INC LTD PLC LLC GROUP HOLDINGS COMPANY'.split(' '));

export const normalizeTicker = (ticker: string): string => ticker.trim().toUpperCase();

export function isValidTicker(typed: string): boolean {
  const ticker = normalizeTicker(typed);
  return /^[A-Z\d]{1,6}(\.[A-Z]{1,3})?$/.test(ticker) && !TICKER_STOPWORDS.has(ticker);
}

const tickerIn = member(anything, 'ticker', 'symbol', 'code');

function relatedTickers(related: unknown): unknown[] {
  if (typeof related === 'string') return related.split(/[,，\s]+/);
  if (isRecord(related))
    return Object.entries(related).flatMap(([key, entry]) => [key, tickerIn(entry)]);
  return list(anything)(related).map((entry) => (isRecord(entry) ? tickerIn(entry) : entry));
}

/** The first valid ticker among a candidate's own, its related ones and the words of its title; else ''. */
export function extractTicker(candidate: unknown): string {
  const found = [
    member(anything, 'ticker', 'symbol', 'code', 'stock_code')(candidate),
    ...relatedTickers(member(anything, 'related_tickers', 'tickers')(candidate)),
    ...(member(
      text,
      'title',
      'opportunity_title',
    )(candidate).match(/\b[A-Z]{1,6}(\.[A-Z]{1,3})?\b/g) ?? []),
  ];
  return normalizeTicker(found.filter((one) => typeof one === 'string').find(isValidTicker) ?? '');
}

export function marketOfTicker(ticker: string): SelectedStock['market'] {
  const code = ticker.toUpperCase();
  if (code.includes('.HK') || (code.length === 5 && code.startsWith('0'))) return 'HK';
  return /^\d{6}(\.(SH|SZ|BJ))?$/.test(code) ? 'A' : 'US';
}

export const BENCHMARKS = { A: '000300.SH', HK: '^HSI', US: 'SPY' };

export const benchmarkForTicker = (ticker: string): string => BENCHMARKS[marketOfTicker(ticker)];
