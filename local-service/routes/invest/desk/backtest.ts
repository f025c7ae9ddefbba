/*
 * Replays buying at a close and selling at a stop-loss or take-profit level, and compares several
 * pairs of levels. `compare` checks the request, computes the closes once and passes them to
 * `tierOf` for the dynamic pair and the fixed ones. `tierOf` turns the trades from `tradesOf` into
 * daily moves and derives its figures from both. The PDF route calls `compare` as well and formats
 * its rows through `COLUMNS`.
 */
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
const DAYS_PER_YEAR = 250;
const RISK_FREE = 0.03;

interface Trade {
  entry: number;
  /** Of the price from one close to the next, until the exit. */
  moves: number[];
  gain: number;
}

/** Bought at a close. On its way to another close the price passes a level, and there the trade ends. */
function tradeFrom(closes: number[], entry: number, [, stopLoss, takeProfit]: Levels): Trade {
  const moves: number[] = [];
  let gain = 0;
  while (moves.length < LONGEST_HOLD && entry + moves.length + 1 < closes.length) {
    const before = gain;
    const close = closes[entry + moves.length + 1]! / closes[entry]! - 1;
    // The result is measured from the entry and capped at the level. With T1, bought at 100, a
    // close of 104 gives 0.04; a next close of 115 is capped at 0.12, so that day's move is 1.12 /
    // 1.04 - 1, about 0.077.
    gain = Math.min(takeProfit, Math.max(-stopLoss, close));
    moves.push((1 + gain) / (1 + before) - 1);
    // A difference means that a level was passed. A close exactly on the level leaves the trade
    // open.
    if (gain !== close) break;
  }
  return { entry, moves, gain };
}

function tradesOf(closes: number[], levels: Levels, rolling: boolean): Trade[] {
  const trades: Trade[] = [];
  // Stopping before the last close gives each trade at least one move; without that, `entry` would
  // not advance and the loop would not end.
  for (let entry = 0; entry < closes.length - 1;) {
    const trade = tradeFrom(closes, entry, levels);
    trades.push(trade);
    // Rolling entry buys every five closes, so trades overlap. Otherwise the next trade starts at
    // the close where the last one ended: three moves from 0 lead to 3.
    entry += rolling ? 5 : trade.moves.length;
  }
  return trades;
}

function tierOf(closes: number[], levels: Levels, rolling: boolean) {
  const trades = tradesOf(closes, levels, rolling);
  // Positions that overlap share the capital.
  const days = closes
    .slice(1)
    .map((_, day) => mean(trades.flatMap(({ entry, moves }) => moves[day - entry] ?? [])));
  let worth = 1;
  let peak = 1;
  let drawdown = 0;
  for (const move of days) {
    worth *= 1 + move;
    peak = Math.max(peak, worth);
    // The loss from the highest worth so far: a fall from 1.10 to 0.99 is 0.1.
    drawdown = Math.max(drawdown, 1 - worth / peak);
  }
  const average = mean(days);
  const spread = Math.sqrt(mean(days.map((move) => (move - average) ** 2)));
  const gains = trades.map(({ gain }) => gain);
  // Both means divide by the number of all trades, so their ratio equals total gains over total
  // losses.
  const won = mean(gains.map((gain) => Math.max(0, gain)));
  const lost = mean(gains.map((gain) => Math.max(0, -gain)));
  return {
    name: levels[0],
    stop_loss_pct: levels[1],
    take_profit_pct: levels[2],
    win_rate: round(mean(gains.map((gain) => Number(gain > 0))), 4),
    sharpe_ratio: round(
      (average * DAYS_PER_YEAR - RISK_FREE) / (spread * Math.sqrt(DAYS_PER_YEAR)),
    ),
    max_drawdown_pct: round(drawdown, 4),
    profit_factor: lost ? round(won / lost) : null,
    total_trades: trades.length,
    total_return_pct: round(worth - 1, 4),
    avg_hold_days: round(mean(trades.map(({ moves }) => moves.length)), 1),
  };
}

function compare(body: Record<string, unknown>) {
  const ticker = tickerIn(body.ticker);
  const [start_date, end_date] = [textOf(body.start_date), textOf(body.end_date)];
  const [from, to] = [Date.parse(start_date), Date.parse(end_date)];
  // Written as a negation so that an unreadable date, which parses to NaN, is refused too.
  if (!(to - from >= 30 * DAY_MS && to - from <= 3660 * DAY_MS)) {
    throw new HttpError(422, '结束日期应在开始日期之后 30 天到 10 年之间');
  }
  // Defaults apply only to absent fields. A score of 63 gives a stop-loss of 0.07.
  const { stop_loss_pct = round(scoreOf(ticker) / 900, 3), take_profit_pct = 0.18 } = body;
  const levels: Levels = ['动态', Number(stop_loss_pct), Number(take_profit_pct)];
  if (!(levels[1] > 0 && levels[2] > 0)) throw new HttpError(422, '止损和止盈必须大于 0');

  const closes = tradingDays(from, to).map((day) => closeOn(ticker, day));
  const rows = [levels, ...FIXED_TIERS].map((tier) =>
    tierOf(closes, tier, body.rolling_entry === true),
  );
  // On a tie the earlier row stays, so the dynamic tier goes before the fixed ones.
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

/**
 * With this sign setting, a small loss that rounds to zero prints as 0.0% without a minus.
 */
const PERCENT = new Intl.NumberFormat('en', {
  style: 'percent',
  minimumFractionDigits: 1,
  maximumFractionDigits: 1,
  signDisplay: 'negative',
  useGrouping: false,
});
const percent = (share: number) => PERCENT.format(share);

/** The same figures as on the screen. */
const COLUMNS: Record<string, (tier: ReturnType<typeof tierOf>) => string | number> = {
  // The keys are the table headings, and their order is the order of the columns.
  档位: ({ name }) => name,
  止损: ({ stop_loss_pct }) => percent(stop_loss_pct),
  止盈: ({ take_profit_pct }) => percent(take_profit_pct),
  胜率: ({ win_rate }) => percent(win_rate),
  Sharpe: ({ sharpe_ratio }) => sharpe_ratio.toFixed(2),
  最大回撤: ({ max_drawdown_pct }) => percent(max_drawdown_pct),
  盈亏比: ({ profit_factor }) => profit_factor?.toFixed(2) ?? '—',
  笔数: ({ total_trades }) => total_trades,
  总收益率: ({ total_return_pct }) => percent(total_return_pct),
  持仓天数: ({ avg_hold_days }) => avg_hold_days.toFixed(1),
};

export const backtestRoutes = routes({
  'POST /api/invest/strategy/backtest/compare': ({ body }) => compare(body),
  'POST /api/invest/strategy/backtest/compare/export-pdf': ({ body }) => {
    const { ticker, start_date, end_date, verdict, dynamic, tiers } = compare(body);
    const rows = [
      Object.keys(COLUMNS),
      Object.keys(COLUMNS).map(() => '---'),
      ...[dynamic, ...tiers].map((tier) => Object.values(COLUMNS).map((cell) => cell(tier))),
    ].map((cells) => `| ${cells.join(' | ')} |`);
    return pdfFile(
      `${ticker} 回测`,
      `# ${ticker} 回测结论\n\n${start_date} → ${end_date}\n\n${verdict}\n\n---\n# 档位对比\n\n${rows.join('\n')}`,
    );
  },
});
