/*
 * Exercises backing up and restoring through the database channels, on a memory platform whose
 * files are real ones under a root of its own. Every test begins with a new machine and an open
 * database; calling start again within a test plays a second computer. What a file dialog is to
 * answer is queued in desktop.picks before the call that opens it. The weekly backup is called
 * directly, and its cases are made by giving files certain names and modification times.
 */
import { createCipheriv, scryptSync } from 'node:crypto';
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  utimesSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { localDay } from '#bridge/rules/local-day.ts';
import type { BackupCreateResult } from '#bridge/storage.ts';
import { usePlatform } from '../../platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '../../platform/memory.ts';
import { backupsDir, dataDir, ownFile } from '../../support/files/data-dir.ts';
import { setupDatabaseIPC } from '../database/channels.ts';
import { closeDatabase, getDb, initDatabase } from '../database/database.ts';
import { openEngine } from '../database/engine.ts';
import { ownTables } from '../tables/index.ts';
import { checkAutoBackup } from './auto-backup.ts';
import { sealImage } from './format.ts';

const DAY = 86_400_000;
/**
 * The one answer for a wrong password, a changed file and content that is no database, so the
 * tests compare with it as a whole.
 */
const WRONG = { ok: false, error: '密码错误或备份文件已损坏' };

let desktop: MemoryPlatform;
/** A start on a machine of its own. */
async function start(): Promise<void> {
  // The database of the machine before has to be closed first, because the module holds one at a
  // time and the new platform brings other folders.
  closeDatabase();
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
  await initDatabase();
  setupDatabaseIPC();
}
beforeEach(async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  await start();
});
afterEach(closeDatabase);

const add = (id: string): unknown =>
  getDb()?.prepare("INSERT INTO conversations (id, solution_id) VALUES (?, 's')").run(id);
const ids = (): unknown[] =>
  getDb()
    ?.prepare<{ id: string }>('SELECT id FROM conversations ORDER BY id')
    .all()
    .map(({ id }) => id) ?? [];

/** A backup of one conversation, on a stick outside all usual folders. */
async function backUp(): Promise<{ path: string; password: string }> {
  add('saved');
  const stick = join(desktop.root, 'stick');
  mkdirSync(stick);
  // The dialog takes its answer from here, so the path must be queued before the call.
  desktop.picks.push([join(stick, 'a.kivbackup')]);
  const result = (await desktop.call('db:backup:create')) as BackupCreateResult;
  if (!result.ok) throw new Error('no backup');
  return result;
}

test('a backup says what it is, and how it is sealed', async () => {
  const { path, password } = await backUp();
  const file = readFileSync(path);
  const header = file.toString('utf8', 0, file.indexOf('\n'));
  // Each of the three values is 16 random or computed bytes in hex, hence 32 digits. The anchors
  // also rule out any further field.
  expect(header).toMatch(
    /^\{"v":2,"algo":"aes-256-gcm","iv":"[0-9a-f]{32}","tag":"[0-9a-f]{32}","salt":"[0-9a-f]{32}"\}$/,
  );
  expect(password).toMatch(/^[0-9a-f]{32}$/);
  // A plain SQLite image begins with these words, so finding them would mean that the content was
  // not encrypted.
  expect(file.includes('SQLite format')).toBe(false);
});

/**
 * Builds a file of the first version: its header has only iv and tag, so parseBackup falls back to
 * the fixed salt. scryptSync's defaults are the same cost that format.ts states, which is why
 * 'word' leads to the same key there.
 */
const sealedAsBefore = (content: Uint8Array): Buffer => {
  const iv = Buffer.alloc(16, 7);
  const key = scryptSync('word', 'qrv-wardrobe-pin', 32);
  const cipher = createCipheriv('aes-256-gcm', key, iv);
  // The cipher has to be finished before getAuthTag is called below, or it throws.
  const sealed = Buffer.concat([cipher.update(content), cipher.final()]);
  const header = { iv: iv.toString('hex'), tag: cipher.getAuthTag().toString('hex') };
  return Buffer.concat([Buffer.from(`${JSON.stringify(header)}\n`), sealed]);
};

