/*
 * Runs a paper-trading loop in which positions are opened, marked day by day and judged against a
 * benchmark. A stored position holds its entry and the days it was marked, but no results. Prices,
 * returns and drawdowns are worked out afresh by marksOf on each read, and the loop view, the
 * metrics and the quality gate all build on it. Daily marking adds a day to the stored positions,
 * while a replay works on copies.
 */
import { accountRecords, newId } from '#local-service/core/records.ts';
import { HttpError, routes, textOf, type ApiRequest } from '#local-service/http/routes.ts';
import {
  closeOn,
  lastTradingDays,
  marketOf,
  mean,
  quoteOf,
  round,
  scoreOf,
  tickerIn,
} from '../market.ts';

/** Levels, returns and drawdowns are in percent here. */
interface Position {
  id: string;
  ticker: string;
  entry_price: number;
  position_pct: number;
  stop_loss_pct: number;
  take_profit_pct: number;
  benchmark_ticker: string;
  /**
   * One score per pillar, in the order of PILLARS. The metrics look them up by index.
   */
  scores: number[];
  entryDay: string;
  /**
   * Must run from oldest to newest, because the drawdown follows a running peak.
   */
  markedDays: string[];
}

/**
 * The keys are the fields read from a request, the values the labels shown. Reordering the entries
 * would attach stored scores to the wrong pillar.
 */
const PILLARS = {
  macro_score: '宏观',
  hotspot_score: '热点',
  stock_score: '个股',
  operation_score: '操作',
};

/** Opened on the first of these days, and marked on the others. */
const heldOver = (ticker: string, [entryDay = '', ...markedDays]: string[]) => ({
  entry_price: closeOn(ticker, entryDay),
  entryDay,
  markedDays,
});

const positions = accountRecords<Position>('invest-paper-loop', {
  key: 'id',
  missing: '模拟单不存在',
  // Of 22 trading days the last is dropped, one is the entry and 20 are marks.
  seed: () =>
    Object.entries({ 609202: '000300.SH', 609404: '000300.SH', QLSM: 'SPY' }).map(
      ([ticker, benchmark_ticker]) => ({
        id: `loop-${ticker}`,
        ticker,
        position_pct: 5,
        stop_loss_pct: 10,
        take_profit_pct: 20,
        benchmark_ticker,
        scores: Object.values(PILLARS).map((pillar) => scoreOf(ticker + pillar)),
        // The last day is left for the daily mark.
        ...heldOver(ticker, lastTradingDays(22).slice(0, -1)),
      }),
    ),
});

/**
 * With an entry of 100, a peak of 120 and a price of 108, the return is 8 and the drawdown -10. If
 * the benchmark rose by 2 since the entry day, the excess is 6.
 */
function marksOf(position: Position) {
  const { ticker, entry_price, benchmark_ticker, entryDay } = position;
  const change = (now: number, before: number) => round((now / before - 1) * 100);
  // Starting at the entry price makes a fall on the first marked day count as drawdown.
  let peak = entry_price;
  return position.markedDays.map((day) => {
    const price = closeOn(ticker, day);
    const gain = change(price, entry_price);
    // Raised before the drawdown is taken, so a new high gives 0 and the drawdown is never
    // positive.
    peak = Math.max(peak, price);
    return {
      id: `${position.id}-${day}`,
      price_date: day,
      price,
      return_pct: gain,
      excess_return_pct: round(
        gain - change(closeOn(benchmark_ticker, day), closeOn(benchmark_ticker, entryDay)),
      ),
      drawdown_pct: change(price, peak),
      triggered: [
        gain <= -position.stop_loss_pct && '止损',
        gain >= position.take_profit_pct && '止盈',
      ].filter(Boolean),
    };
  });
}

function loopOf(position: Position) {
  // These three are taken out so that the rest can be sent as it is. They return in other forms
  // below.
  const { scores, entryDay, markedDays, ...order } = position;
  const marks = marksOf(position);
  return {
    ...order,
    market: { A: 'A股', HK: '港股', US: '美股' }[marketOf(position.ticker)],
    status: 'active',
    is_demo: true,
    entry_date: entryDay,
    signal: { composite_score: Math.round(mean(scores)) },
    mark_count: markedDays.length,
    latest_mark: marks.at(-1),
    marks,
  };
}

/** The three conditions that the chat's card names. */
function qualityGate(all: Position[], markCount: number, excess: number) {
  // The count spans all positions, so several young ones can reach 10 together. It is tested
  // first, so that an average over too few marks is not judged.
  if (markCount < 10) return { verdict: 'insufficient_sample', summary: '至少需要 10 个样本' };
  if (excess <= 0) return { verdict: 'needs_improvement', summary: '平均超额收益未转正' };
  // Compares the fall from the peak, not from the entry, with the position's own stop. With a stop
  // of 10, a drawdown of -12 fails and exactly -10 passes.
  const fellTooFar = (position: Position) =>
    marksOf(position).some((mark) => -mark.drawdown_pct > position.stop_loss_pct);
  return all.some(fellTooFar)
    ? { verdict: 'needs_improvement', summary: '最大回撤超过止损' }
    : { verdict: 'excellent', summary: '按虚构行情评估' };
}

