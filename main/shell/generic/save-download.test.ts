/*
 * Runs saveDownload against the in-memory platform, whose downloads folder is a real one on disk,
 * and checks what lies there afterwards.
 */
import { readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, expect, test } from 'vitest';
import { platform, usePlatform } from '../../platform/index.ts';
import { memoryPlatform } from '../../platform/memory.ts';
import { saveDownload } from './save-download.ts';

beforeEach(() => usePlatform(memoryPlatform().platform));

test('downloads of one name stand side by side, and none leaves the folder', async () => {
  const { downloads } = platform.folders;
  // Both calls ask for one name at the same time, so either may get the plain one. The contents
  // are therefore compared as a set below.
  await Promise.all(['甲', '乙'].map((text) => saveDownload('../报告.txt', Buffer.from(text))));
  const names = readdirSync(downloads).toSorted();
  // The numbered name comes first because a space sorts before a dot.
  expect(names).toEqual(['报告 (2).txt', '报告.txt']);
  expect(new Set(names.map((name) => readFileSync(join(downloads, name), 'utf8')))).toEqual(
    new Set(['甲', '乙']),
  );
});

test('an unusable folder is a failure', async () => {
  const { downloads } = platform.folders;
  rmSync(downloads, { recursive: true, force: true });
  writeFileSync(downloads, '');
  expect(await saveDownload('报告.txt', Buffer.from('甲'))).toEqual({
    success: false,
    error: `无法写入下载文件夹（${downloads}）`,
  });
});
