/*
 * Runs the ledger channels on a platform made for tests, whose user data folder is on the disk,
 * and checks which text each account gets and which files are left at the end.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { usePlatform } from '../../platform/index.ts';
import { memoryPlatform } from '../../platform/memory.ts';
import { setupLedgerIPC } from './channels.ts';

test('the ledger is on the disk once a write answers; one that the page could not read is kept', async () => {
  const desktop = memoryPlatform();
  usePlatform(desktop.platform);
  setupLedgerIPC();
  expect(await desktop.call('ledger:read')).toBeNull();
  // With no file yet there is nothing to set aside, and the write goes on.
  await desktop.call('ledger:write', '第一本', true);
  await desktop.call('ledger:write', '第二本');
  await desktop.call('ledger:write', '第三本', true);
  expect(await desktop.call('ledger:read')).toBe('第三本');
  await expect(desktop.call('ledger:write', { text: '' })).rejects.toThrow('参数格式不正确');

  // Whoever opens it first has it, and no other account.
  expect(await desktop.call('ledger:read', 'a@kiv.example')).toBe('第三本');
  // The first account's read renamed the older file, so none is left for this one.
  expect(await desktop.call('ledger:read', 'b@kiv.example')).toBeNull();
  await desktop.call('ledger:write', '乙', false, 'b@kiv.example');
  expect(await desktop.call('ledger:read', 'a@kiv.example')).toBe('第三本');

  const folder = desktop.platform.folders.userData;
  const texts = readdirSync(folder).map((name) => readFileSync(join(folder, name), 'utf8'));
  // The second write replaced 第一本 without keeping it; the third set 第二本 aside.
  expect(texts.toSorted()).toEqual(['乙', '第三本', '第二本'].toSorted());
});
