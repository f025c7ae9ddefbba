/*
 * Keeps a watchlist, the distilled tickers and a batch history for each account, and serves
 * invented reports. Report texts are not stored: `distil` remembers when a ticker was first done,
 * and `modulesOf` builds the content anew from the ticker. Running one watched ticker or all of
 * them goes through `run`, which stamps the item; only the full run adds to the history.
 * Distilling a ticker directly leaves the watchlist untouched.
 */
import {
  accountData,
  hoursAgo,
  hoursSince,
  newId,
  type Owner,
} from '#local-service/core/records.ts';
import { HttpError, routes, textOf } from '#local-service/http/routes.ts';
import { marketOf, nameOf, quoteOf, round, scoreOf, tickerIn } from '../market.ts';

interface WatchItem {
  ticker: string;
  /**
   * Both fields are absent until the item's first run.
   */
  last_run?: string;
  last_status?: 'success' | 'skipped';
}

interface Library {
  watchlist: WatchItem[];
  /** One for each ticker that was distilled. */
  reports: { ticker: string; created_at: string }[];
  /**
   * Latest first. The status route reads the first entry as the last run.
   */
  history: {
    id: string;
    started_at: string;
    triggered_by: string;
    total: number;
    success: number;
    skipped: number;
    failed: number;
  }[];
}

const library = accountData<Library>('invest-report-library', () => {
  // One value for all three places, so the watch item, its report and the batch agree on the time.
  const started_at = hoursAgo(hoursSince(8));
  return {
    watchlist: [
      { ticker: '609101', last_run: started_at, last_status: 'success' },
      { ticker: '609303' },
    ],
    reports: [{ ticker: '609101', created_at: started_at }],
    history: [
      {
        id: 'batch-1',
        started_at,
        triggered_by: '手动',
        total: 1,
        success: 1,
        skipped: 0,
        failed: 0,
      },
    ],
  };
});

/**
 * A score of 60 already earns the better rating, and the target lies 18 % above the price: 50
 * gives 59.
 */
const modulesOf = (ticker: string) => ({
  rating: scoreOf(ticker) >= 60 ? '增持' : '中性',
  target_price: {
    base: round(quoteOf(ticker).price * 1.18),
    currency: { A: '¥', HK: 'HK$', US: '$' }[marketOf(ticker)],
  },
  holding_period: '6-12 个月',
  quality_score: scoreOf(ticker),
  investment_thesis: `${nameOf(ticker)}所在环节供给偏紧，订单能见度较高。\n本机服务不读取任何研报，以上及以下内容均为虚构。`,
  financial_forecast:
    '今年营收增长 31%，净利润增长 38%。\n明年营收增长 22%，毛利率维持在 34% 左右。',
  competitive_position: '细分市场份额第二，客户认证周期构成门槛。',
  catalysts: '1. 新产线投产\n2. 大客户长单落地',
  cycle_position: { stage: '上行初期', description: '库存处于低位，价格刚开始回升。' },
  capital_flows: '机构持股比例连续两季上升。',
  risks: '扩产快于需求；应收账款回款放缓。',
});

function distil(owner: Owner, ticker: string) {
  const { reports } = library(owner);
  const known = reports.find((report) => report.ticker === ticker);
  // A known ticker keeps its first time; asking again does not renew it.
  const created_at = known?.created_at ?? hoursAgo(0);
  if (!known) reports.push({ ticker, created_at });
  return { from_cache: known !== undefined, distilled_at: created_at };
}

function run(owner: Owner, item: WatchItem): WatchItem {
  item.last_run = hoursAgo(0);
  // `distil` answers from the cache once a ticker is known, so a second run is marked skipped,
  // though `last_run` still moves on.
  item.last_status = distil(owner, item.ticker).from_cache ? 'skipped' : 'success';
  return item;
}

