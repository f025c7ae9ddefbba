/*
 * Makes sealed backups of the database and restores them. Restoring usually takes two steps:
 * restoreBackup lets the user choose a file and answers whether it needs a password, then
 * lookAtBackup or restoreWithPassword is called with that path. The path is remembered in between,
 * which lets it past the guard. Both steps that read content go through openBackup and look, so a
 * file is judged the same way whether it is only looked at or restored.
 */
import { readFile } from 'node:fs/promises';
import { basename } from 'node:path';
import { localDay } from '#bridge/rules/local-day.ts';
import type {
  BackupContents,
  BackupCreateResult,
  BackupLook,
  BackupRestoreResult,
} from '#bridge/storage.ts';
import { platform } from '../../platform/index.ts';
import { errorMessage } from '../../support/error-message.ts';
import { writeFileAtomic } from '../../support/files/atomic-file.ts';
import { approvePath, isReadPathAllowed } from '../../support/guards.ts';
import { getDb, lookInto, restoreOwn, type DatabaseAdapter } from '../database/database.ts';
import { openEngine } from '../database/engine.ts';
import { isNothing } from '../database/replace-own.ts';
import { tableNames } from '../database/statistics.ts';
import { listOpenJobRows } from '../tables/scheduled-jobs.ts';
import { openImage, parseBackup, sealImage } from './format.ts';

const filters = [{ name: 'Kiv 备份', extensions: ['kivbackup'] }];
const REFUSED = { ok: false, error: '密码错误或备份文件已损坏' } as const;

/**
 * checkAutoBackup builds its file names from this prefix and removes old backups only if they bear
 * it. With another prefix, existing ones would pass for the user's own and stay for good.
 */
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
  // A cancelled dialog is no error, so the answer carries none.
  if (!path) return { ok: false };
  const { file, password } = await sealImage(db.serialize());
  await writeFileAtomic(path, file);
  // The password is handed out here and not stored beside the file, unlike that of an automatic
  // backup.
  return { ok: true, path, password };
}

/** As an earlier version left it where the system had no secret store. */
const isPlainPassword = (key: string): boolean => /^[\da-f]{32}$/.test(key);

/** Automatic backups bring their own password; the user never saw it. */
async function storedPassword(path: string): Promise<{ password?: string; missing?: string }> {
  // Any failure, be it a lacking key file or one that can't be unsealed here, becomes a reason in
  // missing, so callers need no catch.
  try {
    const key = (await readFile(keyFile(path), 'utf8')).trim();
    return { password: isPlainPassword(key) ? key : platform.secrets.unseal(key) };
  } catch (error) {
    return { missing: errorMessage(error) };
  }
}

/** The copy from before a restore, or a damaged file that was set aside: they lie there as they were. */
const isPlain = (file: Buffer): boolean => file.toString('latin1', 0, 15) === 'SQLite format 3';

const FORMAT_ERROR = '备份文件格式错误';

/** An empty password stands for the one that lies beside the file. Undefined when it doesn't open. */
export async function openBackup(path: string, given: string, formatError = FORMAT_ERROR) {
  const file = await readFile(path);
  if (isPlain(file))
    return given ? undefined : openEngine(file, { damaged: true }).catch(() => undefined);
  const backup = parseBackup(file);
  if (!backup) throw new Error(formatError);
  const password = given || (await storedPassword(path)).password;
  // Without a password image stays undefined, which ends in the same answer as a wrong one.
  const image = password && (await openImage(backup, password));
  return image ? openEngine(image).catch(() => undefined) : undefined;
}

/** Whoever restores another's backup is told whose it is, and loses nothing for it. */
const notOwn = ({ account, others }: BackupContents): string =>
  `备份中没有账户 ${account ?? '（未登录）'} 的数据，本地数据未改动。其中的数据属于 ${others.join('、')}，请用该账户登录后再恢复。如已无法登录该账户，请改选当时用「备份本地数据」保存的备份，凭密码可恢复到现在的账户。`;

async function look(path: string, password: string, formatError?: string) {
  database();
  const engine = await openBackup(path, password, formatError);
  if (!engine) return REFUSED;
  const { rows, contents } = lookInto(engine, password !== '');
  // Refused only if there is nothing for this account but something for others; a backup with
  // neither goes through. On success the rows stay open, and the caller has to close them or hand
  // them on.
  if (!isNothing(contents.held) || contents.others.length === 0)
    return { ok: true, rows, contents } as const;
  rows.close();
  return { ok: false, error: notOwn(contents) } as const;
}

async function restore(
  path: string,
  password: string,
  formatError?: string,
): Promise<BackupRestoreResult> {
  const found = await look(path, password, formatError);
  if (!found.ok) return found;
  const preRestoreBackup = await restoreOwn(found.rows);
  const { account, held } = found.contents;
  // Read after restoreOwn, so these are the jobs that the database holds now.
  const pausedJobs = listOpenJobRows(database()).map(({ label }) => label);
  return { ok: true, preRestoreBackup, account, held, pausedJobs };
}

/** Nobody could answer the question for its password. */
const onlyThere = (missing: string): string =>
  `这是自动备份，只有创建它的用户在原来的电脑上才能打开（${missing}）。要在其他电脑上恢复，请在原来的电脑上点击「备份本地数据」。`;

async function opensAlone(path: string): Promise<boolean> {
  const file = await readFile(path);
  const { password } = await storedPassword(path);
  // A plain file must not reach parseBackup, which would try to read its first line as JSON. A
  // sealed one is really decrypted, because a key that can be read need not fit the file.
  const backup = isPlain(file) ? undefined : parseBackup(file);
  return isPlain(file) || Boolean(backup && password && (await openImage(backup, password)));
}

/** What the user chose last. The guard keeps the database's own copies from everybody else. */
let chosen: string | undefined;

export async function restoreBackup(password?: string): Promise<BackupRestoreResult> {
  const db = database();
  const [path] = await platform.dialogs.openFiles({
    title: '选择备份文件',
    filters: [...filters, { name: '恢复前的数据', extensions: ['*'] }],
  });
  if (!path) return { ok: false };
  approvePath(path);
  // Set before the password is known, as the next call brings only the path and the password.
  // Choosing another file takes the permission from this one.
  chosen = path;
  if (password) {
    const result = await restore(path, password, `${FORMAT_ERROR}：缺少 header`);
    return result.ok ? { ...result, tables: tableNames(db) } : result;
  }
  if (await opensAlone(path)) return { ok: false, needPassword: false, filePath: path };
  if (!isAutomatic(basename(path))) return { ok: false, needPassword: true, filePath: path };
  // The file didn't open by itself. Either its key can't be read, and the reason is told, or the
  // key is there and doesn't fit, and it is refused.
  const { missing } = await storedPassword(path);
  return missing ? { ok: false, error: onlyThere(missing) } : REFUSED;
}

function checkPath(filePath: string): void {
  database();
  // The comparison is exact, so the path has to come back just as restoreBackup gave it.
  if (filePath !== chosen && !isReadPathAllowed(filePath)) throw new Error('路径不在允许的目录中');
}

export async function lookAtBackup(filePath: string, password: string): Promise<BackupLook> {
  checkPath(filePath);
  const found = await look(filePath, password);
  if (!found.ok) return found;
  // Looking changes nothing; the rows have served their purpose once the contents are counted.
  found.rows.close();
  return { ok: true, ...found.contents };
}

export async function restoreWithPassword(
  filePath: string,
  password: string,
): Promise<BackupRestoreResult> {
  checkPath(filePath);
  return restore(filePath, password);
}
