import { mkdir, rm, writeFile } from 'node:fs/promises';
import { basename, join, parse } from 'node:path';
import type { SavedDownload } from '#bridge/shell.ts';
import { platform } from '../../platform/index.ts';
import { writeFileAtomic } from '../../support/atomic-file.ts';
import { checkedText } from '../../support/checked.ts';
import { safeFileName } from '../downloads/file-name.ts';
import { SHARED } from './files.ts';

const codeOf = (error: unknown): string => (error as NodeJS.ErrnoException).code ?? '';

const reasons: Record<string, string> = {
  ENOSPC: '磁盘空间不足',
  EDQUOT: '磁盘空间不足',
  ENAMETOOLONG: '文件名过长',
};

/** Takes the name by making an empty file, so that two downloads at once never get the same one. */
async function reserve(folder: string, fileName: string): Promise<string> {
  const { name, ext } = parse(fileName);
  for (let copy = 1; ; copy += 1) {
    const path = join(folder, copy === 1 ? fileName : `${name} (${copy})${ext}`);
    try {
      await writeFile(path, '', { flag: 'wx', mode: SHARED });
      return path;
    } catch (error) {
      if (codeOf(error) !== 'EEXIST') throw error;
    }
  }
}

/** Puts a file of the page into the user's downloads, beside any of the same name. */
export async function saveDownload(fileName: string, data: Uint8Array): Promise<SavedDownload> {
  const name = safeFileName(checkedText(fileName, '文件名'));
  if (!(data instanceof Uint8Array)) throw new TypeError('文件内容格式不正确');
  const folder = platform.folders.downloads;
  let path: string | undefined;
  try {
    await mkdir(folder, { recursive: true });
    path = await reserve(folder, name);
    await writeFileAtomic(path, data, SHARED);
    return { success: true, path, name: basename(path) };
  } catch (error) {
    if (path) await rm(path, { force: true });
    return { success: false, error: reasons[codeOf(error)] ?? `无法写入下载文件夹（${folder}）` };
  }
}
