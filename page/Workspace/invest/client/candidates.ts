import { member, record, type Infer } from '#page/service/requests/schema.ts';
import { displayText, displayTitle } from './display.ts';
import { extractTicker, normalizeTicker } from './tickers.ts';
import { asRecord, figure, firstPositiveNumber, normalizeScore100, pick } from './values.ts';

/** The first real price among the names that quotes give it. */
const priceIn = (value: unknown): number | undefined =>
  firstPositiveNumber(
    ...['price', 'current_price', 'last_price', 'regularMarketPrice', 'quote.price'].map((key) =>
      pick(value, key),
    ),
  ) ?? undefined;

/** `price` is shown as it was sent, `last_price` is for reckoning. */
export const quote = record(
  {
    ticker: displayText,
    price: displayText,
    currency: displayText,
    change_pct: figure,
    source: displayText,
    timestamp: displayText,
  },
  { last_price: priceIn },
);
export type Quote = Infer<typeof quote>;

function fourPillarScores(candidate: unknown) {
  const torva = pick(candidate, 'torva_detail.scores', 'torva_scores');
  const scores = { ...asRecord(candidate), torva };
  const score = (...keys: string[]) => normalizeScore100(pick(scores, ...keys));
  return {
    macro_score: score('dimensions.macro.score', 'macro_score', 'torva.macro'),
    hotspot_score: score('dimensions.hotspot.score', 'hotspot_score', 'torva.hotspot'),
    stock_score: score(
      'stock_score',
      'composite_score',
      'torva.market',
      'torva.innovation',
      'torva.moat',
      'disruption_score',
    ),
    operation_score: score(
      'dimensions.timing.score',
      'operation_score',
      'trade_validation.live_validation.score',
      'torva.timing',
    ),
  };
}

/** What every opportunity and candidate has for a simulated order, whichever list it comes from. */
export const candidateFields = {
  title: displayTitle,
  /** Its own, valid or not. */
  ticker: member(displayText, 'ticker'),
  /** The first valid one that it names anywhere; else ''. */
  found_ticker: extractTicker,
  last_price: (candidate: unknown) =>
    priceIn(pick(candidate, 'trade_validation.live_validation.quote')) ??
    priceIn(pick(candidate, 'paper_loop_quote')),
  scores: fourPillarScores,
  thesis: member(
    displayText,
    'investment_strategy',
    'strategy.summary',
    'thesis',
    'hypothesis',
    'reason',
    'summary',
    'description',
  ),
};

export const candidate = record({}, candidateFields);
export type Candidate = Infer<typeof candidate>;

/** What an order for this candidate is placed under. */
export const orderTicker = ({ found_ticker, ticker }: Candidate): string =>
  found_ticker || normalizeTicker(ticker);
