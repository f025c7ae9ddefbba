/*
 * Exercises the guards for paths, addresses and call rates. The path tests without a fixed rule
 * set ask the guards about folders of a memory platform, while the others pass their own folders
 * and the rules of one system. Approvals and counted calls live in module-level collections of the
 * guards, so a new platform alone doesn't clear them.
 */
import { mkdirSync, symlinkSync, writeFileSync } from 'node:fs';
import { join, posix, win32 } from 'node:path';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { usePlatform } from '../platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '../platform/memory.ts';
import {
  approvePath,
  ipcRateLimit,
  isPathAllowed,
  isReadPathAllowed,
  isSafeUrl,
  isWritePathAllowed,
} from './guards.ts';

let desktop: MemoryPlatform;
beforeEach(() => {
  desktop = memoryPlatform();
  // The guards read the folders at each call, so the platform must be set before a test asks them.
  usePlatform(desktop.platform);
});
// Puts the clock back even when the limiter test fails halfway.
afterEach(() => vi.useRealTimers());

describe('paths', () => {
  // The comparison adds a separator to the root, so "/allowed/dir_evil" fails although it begins
  // with the same letters.
  test.each([
    ['/allowed/dir', true],
    ['/allowed/dir/sub/file.txt', true],
    ['/allowed/dir/../etc/passwd', false],
    ['/allowed/dir_evil/file.txt', false],
    ['/ALLOWED/dir/file.txt', false],
    ['', false],
  ])('%s below /allowed/dir: %s', (path, allowed) => {
    expect(isPathAllowed(path, ['/allowed/dir'], posix)).toBe(allowed);
  });

  test('a drive root as an allowed folder covers its files', () => {
    // This root already ends in a separator; a second one would shut out all its files.
    expect(isPathAllowed('D:/合同/a.pdf', ['D:\\'], win32)).toBe(true);
    expect(isPathAllowed('E:\\a.pdf', ['D:\\'], win32)).toBe(false);
  });

  test('Windows takes letters of either case for the same', () => {
    expect(isPathAllowed('c:\\users\\li\\a.pdf', ['C:\\Users\\Li'], win32)).toBe(true);
    expect(isPathAllowed('c:\\users\\lin\\a.pdf', ['C:\\Users\\Li'], win32)).toBe(false);
  });

  test('Documents can be read, and written only in the data folder', () => {
    const { documents, downloads, userData } = desktop.platform.folders;
    expect(isReadPathAllowed(join(documents, 'a.docx'))).toBe(true);
    expect(isWritePathAllowed(join(documents, 'a.docx'))).toBe(false);
    expect(isWritePathAllowed(join(documents, 'Kiv Zidever', 'new', 'a.docx'))).toBe(true);
    expect(isWritePathAllowed(join(downloads, 'a.docx'))).toBe(true);
    expect(isReadPathAllowed(join(userData, 'a.docx'))).toBe(false);
  });

  test('a link inside an allowed folder does not lead out of it', { tags: 'linux' }, () => {
    const { documents, userData } = desktop.platform.folders;
    writeFileSync(join(userData, 'secret'), 'x');
    symlinkSync(userData, join(documents, 'way-out'));
    expect(isReadPathAllowed(join(documents, 'way-out', 'secret'))).toBe(false);
    // Neither "not" nor "yet" exists, so the guard climbs to the link, resolves it and appends
    // both names to its target.
    expect(isReadPathAllowed(join(documents, 'way-out', 'not', 'yet'))).toBe(false);
  });

  test.each([
    ['exports/a.docx', 'read and written'],
    ['backups/auto-backup-2026-01-01.kivbackup', 'read'],
    ['backups/auto-backup-2026-01-01.kivbackup.key', 'closed'],
    ['session.json', 'closed'],
    ['Session.JSON', 'closed'],
    ['module-flags.json', 'closed'],
    ['kiv-zidever.db', 'closed'],
    ['kiv-zidever.db.pre-restore.1', 'closed'],
    ['exports/../session.json', 'closed'],
  ])('in the data folder %s is %s', (name, access) => {
    // Joined by hand, since `join` would fold "exports/../session.json" before the guard sees it.
    const path = `${join(desktop.platform.folders.documents, 'Kiv Zidever')}/${name}`;
    expect(isReadPathAllowed(path)).toBe(access !== 'closed');
    expect(isWritePathAllowed(path)).toBe(access === 'read and written');
    // Not even the user's own choice opens what holds the program's secrets.
    approvePath(path);
    expect(isReadPathAllowed(path)).toBe(access !== 'closed');
  });

  test('what the user picked is allowed, and nothing beside it', () => {
    const stick = join(desktop.root, 'stick');
    mkdirSync(stick);
    approvePath(join(stick, 'a.pdf'));
    expect(isReadPathAllowed(join(stick, 'a.pdf'))).toBe(true);
    expect(isWritePathAllowed(join(stick, 'a.pdf'))).toBe(true);
    // An approval holds one full path, not its folder.
    expect(isReadPathAllowed(join(stick, 'b.pdf'))).toBe(false);
  });
});

// The long address has 20 + 2029 = 2049 characters, one over the limit.
test.each([
  ['https://example.com/a?b=c', true],
  ['HTTP://localhost:8080', true],
  ['file:///etc/passwd', false],
  ['javascript:alert(1)', false],
  [`https://example.com/${'a'.repeat(2029)}`, false],
  ['', false],
  [undefined, false],
])('address %s: %s', (url, safe) => {
  expect(isSafeUrl(url)).toBe(safe);
});

test('the limiter lets calls through again after the window, and refused ones do not count', () => {
  vi.useFakeTimers();
  // One call a second, from 0 to 60. At 60 the call from 0 is exactly 60,000 ms old and drops out,
  // leaving two of three places taken. If refused calls counted, 60 would be refused too.
  const answers = Array.from({ length: 61 }, () => {
    const free = ipcRateLimit('some:channel', 3);
    vi.advanceTimersByTime(1000);
    return free;
  });
  expect(
    answers.map((free, second) => (free ? second : -1)).filter((second) => second >= 0),
  ).toEqual([0, 1, 2, 60]);
});
