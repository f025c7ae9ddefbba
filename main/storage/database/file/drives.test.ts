/*
 * Runs the database, session and memory channels on a test platform and moves the data folder
 * about while they work. The setup leaves a closed file with the ids 一 and 二; unplugging and
 * plugging in are renames of the folder. Each test then writes more on one side or the other and
 * checks which ids the open database holds, and which are still there after a restart. Timers are
 * real, so a test either waits for a scheduled save or closes the database to get one.
 */
import {
  cpSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';
import { setImmediate as nextTurn, setTimeout as wait } from 'node:timers/promises';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setMemoryDb, setupUserMemoryIPC } from '#main/intelligence/user-memory/channels.ts';
import { usePlatform } from '#main/platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '#main/platform/memory.ts';
import { dataDir, ownFile } from '#main/support/files/data-dir.ts';
import { setupSessionIPC } from '../../session/channels.ts';
import { setupDatabaseIPC } from '../channels.ts';
import { closeDatabase, getDb, initDatabase } from '../database.ts';
import { openEngine } from '../engine.ts';

// The documents lie on a drive that is unplugged, comes back, or is used by a second computer.

let desktop: MemoryPlatform;
/** Where the data lies while the drive is unplugged. */
let away: string;
beforeEach(async () => {
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
  away = join(desktop.root, 'unplugged');
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  for (const setUp of [setupSessionIPC, setupDatabaseIPC, setupUserMemoryIPC]) setUp();
  // The setups register the channels first; writes go through them, so the database has to be open
  // before the first call.
  await start();
  await talk('一');
  await talk('二');
  await call('memory:updateProfile', { company: '某某公司', industry: '物流' });
  // Closed again, so that a test can move the folder before its own start.
  closeDatabase();
});
afterEach(() => {
  closeDatabase();
  vi.restoreAllMocks();
});

const call = (channel: string, ...args: unknown[]) => desktop.call(channel, ...args);
async function start(): Promise<void> {
  await initDatabase();
  setMemoryDb(getDb());
}
/**
 * The same id goes into three tables, so a merge that forgets or doubles rows in just one of them
 * shows up in held().
 */
async function talk(id: string): Promise<void> {
  await call('db:conversations:create', { id, solutionId: 's', title: id });
  await call('db:messages:add', { id, conversationId: id, role: 'user', content: id });
  await call('db:usage:track', { eventType: id });
}

const unplug = (): void => renameSync(dataDir(), away);
/**
 * The folder written meanwhile is deleted first, because a rename onto a folder with content
 * fails. What was added while away then survives only in the open database, or not at all.
 */
function plugIn(): void {
  rmSync(dataDir(), { recursive: true, force: true });
  renameSync(away, dataDir());
}

const TABLES = ['conversations', 'messages', 'usage_events'];
/** What the open database holds, the same in all three tables. */
function held(): string {
  // Sorting goes by character code, not by value: 三 comes before 二, and 外 comes last. Hence 一, 二
  // and 三 read as 一三二, and a row kept twice would show as a doubled character.
  const found = TABLES.map((table) => {
    const name = table === 'usage_events' ? 'event_type' : 'id';
    const rows = getDb()?.prepare<{ name: string }>(`SELECT ${name} AS name FROM ${table}`).all();
    return rows?.map((row) => row.name).toSorted();
  });
  // Without an open database all three lists are undefined, which counts as equal, and the answer
  // is an empty text.
  expect(found).toEqual(TABLES.map(() => found[0]));
  return found[0]?.join('') ?? '';
}
const untilHeld = (text: string) =>
  vi.waitFor(() => expect(held()).toBe(text), { timeout: 15_000, interval: 50 });
/**
 * The new start has to read everything again, so this answers what outlived the run and not just
 * what was in memory.
 */
async function afterRestart(): Promise<string> {
  closeDatabase();
  await start();
  return held();
}
const copies = (): string[] =>
  readdirSync(dataDir()).filter((name) => /\.(corrupt|pre-restore)\./.test(name));

test('away at the start and back later: what was there and what was written meanwhile are both kept', async () => {
  unplug();
  await start();
  expect(held()).toBe('');
  await call('memory:updateProfile', { company: '新公司' });
  plugIn();
  // A new write plans a save, and a save looks for a strange file in its place before it writes.
  await talk('三');
  await untilHeld('一三二');
  // Memory is joined field by field: the company set meanwhile wins, and the industry, which only
  // the returning side knows, stays.
  expect(await call('memory:getProfile')).toEqual({ company: '新公司', industry: '物流' });
  expect(desktop.recorded.notices.map(({ title }) => title)).toEqual(['本地数据已合并']);
  expect([await afterRestart(), copies()]).toEqual(['一三二', []]);
});

test('whoever was signed in on either side finds their own work and memory in the whole', async () => {
  const signIn = (email: string) => call('session:set', 'auth_user', { email });
  const know = (industry: string) => call('memory:updateProfile', { industry });
  await start();
  // The first to sign in gets 一 and 二, which were made while nobody was signed in; b therefore
  // starts with no conversations.
  await signIn('a@kiv.example');
  await signIn('b@kiv.example');
  await know('医药');
  await signIn('a@kiv.example');
  closeDatabase();
  unplug();
  await start();
  await signIn('b@kiv.example');
  await call('memory:updateProfile', { company: '乙公司' });
  await talk('三');
  plugIn();
  // No pause after plugging in: the joining is left to this close or to the next start.
  closeDatabase();

  await start();
  const mine = async () => [
    ((await call('db:conversations:list', 's')) as { id: string }[]).map(({ id }) => id).toSorted(),
    await call('memory:getProfile'),
  ];
  await signIn('b@kiv.example');
  expect(await mine()).toEqual([['三'], { company: '乙公司', industry: '医药' }]);
  await signIn('a@kiv.example');
  expect(await mine()).toEqual([['一', '二'], { company: '某某公司', industry: '物流' }]);
});

