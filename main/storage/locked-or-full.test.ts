import { execFileSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { usePlatform } from '../platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '../platform/memory.ts';
import { writeFileAtomic, writeFileAtomicSync } from '../support/files/atomic-file.ts';
import { ownFile } from '../support/files/data-dir.ts';
import { closeDatabase, getDb, initDatabase } from './database/database.ts';
import { setupSessionIPC } from './session/channels.ts';
import { saveUnsavedSession } from './session/session.ts';

/** Linux has no lock that binds, so the files' names stand here while "another program" holds them. */
const held = vi.hoisted(() => new Set<string>());
const unlessHeld = vi.hoisted(
  () =>
    <Call extends (...args: never[]) => unknown>(call: Call) =>
    (...args: Parameters<Call>): unknown => {
      const name = args.find((arg) => typeof arg === 'string' && held.has(arg));
      if (name) throw Object.assign(new Error(`EBUSY: ${String(name)}`), { code: 'EBUSY' });
      return call(...args);
    },
);
vi.mock('node:fs', async (original) => {
  const fs = await original<typeof import('node:fs')>();
  const { openSync, readFileSync: read, renameSync } = fs;
  return {
    ...fs,
    openSync: unlessHeld(openSync),
    readFileSync: unlessHeld(read as (path: string) => unknown),
    renameSync: unlessHeld(renameSync),
  };
});
vi.mock('node:fs/promises', async (original) => {
  const fs = await original<typeof import('node:fs/promises')>();
  return { ...fs, open: unlessHeld(fs.open) };
});

let desktop: MemoryPlatform;
beforeEach(() => {
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
  setupSessionIPC();
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
});
afterEach(() => {
  held.clear();
  closeDatabase();
  vi.restoreAllMocks();
});

const call = (channel: string, ...args: unknown[]) => desktop.call(`session:${channel}`, ...args);
const add = (id: string) =>
  getDb()?.prepare("INSERT INTO conversations (id, solution_id) VALUES (?, 's')").run(id);
const ids = () =>
  getDb()
    ?.prepare<{ id: string }>('SELECT id FROM conversations ORDER BY id')
    .all()
    .map(({ id }) => id)
    .join();
const hold = (path: string, ms?: number): void => {
  held.add(path);
  if (ms) setTimeout(() => held.delete(path), ms);
};

describe('files that another program holds', () => {
  test('for some seconds cost neither the sign-in nor the database', async () => {
    await call('set', 'auth_token', 't');
    await initDatabase();
    add('1');
    closeDatabase();

    for (const name of ['session', 'database'] as const) hold(ownFile(name), 1500);
    const token = call('get', 'auth_token');
    await initDatabase();
    expect([await token, ids()]).toEqual(['t', '1']);

    // Two changes while it is held come in their order.
    hold(ownFile('session'), 1500);
    await Promise.all([call('set', 'auth_token', 'older'), call('set', 'auth_token', 'newer')]);
    expect(await call('get', 'auth_token')).toBe('newer');
  });

  test('for longer: the program begins without its data, and finds it when they are free', async () => {
    await initDatabase();
    add('1');
    closeDatabase();
    hold(ownFile('database'));
    await initDatabase();
    expect(ids()).toBe('');
    expect(desktop.recorded.messages[0]?.detail).toContain('占用');
    add('2');
    held.clear();
    await vi.waitFor(() => expect(ids()).toBe('1,2'));
    closeDatabase();
    await initDatabase();
    expect(ids()).toBe('1,2');
  });
});

const isRoot = process.getuid?.() === 0 && process.platform === 'linux';
describe.skipIf(!isRoot)('a disk without a free byte (only root can mount one)', () => {
  let disk: string;
  beforeEach(() => {
    disk = mkdtempSync(join(tmpdir(), 'kiv-disk-'));
    execFileSync('mount', ['-t', 'tmpfs', '-o', 'size=1m', 'tmpfs', disk]);
    Object.assign(desktop.platform.folders, { documents: disk });
  });
  afterEach(() => {
    execFileSync('umount', [disk]);
    rmSync(disk, { recursive: true });
  });

  const fill = (): void => {
    try {
      writeFileSync(join(disk, 'filler'), Buffer.alloc(2 << 20));
    } catch {
      // Full is what it should be.
    }
  };

  test('takes a sign-out, and what could not be saved is saved when there is room', async () => {
    await call('write', {
      auth_token: 't',
      auth_user: { email: 'a@kiv.example' },
      lastSolutionId: 'a',
    });
    fill();
    await call('remove', 'auth_token');
    expect(readFileSync(ownFile('session'), 'utf8')).not.toContain('auth_token');

    await expect(call('set', 'lastSolutionId', 'b')).rejects.toThrow('磁盘已满，请先清理');
    expect(await call('get', 'lastSolutionId')).toBe('b');
    expect(readFileSync(ownFile('session'), 'utf8')).toContain('"a"');
    rmSync(join(disk, 'filler'));
    saveUnsavedSession();
    expect(readFileSync(ownFile('session'), 'utf8')).toContain('"b"');
  });

  test('what was deleted while it was read-only stays deleted', async () => {
    const mode = (to: 'ro' | 'rw') => execFileSync('mount', ['-o', `remount,${to},size=9m`, disk]);
    mode('rw');
    await initDatabase();
    for (const id of ['1', '2', '3']) add(id);
    closeDatabase();
    for (const id of ['1', '2']) {
      mode('ro');
      await initDatabase();
      getDb()?.prepare('DELETE FROM conversations WHERE id = ?').run(id);
      closeDatabase();
    }
    mode('rw');
    for (const start of [initDatabase, initDatabase]) {
      await start();
      expect(ids()).toBe('3');
      closeDatabase();
    }
  });

  test('a folder that cannot be made there says why, unless a link leads nowhere', async () => {
    execFileSync('mount', ['-o', 'remount,ro', disk]);
    await expect(writeFileAtomic(join(disk, 'exports', 'a.docx'), '')).rejects.toThrow('EROFS');
    expect(() => writeFileAtomicSync(join(disk, 'a', 'b', 'c'), '')).toThrow('EROFS');
    const unplugged = join(desktop.root, 'unplugged');
    symlinkSync('/nowhere/at/all', unplugged);
    await expect(writeFileAtomic(join(unplugged, 'x', 'a'), '')).rejects.toThrow(/ENOENT|ENOTDIR/);
  });

  test('or says once that it can’t: a read-only one', async () => {
    await call('set', 'auth_token', 't');
    execFileSync('mount', ['-o', 'remount,ro', disk]);
    for (const key of ['auth_token', 'auth_user'])
      await expect(call('remove', key)).rejects.toThrow('磁盘是只读的');
    expect(desktop.recorded.messages.map(({ title }) => title)).toEqual(['退出登录没有写入磁盘']);
    expect(await call('get', 'auth_token')).toBeNull();
  });
});
