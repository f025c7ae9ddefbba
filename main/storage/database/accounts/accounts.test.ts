/*
 * Runs the session, database, memory, scheduler, miner and list channels together on the memory
 * platform and checks that accounts on one machine stay apart, also over a restart, a backup and a
 * restore. A test opens the database with start, signs in through the session channel and lets
 * work write rows that carry one character. traces then counts how often that character comes back
 * through the reading channels, so a leak or a loss shows as a changed number. Some counts sit in
 * vi.waitFor, which tries again until they hold.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ScheduledJob } from '#bridge/records/scheduler.ts';
import {
  destroyScheduler,
  initScheduler,
  setSchedulerDb,
  setupSchedulerIPC,
} from '#main/intelligence/scheduler/channels.ts';
import { setMemoryDb, setupUserMemoryIPC } from '#main/intelligence/user-memory/channels.ts';
import { setupWorkflowMinerIPC } from '#main/intelligence/workflow-miner/channels.ts';
import { usePlatform } from '#main/platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '#main/platform/memory.ts';
import { dataDir, ownFile } from '#main/support/files/data-dir.ts';
import { setupListsIPC } from '../../lists/channels.ts';
import { setupSessionIPC } from '../../session/channels.ts';
import { setupDatabaseIPC } from '../channels.ts';
import { closeDatabase, getDb, initDatabase } from '../database.ts';
import { openEngine } from '../engine.ts';

let desktop: MemoryPlatform;
// Every test gets a new platform with the handlers set up on it, but the database stays closed. A
// test calls start itself, so it can first put a file of its own in place.
beforeEach(() => {
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
  vi.spyOn(console, 'log').mockReturnValue();
  for (const setUp of [
    setupSessionIPC,
    setupDatabaseIPC,
    setupUserMemoryIPC,
    setupSchedulerIPC,
    setupWorkflowMinerIPC,
    setupListsIPC,
  ])
    setUp();
});
// Runs after a failed test too, so the next one doesn't meet an open database. A test may also
// call stop itself and then start, to play a restart.
afterEach(stop);

/**
 * initDatabase has to come first, as getDb is asked for the handle right after it. Memory and
 * scheduler get that handle before initScheduler runs.
 */
async function start(): Promise<void> {
  await initDatabase();
  setMemoryDb(getDb());
  setSchedulerDb(getDb());
  await initScheduler();
}
/**
 * The scheduler ends while the database it was given is still open.
 */
async function stop(): Promise<void> {
  await destroyScheduler();
  closeDatabase();
}

/**
 * Reads desktop at the time of the call, so the helpers follow the platform that beforeEach has
 * just put there.
 */
const call = (channel: string, ...args: unknown[]) => desktop.call(channel, ...args);
const signIn = (email: string) => call('session:set', 'auth_user', { name: '', email });
const signOut = () => call('session:remove', 'auth_user');

/** One of everything that names clients. */
async function work(name: string): Promise<void> {
  // The name serves as id and as text, so one character marks the rows in whichever field a
  // channel answers, and work under two names doesn't collide on an id.
  const of = { id: name, solutionId: 's' };
  await call('db:conversations:create', { ...of, title: name });
  await call('db:messages:add', { id: name, conversationId: name, role: 'user', content: name });
  await call('db:tasks:create', { ...of, type: 'x', title: name });
  await call('db:calc:add', { ...of, toolId: 't', inputJson: name, outputJson: '' });
  const switched = { solutionId: 's', agentRole: 'a', feedbackType: 'switch' };
  await call('db:feedback:add', { ...switched, queryText: name });
  await call('memory:learn', `我们公司叫「${name}集团」`);
  await call('memory:updatePreferences', { language: name });
  for (let twice = 0; twice < 2; twice += 1) await call('memory:recordParamUsage', 'fee', { name });
  await call('session:set', 'adaptive_params_s', name);
  await call('lists:write', 'kiv_docs_s', name);
  await call('miner:recordEfficiency', { solutionId: 's', taskName: name, assistedMs: 1 });
  const action = { type: 'notify', params: {} };
  await call('scheduler:create', { type: 'once', delayMs: 3_600_000, label: name, action });
}

/** All that the page can read. */
const read = async (): Promise<string> =>
  JSON.stringify([
    await call('db:conversations:list', 's'),
    await Promise.all(['甲', '乙', '旧'].map((id) => call('db:messages:list', id))),
    await call('db:tasks:list', 's'),
    await call('db:calc:list', 's'),
    await call('db:feedback:export', 's'),
    await call('memory:getSummary'),
    await call('memory:getPromptText'),
    await call('session:read'),
    await call('miner:costBenefitReport', 's'),
    await call('lists:read', 'kiv_docs_s'),
    ((await call('scheduler:list')) as ScheduledJob[]).map(({ label }) => label),
  ]);
/** How often somebody's work shows. */
const traces = async (name: string): Promise<number> => (await read()).split(name).length - 1;

