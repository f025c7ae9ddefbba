import { pdfFile } from '#local-service/files/download.ts';
import { HttpError, routes, textOf } from '#local-service/http/routes.ts';
import { closeOn, DAY_MS, mean, nameOf, round, scoreOf, tickerIn, tradingDays } from '../market.ts';

/** Levels and results are fractions here, and a drawdown is positive. */
type Levels = [name: string, stopLoss: number, takeProfit: number];

const FIXED_TIERS: Levels[] = [
  ['T1 保守', 0.05, 0.12],
  ['T2 稳健', 0.07, 0.16],
  ['T3 平衡', 0.09, 0.22],
  ['T4 进取', 0.12, 0.3],
  ['T5 激进', 0.15, 0.4],
];

const LONGEST_HOLD = 40;

function tradesOf(closes: number[], [, stopLoss, takeProfit]: Levels, rolling: boolean) {
  const trades: { gain: number; days: number }[] = [];
  for (let entry = 0; entry < closes.length - 1;) {
    const gains = closes
      .slice(entry + 1, entry + 1 + LONGEST_HOLD)
      .map((close) => close / closes[entry]! - 1);
    const days =
      gains.findIndex((gain) => gain <= -stopLoss || gain >= takeProfit) + 1 || gains.length;
    trades.push({ gain: gains[days - 1]!, days });
    entry += rolling ? 5 : days;
  }
  return trades;
}

function tierOf(closes: number[], levels: Levels, rolling: boolean) {
  const trades = tradesOf(closes, levels, rolling);
  const gains = trades.map(({ gain }) => gain);
  const holdDays = mean(trades.map(({ days }) => days));
  let worth = 1;
  let peak = 1;
  let drawdown = 0;
  for (const gain of gains) {
    // Positions that overlap share the capital.
    worth *= 1 + gain / (rolling ? Math.max(1, holdDays / 5) : 1);
    peak = Math.max(peak, worth);
    drawdown = Math.max(drawdown, 1 - worth / peak);
  }
  const average = mean(gains);
  const spread = Math.sqrt(mean(gains.map((gain) => (gain - average) ** 2)));
  const perYear = 250 / holdDays;
  const lost = mean(gains.map((gain) => Math.max(0, -gain)));
  return {
    name: levels[0],
    stop_loss_pct: levels[1],
    take_profit_pct: levels[2],
    win_rate: round(mean(gains.map((gain) => Number(gain > 0))), 4),
    sharpe_ratio: spread ? round((average * perYear - 0.03) / (spread * Math.sqrt(perYear))) : 0,
    max_drawdown_pct: round(drawdown, 4),
    profit_factor: lost ? round((average + lost) / lost) : null,
    total_trades: trades.length,
    total_return_pct: round(worth - 1, 4),
    avg_hold_days: round(holdDays, 1),
  };
}

function compare(body: Record<string, unknown>) {
  const ticker = tickerIn(body.ticker);
  const [start_date, end_date] = [textOf(body.start_date), textOf(body.end_date)];
  const [from, to] = [Date.parse(start_date), Date.parse(end_date)];
  if (!(to - from >= 30 * DAY_MS && to - from <= 3660 * DAY_MS)) {
    throw new HttpError(422, '结束日期应在开始日期之后 30 天到 10 年之间');
  }
  const { stop_loss_pct = round(scoreOf(ticker) / 900, 3), take_profit_pct = 0.18 } = body;
  const levels: Levels = ['动态', Number(stop_loss_pct), Number(take_profit_pct)];
  if (!(levels[1] > 0 && levels[2] > 0)) throw new HttpError(422, '止损和止盈必须大于 0');

  const closes = tradingDays(from, to).map((day) => closeOn(ticker, day));
  const rows = [levels, ...FIXED_TIERS].map((tier) =>
    tierOf(closes, tier, body.rolling_entry === true),
  );
  const best = rows.reduce((a, b) => (b.sharpe_ratio > a.sharpe_ratio ? b : a));
  const verdict = `${nameOf(ticker)}在此区间内以「${best.name}」档的风险调整后收益最高（Sharpe ${best.sharpe_ratio.toFixed(2)}）。行情为虚构数据，仅用于演示。`;
  return {
    ticker,
    start_date,
    end_date,
    verdict,
    best_tier: best.name,
    dynamic: rows[0]!,
    tiers: rows.slice(1),
  };
}

const percent = (share: number) => `${(share * 100).toFixed(1)}%`;

export const backtestRoutes = routes({
  'POST /api/invest/strategy/backtest/compare': ({ body }) => compare(body),
  'POST /api/invest/strategy/backtest/compare/export-pdf': ({ body }) => {
    const { ticker, start_date, end_date, verdict, dynamic, tiers } = compare(body);
    const rows = [dynamic, ...tiers].map((tier) => {
      const shares = [
        tier.stop_loss_pct,
        tier.take_profit_pct,
        tier.win_rate,
        tier.total_return_pct,
      ];
      return `| ${tier.name} | ${shares.map(percent).join(' | ')} |`;
    });
    const table = [
      '| 档位 | 止损 | 止盈 | 胜率 | 总收益率 |',
      '|---|---|---|---|---|',
      ...rows,
    ].join('\n');
    return pdfFile(
      `${ticker} 回测`,
      `# ${ticker} 回测结论\n\n${start_date} → ${end_date}\n\n${verdict}\n\n---\n# 档位对比\n\n${table}`,
    );
  },
});
