/*
 * Drives the local reader through its channels, against a test desk with a folder of its own. The
 * first tests cover reading by path, dialog, folder and bytes. The watch tests replace the timers
 * and step from check to check, because a file is reported only after two equal looks.
 */
import { rmSync, utimesSync } from 'node:fs';
import { join } from 'node:path';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { LocalReadResult } from '#bridge/records/readers.ts';
import { sample, useDesk } from '../testing/desk.ts';

const desk = useDesk();
const { put, call } = desk;
const read = (request?: unknown) => call<LocalReadResult>('localReader:read', request);

test('a workbook’s empty cells have no entry; a limit of 0 is none; a bare path will do', async () => {
  const filePath = put('ledger.xls');
  const { tables, meta, fileType } = await read({ filePath, maxChars: 0 });
  expect(tables?.[0]?.[2]).toEqual({ 部门: '合计', 金额: '1200.45' });
  expect([fileType, meta?.sheets]).toEqual(['excel', ['明细', '空表', '工资']]);
  expect((await read(filePath)).tables).toEqual(tables);
  // The type is looked up by extension, so the content doesn't matter here, and the message quotes
  // the extension as it was written, in capitals.
  expect(await read(put('a.PPTX', 'x'))).toMatchObject({
    fileType: 'unknown',
    error: '不支持的文件类型: .PPTX',
  });
});

test('without a path the user picks the file, wherever it lies', async () => {
  const dialog = vi.spyOn(desk.desktop.platform.dialogs, 'openFiles');
  expect(await call('localReader:selectAndRead', ['csv'])).toMatchObject({ error: '用户取消选择' });
  expect(dialog).toHaveBeenCalledWith({
    title: '选择文件导入到知识库',
    filters: [{ name: '支持的文件', extensions: ['csv'] }],
  });
  // This file lies outside the desk's folder. It is read because pickFile passes the choice
  // through approvePath before readLocalFile checks the path.
  desk.desktop.picks.push([join(import.meta.dirname, '../testing/files/gbk.csv')]);
  expect((await read()).tables?.[0]?.[1]?.['客户']).toBe('陈喆');
});

test('of a folder fifty matching files are read', async () => {
  for (let at = 0; at < 52; at += 1) put(`${at}.csv`, '甲\n1');
  // Would come back as type 'text' if the filter let it through.
  put('0.txt', '');
  const results = await call<LocalReadResult[]>('localReader:readDirectory', desk.folder, ['CSV']);
  expect(results.map(({ fileType }) => fileType)).toEqual(Array(50).fill('csv'));
  expect(await call('localReader:readDirectory', join(desk.folder, '无'))).toEqual([]);
  // This folder does hold .ts files, so the empty list comes from the path check and not from the
  // filter.
  expect(await call('localReader:readDirectory', import.meta.dirname, ['ts'])).toEqual([]);
});

test('a file without a path is read by its name', async () => {
  const bytes = new Uint8Array(sample('contract.docx'));
  // The limit of 9 characters is what makes the contract come back truncated.
  const readAs = (name: string) =>
    desk.call<LocalReadResult>('localReader:readBytes', name, bytes, 9);
  expect(await readAs('合同.docx')).toMatchObject({
    success: true,
    fileType: 'word',
    truncated: true,
    meta: { sizeBytes: bytes.length },
  });
  expect(await readAs('合同.pptx')).toMatchObject({ error: '不支持的文件类型: .pptx' });
});

describe('a watch', () => {
  // Only these two are replaced. Disk access and nextTurn go on for real, which nextCheck needs in
  // order to wait for a check.
  beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
  afterEach(() => void vi.useRealTimers());

  const watch = (dirPath = desk.folder) =>
    call('localReader:watchDir', { dirPath, fileTypes: ['XLSX'] });

  /** What the next check reports. It is over when it has set the timer for the one after. */
  async function nextCheck(): Promise<unknown[]> {
    desk.window.events.length = 0;
    // The watches here give no interval, so their period is the default of 60 seconds.
    vi.advanceTimersByTime(60_000);
    // A fired timer no longer counts, so the count stays 0 until check sets the next one. Its
    // report goes out in the same turn, so it can't be missed.
    while (vi.getTimerCount() === 0) await nextTurn();
    return desk.window.sent('localReader:newFiles');
  }

  test('reports a file once it has stood still, and again when it is written anew', async () => {
    put('旧.xlsx', 'x');
    await watch();
    const [finished, growing] = [put('a.xlsx', 'x'), put('b.XLSX', 'x')];
    put('c.csv', 'x');
    // The first check has nothing to compare with, so even a finished file waits for the second.
    expect(await nextCheck()).toEqual([]);
    put('b.XLSX', 'xx');
    expect(await nextCheck()).toEqual([{ dirPath: desk.folder, files: [finished] }]);
    // b.XLSX grew from 1 byte to 2 before the second check, so only the third finds it unchanged.
    // 旧.xlsx was there at the start and is never reported.
    expect(await nextCheck()).toMatchObject([{ files: [growing] }]);
    utimesSync(finished, 0, 1000);
    // The new time makes another version: this check sees it first, the next one confirms it.
    expect(await nextCheck()).toEqual([]);
    expect(await nextCheck()).toMatchObject([{ files: [finished] }]);
  });

  test('waits for a folder that is missing or can’t be listed', async () => {
    const dirPath = join(desk.folder, '导出');
    expect(await watch(dirPath)).toEqual({ watching: true, dirPath });
    put('导出', 'a file in its place');
    // Listing a plain file fails, but the check takes that as an empty folder and sets its timer
    // all the same.
    expect(await nextCheck()).toEqual([]);
    rmSync(dirPath);
    const path = put('导出/a.xlsx', 'x');
    await nextCheck();
    expect(await nextCheck()).toEqual([{ dirPath, files: [path] }]);
  });

  test('runs once for a folder, and leaves no timer when stopped or refused', async () => {
    await Promise.all([watch(), watch()]);
    // The second start replaces the first one's entry, so the first finds itself no longer running
    // and sets no timer.
    expect(vi.getTimerCount()).toBe(1);
    // The stop arrives while the watch is still listing the folder. It removes the entry, and the
    // watch then sets no timer.
    await Promise.all([watch(), call('localReader:unwatchDir', desk.folder)]);
    expect(await watch('/')).toMatchObject({ watching: false, error: '路径不在允许的目录中' });
    await expect(watch(put('a.txt', ''))).rejects.toThrow('该路径不是文件夹');
    expect(vi.getTimerCount()).toBe(0);
  });
});