describe('restoring', () => {
  test('on another machine, in the two steps of the settings, brings everything back', async () => {
    const { path: written, password } = await backUp();
    // From here on it is another computer: the database is new, and no key file lies beside the
    // backup.
    await start();
    const path = join(desktop.root, 'b.kivbackup');
    renameSync(written, path);
    const held = getDb();
    add('replaced');
    // Knowing the password is not enough. The path is neither in an allowed folder nor chosen in a
    // dialog yet; after the pick below the very same call goes through.
    await expect(desktop.call('db:backup:restoreWithPassword', path, password)).rejects.toThrow(
      '路径不在允许的目录中',
    );
    desktop.picks.push([path]);
    // The file's name lacks the automatic prefix and it doesn't open by itself, so the user is
    // asked for the password.
    expect(await desktop.call('db:backup:restore')).toEqual({
      ok: false,
      needPassword: true,
      filePath: path,
    });
    const result = await desktop.call('db:backup:restoreWithPassword', path, password);
    const { preRestoreBackup } = result as { preRestoreBackup: string };
    expect(result).toMatchObject({ ok: true });
    // The adapter must stay the same object, because code that got it before the restore goes on
    // using it.
    expect([ids(), getDb() === held]).toEqual([['saved'], true]);

    // The copy has what had not been saved yet, the file already the new image.
    const copy = await openEngine(readFileSync(preRestoreBackup));
    expect(copy.rows('SELECT id FROM conversations', [])).toEqual([{ id: 'replaced' }]);
    const file = await openEngine(readFileSync(ownFile('database')));
    expect(file.rows('SELECT id FROM conversations', [])).toEqual([{ id: 'saved' }]);
  });

  test('leaves a copy of what was there, which opens without a password', async () => {
    const { path, password } = await backUp();
    // Added after the backup was made, so this row is in the copy but not in the backup. That
    // tells the two restores apart.
    add('later');
    const restore = async (file: string, word: string): Promise<string> => {
      const result = await desktop.call('db:backup:restoreWithPassword', file, word);
      return (result as { preRestoreBackup: string }).preRestoreBackup;
    };
    const copy = await restore(path, password);
    expect(ids()).toEqual(['saved']);
    desktop.picks.push([copy]);
    const chosen = { ok: false, needPassword: false, filePath: copy };
    expect(await desktop.call('db:backup:restore')).toEqual(chosen);
    // The word has to be empty: openBackup turns down a plain file when a password is given with
    // it.
    await restore(copy, '');
    expect(ids()).toEqual(['later', 'saved']);
  });

  test('takes rows of known tables and columns, and nothing that runs', async () => {
    const odd = await openEngine();
    // Each statement holds something that must not come through: an unknown column, a task with an
    // unknown status, an unknown table, a view under the name of a known table, and a trigger that
    // would add a conversation '乙'.
    odd.exec(`
      CREATE TABLE conversations (id TEXT, solution_id TEXT, updated_at TEXT, secret TEXT);
      INSERT INTO conversations VALUES ('甲', 's', '2026-01-01', 'x');
      CREATE TABLE tasks (id TEXT, solution_id TEXT, type TEXT, title TEXT, status TEXT);
      INSERT INTO tasks VALUES ('1', 's', 't', '好', 'done'), ('2', 's', 't', '坏', 'odd');
      CREATE TABLE usage_events (id TEXT, event_type TEXT);
      INSERT INTO usage_events (rowid, id, event_type) VALUES (9000000000000000, 'no number', 'x');
      CREATE TABLE extra (x); INSERT INTO extra VALUES (1);
      CREATE VIEW calc_history AS SELECT id, solution_id, 't' AS tool_id, '' AS input_json,
        '' AS output_json FROM conversations;
      CREATE TRIGGER more AFTER UPDATE ON conversations BEGIN
        INSERT INTO conversations (id, solution_id) VALUES ('乙', 's'); END`);
    // The documents folder is open to reading, so this path passes the guard without having been
    // picked.
    const path = join(desktop.platform.folders.documents, 'odd.kivbackup');
    writeFileSync(path, sealedAsBefore(odd.image()));
    await desktop.call('db:backup:restoreWithPassword', path, 'word');
    const db = getDb()!;
    // '乙' is absent, so the trigger didn't run, and of the two tasks only the one with a known
    // status was taken.
    expect([ids(), db.prepare('SELECT title FROM tasks').all()]).toEqual([
      ['甲'],
      [{ title: '好' }],
    ]);
    // Had the view been read like a table, it would have given one row for '甲'.
    expect(db.prepare('SELECT id FROM calc_history').all()).toEqual([]);
    const names = db.prepare(`SELECT name FROM sqlite_master WHERE name IN ('extra', 'more')`);
    expect(names.all()).toEqual([]);
  });

  test('in one step answers the tables too', async () => {
    const { path, password } = await backUp();
    desktop.picks.push([path]);
    // With a password the restore happens right after the dialog, without the answer about
    // needPassword in between.
    const result = await desktop.call('db:backup:restore', password);
    expect(result).toMatchObject({ tables: ownTables.map(({ name }) => name) });
  });

  test('a wrong password, a changed file or a short seal change nothing', async () => {
    const { path, password } = await backUp();
    add('later');
    const restore = (word: string): Promise<unknown> =>
      desktop.call('db:backup:restoreWithPassword', path, word);
    expect(await restore('x')).toEqual(WRONG);
    const file = readFileSync(path);
    // One byte less of the encrypted content is enough for the tag not to match.
    writeFileSync(path, file.subarray(0, -1));
    expect(await restore(password)).toEqual(WRONG);
    // Cuts the tag from 16 bytes to 4, that is 8 hex digits, which GCM itself would accept;
    // openImage insists on 16. Only latin1 turns every byte into one character and back, so the
    // encrypted part stays as it was.
    writeFileSync(path, file.toString('latin1').replace(/("tag":"\w{8})\w+/, '$1'), 'latin1');
    expect(await restore(password)).toEqual(WRONG);
    writeFileSync(path, 'no header');
    // This is no refusal but an error, since without a line break there is no header. The anchors
    // make sure that the text comes without the addition of the one-step restore.
    await expect(restore(password)).rejects.toThrow(/^备份文件格式错误$/);
    expect(ids()).toEqual(['later', 'saved']);
    // A restore that fails must not leave a copy from before it, so the database file is alone in
    // the folder.
    expect(readdirSync(dataDir())).toEqual(['kiv-zidever.db']);
  });

  test('a file of the first version opens too, and lacking tables are made', async () => {
    const old = await openEngine();
    old.exec('CREATE TABLE conversations (id TEXT, solution_id TEXT, updated_at TEXT)');
    const path = join(desktop.platform.folders.documents, 'old.kivbackup');
    writeFileSync(path, sealedAsBefore(old.image()));
    expect(await desktop.call('db:backup:restoreWithPassword', path, 'word')).toMatchObject({
      ok: true,
    });
    // The old image had no such table. The query would throw if the restore had not left one in
    // place.
    expect(getDb()?.prepare('SELECT * FROM tasks').all()).toEqual([]);
  });

  test('what is sealed well but no database leaves the old one in place', async () => {
    add('kept');
    const path = join(desktop.platform.folders.documents, 'odd.kivbackup');
    // The seal opens with 'word', so the refusal can only come from opening the 5000 bytes as a
    // database.
    writeFileSync(path, sealedAsBefore(Buffer.alloc(5000, 'odd')));
    expect(await desktop.call('db:backup:restoreWithPassword', path, 'word')).toEqual(WRONG);
    expect(ids()).toEqual(['kept']);
  });
});

/**
 * Writes an empty file that was last changed so many days ago; a negative number puts it in the
 * future. Such a file still counts as a backup: isEmpty can't open it and therefore answers false.
 */
const put = (name: string, days: number): void => {
  mkdirSync(backupsDir(), { recursive: true });
  const path = join(backupsDir(), name);
  writeFileSync(path, '');
  const time = new Date(Date.now() - days * DAY);
  utimesSync(path, time, time);
};

const kept = (): string[] => readdirSync(backupsDir()).toSorted();

describe('the weekly backup', () => {
  const fresh = `auto-backup-${localDay()}.kivbackup`;
  // Without any content checkAutoBackup returns at once, so there has to be a row for the tests
  // below.
  beforeEach(() =>
    getDb()?.exec(
      "INSERT INTO tasks (id, solution_id, type, title) VALUES ('t', 's', 't', '对账')",
    ),
  );

  test('is not made of nothing, and one that an earlier version made of nothing does not count', async () => {
    getDb()?.exec('DELETE FROM tasks');
    await checkAutoBackup();
    // Not even the folder is made, because the check for content comes first.
    expect(existsSync(backupsDir())).toBe(false);
    const { file, password } = await sealImage(getDb()!.serialize());
    const name = 'auto-backup-2020-01-01.kivbackup';
    mkdirSync(backupsDir());
    writeFileSync(join(backupsDir(), name), file);
    // With its key the backup can be opened and found empty. It was written just now, so by its
    // age alone it would hold back the new one, whatever the date in its name.
    writeFileSync(join(backupsDir(), `${name}.key`), desktop.platform.secrets.seal(password));
    add('saved');
    await checkAutoBackup();
    expect(kept()).toEqual([name, `${name}.key`, fresh, `${fresh}.key`]);
  });

  test('one of an earlier version opens with the plain password beside it', async () => {
    add('saved');
    const { file, password } = await sealImage(getDb()!.serialize());
    mkdirSync(backupsDir());
    const filePath = join(backupsDir(), 'auto-backup-2025-01-01.kivbackup');
    writeFileSync(filePath, file);
    // The password lies there unsealed: 32 hex digits are taken as they are instead of being
    // unsealed.
    writeFileSync(`${filePath}.key`, password);
    getDb()?.exec('DELETE FROM conversations');
    desktop.picks.push([filePath]);
    expect(await desktop.call('db:backup:restore')).toMatchObject({ needPassword: false });
    await desktop.call('db:backup:restoreWithPassword', filePath, '');
    expect(ids()).toEqual(['saved']);
  });

  test('opens without asking for the password that nobody ever saw', async () => {
    add('saved');
    await checkAutoBackup();
    expect(kept()).toEqual([fresh, `${fresh}.key`]);
    getDb()?.exec('DELETE FROM conversations');
    desktop.picks.push([join(backupsDir(), fresh)]);
    const filePath = join(backupsDir(), fresh);
    const chosen = { ok: false, needPassword: false, filePath };
    expect(await desktop.call('db:backup:restore')).toEqual(chosen);
    // Choosing the file has only told how it opens; nothing is restored yet.
    expect(ids()).toEqual([]);
    expect(await desktop.call('db:backup:look', filePath, '')).toMatchObject({
      now: { conversations: 0 },
      held: { conversations: 1 },
    });
    expect(await desktop.call('db:backup:restoreWithPassword', filePath, '')).toMatchObject({
      ok: true,
    });
    expect(ids()).toEqual(['saved']);
  });

  test('asks nobody for that password where it cannot be read', async () => {
    await checkAutoBackup();
    const path = join(backupsDir(), fresh);
    // This is neither 32 hex digits nor something this machine can unseal. With an automatic name
    // the answer is an error, where another name would lead to the question for a password.
    writeFileSync(`${path}.key`, 'sealed on another computer');
    desktop.picks.push([path]);
    const answer = await desktop.call('db:backup:restore');
    expect(answer).toEqual({ ok: false, error: expect.stringContaining('在原来的电脑上才能打开') });
  });

  test('is due after seven days; five are kept, and all that the user put there', async () => {
    const old = [1, 2, 3, 4, 5, 6].map((n) => `auto-backup-2020-01-0${n}.kivbackup`);
    // Ages run from 14 days for the first down to 9 for the last, so all are older than a week and
    // a new backup is due.
    for (const [at, name] of old.entries()) put(name, 8 + 6 - at);
    // The key of the oldest must go together with its backup.
    put(`${old[0]}.key`, 8);
    put('kiv-desktop-backup-2020-01-01.kivbackup', 30);
    await checkAutoBackup();
    // Sorted by name from the greatest, 06 to 03 are the four older ones kept beside the new one;
    // 02 and 01 go. The user's own file is 30 days old and stays, since only automatic names are
    // ever removed.
    expect(kept()).toEqual([
      ...old.slice(2),
      fresh,
      `${fresh}.key`,
      'kiv-desktop-backup-2020-01-01.kivbackup',
    ]);
  });

  test.each([
    ['an automatic one', ['auto-backup-2020-01-01.kivbackup', 6]],
    ['one of the user', ['kiv-desktop-backup-2020-01-01.kivbackup', 6]],
    [
      'an automatic one beside an old one of the user',
      ['auto-backup-2020-01-01.kivbackup', 6],
      ['kiv-x.kivbackup', 90],
    ],
    [
      'an automatic one beside one of a time to come',
      ['auto-backup-2020-01-01.kivbackup', 6],
      ['auto-backup-2099-01-01.kivbackup', -9000],
    ],
  ] as [string, ...[string, number][]][])(
    'is not due after %s of this week',
    async (_name, ...files) => {
      // In the third case the greatest name is 90 days old, so the newest automatic one must be
      // looked at separately. In the fourth the file from the future sorts last and leaves the
      // first place to the one of 6 days.
      for (const [name, days] of files) put(name, days);
      await checkAutoBackup();
      expect(kept()).toHaveLength(files.length);
    },
  );

  test('is due in spite of backups dated in the future, and keeps the real ones before them', async () => {
    for (let n = 1; n <= 4; n += 1) put(`auto-backup-2099-01-0${n}.kivbackup`, -9000);
    put('auto-backup-2020-01-01.kivbackup', 8);
    await checkAutoBackup();
    // The real one of 8 days sorts before the four of 2099 and so is among the four kept;
    // 2099-01-01 comes fifth and is removed.
    expect(kept()).toEqual(
      [
        'auto-backup-2020-01-01.kivbackup',
        'auto-backup-2099-01-02.kivbackup',
        'auto-backup-2099-01-03.kivbackup',
        'auto-backup-2099-01-04.kivbackup',
        fresh,
        `${fresh}.key`,
      ].toSorted(),
    );
  });

  test('is not left behind without its password, which would pass for this week’s', async () => {
    vi.spyOn(console, 'error').mockReturnValue();
    // A folder in the place of the key file makes writing the key fail. As the key is written
    // first, no backup follows it.
    mkdirSync(join(backupsDir(), `${fresh}.key`), { recursive: true });
    await checkAutoBackup();
    expect(kept()).toEqual([`${fresh}.key`]);
  });

  test('that cannot be written stops nothing', async () => {
    const complaint = vi.spyOn(console, 'error').mockReturnValue();
    rmSync(backupsDir(), { recursive: true, force: true });
    writeFileSync(backupsDir(), 'a file in the way');
    // The call must resolve although the folder can't be made; a rejection would fail the test
    // here.
    await checkAutoBackup();
    expect(complaint.mock.calls.join()).toContain('[AutoBackup] Failed:');
  });
});