function metricsOf(all: Position[]) {
  // Takes the latest mark of each position. One that has no marks yields an empty slice and drops
  // out of the averages, though it still counts in the total.
  const marked = all.flatMap((position) =>
    marksOf(position)
      .slice(-1)
      .map((mark) => ({ ...mark, scores: position.scores })),
  );
  // Flags become 1 and 0, so two true out of three give 66.7.
  const share = (flags: boolean[]) => round(mean(flags.map(Number)) * 100, 1);
  const excess = (marks: typeof marked) => round(mean(marks.map((mark) => mark.excess_return_pct)));
  const combos = Object.values(PILLARS).flatMap((pillar, index) => {
    // A position may be strong in several pillars and then counts in each. A pillar with none is
    // left out by the empty array, which flatMap removes.
    const strong = marked.filter(({ scores }) => scores[index]! >= 60);
    if (strong.length === 0) return [];
    return {
      combo: `${pillar}柱偏强`,
      sample_count: strong.length,
      benchmark_win_rate_pct: share(strong.map((mark) => mark.excess_return_pct > 0)),
      avg_excess_return_pct: excess(strong),
    };
  });
  // Positions share trading days: three with the same 20 days make 60 marks but 20 distinct days.
  const days = all.flatMap(({ markedDays }) => markedDays);
  return {
    is_demo: true,
    loop_counts: {
      total: all.length,
      active: all.length,
      marked: marked.length,
      total_marks: days.length,
      distinct_mark_days: new Set(days).size,
    },
    performance: {
      win_rate_pct: share(marked.map((mark) => mark.return_pct > 0)),
      avg_excess_return_pct: excess(marked),
    },
    quality_gate: qualityGate(all, days.length, excess(marked)),
    four_pillar_attribution: {
      pillar_combo_outperformance: combos.toSorted(
        (a, b) => b.avg_excess_return_pct - a.avg_excess_return_pct,
      ),
    },
  };
}

/**
 * Writes to the position objects it is given. The set makes a second run on the same day harmless,
 * and the result counts positions, not added marks.
 */
function markToday(all: Position[]) {
  for (const position of all)
    position.markedDays = [...new Set([...position.markedDays, ...lastTradingDays(1)])];
  return { marked: all.length };
}

/** How the positions would have fared, had they been opened so many days ago. They themselves stay as they are. */
function replay(all: Position[], { body }: ApiRequest) {
  // One day more than asked, as the first serves as the entry: 60 needs 61. Zero, text or no value
  // means 60, and the limits are 1 and 250.
  const days = lastTradingDays(Math.min(250, Math.max(1, Number(body.days) || 60)) + 1);
  // The order of the spreads matters: the replayed entry and days must override those of the
  // stored position, and they do so in a new object.
  const loops = all.map((position) =>
    loopOf({
      ...position,
      ...heldOver(position.ticker, days),
      benchmark_ticker: textOf(body.benchmark_ticker) || position.benchmark_ticker,
    }),
  );
  return { loops };
}

const aShares = (request: ApiRequest) =>
  positions(request).all.filter(({ ticker }) => marketOf(ticker) === 'A');

export const paperLoopRoutes = routes({
  'GET /api/invest/market/quote/{ticker}': ({ path }) => quoteOf(tickerIn(path.ticker)),
  'GET /api/invest/four-pillar/paper-loop': (request) => ({
    loops: positions(request).all.map(loopOf),
  }),
  'POST /api/invest/four-pillar/paper-loop': (request) => {
    // Absent or non-numeric fields become 0, so a forgotten entry price is caught by the check
    // below.
    const number = (key: string) => Number(request.body[key]) || 0;
    if (number('entry_price') <= 0) throw new HttpError(422, '入场价必须大于 0');
    const position = positions(request).add({
      id: newId('loop'),
      ticker: tickerIn(request.body.ticker),
      entry_price: number('entry_price'),
      position_pct: number('position_pct'),
      stop_loss_pct: number('stop_loss_pct'),
      take_profit_pct: number('take_profit_pct'),
      benchmark_ticker: textOf(request.body.benchmark_ticker),
      scores: Object.keys(PILLARS).map(number),
      entryDay: lastTradingDays(1)[0]!,
      markedDays: [],
    });
    return loopOf(position);
  },
  'GET /api/invest/four-pillar/paper-loop/metrics': (request) => metricsOf(positions(request).all),
  'POST /api/invest/scheduler/paper-loop-mark/run-now': (request) =>
    markToday(positions(request).all),
  'POST /api/invest/four-pillar/paper-loop/daily-mark/a-share': (request) =>
    markToday(aShares(request)),
  'POST /api/invest/four-pillar/paper-loop/history-backfill/a-share': (request) =>
    replay(aShares(request), request),
  'POST /api/invest/four-pillar/paper-loop/{id}/history-backfill': (request) =>
    replay([positions(request).get(request.path.id)], request),
});