test('back while a save is under way', async () => {
  unplug();
  await start();
  // The ballast makes the save slow enough to be caught.
  getDb()?.exec(`INSERT INTO cache_entries (cache_key, solution_id, content_json)
    VALUES ('ballast', 's', hex(zeroblob(8000000)))`);
  await talk('三');
  // A .tmp file in the folder shows that a write has begun but not yet taken its final name.
  // Looking again on each turn of the event loop catches that short moment.
  while (!readdirSync(dataDir()).some((name) => name.endsWith('.tmp'))) await nextTurn();
  // Copied beside the folder first and then renamed, so the returning file appears whole in one
  // step and is not taken for a half-copied one.
  cpSync(join(away, 'kiv-zidever.db'), `${away}.db`);
  renameSync(`${away}.db`, ownFile('database'));
  await untilHeld('一三二');
  expect(await afterRestart()).toBe('一三二');
});

test(
  'never back before the end: the next start has it, and joins it when the drive is there',
  { tags: 'linux' },
  async () => {
    const { documents } = desktop.platform.folders;
    renameSync(documents, away);
    // A link to a place that doesn't exist makes the folder impossible to use, whereas a missing
    // one could simply be created.
    symlinkSync(join(desktop.root, 'nowhere'), documents);
    await start();
    expect(desktop.recorded.messages[0]?.detail).toContain('磁盘没有连接');
    await talk('三');
    // Nothing could be saved in the documents folder, so 三 comes from the file that the last run
    // left in userData.
    expect(await afterRestart()).toBe('三');
    await talk('四');
    rmSync(documents);
    renameSync(away, documents);
    expect(await afterRestart()).toBe('一三二四');
    // A second restart must not join the same rows again, and the left file has to be gone from
    // userData.
    expect([await afterRestart(), copies()]).toEqual(['一三二四', []]);
    expect(readdirSync(desktop.platform.folders.userData)).toEqual([]);
  },
);

test('a backup restored while it is away takes nothing from what comes back', async () => {
  unplug();
  await start();
  await talk('三');
  const path = join(desktop.platform.folders.documents, 'a.kivbackup');
  desktop.picks.push([path]);
  const { password } = (await call('db:backup:create')) as { password: string };
  await talk('四');
  const restore = () => call('db:backup:restoreWithPassword', path, password);
  expect(await restore()).toMatchObject({ ok: true });
  // 四 was written after the backup and goes with the restore. Later 一 and 二 still join from the
  // drive, which gives 一三二 without 四.
  expect(held()).toBe('三');
  plugIn();
  expect(await afterRestart()).toBe('一三二');

  // Once more, with the drive coming back right before: its data is in the copy.
  unplug();
  await start();
  plugIn();
  const { preRestoreBackup } = (await restore()) as { preRestoreBackup: string };
  expect(held()).toBe('三');
  closeDatabase();
  // Putting the copy in the database's place and starting from it shows that it held the drive's
  // rows as well as 三, though the restored database has only 三.
  renameSync(preRestoreBackup, ownFile('database'));
  await start();
  expect(held()).toBe('一三二');
});

test('two computers on one folder: neither writes over the other', async () => {
  await start();
  const other = await openEngine(readFileSync(ownFile('database')));
  // The date lies far ahead, so the other computer's title for 一 counts as the later change and
  // wins.
  other.exec(`INSERT INTO conversations (id, solution_id) VALUES ('外', 's');
    INSERT INTO messages (id, conversation_id, role, content) VALUES ('外', '外', 'user', '外');
    INSERT INTO usage_events (event_type) VALUES ('外');
    UPDATE conversations SET title = '改', updated_at = '2099-01-01 00:00:00' WHERE id = '一'`);
  writeFileSync(ownFile('database'), other.image());
  await talk('三');
  expect(await afterRestart()).toBe('一三二外');
  expect(await call('db:conversations:list', 's')).toContainEqual(
    expect.objectContaining({ id: '一', title: '改' }),
  );
});

// Each side has one full answer and one short one. The longer text wins for each message, so
// neither database as a whole may simply replace the other.
test('an answer that one of two databases has only half of is whole afterwards', async () => {
  await start();
  const other = await openEngine(readFileSync(ownFile('database')));
  other.exec("UPDATE messages SET content = '二，全文' WHERE id = '二'");
  await call('db:messages:update', '一', '一', '一，全文');
  writeFileSync(ownFile('database'), other.image());
  await afterRestart();
  for (const id of ['一', '二'])
    expect(await call('db:messages:list', id)).toMatchObject([{ content: `${id}，全文` }]);
});

// A file that doesn't open is left alone for a while and moved only if it is still unchanged;
// otherwise it is read anew.
test('half a file that is still being copied is waited for; what stays damaged is kept aside', async () => {
  unplug();
  await start();
  const whole = readFileSync(join(away, 'kiv-zidever.db'));
  writeFileSync(ownFile('database'), whole.subarray(0, whole.length / 2));
  await talk('三');
  await wait(1000);
  writeFileSync(ownFile('database'), whole);
  await untilHeld('一三二');
  expect([await afterRestart(), copies()]).toEqual(['一三二', []]);

  writeFileSync(ownFile('database'), 'noise');
  await talk('四');
  await vi.waitFor(() => expect(copies()).toHaveLength(1));
  expect(readFileSync(join(dataDir(), copies()[0]!), 'utf8')).toBe('noise');
  // The noise held no rows, yet nothing is lost: the open database still had them all and writes
  // them to a new file.
  expect(await afterRestart()).toBe('一三二四');
});
