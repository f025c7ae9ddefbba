/*
 * Checks which ending a saved file gets, and that a name changed this way is checked again for an
 * existing file. The first test calls `withEnding` directly. The second goes through `dialogs`
 * with a scripted Linux asker, whose answers are used up in order.
 */
import { mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';
import { expect, test, vi } from 'vitest';
import type { Folders } from '../../platform.ts';
import type { FileQuestion } from './asker.ts';
import { withEnding } from './ending.ts';
import { dialogs } from './index.ts';

const backups = [{ name: '备份', extensions: ['kivbackup'] }];
const tables = [
  { name: 'PDF', extensions: ['pdf'] },
  { name: 'Excel', extensions: ['xlsx', 'csv'] },
];
const anything = [{ name: '所有文件', extensions: ['*'] }];

// In "备份 2025.03" the ending would be "03", which no filter knows, so the real one is still added.
// A known ending in the proposed name wins over the first filter: "明细.csv" turns "账" into "账.csv".
test.each<[string, object, string]>([
  ['mybackup', { filters: backups }, 'mybackup.kivbackup'],
  ['备份 2025.03', { filters: backups }, '备份 2025.03.kivbackup'],
  ['a.KIVBACKUP', { filters: backups }, 'a.KIVBACKUP'],
  ['账', { filters: tables }, '账.pdf'],
  ['账', { filters: tables, defaultPath: '明细.csv' }, '账.csv'],
  ['账.xlsx', { filters: tables, defaultPath: '明细.csv' }, '账.xlsx'],
  ['笔记.txt', { filters: [...tables, ...anything] }, '笔记.txt'],
  ['笔记', { filters: anything }, '笔记'],
  ['笔记', {}, '笔记'],
])('a file called %s', (typed, options, name) => {
  // The folder has an ending too, which must not count as the file's.
  expect(withEnding(`/甲.pdf/${typed}`, options)).toBe(`/甲.pdf/${name}`);
});

const asked: FileQuestion[] = [];
const typed = ['mybackup', 'mybackup', '另一份'];
/**
 * First "replace", then "cancel".
 */
const presses = [1, 0];
vi.mock('./linux.ts', () => ({
  linux: {
    files: (question: FileQuestion) => {
      asked.push(question);
      return Promise.resolve([join(question.folder, typed.shift()!)]);
    },
    // 2000 ms is above the limit for presses that come too early, so no box is shown twice.
    message: () => Promise.resolve({ button: presses.shift(), afterMs: 2000 }),
  },
}));

test('a file that the ending would replace is asked about', { tags: 'linux' }, async () => {
  const documents = mkdtempSync(join(tmpdir(), 'kiv-'));
  writeFileSync(join(documents, 'mybackup.kivbackup'), '');
  const signal = new AbortController().signal;
  const desk = dialogs({ folders: { documents } as Folders, markOf: () => undefined, signal });
  const save = async () => basename((await desk.saveFile({ filters: backups })) ?? '');
  expect(await save()).toBe('mybackup.kivbackup');
  expect(await save()).toBe('另一份.kivbackup');
  // The third dialog follows the refusal to replace and proposes the full name that was refused.
  expect(asked.map(({ name }) => name)).toEqual(['', '', 'mybackup.kivbackup']);
});
