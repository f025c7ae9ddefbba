import { downloadWithToast } from '#page/files/download.ts';
import { requestFile } from '#page/service/requests/request.ts';
import {
  list,
  number,
  optional,
  record,
  text,
  withDefault,
  type Infer,
} from '#page/service/requests/schema.ts';
import { INVEST_API_BASE, investJson } from '../client/client.ts';

const COMPARE = '/strategy/backtest/compare';

/** Levels are positive fractions; without them the service takes its dynamic ones. */
export interface BacktestRequest {
  ticker: string;
  start_date: string;
  end_date: string;
  rolling_entry: boolean;
  stop_loss_pct?: number;
  take_profit_pct?: number;
}

const figure = optional(number);

/** Levels, rates and returns are fractions. */
const tier = record({
  name: text,
  stop_loss_pct: figure,
  take_profit_pct: figure,
  win_rate: figure,
  sharpe_ratio: figure,
  max_drawdown_pct: figure,
  profit_factor: figure,
  total_trades: figure,
  total_return_pct: figure,
  avg_hold_days: figure,
});

const resultOf = (asked: BacktestRequest) =>
  record({
    ticker: withDefault(text, asked.ticker),
    start_date: withDefault(text, asked.start_date),
    end_date: withDefault(text, asked.end_date),
    verdict: text,
    best_tier: text,
    dynamic: optional(tier),
    tiers: list(tier),
  });

export type BacktestTier = Infer<typeof tier>;
export type BacktestResult = Infer<ReturnType<typeof resultOf>>;

export const runBacktest = (body: BacktestRequest) => investJson(COMPARE, resultOf(body), { body });

/** The PDF is of the run that is shown, whatever the form holds by now. */
export async function exportBacktestPdf({
  asked,
  result,
}: {
  asked: BacktestRequest;
  result: BacktestResult;
}) {
  const { ticker, start_date, end_date } = result;
  const { blob } = await requestFile(`${INVEST_API_BASE}${COMPARE}/export-pdf`, {
    body: { ...asked, ticker, start_date, end_date },
  });
  await downloadWithToast(blob, `backtest_${ticker}_${start_date}_${end_date}.pdf`);
}
