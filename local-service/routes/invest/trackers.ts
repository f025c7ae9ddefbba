/*
 * Answers with a fixed list of watched tickers, where a tracker without a finding keeps its signal
 * but has an empty list of alerts.
 */
import { routes } from '#local-service/http/routes.ts';

const tracker = (ticker: string, signal: string, finding?: string) => ({
  ticker,
  signal,
  alerts: finding ? [{ ticker, signal, message: `${finding}（演示数据）` }] : [],
});

/** The watch over a researcher's holdings. */
export const trackerRoutes = routes({
  'GET /api/invest/tracker/list': () => ({
    trackers: [
      tracker('300750', 'bearish', '股价跌破 60 日均线，成交量放大'),
      tracker('600036', 'bullish'),
      tracker('MSFT', 'neutral', '仓位接近单一标的上限'),
    ],
  }),
});
