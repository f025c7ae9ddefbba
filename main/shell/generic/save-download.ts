/*
 * Writes a download under a cleaned name and reports where it ended up. Whatever fails while the
 * file is placed becomes an answer with a message instead of a rejection.
 */
import { basename, join } from 'node:path';
import type { SavedDownload } from '#bridge/shell.ts';
import { platform } from '../../platform/index.ts';
import { underFreeName, writeFileAtomic } from '../../support/files/atomic-file.ts';
import { safeFileName } from '#bridge/rules/file-name.ts';
import { SHARED } from './files.ts';

/**
 * An error without a code finds no entry in the table below and gets the general message that
 * names the folder.
 */
const codeOf = (error: unknown): string => (error as NodeJS.ErrnoException).code ?? '';

const reasons: Record<string, string> = {
  ENOSPC: '磁盘空间不足',
  EDQUOT: '磁盘空间不足',
  ENAMETOOLONG: '文件名过长',
};

/** Puts a file of the page into the user's downloads, beside any of the same name. */
export async function saveDownload(fileName: string, data: Uint8Array): Promise<SavedDownload> {
  const name = safeFileName(fileName);
  const folder = platform.folders.downloads;
  try {
    // The free name may differ from the one asked for, such as "报告 (2).txt", so the answer takes
    // its name from the final path.
    const path = await underFreeName(join(folder, name), SHARED, (free) =>
      writeFileAtomic(free, data, SHARED),
    );
    return { success: true, path, name: basename(path) };
  } catch (error) {
    return { success: false, error: reasons[codeOf(error)] ?? `无法写入下载文件夹（${folder}）` };
  }
}
