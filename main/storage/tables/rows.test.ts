/*
 * Checks that what the write functions are given arrives in the columns and can be read back.
 * Filled-in sample records go through the real functions into a database on the memory platform,
 * opened before each test and closed after it. One table-driven test compares the raw or listed
 * rows with the records; the later ones cover conversion back into records, ownership, and members
 * that have no column.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ScheduledJob } from '#bridge/records/scheduler.ts';
import type { DetectedPattern } from '#bridge/records/behavior.ts';
import type { NewFact } from '#bridge/records/memory.ts';
import type {
  CacheEntryInput,
  FeedbackInput,
  NewCalcRecord,
  NewConversation,
  NewMessage,
  NewTask,
  UsageEventInput,
} from '#bridge/storage.ts';
import { usePlatform } from '../../platform/index.ts';
import { memoryPlatform } from '../../platform/memory.ts';
import type { DatabaseAdapter } from '../database/adapter.ts';
import { addTable, closeDatabase, getDb, initDatabase } from '../database/database.ts';
import { addBehaviorEvent, behaviorEvents, type NewBehaviorEvent } from './behavior-events.ts';
import { setCacheEntry } from './cache-entries.ts';
import { addCalculation, listCalculations } from './calc-history.ts';
import { saveSnapshot } from './config-snapshots.ts';
import { createConversation, listConversations } from './conversations.ts';
import { detectedPatterns, listPatterns, storePattern } from './detected-patterns.ts';
import { efficiencyRecords, setEfficiency } from './efficiency-records.ts';
import { addFeedback } from './expert-feedback.ts';
import { countParamUse } from './frequent-params.ts';
import { insertRow } from './insert.ts';
import { listCopies, writeListCopy } from './list-copies.ts';
import { saveFact } from './memory-facts.ts';
import { addMessage } from './messages.ts';
import { listOpenJobRows, jobOfRow, saveJob } from './scheduled-jobs.ts';
import { createTask, listTasks, tasks } from './tasks.ts';
import { trackUsage } from './usage-events.ts';
import { upsertMemoryRow } from './user-memory.ts';

beforeEach(async () => {
  // The platform has to be in place before the database is opened on it.
  usePlatform(memoryPlatform().platform);
  vi.spyOn(console, 'warn').mockReturnValue();
  await initDatabase();
  // These four are not among `ownTables`, so `initDatabase` alone does not provide them for the
  // tests.
  for (const table of [behaviorEvents, detectedPatterns, efficiencyRecords, listCopies])
    addTable(table);
});
afterEach(() => closeDatabase());

/**
 * Valid only inside a test, after `beforeEach` has opened the database; hence a function and not a
 * constant.
 */
const database = (): DatabaseAdapter => getDb()!;
const AT = '2026-03-31T10:00:00.000Z';

// Each record is whole: a member that is added to its type is missing here until it has been stored once.
const conversation: Required<NewConversation> = {
  id: 'c',
  solutionId: 's',
  agentRole: 'legal',
  title: '租约',
};
/**
 * Agent, sources and cut-off must not be blank here: `rowOf` would store them as null and the
 * comparison would fail.
 */
const message: Required<NewMessage> = {
  id: 'm',
  conversationId: 'c',
  role: 'assistant',
  content: '好',
  agentRole: 'legal',
  sources: '[]',
  cutOff: '{}',
};
/**
 * Input and output differ, so that a mix-up of the two columns would show.
 */
const calculation: Required<NewCalcRecord> = {
  id: 'r',
  solutionId: 's',
  toolId: 'vat',
  inputJson: '{"a":1}',
  outputJson: '{"b":2}',
  source: 'local',
  confidence: 0.9,
  conversationId: 'c',
};
const task: Required<NewTask> = {
  id: 't',
  solutionId: 's',
  type: 'filing',
  title: '申报',
  priority: 'high',
  dueDate: '2026-04-15',
  relatedConversationId: 'c',
};
/**
 * The metadata is an object here but a JSON text in the table, so its case below expects
 * `metadataJson` instead.
 */
const usage: Required<UsageEventInput> = {
  eventType: 'tool',
  solutionId: 's',
  agentRole: 'legal',
  toolId: 'vat',
  tabId: 'tools',
  metadata: { a: 1 },
};
/**
 * The type has to be one of the four that the table's CHECK admits.
 */
const feedback: Required<FeedbackInput> = {
  solutionId: 's',
  agentRole: 'legal',
  feedbackType: 'switch',
  queryText: '问',
  fromAgent: 'legal',
  toAgent: 'finance',
  responseTimeMs: 12,
};
const cached: Required<CacheEntryInput> = {
  cacheKey: 'k',
  solutionId: 's',
  contentJson: '{}',
  priority: 0.7,
  expiresAt: AT,
};
/**
 * The confidence differs from the column default of 0.5, so a value that got lost could not pass
 * for a stored one.
 */
const fact: Required<NewFact> = {
  category: 'business',
  key: '公司名称',
  value: '老街面馆',
  source: 'chat',
  solutionId: 's',
  confidence: 0.9,
};
/**
 * Its `timestamp` is expected in `created_at`, which is why the case below renames it.
 */
const event: Required<NewBehaviorEvent> = {
  eventType: 'kiv_action',
  appName: '表格',
  windowTitle: '账',
  durationMs: 5,
  timestamp: AT,
  solutionId: 's',
  expertId: 'legal',
};
/**
 * None of the numbers is 0: a column that was not written would read as 0 through its default and
 * go unnoticed.
 */
