import { readFile } from 'node:fs/promises';
import { basename } from 'node:path';
import { localDay } from '#bridge/local-day.ts';
import type { BackupCreateResult, BackupRestoreResult } from '#bridge/storage.ts';
import { platform } from '../../platform/index.ts';
import { errorMessage } from '../../support/error-message.ts';
import { writeFileAtomic } from '../../support/files/atomic-file.ts';
import { approvePath, isReadPathAllowed } from '../../support/guards.ts';
import { getDb, replaceDatabase, type DatabaseAdapter } from '../database/database.ts';
import { openEngine } from '../database/engine.ts';
import { rowsByAccount, tableNames } from '../database/statistics.ts';
import { openImage, parseBackup, sealImage, type SealedImage } from './format.ts';

const filters = [{ name: 'Kiv 备份', extensions: ['kivbackup'] }];
const REFUSED = { ok: false, error: '密码错误或备份文件已损坏' } as const;

export const AUTOMATIC = 'auto-backup-';
export const isAutomatic = (name: string): boolean => name.startsWith(AUTOMATIC);

/** Where the sealed password of an automatic backup lies. */
export const keyFile = (backup: string): string => `${backup}.key`;

function database(): DatabaseAdapter {
  const db = getDb();
  if (!db) throw new Error('数据库未初始化');
  return db;
}

export async function createBackup(): Promise<BackupCreateResult> {
  const db = database();
  const path = approvePath(
    await platform.dialogs.saveFile({
      title: '保存备份',
      defaultPath: `kiv-desktop-backup-${localDay()}.kivbackup`,
      filters,
    }),
  );
  if (!path) return { ok: false };
  const { file, password } = await sealImage(db.serialize());
  await writeFileAtomic(path, file);
  return { ok: true, path, password };
}

async function readBackup(path: string, formatError: string): Promise<SealedImage> {
  const backup = parseBackup(await readFile(path));
  if (!backup) throw new Error(formatError);
  return backup;
}

async function restore(backup: SealedImage, password: string): Promise<BackupRestoreResult> {
  const image = await openImage(backup, password);
  const engine = image && (await openEngine(image).catch(() => undefined));
  if (!engine) return REFUSED;
  const preRestoreBackup = await replaceDatabase(engine);
  const db = database();
  return { ok: true, preRestoreBackup, account: db.account, held: rowsByAccount(db) };
}

/** Automatic backups bring their own password; the user never saw it. */
async function storedPassword(path: string): Promise<{ password?: string; missing?: string }> {
  try {
    return { password: platform.secrets.unseal(await readFile(keyFile(path), 'utf8')) };
  } catch (error) {
    return { missing: errorMessage(error) };
  }
}

/** Nobody could answer the question for its password. */
const onlyThere = (missing: string): string =>
  `这是自动备份，只有创建它的用户在原来的电脑上才能打开（${missing}）。要在其他电脑上恢复，请在原来的电脑上点击“备份本地数据”。`;

export async function restoreBackup(password?: string): Promise<BackupRestoreResult> {
  const db = database();
  const [path] = await platform.dialogs.openFiles({ title: '选择备份文件', filters });
  if (!path) return { ok: false };
  approvePath(path);
  const automatic = isAutomatic(basename(path));
  const known = password ? { password } : await storedPassword(path);
  if (known.password) {
    const backup = await readBackup(path, '备份文件格式错误：缺少 header');
    const result = await restore(backup, known.password);
    if (result.ok) return { ...result, tables: tableNames(db) };
    if (password || automatic) return result;
  } else if (automatic) return { ok: false, error: onlyThere(known.missing ?? '') };
  return { ok: false, needPassword: true, filePath: path };
}

export async function restoreWithPassword(
  filePath: string,
  password: string,
): Promise<BackupRestoreResult> {
  database();
  if (!isReadPathAllowed(filePath)) throw new Error('路径不在允许的目录中');
  return restore(await readBackup(filePath, '备份文件格式错误'), password);
}
