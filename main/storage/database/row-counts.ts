import { conversations } from '../tables/conversations.ts';
import { memoryFacts } from '../tables/memory-facts.ts';
import { messages } from '../tables/messages.ts';
import { scheduledJobs } from '../tables/scheduled-jobs.ts';
import { tasks } from '../tables/tasks.ts';
import type { Engine } from './engine.ts';

const NAMES = [
  [conversations, '对话'],
  [messages, '消息'],
  [tasks, '任务'],
  [scheduledJobs, '定时任务'],
  [memoryFacts, '记忆'],
] as const;

/** 对话 12、消息 340; empty when there is nothing. */
export const rowCounts = (engine: Engine): string =>
  NAMES.map(([{ name }, label]) => {
    const [row] = engine.rows(`SELECT count(*) AS count FROM ${name}`, []);
    return { label, count: Number(row?.['count']) };
  })
    .filter(({ count }) => count > 0)
    .map(({ label, count }) => `${label} ${count.toLocaleString('zh-CN')}`)
    .join('、');
