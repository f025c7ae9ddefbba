/*
 * Helpers for panel tests that press rows, fill fields, read table rows and record saved files
 * through the real DOM and a stubbed bridge.
 */
import { act } from 'react';
import { type } from '#page/testing/mount.tsx';
import { settled } from '#page/testing/open-panel.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';

/** Opens the first row of a list that holds this text. */
export async function pressRow(text: string): Promise<void> {
  // Only buttons directly inside an `li` count. If none holds the text, the `!` lets
  // `undefined.click()` throw and the test fails here.
  const buttons = [...document.querySelectorAll<HTMLElement>('li > button')];
  await act(async () => buttons.find((row) => row.textContent.includes(text))!.click());
  await settled();
}

/** Label → text. */
export async function fill(fields: Record<string, string>): Promise<void> {
  for (const [label, text] of Object.entries(fields)) await type(label, text);
}

export const rows = (): string[] =>
  [...document.querySelectorAll('tbody tr')].map((row) => row.textContent);

/** The files that the page saves from now on. */
export function recordDownloads() {
  // The array is returned live: call this before the save, then read it afterwards.
  const files: { name: string; text: string }[] = [];
  stubBridge({
    saveDownload: (name, bytes) => {
      files.push({ name, text: new TextDecoder().decode(bytes) });
      return { success: true, name, path: name };
    },
    localApp: { docgen: () => ({ success: true, filePath: '/导出/报表.xlsx', fileSize: 1 }) },
  });
  return files;
}
