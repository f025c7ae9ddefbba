/*
 * Declares what the results page loads and which requests its buttons can send. The query pairs
 * each source with an address and the schema that reads its answer. Each action bundles a key, a
 * request and the words for success and failure, so one caller can run them all alike.
 */
import { path } from '#page/service/requests/request.ts';
import { optional } from '#page/service/requests/schema.ts';
import { investPost } from '../client/client.ts';
import { sourcesQuery } from '../client/loading.ts';
import { BENCHMARKS, benchmarkForTicker } from '../client/tickers.ts';
import { extractList } from '../client/values.ts';
import {
  bottleneck,
  fourPillarView,
  hotTopic,
  paperLoop,
  paperLoopMetrics,
  schedulerStatus,
  type PaperLoop,
} from './records.ts';

const LOOPS = '/four-pillar/paper-loop';
const REPLAY_DAYS = 60;

export const resultsQuery = sourcesQuery(
  'results',
  {
    bottleneck: ['/bottleneck/latest', bottleneck],
    fourPillar: ['/four-pillar/dashboard', optional(fourPillarView)],
    metrics: [`${LOOPS}/metrics`, optional(paperLoopMetrics)],
    loops: [LOOPS, extractList(paperLoop)],
    scheduler: ['/scheduler/status', schedulerStatus],
    hotTopics: ['/picker/hot-topics', extractList(hotTopic)],
    chinaQuadrant: ['/picker/china-quadrant', extractList(fourPillarView)],
  },
  '效果复盘数据加载失败',
);

export interface ResultsAction {
  /** Tells the buttons which of them is at work. */
  key: string;
  /** Answers what there is to look at: a replay shows positions as if they had been opened earlier. */
  send: () => Promise<PaperLoop[]>;
  done: string;
  failed: string;
}

/**
 * The answer is dropped for an empty list, which gives a mark the same result type as a replay but
 * nothing to show. New marks therefore become visible only by loading the positions again.
 */
const mark = (address: string) => investPost(address).then((): PaperLoop[] => []);
/**
 * Unlike a mark, a replay keeps its answer and reads it as positions with the same schema that the
 * loaded ones use.
 */
const replay = (address: string, benchmark_ticker: string) =>
  investPost(address, { days: REPLAY_DAYS, benchmark_ticker }).then(extractList(paperLoop));

export const MARK_NOW: ResultsAction = {
  key: 'scheduler',
  send: () => mark('/scheduler/paper-loop-mark/run-now'),
  done: '已触发 Paper Loop 立即 Mark。',
  failed: '触发失败',
};

export const DAILY_MARK: ResultsAction = {
  key: 'daily',
  send: () => mark(`${LOOPS}/daily-mark/a-share`),
  done: 'A 股 Paper Loop 已执行每日 Mark。',
  failed: '每日 Mark 失败',
};

/**
 * One benchmark is sent for the whole batch, while backfillLoop picks its own from the ticker.
 */
export const BACKFILL_ALL: ResultsAction = {
  key: 'backfill-all',
  send: () => replay(`${LOOPS}/history-backfill/a-share`, BENCHMARKS.A),
  done: '全部 A 股 Paper Loop 历史回放已完成。',
  failed: '历史回放失败',
};

/**
 * The id doubles as the key, which is how PaperLoopDetail recognises its own replay in
 * actionLoading.
 */
export const backfillLoop = (id: string, ticker: string): ResultsAction => ({
  key: id,
  send: () => replay(LOOPS + path`/${id}/history-backfill`, benchmarkForTicker(ticker)),
  done: '该标的历史回放已完成。',
  failed: '历史回放失败',
});