test('each account finds its own work again, and nothing of another', async () => {
  await start();
  await signIn('A@kiv.example');
  await work('甲');
  // The exact number depends on how many channels repeat a text, so it is measured here and later
  // counts are compared with it. 'x甲y甲' split at 甲 gives three parts, hence two traces.
  const all = await traces('甲');
  expect(all).toBeGreaterThan(12);
  await signOut();
  await signIn('b@kiv.example');
  expect(await traces('甲')).toBe(0);
  await work('乙');
  expect([await traces('甲'), await traces('乙')]).toEqual([0, all]);

  // b hasn't signed out, so after the restart its work shows without another sign-in.
  await stop();
  await start();
  await vi.waitFor(async () => expect([await traces('甲'), await traces('乙')]).toEqual([0, all]));
  // Signed in another way, which tells the address in another form.
  await call('session:write', { auth_user: { email: ' a@kiv.example', userId: 7 } });
  await vi.waitFor(async () => expect([await traces('甲'), await traces('乙')]).toEqual([all, 0]));
});

test('another account neither changes nor deletes what it can name', async () => {
  await start();
  await signIn('a@kiv.example');
  await work('甲');
  const all = await traces('甲');
  await signIn('b@kiv.example');
  // These calls name rows of a, or reset the memory, while b is served. Had one gone through, the
  // count of 甲 would differ afterwards: a title turned into 乙, for example, takes one trace away.
  await call('db:conversations:updateTitle', '甲', '乙');
  await call('db:messages:update', '甲', '甲', '乙');
  const answer = { id: '甲', conversationId: '甲', role: 'assistant', content: '乙' };
  await call('db:messages:put', answer);
  await call('db:messages:clear', '甲');
  await call('db:conversations:delete', '甲');
  await call('db:tasks:update', '甲', { title: '乙' });
  await call('db:tasks:delete', '甲');
  await call('memory:reset');
  await signIn('a@kiv.example');
  await vi.waitFor(async () => expect(await traces('甲')).toBe(all));
});

/** A database as it was before accounts: with none of their columns. */
async function oldImage(): Promise<Uint8Array> {
  // A separate engine builds the image, so the database under test meets these tables only as
  // bytes in its file.
  const engine = await openEngine();
  engine.exec(`
    CREATE TABLE conversations (id TEXT PRIMARY KEY, solution_id TEXT NOT NULL, agent_role TEXT,
      title TEXT, created_at TEXT, updated_at TEXT);
    INSERT INTO conversations (id, solution_id, title) VALUES ('旧', 's', '旧');
    CREATE TABLE user_memory (key TEXT PRIMARY KEY, data_json TEXT NOT NULL, updated_at TEXT);
    INSERT INTO user_memory (key, data_json) VALUES ('profile', '{"company":"旧"}');`);
  return engine.image();
}

test('what was stored before there were accounts belongs to who signs in first, also in a backup', async () => {
  mkdirSync(dataDir(), { recursive: true });
  // The file has to be there before start opens it. With nobody signed in its content shows all
  // the same: id and title of the conversation give two traces, the memory gives the others.
  writeFileSync(ownFile('database'), await oldImage());
  await start();
  const all = await traces('旧');
  expect(all).toBeGreaterThan(3);
  await signIn('a@kiv.example');
  expect(await traces('旧')).toBe(all);

  // By now the rows belong to a and its memory is put away, so b begins with nothing.
  await signIn('b@kiv.example');
  expect(await traces('旧')).toBe(0);
  // The backup of a database that nobody had signed in to.
  const path = join(desktop.platform.folders.documents, 'old.kivbackup');
  await stop();
  // The old image replaces what a and b left, between stop and start, and auth_user is removed so
  // that start finds nobody signed in. The backup made next therefore names no owner.
  writeFileSync(ownFile('database'), await oldImage());
  await call('session:remove', 'auth_user');
  await start();
  desktop.picks.push([path]);
  const { password } = (await call('db:backup:create')) as { password: string };
  // a takes over the rows without an owner and b finds none. b can still restore the backup as its
  // own.
  await signIn('a@kiv.example');
  await signIn('b@kiv.example');
  await call('db:backup:restoreWithPassword', path, password);
  expect(await traces('旧')).toBe(all);
  // The other account has taken the same over before, and keeps it.
  await signIn('a@kiv.example');
  expect(await traces('旧')).toBe(all);
});

