/*
 * Calls the database channels as a page would and checks their answers, and where these don't tell
 * enough, the tables themselves. Every test begins with a newly opened database and a clock that
 * stands at NOW and moves only when a test sets it, so times can be compared exactly. The small
 * helpers fill in the fields a channel needs, and a test hands over only those it is about.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { MessageRow, TaskRow, UsageStats } from '#bridge/storage.ts';
import { usePlatform } from '../../platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '../../platform/memory.ts';
import { ownTables } from '../tables/index.ts';
import { cleanOldUsage } from '../tables/usage-events.ts';
import { setupDatabaseIPC } from './channels.ts';
import { closeDatabase, getDb, initDatabase } from './database.ts';

/**
 * The half second matters: stored times show 10:00:00 without it, while the expiry of a cache
 * entry is tested 100 ms to either side.
 */
const NOW = Date.parse('2026-03-31T10:00:00.500Z');
const HOUR = 3_600_000;

let desktop: MemoryPlatform;
beforeEach(async () => {
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
  // Only Date is replaced. Timers stay real, so whatever waits on them goes on. This comes before
  // initDatabase, so opening the database already sees the set time.
  vi.useFakeTimers({ toFake: ['Date'], now: NOW });
  vi.spyOn(console, 'warn').mockReturnValue();
  await initDatabase();
  setupDatabaseIPC();
});
afterEach(() => {
  closeDatabase();
  vi.useRealTimers();
});

/**
 * Answer is a mere cast; nothing checks that the channel answers in that shape.
 */
const call = async <Answer>(channel: string, ...args: unknown[]): Promise<Answer> =>
  (await desktop.call(`db:${channel}`, ...args)) as Answer;
/**
 * Moves on from the present set time, and back with a negative number.
 */
const pass = (ms: number): unknown => vi.setSystemTime(Date.now() + ms);
/**
 * Asks the table directly, past the channels and their limits and filters.
 */
const count = (table: string): unknown =>
  getDb()?.prepare<{ n: number }>(`SELECT count(*) AS n FROM ${table}`).get()?.n;

/**
 * The id is also the text. more comes last, so it can replace a field or, with undefined, take it
 * away.
 */
const say = (id: string, conversationId: string, more: object = {}): Promise<unknown> =>
  call('messages:add', { id, conversationId, role: 'user', content: id, ...more });

const ids = async (): Promise<string[]> =>
  (await call<{ id: string }[]>('conversations:list', 's')).map(({ id }) => id);

