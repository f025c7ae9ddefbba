/*
 * Checks the atomic writes on a real disk, in a new temporary folder for each test. Besides the
 * content, the tests list the folder, since a leftover temporary file would show only there.
 */
import { mkdtempSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeEach, expect, test } from 'vitest';
import { removeUnfinished, writeFileAtomic, writeFileAtomicSync } from './atomic-file.ts';

let folder: string;
let path: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'kiv-'));
  path = join(folder, 'new', 'a.json');
});

test('a slow older write does not undo a newer one', async () => {
  // These 8 MiB take longer than the few bytes after them. Whichever write lands marks older
  // unfinished ones of the same path as overtaken, and those then delete their temporary file
  // instead of renaming it.
  const older = writeFileAtomic(path, Buffer.alloc(8 << 20, 'o'));
  const newer = writeFileAtomic(path, 'newer');
  await newer;
  writeFileAtomicSync(path, 'newest');
  await older;
  expect(readFileSync(path, 'utf8')).toBe('newest');
  expect(readdirSync(join(folder, 'new'))).toEqual(['a.json']);
});

test('a write that fails leaves the old file and nothing else', async () => {
  const taken = join(folder, 'a-folder');
  writeFileAtomicSync(join(taken, 'old'), 'old');
  // A file can't be renamed onto a folder, so the failure comes at the last step, when the
  // temporary file already exists.
  await expect(writeFileAtomic(taken, 'x')).rejects.toThrow();
  expect(() => writeFileAtomicSync(taken, 'x')).toThrow();
  expect(readdirSync(folder)).toEqual(['a-folder']);
  expect(readFileSync(join(taken, 'old'), 'utf8')).toBe('old');
});

test('what an interrupted run left unfinished is removed, and nothing else', async () => {
  // Only the middle name has eight hex digits before `.tmp`.
  for (const name of ['a.db', 'a.db.0a1b2c3d.tmp', 'notes.tmp']) {
    writeFileSync(join(folder, name), '');
  }
  await removeUnfinished(folder);
  await removeUnfinished(join(folder, 'missing'));
  expect(readdirSync(folder).toSorted()).toEqual(['a.db', 'notes.tmp']);
});