function watched(owner: Owner, ticker: string): WatchItem {
  const item = library(owner).watchlist.find((one) => one.ticker === ticker);
  if (!item) throw new HttpError(404, '这只股票不在 Watchlist 中');
  return item;
}

/** Distilled reports, and the daily job that collects them; here it runs only when it is asked to. */
export const distillRoutes = routes({
  'POST /api/invest/report/auto-distill/{ticker}': (request) => {
    const ticker = tickerIn(request.path.ticker);
    return {
      success: true,
      ticker,
      ...distil(request, ticker),
      distill: { modules: modulesOf(ticker) },
    };
  },
  'POST /api/invest/report/pdf/parse': ({ body }) =>
    /^https?:\/\/\S+$/i.test(textOf(body.pdf_url))
      ? { distill: { ticker: '609202', modules: modulesOf('609202') } }
      : { error: '请填写以 http 或 https 开头的 PDF 地址' },
  'GET /api/invest/report/kb/status': (request) => {
    const { reports } = library(request);
    const asked = request.query.get('ticker');
    if (!asked) return { total: reports.length, tickers: reports.map(({ ticker }) => ticker) };
    // `distil` adds a ticker once, so this holds one record at most; an unknown ticker gives an
    // empty list and not an error.
    const records = reports
      .filter(({ ticker }) => ticker === asked)
      .map(({ ticker, created_at }) => ({
        title: `${nameOf(ticker)}：供给偏紧，订单能见度高`,
        report_date: created_at.slice(0, 10),
        institution: '演示证券',
        // Out of 1 here, out of 100 in the modules.
        quality_score: scoreOf(ticker) / 100,
        created_at,
      }));
    return { records };
  },
  'GET /api/invest/scheduler/status': (request) => {
    // The history starts with one batch and only grows, so a first entry exists.
    const last_run = library(request).history[0]!.started_at;
    return {
      // Nothing here runs by itself.
      running: false,
      last_run,
      trigger: '演示服务不定时抓取，请手动运行',
      // The results tab reads these names.
      status: '已停止',
      last_run_at: new Date(last_run).toLocaleString('zh-CN'),
    };
  },
  'GET /api/invest/scheduler/watchlist': (request) => ({ watchlist: library(request).watchlist }),
  'POST /api/invest/scheduler/watchlist': (request) => {
    const ticker = tickerIn(request.body.ticker);
    const { watchlist } = library(request);
    // Tickers must stay unique, because `watched` finds just the first match.
    if (watchlist.some((item) => item.ticker === ticker))
      throw new HttpError(409, `${ticker} 已在 Watchlist 中`);
    watchlist.push({ ticker });
    return { ticker };
  },
  'DELETE /api/invest/scheduler/watchlist/{ticker}': (request) => {
    const { watchlist } = library(request);
    // `watched` throws for an unknown ticker before `splice` runs; an index of -1 would remove the
    // last item instead. The stored array is changed in place.
    return watchlist.splice(watchlist.indexOf(watched(request, request.path.ticker)), 1)[0];
  },
  'GET /api/invest/scheduler/history': (request) => ({
    history: library(request).history.slice(0, Number(request.query.get('limit') ?? 5)),
  }),
  'POST /api/invest/scheduler/run-now/{ticker}': (request) =>
    run(request, watched(request, request.path.ticker)),
  'POST /api/invest/scheduler/run-now': (request) => {
    const { watchlist, history } = library(request);
    for (const item of watchlist) run(request, item);
    const total = watchlist.length;
    // Counted after the loop, when each status belongs to this batch. With the starting data,
    // 609101 is skipped and 609303 succeeds: total 2, success 1, skipped 1. A second batch then
    // skips both.
    const success = watchlist.filter(({ last_status }) => last_status === 'success').length;
    history.unshift({
      id: newId('batch'),
      started_at: hoursAgo(0),
      triggered_by: '手动',
      total,
      success,
      skipped: total - success,
      failed: 0,
    });
    return history[0];
  },
});
