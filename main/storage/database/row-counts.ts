/*
 * Tells by a query whether a database holds user content, and by a text how much; calculation
 * history counts for the query alone, so a database with nothing else in it has content but an
 * empty text.
 */
import { calcHistory } from '../tables/calc-history.ts';
import { conversations } from '../tables/conversations.ts';
import { memoryFacts } from '../tables/memory-facts.ts';
import { messages } from '../tables/messages.ts';
import { scheduledJobs } from '../tables/scheduled-jobs.ts';
import { tasks } from '../tables/tasks.ts';
import type { Engine } from './engine.ts';

/**
 * The text names the tables in this order.
 */
const NAMES = [
  [conversations, '对话'],
  [messages, '消息'],
  [tasks, '任务'],
  [scheduledJobs, '定时任务'],
  [memoryFacts, '记忆'],
] as const;

/** A row when there is anything that a user would miss. */
export const ANY_CONTENT = [...NAMES.map(([table]) => table), calcHistory]
  .map(({ name }) => `SELECT 1 FROM (SELECT 1 FROM ${name} LIMIT 1)`)
  .join(' UNION ALL ');

/** 对话 12、消息 340; empty when there is nothing. */
export const rowCounts = (engine: Engine): string =>
  NAMES.map(([{ name }, label]) => {
    const [row] = engine.rows(`SELECT count(*) AS count FROM ${name}`, []);
    // Without a row this is NaN, which the filter below drops like a zero.
    return { label, count: Number(row?.['count']) };
  })
    .filter(({ count }) => count > 0)
    .map(({ label, count }) => `${label} ${count.toLocaleString('zh-CN')}`)
    .join('、');