describe('conversations and messages', () => {
  beforeEach(async () => {
    await call('conversations:create', { id: 'a', solutionId: 's', agentRole: '', title: '' });
    await call('conversations:create', {
      id: 'b',
      solutionId: 's',
      agentRole: 'legal',
      title: 'B',
    });
  });

  test('a new conversation has a title, and a message brings its own to the top', async () => {
    const now = '2026-03-31 10:00:00';
    const a = { id: 'a', solution_id: 's', agent_role: null, title: '新对话' };
    expect(await call('conversations:list', 's')).toContainEqual({
      ...a,
      created_at: now,
      updated_at: now,
    });
    // Both were created within the same second, so the times are equal and the later one leads.
    expect(await ids()).toEqual(['b', 'a']);
    // Times are stored in whole seconds. After a shorter step a could still have the same time as
    // b and stay below it.
    pass(1000);
    await say('m', 'a');
    expect(await ids()).toEqual(['a', 'b']);
  });

  test('messages come in the order of their arrival, also when the clock went back', async () => {
    // The clock goes back an hour after '1'. Sorted by time, 5 and 3 would come first, and sorted
    // by id, 1 would; only the order of arrival gives 9, 1, 5, 3.
    for (const id of ['9', '1', '5', '3']) {
      await say(id, 'a', { sources: '[]' });
      pass(id === '1' ? -HOUR : 0);
    }
    const messages = await call<MessageRow[]>('messages:list', 'a');
    expect(messages.map(({ id }) => id)).toEqual(['9', '1', '5', '3']);
    expect(messages[0]).toMatchObject({ role: 'user', agent_role: null, sources: '[]' });
  });

  test('a message gets a new text in its place', async () => {
    await say('m', 'a');
    await say('n', 'a');
    await call('messages:update', 'a', 'm', '后来');
    const texts = await call<MessageRow[]>('messages:list', 'a');
    expect(texts.map(({ id, content }) => [id, content])).toEqual([
      ['m', '后来'],
      ['n', texts[1]?.content],
    ]);
  });

  test('an answer that grows takes the place of its half, in its own conversation only', async () => {
    const put = (conversationId: string, content: string, more = {}) =>
      call('messages:put', { id: 'm', conversationId, role: 'assistant', content, ...more });
    await put('a', '一半', { cutOff: '{}' });
    await say('n', 'a');
    // Without cutOff the mark of the half answer is cleared, and the message stays ahead of n,
    // which came in between.
    await put('a', '全部', { sources: '[]' });
    // The id is taken in a, so this neither changes the message there nor adds one to b.
    await put('b', '别处');
    expect(await call('messages:list', 'a')).toMatchObject([
      { id: 'm', content: '全部', sources: '[]', cut_off: null },
      { id: 'n' },
    ]);
    expect(await call('messages:list', 'b')).toEqual([]);
  });

  test('what does not fit is ignored, what the database refuses fails', async () => {
    // An unknown role and an id that is no string are passed over without an error. The two
    // conversations counted are those from beforeEach.
    await say('m', 'a', { role: 'tool' });
    await call('conversations:create', { id: 7, solutionId: 's' });
    expect([count('messages'), count('conversations')]).toEqual([0, 2]);
    await say('m', 'a');
    // These have the right types and reach the database, whose own constraints make the call fail:
    // an id used twice, a conversation that doesn't exist, a missing text.
    await expect(say('m', 'a')).rejects.toThrow('UNIQUE');
    await expect(say('n', 'nowhere')).rejects.toThrow('FOREIGN KEY');
    await expect(say('n', 'a', { content: undefined })).rejects.toThrow('NOT NULL');
  });

  test('a deleted conversation takes its messages along, a cleared one stays', async () => {
    await say('m', 'a');
    await say('n', 'b');
    await call('messages:clear', 'b');
    expect(await ids()).toContain('b');
    await call('conversations:delete', 'a');
    // Counted in the table, as rows left behind without their conversation would show in no list
    // of conversations.
    expect(count('messages')).toBe(0);
  });

  test('at most fifty conversations are listed', async () => {
    // With the two from beforeEach there are 62, so the list has to cut off. An argument that is
    // no string gets an empty list.
    for (let n = 0; n < 60; n += 1)
      void call('conversations:create', { id: `${n}`, solutionId: 's' });
    expect(await ids()).toHaveLength(50);
    expect(await call('conversations:list', { odd: true })).toEqual([]);
  });
});

const task = async (): Promise<TaskRow | undefined> =>
  (await call<TaskRow[]>('tasks:list', 's'))[0];

describe('tasks', () => {
  beforeEach(() => call('tasks:create', { id: 't', solutionId: 's', type: 'x', title: 'T' }));

  // Each field is judged by itself. 'urgent' is no known priority, so it stays 'medium' while the
  // status is taken; 600 characters are cut to 500; an empty title leaves the old one.
  test.each([
    [
      { status: 'done', priority: 'urgent' },
      { status: 'done', priority: 'medium' },
    ],
    [{ title: '长'.repeat(600) }, { title: '长'.repeat(500), status: 'pending' }],
    [
      { priority: 'high', title: '' },
      { priority: 'high', title: 'T' },
    ],
  ])('an update takes what fits: %j', async (updates, expected) => {
    pass(5000);
    await call('tasks:update', 't', updates);
    expect(await task()).toMatchObject({ ...expected, updated_at: '2026-03-31 10:00:05' });
  });

  // The time of change stays too, although five seconds have passed.
  test('an update without anything that fits changes nothing', async () => {
    const before = await task();
    pass(5000);
    await call('tasks:update', 't', { status: 'lost' });
    expect(await task()).toEqual(before);
  });
});

/**
 * Counts back from NOW, not from the present set time, and leaves the clock there for whatever
 * follows.
 */
const track = (ago: number, more: object = {}): Promise<unknown> => {
  vi.setSystemTime(NOW - ago);
  return call('usage:track', { eventType: 'x', solutionId: 's', ...more });
};

