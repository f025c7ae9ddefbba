/*
 * Runs the file pipeline through a started bridge on real folders, then compares what the results
 * tell with what the disk holds. Every test starts its own bridge, so no files or steps carry
 * over. Refusals are checked twice: by their message, and by the target folder staying empty.
 */
import { existsSync, readdirSync, readFileSync, symlinkSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, test } from 'vitest';
import type { LocalPipelineResult } from '#bridge/records/local-app.ts';
import { put, startBridge } from '../testing/start.ts';

const copy = (source: string, destination: string) => ({
  action: 'copy',
  params: { source, destination },
});
const rename = (from: string, to: string) => ({ action: 'rename', params: { from, to } });

test('files are copied and moved beside what stands there, and the real paths are told', async () => {
  const { call, documents, temp, exportsDir } = await startBridge();
  const source = put(join(documents, 'a.txt'), '新');
  const taken = put(join(temp, 'b.txt'), '旧');
  // The first is the name the copy must get because b.txt is taken. The second lies in a folder
  // that no line here makes, so the move has to create it.
  const [second, moved] = [join(temp, 'b (2).txt'), join(exportsDir, '归档', 'c.txt')];
  // The second step moves what the first one made, so this also fails if steps run out of order.
  expect(await call('pipeline', [copy(source, taken), rename(second, moved)])).toMatchObject({
    success: true,
    results: [
      { output: { copied: true, destination: second } },
      { output: { renamed: true, to: moved } },
    ],
  });
  expect([source, taken, moved].map((path) => readFileSync(path, 'utf8'))).toEqual([
    '新',
    '旧',
    '新',
  ]);
  expect(existsSync(second)).toBe(false);
});

test('each step fails alone; the data folder and the allowed folders stay where they are', async () => {
  const { call, data, downloads, temp } = await startBridge();
  const log = put(join(data, 'logs', 'a.log'));
  const target = join(temp, 'x');
  const { results, completedSteps } = await call<LocalPipelineResult>('pipeline', [
    rename(data, target),
    rename(downloads, target),
    copy(log, target),
    copy(put(join(downloads, 'a')), join(data, 'module-flags.json')),
    { action: 'copy', params: {} },
    copy(join(downloads, 'missing'), target),
    { action: 'docgen' },
    { action: 'zip' },
    { action: 'archive' },
    { action: 'open', params: { action: 'open_file', target: join(downloads, 'a') } },
  ]);
  // A step that threw has an error; one that returned an unsuccessful output has only that output,
  // as the last two do. The step without params is the fifth refusal: its missing paths count as
  // not allowed.
  expect(results.map(({ error, output }) => error ?? output)).toEqual([
    ...Array.from({ length: 5 }, () => '路径不在允许的目录中'),
    '文件不存在',
    '参数格式不正确',
    '未知操作: zip',
    { success: false, archived: false, message: '归档功能开发中' },
    { success: false, error: '用户取消' },
  ]);
  expect([completedSteps, readdirSync(temp)]).toEqual([0, []]);
});

test('".." after a link leads nothing out of the allowed folders', { tags: 'linux' }, async () => {
  const { call, root, downloads, temp, opened } = await startBridge();
  const secret = put(join(root, 'private', 'secret.txt'));
  // The link leads to private/inner, so the system reads link/../secret.txt as private/secret.txt,
  // while folding the text alone gives downloads/secret.txt.
  symlinkSync(dirname(put(join(root, 'private', 'inner', 'a'))), join(downloads, 'link'));
  // Written as a template because join would fold "link/.." away.
  const target = `${downloads}/link/../secret.txt`;
  const result = await call('pipeline', [
    { action: 'open', params: { action: 'open_file', target } },
    copy(target, join(temp, 'a.txt')),
    rename(target, join(temp, 'b.txt')),
  ]);
  expect(result).toMatchObject({ completedSteps: 0 });
  expect([opened, readdirSync(temp), existsSync(secret)]).toEqual([[], [], true]);
});

test('only ten steps run', async () => {
  const { call } = await startBridge();
  const step = { action: 'open', params: { action: 'mailto', target: 'li@a.cn' } };
  const twelve = Array.from({ length: 12 }, () => step);
  // All ten steps that ran succeed, yet success is false because it is measured against the twelve
  // asked for.
  expect(await call('pipeline', twelve)).toMatchObject({
    success: false,
    completedSteps: 10,
    totalSteps: 12,
  });
  // Nothing asked for and nothing done are equal counts, so an empty list succeeds.
  expect(await call('pipeline', [])).toEqual({
    success: true,
    completedSteps: 0,
    totalSteps: 0,
    results: [],
  });
});
