/*
 * Pins down the threshold of three files: a note that two files share is repeated for each, while
 * one shared by four names three of them and the total.
 */
import { expect, test } from 'vitest';
import { notesByFile } from './listed.ts';

test('what is the same for three files and more is said once', () => {
  const of = (note: string, ...files: string[]) =>
    files.map((file): [string, string] => [file, note]);
  expect(
    notesByFile([
      ...of('的小计未并入', '1月', '2月'),
      ...of('有隐藏的列', '1月', '2月', '3月', '4月'),
      ...of('已损坏', '5月'),
    ]),
  ).toEqual([
    '「1月」的小计未并入',
    '「2月」的小计未并入',
    '「1月」、「2月」、「3月」等 4 个文件有隐藏的列',
    '「5月」已损坏',
  ]);
});