describe('usage and feedback', () => {
  test('usage counts to the second, not to the calendar day', async () => {
    // With null the statistics reach back 30 days. Both events fall on 1 March, at 09:00 and
    // 11:00, so a limit by calendar day would treat them alike. Only the second counts, and it is
    // the one under hour 11.
    await track(30 * 24 * HOUR + HOUR, { toolId: 'old' });
    await track(30 * 24 * HOUR - HOUR, { toolId: 'new' });
    await track(0, { toolId: 'new', agentRole: 'legal', metadata: { a: 1 } });
    await track(0, { solutionId: 'other', toolId: 'new' });
    await track(0, { tabId: 'tools' });
    await track(0, { tabId: 'brands' });
    const stats = await call<UsageStats>('usage:stats', 's', null);
    expect(stats).toEqual({
      agentStats: [{ agent_role: 'legal', count: 1 }],
      toolStats: [{ tool_id: 'new', count: 2 }],
      // Of equals the one that was used first.
      tabStats: [
        { tab_id: 'tools', count: 1 },
        { tab_id: 'brands', count: 1 },
      ],
      hourStats: expect.arrayContaining([
        { hour: '10', count: 3 },
        { hour: '11', count: 1 },
      ]) as unknown,
    });
  });

  test('usage that nobody looks back at any more is deleted', async () => {
    for (const days of [91, 89]) await track(days * 24 * HOUR, { toolId: `${days}` });
    // The last track left the clock 89 days back. Seen from there the older event would be two
    // days old and survive the cleaning.
    vi.setSystemTime(NOW);
    cleanOldUsage(getDb());
    // Asks for 400 days, further back than both events, so the usual 30 days don't hide them.
    const { toolStats } = await call<UsageStats>('usage:stats', 's', 400);
    expect(toolStats).toEqual([{ tool_id: '89', count: 1 }]);
  });

  test('feedback is summed up for each agent, and switches in pairs', async () => {
    const add = (feedbackType: string, more: object = {}): Promise<unknown> =>
      call('feedback:add', { solutionId: 's', agentRole: 'legal', feedbackType, ...more });
    // Only two entries have a response time, so the average is (100 + 300) / 2 = 200, while the
    // total counts all four.
    await add('positive', { responseTimeMs: 100 });
    await add('negative', { responseTimeMs: 300 });
    await add('timeout');
    await add('switch', { fromAgent: 'legal', toAgent: 'hr' });
    expect(await call('feedback:stats', 's')).toEqual({
      perAgent: [
        {
          agent_role: 'legal',
          positive: 1,
          negative: 1,
          switches: 1,
          avg_response_ms: 200,
          total: 4,
        },
      ],
      switchPairs: [{ from_agent: 'legal', to_agent: 'hr', count: 1 }],
    });
    // An unknown type gets as far as the table, and its constraint refuses it.
    await expect(add('odd')).rejects.toThrow('CHECK');
  });

  test('feedback is exported after a moment in either form of time, and dropped once sent', async () => {
    // The ids are 1, 2 and 3, from eight days, three hours and one hour ago. Without a moment the
    // first is too old to be exported.
    for (const hours of [8 * 24, 3, 1]) {
      vi.setSystemTime(NOW - hours * HOUR);
      void call('feedback:add', { solutionId: 's', agentRole: 'a', feedbackType: 'positive' });
    }
    vi.setSystemTime(NOW);
    const since = async (moment?: string): Promise<number[]> =>
      (await call<{ id: number }[]>('feedback:export', 's', moment)).map(({ id }) => id);
    expect(await since()).toEqual([2, 3]);
    expect(await since('2026-03-31 08:00:00')).toEqual([3]);
    // Compared as plain text, a T sorts after a blank, so 09:00 in the stored form would seem
    // earlier than this 08:00 and entry 3 would be missing.
    expect(await since('2026-03-31T08:00:00.000Z')).toEqual([3]);
    expect(await call('feedback:markSynced', [])).toBe(0);
    // The answer counts the rows that were there, so the unknown 99 adds nothing.
    expect(await call('feedback:markSynced', [2, 3, 99])).toBe(2);
    expect(await since('2000-01-01')).toEqual([1]);
  });
});

const put = (cacheKey: string, more: object = {}): Promise<unknown> =>
  call('cache:set', { cacheKey, solutionId: 's', contentJson: '{}', ...more });

