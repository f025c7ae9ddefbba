/*
 * Shows the system's file dialogs and moves file contents between the disk and the caller. Paths
 * picked in the open and save dialogs go to approvePath, and the read and write functions ask the
 * guards about a path before they touch the disk, so for a place outside the usual folders a
 * dialog has to come first. The backup pair does dialog and disk access in one call and therefore
 * asks no guard. Refusals and cancelled dialogs come back as values; other disk errors reject,
 * except in loadBackupFile.
 */
import { readFile } from 'node:fs/promises';
import { basename, resolve } from 'node:path';
import type { DialogOptions, Done, FileFilter, FileResult, SavedFile } from '#bridge/shell.ts';
import { platform } from '../../platform/index.ts';
import { writeFileAtomic } from '../../support/files/atomic-file.ts';
import { approvePath, isReadPathAllowed, isFileWriteAllowed } from '../../support/guards.ts';
import type { Received } from '../../support/values/checked.ts';
import { mainWindow } from '../main-window.ts';

const openFilters: FileFilter[] = [
  { name: '文档', extensions: ['pdf', 'doc', 'docx', 'txt'] },
  { name: '图片/PDF', extensions: ['jpg', 'jpeg', 'png', 'pdf', 'bmp'] },
  { name: 'Excel', extensions: ['xlsx', 'xls', 'csv'] },
  { name: '所有文件', extensions: ['*'] },
];
const saveFilters: FileFilter[] = [
  { name: 'PDF', extensions: ['pdf'] },
  { name: 'Excel', extensions: ['xlsx'] },
  { name: 'CSV', extensions: ['csv'] },
];
const pageData: FileFilter[] = [{ name: 'Kiv Zidever 备份', extensions: ['kivdesktop'] }];

/** What users save they may share: their system's usual rights hold. */
export const SHARED = 0o666;

export async function openFileDialog(options?: Received<DialogOptions>): Promise<string[]> {
  const paths = await platform.dialogs.openFiles({
    title: options?.title || '选择文件',
    filters: options?.filters ?? openFilters,
    several: true,
    parent: mainWindow(),
  });
  for (const path of paths) approvePath(path);
  return paths;
}

export async function saveFileDialog(options?: Received<DialogOptions>): Promise<string | null> {
  const path = await platform.dialogs.saveFile({
    title: options?.title || '导出文件',
    defaultPath: options?.defaultPath ?? undefined,
    filters: options?.filters ?? saveFilters,
    parent: mainWindow(),
  });
  // A cancelled dialog ends as null here, so callers have one value to test for.
  return approvePath(path) ?? null;
}

export async function readFileBase64(filePath: string): Promise<FileResult> {
  // Resolved once, so that `..` segments are gone before the guard looks and the same string is
  // both checked and read.
  const path = resolve(filePath);
  if (!isReadPathAllowed(path)) {
    return { success: false, error: `路径不在允许的读取目录中: ${basename(filePath)}` };
  }
  const data = await readFile(path, 'base64');
  return { success: true, data, name: basename(path) };
}

export async function writeFile(filePath: string, base64Data: string): Promise<Done> {
  const path = resolve(filePath);
  if (!isFileWriteAllowed(path)) {
    return { success: false, error: `路径不在允许的写入目录中: ${basename(filePath)}` };
  }
  // Node's decoder skips characters that aren't base64 instead of throwing. 'QQ==' is written as
  // the single byte 65, an "A".
  await writeFileAtomic(path, Buffer.from(base64Data, 'base64'), SHARED);
  return { success: true };
}

export async function saveBackupFile(
  data: Uint8Array | string,
  defaultName?: string,
): Promise<SavedFile> {
  const path = await platform.dialogs.saveFile({ defaultPath: defaultName, filters: pageData });
  if (!path) return { success: false };
  await writeFileAtomic(path, data, SHARED);
  return { success: true, path };
}

export async function loadBackupFile(): Promise<{ data: Uint8Array; name: string } | null> {
  try {
    const [path] = await platform.dialogs.openFiles({ filters: pageData });
    return path ? { data: await readFile(path), name: basename(path) } : null;
  } catch {
    // A file that can't be read gives the same null as a cancelled dialog; callers can't tell the
    // two apart.
    return null;
  }
}
