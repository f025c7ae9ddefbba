/*
 * Reads the distill scheduler and sends it commands. Both queries put their keys under
 * SCHEDULER_KEY, so a screen that has sent a command can reload that one key; the commands
 * themselves touch no cache. Answers pass through schemas, of which schedulerStatus settles
 * alternative fields: without a running flag a status of "running" or "active" gives true, and an
 * empty next_run gives way to next_run_at.
 */
import { queryOptions } from '#page/service/queries/query.ts';
import { path, requestOk, type RequestOptions } from '#page/service/requests/request.ts';
import {
  flag,
  list,
  mapped,
  member,
  number,
  optional,
  record,
  text,
  unwrapped,
  type Infer,
} from '#page/service/requests/schema.ts';
import { INVEST_API_BASE, investJson } from '../client/client.ts';

const watchItem = record({ ticker: text, last_run: text, last_status: text });

/** The scheduler also describes itself in the fields that the results tab reads. */
const schedulerStatus = mapped(
  record({
    running: optional(flag),
    status: text,
    state: text,
    next_run: text,
    next_run_at: text,
    last_run: text,
    last_run_at: text,
    trigger: text,
  }),
  (status) => ({
    running: status.running ?? /^(running|active|运行中)$/i.test(status.status || status.state),
    next_run: status.next_run || status.next_run_at,
    last_run: status.last_run || status.last_run_at,
    trigger: status.trigger,
  }),
);

const count = optional(number);
/**
 * Code that reads total, success or skipped must expect undefined; failed is the one count not
 * declared optional.
 */
const batchRun = record({
  started_at: text,
  triggered_by: text,
  total: count,
  success: count,
  skipped: count,
  failed: number,
});

const kbRecord = record({
  title: text,
  report_date: text,
  institution: text,
  /** Out of 1. */
  quality_score: optional(number),
  created_at: text,
});

export type DistillWatchItem = Infer<typeof watchItem>;
export type DistillSchedulerStatus = Infer<typeof schedulerStatus>;
export type DistillBatchRun = Infer<typeof batchRun>;
export type KbRecord = Infer<typeof kbRecord>;

/** All that the tab loads stands under this key. */
export const SCHEDULER_KEY = ['invest', 'scheduler'];

export const schedulerQuery = queryOptions({
  queryKey: [...SCHEDULER_KEY, 'job'],
  queryFn: async ({ signal }) => {
    // The three requests succeed or fail together: one refusal rejects the whole query, so a
    // refused watchlist cannot pass for an empty one.
    const [watchlist, status, batchRuns] = await Promise.all([
      investJson('/scheduler/watchlist', list(watchItem, 'watchlist'), { signal }),
      investJson('/scheduler/status', unwrapped(schedulerStatus), { signal }),
      investJson('/scheduler/history', list(batchRun, 'history'), { query: { limit: 5 }, signal }),
    ]);
    // Rows with an empty ticker are dropped, because the list uses the ticker as its key and the
    // run and remove commands put it in their address.
    return { watchlist: watchlist.filter(({ ticker }) => ticker), status, batchRuns };
  },
});

export const kbStatusQuery = queryOptions({
  queryKey: [...SCHEDULER_KEY, 'kb'],
  queryFn: ({ signal }) =>
    investJson('/report/kb/status', record({ total: count, tickers: list(text) }), { signal }),
});

/**
 * Same address as kbStatusQuery, but with a ticker in the query, and read for its records instead
 * of the totals.
 */
export const fetchKbRecords = (ticker: string) =>
  investJson('/report/kb/status', member(list(kbRecord), 'records'), { query: { ticker } });

/**
 * The options are spread after the method, which lets removeFromWatchlist turn POST into DELETE.
 */
const command = (address: string, options?: RequestOptions) =>
  requestOk(`${INVEST_API_BASE}/scheduler${address}`, {
    method: 'POST',
    ...options,
  });

export const addToWatchlist = (ticker: string) => command('/watchlist', { body: { ticker } });
export const removeFromWatchlist = (ticker: string) =>
  command(path`/watchlist/${ticker}`, { method: 'DELETE' });
export const runTicker = (ticker: string) => command(path`/run-now/${ticker}`);
export const runAll = () => command('/run-now', { query: { sync: false } });