const pattern: Required<DetectedPattern> = {
  id: 'p',
  type: 'time_routine',
  label: '对账',
  description: '每天',
  apps: ['表格'],
  frequency: 3,
  avgDurationMs: 60,
  confidence: 0.8,
  suggestedSolution: 's',
  suggestedWorkflow: 'w',
  estimatedManualMinutes: 30,
  estimatedAiMinutes: 3,
  status: 'new',
  firstSeenAt: AT,
  lastSeenAt: AT,
};
/**
 * Holds a list and a nested object, so the round trip also covers members that are not plain
 * values.
 */
const job: Required<ScheduledJob> = {
  id: 'j',
  type: 'cron',
  label: '对账',
  cronExpr: '0 9 * * 1',
  watchPath: '/a',
  watchFileTypes: ['xlsx'],
  delayMs: 7,
  action: { type: 'notify', params: { a: 1 } },
  solutionId: 's',
  conversationId: 'c',
  status: 'active',
  runCount: 2,
  lastRunAt: AT,
  createdAt: AT,
  updatedAt: AT,
};
/**
 * `NewEfficiencyRow` is not exported, so no type reports a member missing here. The two durations
 * differ to reveal a swap of their columns.
 */
const efficiency = { solutionId: 's', taskName: '申报', assistedMs: 1, manualMs: 9, runId: 'r' };

// Tables whose lists name their columns are read by these.
test.each<
  [
    table: string,
    record: object,
    write: (db: DatabaseAdapter) => unknown,
    read?: (db: DatabaseAdapter, solutionId: string) => object[],
  ]
>([
  ['conversations', conversation, (db) => createConversation(db, conversation), listConversations],
  ['calc_history', calculation, (db) => addCalculation(db, calculation), listCalculations],
  ['tasks', task, (db) => createTask(db, task), listTasks],
  [
    'usage_events',
    { ...usage, metadata: undefined, metadataJson: '{"a":1}' },
    (db) => trackUsage(db, usage),
  ],
  ['expert_feedback', feedback, (db) => addFeedback(db, feedback)],
  ['cache_entries', cached, (db) => setCacheEntry(db, cached)],
  [
    'config_snapshots',
    { solutionId: 's', version: 3, snapshotJson: '{}' },
    (db) => saveSnapshot(db, 's', 3, '{}'),
  ],
  ['memory_facts', fact, (db) => saveFact(db, fact)],
  [
    'frequent_params',
    { toolId: 'vat', paramKey: 'rate', paramValue: '13', usageCount: 1 },
    (db) => countParamUse(db, 'vat', 'rate', '13'),
  ],
  ['user_memory', { key: 'profile', dataJson: '{}' }, (db) => upsertMemoryRow(db, 'profile', '{}')],
  [
    'behavior_events',
    { ...event, timestamp: undefined, createdAt: AT },
    (db) => addBehaviorEvent(db, event),
  ],
  ['efficiency_records', efficiency, (db) => setEfficiency(db, efficiency)],
  ['list_copies', { name: 'docs', itemsJson: '[]' }, (db) => writeListCopy(db, 'docs', '[]')],
  [
    'messages',
    message,
    (db) => {
      // The message refers to conversation 'c' by a foreign key, so that row has to exist first.
      createConversation(db, conversation);
      addMessage(db, message);
    },
  ],
])('%s: a full row is read as it was written', (table, record, write, read) => {
  write(database());
  // The records of the cases with a reader all belong to solution 's'. An empty result leaves
  // `row` undefined, and the comparison below fails.
  const [row] = read?.(database(), 's') ?? database().prepare(`SELECT * FROM ${table}`).all();
  // Turns member names into column names, `dueDate` into `due_date`, without using `insertRow`'s
  // own conversion. Members set to undefined are dropped, which is how a case takes out one that
  // is stored under another name.
  const stored = Object.entries(record).flatMap(([name, value]) =>
    value === undefined ? [] : [[name.replace(/[A-Z]/g, (big) => `_${big.toLowerCase()}`), value]],
  );
  // Matches a part only: columns that the record does not mention, such as a generated id, may be
  // there as well.
  expect(row).toMatchObject(Object.fromEntries(stored));
});

test('patterns and jobs come back whole', () => {
  // On an empty table this takes the insert path, the one that writes all members. The status
  // 'new' keeps the pattern in the list, which is asked for without a status.
  storePattern(database(), pattern);
  expect(listPatterns(database())).toEqual([pattern]);
  saveJob(database(), job);
  expect(listOpenJobRows(database()).map(jobOfRow)).toEqual([job]);
});

test('no record says whose it is', () => {
  // The cast lets through a member that the type does not have. In an owned table `insertRow` sets
  // `account` after the record's own members, so the account of the database prevails.
  createTask(database(), { ...task, account: 'b@kiv.example' } as NewTask);
  expect(listTasks(database(), 's')).toHaveLength(1);
});

test('a member without a column is refused, and none can change the statement', () => {
  // `notes` is a well-formed name, so it reaches the database, whose error names the unknown
  // column.
  expect(() => insertRow(database(), tasks, { ...task, notes: '重要' })).toThrow('notes');
  // This name fails the pattern in `columnOf`, which throws before any SQL is put together; the
  // expected word comes from that message.
  expect(() => insertRow(database(), tasks, { ...task, 'id) --': 1 })).toThrow('字段');
});
