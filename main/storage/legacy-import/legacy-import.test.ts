/*
 * Imports sessions of older programs through the channels, with a real database and files on the
 * disk. Each test leaves session files in the documents folder, runs the import and then looks at
 * its results, the session and the conversations. Together they cover who gets signed in, what an
 * unusable file leads to, and that a failure stays with its own agent.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { LegacyAgentInfo, MigrationResult } from '#bridge/storage.ts';
import { usePlatform } from '../../platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '../../platform/memory.ts';
import { ownFile } from '../../support/files/data-dir.ts';
import { closeDatabase, getDb, initDatabase } from '../database/database.ts';
import { readSession, updateSession } from '../session/session.ts';
import { listConversations } from '../tables/conversations.ts';
import { listMessages } from '../tables/messages.ts';
import { setMigrationDb, setupMigrationIPC } from './channels.ts';

let desktop: MemoryPlatform;
// The order matters: the platform comes first, and the database must be open before it is handed
// to the import.
beforeEach(async () => {
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
  setupMigrationIPC();
  await initDatabase();
  setMigrationDb(getDb());
});
afterEach(closeDatabase);

/**
 * A text is written as it stands, which allows files that aren't valid JSON.
 */
function leave(dirName: string, session: object | string): void {
  const folder = join(desktop.platform.folders.documents, dirName);
  mkdirSync(folder);
  writeFileSync(
    join(folder, 'session.json'),
    typeof session === 'string' ? session : JSON.stringify(session),
  );
}
/**
 * The ids go as one list, since that is the channel's only argument.
 */
const run = (...ids: string[]) => desktop.call('migration:run', ids) as Promise<MigrationResult[]>;

test('nothing there, nothing done', async () => {
  expect(await desktop.call('migration:detect')).toEqual([]);
  expect(await run('all')).toEqual([]);
  expect(await desktop.call('migration:status')).toEqual({ migrated: [], hasMigrated: false });
  // A bare 'all' is refused; it has to stand in a list.
  await expect(desktop.call('migration:run', 'all')).rejects.toThrow('列表');
});

test('a sealed token signs in whoever is not signed in yet, and stays sealed', async () => {
  const { secrets } = desktop.platform;
  leave('Kiv Legal', {
    _enc_accessToken: secrets.seal('old-token'),
    _enc_apiKey: 'of another machine',
    email: 'li@example.com',
    userName: '李律师',
  });
  // The fields are those in the file, so the key that can't be opened here is named too.
  const found = (await desktop.call('migration:detect')) as LegacyAgentInfo[];
  expect(found).toMatchObject([
    {
      agentId: 'legal',
      hasSession: true,
      sessionFields: ['_enc_accessToken', '_enc_apiKey', 'email', 'userName'],
    },
  ]);
  // An agent that is known but left no file gives no result, not a failed one.
  expect(await run('finance')).toEqual([]);
  expect(await run('legal')).toEqual([
    {
      agent: 'Kiv 法律',
      sessionMigrated: true,
      conversationsMigrated: 1,
      messagesMigrated: 1,
      errors: [],
    },
  ]);
  // The token was stored as accessToken, the last of the three names that are tried.
  expect(readSession()).toMatchObject({
    auth_token: 'old-token',
    auth_user: { name: '李律师', email: 'li@example.com' },
    _migrated_legal: { from: 'Kiv Legal', fields: found[0]!.sessionFields },
  });
  // The session reads back in plain text, but its file must not hold the token that way.
  expect(readFileSync(ownFile('session'), 'utf8')).not.toContain('old-token');
  expect(await desktop.call('migration:status')).toEqual({
    migrated: ['legal'],
    hasMigrated: true,
  });

  const [conversation] = listConversations(getDb()!, 'law-firm');
  expect(conversation?.title).toBe('[已迁移] Kiv 法律 历史数据');
  const [message] = listMessages(getDb()!, conversation!.id);
  expect(message).toMatchObject({ role: 'system' });
  expect(message?.content).toMatch(
    /^此对话由 Kiv 法律（Kiv Legal）迁移而来。\n迁移时间：\d{4}\/\d+\/\d+ \d\d:\d\d:\d\d\n原始 session 字段：_enc_accessToken, _enc_apiKey, email, userName$/,
  );
});

test('whoever is signed in stays so', async () => {
  const own = { auth_token: 'mine', auth_user: { name: '王', email: 'wang@example.com' } };
  updateSession(own);
  leave('Kiv Finance', { token: 'old', email: 'li@example.com' });
  expect(await run('all')).toMatchObject([{ sessionMigrated: true }]);
  // Only the marker is new: neither the old token nor its email is taken.
  expect(readSession()).toEqual({ ...own, _migrated_finance: expect.anything() as unknown });
});

test('a token comes with its own user, never beside one whose sign-in has expired', async () => {
  // Without auth_token nobody counts as signed in, though the former user's details are still
  // there.
  updateSession({
    auth_user: { name: '王', email: 'wang@example.com', userId: 7 },
    email: 'wang@a',
  });
  leave('Kiv Finance', { token: 'old', email: 'li@example.com' });
  await run('all');
  // The old session has no name, so it is made from the email.
  expect(readSession()).toMatchObject({
    auth_token: 'old',
    email: 'li@example.com',
    auth_user: { name: 'li', email: 'li@example.com' },
  });
  // The user is replaced as a whole; merged, the new one would carry the former one's id.
  expect(readSession()['auth_user']).not.toHaveProperty('userId');
});

test('several agents of one solution each get their conversation, with a token or without', async () => {
  // An empty token counts as none.
  leave('Kiv Sales', { token: '' });
  // Cut off in the middle, it can't be parsed and is read as an empty record.
  leave('Kiv Growth', '{"token": "x');
  // Valid JSON without a record in it; it is read as an empty one too.
  leave('Kiv Invest', 'null');
  leave('Kiv Customer Service', {});
  const results = await run('all');
  expect(results.map(({ agent }) => agent)).toEqual([
    'Kiv 销售',
    'Kiv 增长',
    'Kiv 投资',
    'Kiv 客服',
  ]);
  for (const result of results)
    expect(result).toMatchObject({ sessionMigrated: false, messagesMigrated: 1, errors: [] });
  const conversations = listConversations(getDb()!, 'smb-operations');
  const sizes = conversations.map(({ id }) => listMessages(getDb()!, id).length);
  // The four share a solution, and each conversation holds just its own message.
  expect(sizes).toEqual([1, 1, 1, 1]);
  // Without a token not even a marker is written.
  expect(readSession()).toEqual({});
});

test('one that fails says why, and the rest is done', async () => {
  // No database: conversations are skipped without an error, as the second result shows.
  setMigrationDb(null);
  // 3 << 20 is 3,145,728 characters, more than the 2MB that a session may have.
  leave('Kiv Cost', { token: 'x'.repeat(3 << 20) });
  leave('Kiv Education', { token: 'good' });
  expect(await run('all')).toMatchObject([
    { sessionMigrated: false, errors: ['Session 迁移失败: session 数据超出 2MB 限制'] },
    { sessionMigrated: true, conversationsMigrated: 0, errors: [] },
  ]);
});