describe('the cache', () => {
  test('counts hits and answers the entry as it was before', async () => {
    // A given 0 has to stay 0. Stored again without a priority, the entry gets 0.5 and its hits
    // begin anew.
    await put('k', { priority: 0 });
    const entry = { hit_count: 0, last_hit_at: null, priority: 0 };
    expect(await call('cache:get', 'k')).toMatchObject(entry);
    expect(await call('cache:get', 'k')).toMatchObject({ hit_count: 1 });
    await put('k');
    expect(await call('cache:get', 'k')).toMatchObject({ ...entry, priority: 0.5 });
  });

  // The clock stands at 10:00:00.500 UTC. 17:30 at +08:00 is 09:30 UTC and over, though as text it
  // looks later. A time that can't be read doesn't expire. Reading an expired entry also deletes
  // its row.
  test.each([
    ['2026-03-31T10:00:00.400Z', false],
    ['2026-03-31T10:00:00.600Z', true],
    ['2026-03-31T17:30:00+08:00', false],
    ['2026-03-31 10:00:01', true],
    ['some day', true],
  ])('an entry that expires at %s is there: %s', async (expiresAt, there) => {
    await put('k', { expiresAt });
    expect((await call('cache:get', 'k')) !== null).toBe(there);
    expect(count('cache_entries')).toBe(there ? 1 : 0);
  });

  test('is pruned from the least important, never used first', async () => {
    // These have priority 0.5, and 500 of them are still within the usual limit.
    for (let n = 0; n < 500; n += 1) void put(`${n}`);
    expect(await call('cache:prune')).toBe(0);
    await put('low', { priority: 0.1 });
    await put('used', { priority: 0.2 });
    await call('cache:get', 'used');
    await put('unused', { priority: 0.2 });
    // Of 503 entries two have to go: low has the least priority, and of the two at 0.2 the one
    // without a hit goes first. That leaves 501.
    expect(await call('cache:prune', 501)).toBe(2);
    expect(await call('cache:get', 'used')).not.toBeNull();
    expect(await call('clearCache')).toBe(501);
  });
});

test('snapshots are kept by version, the newest answers', async () => {
  expect([await call('snapshot:version', 's'), await call('snapshot:latest', 's')]).toEqual([
    0,
    undefined,
  ]);
  // The highest version answers as latest, though 3 is saved after it. As text '3' would come
  // after '10', so versions are compared as numbers. Saving 3 again replaces its row and time.
  await call('snapshot:save', 's', 10, 'ten');
  await call('snapshot:save', 's', 3, 'three');
  pass(1000);
  await call('snapshot:save', 's', 3, 'three again');
  expect(await call('snapshot:version', 's')).toBe(10);
  expect(await call('snapshot:latest', 's')).toMatchObject({ version: 10, snapshot_json: 'ten' });
  expect(await call('snapshot:history', 's')).toEqual([
    { solution_id: 's', version: 10, applied_at: '2026-03-31 10:00:00' },
    { solution_id: 's', version: 3, applied_at: '2026-03-31 10:00:01' },
  ]);
});

test('calculations are kept, the newest first', async () => {
  const record = { solutionId: 's', toolId: 't', inputJson: '{}', outputJson: '{}' };
  // A confidence of 0 is kept apart from a missing one, which reads null. Both rows get the same
  // time, so here the later insert decides the order.
  await call('calc:add', { id: '1', ...record, source: 'local', confidence: 0 });
  await call('calc:add', { id: '2', ...record, source: 'remote' });
  expect(await call('calc:list', 's')).toMatchObject([
    { id: '2', confidence: null },
    { id: '1', confidence: 0, source: 'local' },
  ]);
});

test('the statistics count every table, whatever its name', async () => {
  // The name holds blanks and a quote, doubled in SQL, so a count that put table names into its
  // statement unquoted would fail here.
  getDb()?.exec('CREATE TABLE "odd "" name" (n); INSERT INTO "odd "" name" VALUES (1)');
  const stats = await call<{ tables: Record<string, number>; dbSizeBytes: number }>('stats');
  const empty = Object.fromEntries(ownTables.map(({ name }) => [name, 0]));
  expect(stats.tables).toEqual({ ...empty, 'odd " name': 1 });
  expect(stats.dbSizeBytes).toBeGreaterThan(0);
});

// The handlers stay set up after the database is closed, and each still answers an empty value of
// its usual kind. Making a backup fails instead. afterEach then closes a second time, which
// closeDatabase has to bear.
test('without a database reading answers nothing, and writing passes', async () => {
  closeDatabase();
  const answers = ['conversations:list', 'cache:get', 'usage:stats', 'clearCache', 'stats'];
  expect(await Promise.all(answers.map((channel) => call(channel, 's')))).toEqual([
    [],
    null,
    {},
    0,
    null,
  ]);
  expect(await say('m', 'a')).toBeUndefined();
  await expect(call('backup:create')).rejects.toThrow('数据库未初始化');
});
