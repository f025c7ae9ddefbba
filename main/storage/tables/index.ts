import { calcHistory } from './calc-history.ts';
import { cacheEntries } from './cache-entries.ts';
import { configSnapshots } from './config-snapshots.ts';
import { conversations } from './conversations.ts';
import { documents } from './documents.ts';
import { expertFeedback } from './expert-feedback.ts';
import { frequentParams } from './frequent-params.ts';
import { memoryFacts } from './memory-facts.ts';
import { messages } from './messages.ts';
import { scheduledJobs } from './scheduled-jobs.ts';
import type { Table } from './table.ts';
import { tasks } from './tasks.ts';
import { usageEvents } from './usage-events.ts';
import { userMemory } from './user-memory.ts';

/** The tables every database has, in the order of their creation. Components add theirs with `addTable`. */
export const ownTables: readonly Table[] = [
  conversations,
  messages,
  documents,
  calcHistory,
  tasks,
  usageEvents,
  expertFeedback,
  cacheEntries,
  configSnapshots,
  scheduledJobs,
  userMemory,
  memoryFacts,
  frequentParams,
];