test('a backup of another account opens to its password alone, and leaves that account what it has', async () => {
  await start();
  await signIn('a@kiv.example');
  await work('甲');
  const all = await traces('甲');
  const path = join(desktop.platform.folders.documents, 'a.kivbackup');
  desktop.picks.push([path]);
  const { password } = (await call('db:backup:create')) as { password: string };
  await signIn('b@kiv.example');
  await work('乙');
  const maker = 'a@kiv.example';
  expect(await call('db:backup:look', path, password)).toMatchObject({ maker });
  // What a had made becomes b's here, and the answer names the account that received it.
  const restored = await call('db:backup:restoreWithPassword', path, password);
  expect(restored).toMatchObject({ account: 'b@kiv.example', held: { memory_facts: 1 } });
  await vi.waitFor(async () => expect(await traces('甲')).toBeGreaterThan(12));
  // What was last typed into a tool, and the copy of the service's list.
  expect(await traces('乙')).toBe(2);

  // The copy made before the restore holds work of both a and b. c owns nothing in it, so it is
  // refused, told the owners, and sees no trace of either.
  const { preRestoreBackup: copy } = restored as { preRestoreBackup: string };
  await signIn('c@kiv.example');
  desktop.picks.push([copy]);
  await call('db:backup:restore');
  expect(await call('db:backup:restoreWithPassword', copy, '')).toEqual({
    ok: false,
    error: expect.stringContaining('属于 a@kiv.example、b@kiv.example'),
  });
  expect([await traces('甲'), await traces('乙')]).toEqual([0, 0]);
  await signIn('a@kiv.example');
  await vi.waitFor(async () => expect(await traces('甲')).toBe(all));
});

test('a restore replaces what its account has, and nothing of anybody else', async () => {
  const path = join(desktop.platform.folders.documents, 'both.kivbackup');
  await start();
  await signIn('a@kiv.example');
  await work('甲');
  const all = await traces('甲');
  await signIn('b@kiv.example');
  await work('乙');
  // As a version wrote it that didn't know whose these are.
  getDb()?.exec("UPDATE efficiency_records SET account = NULL WHERE task_name = '乙'");
  // b makes this backup, but it holds the rows of a as well. The restore below is done by a and
  // takes only those.
  desktop.picks.push([path]);
  const { password } = (await call('db:backup:create')) as { password: string };
  // Written after the backup, so it would be lost if the restore also put b back to that state.
  // The end of the test looks for it.
  await work('旧');
  await signIn('a@kiv.example');
  await work('丙');
  await call('db:conversations:delete', '甲');
  // Only what a has is counted. It now has one conversation, 丙, as 甲 was deleted, but two tasks
  // and two jobs. The backup holds one of each for a, from 甲.
  const one = { conversations: 1, tasks: 1, scheduled_jobs: 1 };
  expect(await call('db:backup:look', path, password)).toMatchObject({
    now: { ...one, tasks: 2, scheduled_jobs: 2 },
    held: one,
    lastUse: expect.stringMatching(/^\d{4}-\d\d-\d\dT[\d:]+Z$/),
  });
  // The job from the backup comes back paused. Two traces of 甲 stay away, since work('丙') wrote
  // over adaptive_params_s and kiv_docs_s; these are the two that 丙 keeps.
  expect(await call('db:backup:restoreWithPassword', path, password)).toMatchObject({
    account: 'a@kiv.example',
    pausedJobs: ['甲'],
  });
  // What was last typed into a tool lies elsewhere. The copy of the service's list may hold what it doesn't know yet.
  await vi.waitFor(async () =>
    expect([await traces('甲'), await traces('丙')]).toEqual([all - 2, 2]),
  );
  // The record whose account was cleared before the backup must not come to a either.
  expect(await traces('乙')).toBe(0);
  await signIn('b@kiv.example');
  await vi.waitFor(async () => expect(await traces('旧')).toBeGreaterThan(12));
  expect(await traces('甲')).toBe(0);
});

test('what a backup would send to the service is named, and waits', async () => {
  await start();
  await signIn('a@kiv.example');
  // The lists are compared as text below, so the order of the fields counts: waits has to come
  // last.
  const list = (entry: object) => JSON.stringify([{ id: '1', title: '报税' }, entry]);
  const unsent = { id: '2', title: '转账给乙', unsent: true };
  await call('lists:write', 'kiv_tasks_s', list(unsent));
  await call('lists:write', 'kiv_docs_s', list(unsent));
  // As somebody might prepare a file for another.
  getDb()?.exec("UPDATE list_copies SET id = NULL WHERE name = 'kiv_tasks_s'");
  const path = join(desktop.platform.folders.documents, 'a.kivbackup');
  desktop.picks.push([path]);
  const { password } = (await call('db:backup:create')) as { password: string };
  // With its row gone the tasks list has to come from the backup, while kiv_docs_s is still here.
  // One restore thus meets both cases, and look names the title only once.
  getDb()?.exec("DELETE FROM list_copies WHERE name = 'kiv_tasks_s'");
  expect(await call('db:backup:look', path, password)).toMatchObject({ unsent: ['转账给乙'] });
  await call('db:backup:restoreWithPassword', path, password);
  expect(await call('lists:read', 'kiv_tasks_s')).toBe(list({ ...unsent, waits: true }));
  // What was already here is the user's own, and goes on as before.
  expect(await call('lists:read', 'kiv_docs_s')).toBe(list(unsent));
});
