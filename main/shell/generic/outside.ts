/*
 * Hands paths and addresses to the system and text to the clipboard. Each goes out only after its
 * own check or conversion: a refused path is answered with an error, a refused address is dropped
 * without a word.
 */
import { basename, resolve } from 'node:path';
import type { Done } from '#bridge/shell.ts';
import { platform } from '../../platform/index.ts';
import { isReadPathAllowed, isSafeUrl } from '../../support/guards.ts';
import { openDocument } from '../../support/programs/open-document.ts';

export async function openPath(filePath: string): Promise<Done> {
  const path = resolve(filePath);
  if (!isReadPathAllowed(path)) {
    return { success: false, error: `路径不在允许的目录中: ${basename(filePath)}` };
  }
  await openDocument(path);
  return { success: true };
}

export async function openExternal(url: unknown): Promise<void> {
  if (isSafeUrl(url)) await platform.outside.openUrl(url);
}

const asText = (value: unknown): string => {
  if (typeof value === 'string') return value;
  return value === undefined || value === null ? '' : JSON.stringify(value);
};

export async function writeClipboardText(text?: unknown): Promise<boolean> {
  try {
    // The conversion stays inside the try, because JSON.stringify throws on a cyclic value and
    // that has to end as false as well.
    await platform.clipboard.writeText(asText(text));
    return true;
  } catch {
    return false;
  }
}
