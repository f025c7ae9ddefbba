import { mkdir, readdir, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { platform } from '../../platform/index.ts';
import { writeFileAtomic } from '../../support/files/atomic-file.ts';
import { backupsDir } from '../../support/files/data-dir.ts';
import { logger } from '../../support/logger.ts';
import { getDb } from '../database/database.ts';
import { keyFile, today } from './backup.ts';
import { sealImage } from './format.ts';

const WEEK = 7 * 86_400_000;
const OLDER_KEPT = 4;

/** Ours; whatever else lies in the folder was put there by the user. */
const isAutomatic = (name: string): boolean => name.startsWith('auto-backup-');

const isFresh = async (path: string): Promise<boolean> =>
  Date.now() - (await stat(path)).mtimeMs < WEEK;

async function removeBackup(path: string): Promise<void> {
  await Promise.allSettled([rm(path), rm(keyFile(path), { force: true })]);
}

/** Writes a backup when the last one is a week old. Never fails. */
export async function checkAutoBackup(): Promise<void> {
  const db = getDb();
  if (!db) return;
  const folder = backupsDir();
  try {
    await mkdir(folder, { recursive: true });
    const found = (await readdir(folder)).filter((name) => name.endsWith('.kivbackup'));
    const names = found.toSorted().toReversed();
    const automatic = names.filter(isAutomatic);
    // A user's own backup counts too, but an old one doesn't ask for a new backup at every start.
    const newest = [...new Set([names[0], automatic[0]])].filter((name) => name !== undefined);
    const fresh = await Promise.all(newest.map((name) => isFresh(join(folder, name))));
    if (fresh.includes(true)) return;

    const path = join(folder, `auto-backup-${today()}.kivbackup`);
    const { file, password } = await sealImage(db.serialize());
    // The key first: a backup that nobody can open would keep the next one from being written.
    await writeFileAtomic(keyFile(path), platform.secrets.seal(password));
    await writeFileAtomic(path, file);
    await Promise.all(automatic.slice(OLDER_KEPT).map((name) => removeBackup(join(folder, name))));
    logger.info('AutoBackup', 'Saved to', path);
  } catch (error) {
    logger.error('AutoBackup', 'Failed:', String(error));
  }
}
