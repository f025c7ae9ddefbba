/*
 * Follows attached files from the note made for each to the later search by these notes, with a
 * window and a desktop in memory. Between the two steps one file is changed and one removed, so
 * only the untouched one may reach the page.
 */
import { appendFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { usePlatform } from '../../platform/index.ts';
import { MemoryWindow } from '../../platform/memory-window.ts';
import { memoryPlatform } from '../../platform/memory.ts';
import { mainPage } from '../../support/page-link.ts';
import { setupAttachmentsIPC } from './channels.ts';

test('only files that the page was given, and that are as they were then, are found again', async () => {
  const desktop = memoryPlatform();
  usePlatform(desktop.platform);
  const window = new MemoryWindow({ path: '/', title: '', width: 1, height: 1, background: '' });
  mainPage.set(window);
  setupAttachmentsIPC();
  const [same, changed, gone] = ['合同.pdf', '报价.xlsx', '旧.txt'].map((name) => {
    const path = join(desktop.root, name);
    writeFileSync(path, name);
    return path;
  }) as [string, string, string];
  // The empty path stands for something without a place on disk.
  window.files.held = [gone, same, changed, ''];
  const notes = (await desktop.call('attachments:note', 1)) as (string | null)[];
  expect(notes[3], 'a pasted picture').toBeNull();

  appendFileSync(changed, '改');
  rmSync(gone);
  // The first forgery names a real file but isn't sealed. The second is sealed properly but holds
  // no path.
  const forged = [JSON.stringify({ attached: same }), desktop.platform.secrets.seal('"token"')];
  // The fourth note is null and left out, as the channel takes only texts.
  const asked = [...notes.slice(0, 3), ...forged];
  expect(await desktop.call('attachments:find', 2, asked)).toEqual([
    false,
    true,
    false,
    false,
    false,
  ]);
  expect(window.files.put).toEqual([same]);
});
