import { readdir, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { localDay } from '#bridge/rules/local-day.ts';
import { platform } from '../../platform/index.ts';
import { writeFileAtomic } from '../../support/files/atomic-file.ts';
import { backupsDir } from '../../support/files/data-dir.ts';
import { makeFolder } from '../../support/files/make-folder.ts';
import { logger } from '../../support/logger.ts';
import { getDb, isComplete } from '../database/database.ts';
import { ANY_CONTENT } from '../database/row-counts.ts';
import { AUTOMATIC, isAutomatic, keyFile, openBackup } from './backup.ts';
import { sealImage } from './format.ts';

const DAY = 86_400_000;
const WEEK = 7 * DAY;
const OLDER_KEPT = 4;

interface Backup {
  name: string;
  /** In milliseconds. One of a time to come is as old as can be: the clock has been set back since. */
  age: number;
}

async function ageOf(path: string): Promise<number> {
  const age = Date.now() - (await stat(path)).mtimeMs;
  // A file server's clock may be a little ahead.
  return age < -DAY ? Infinity : age;
}

/** The greatest name first. */
async function listBackups(folder: string): Promise<Backup[]> {
  const names = (await readdir(folder)).filter((name) => name.endsWith('.kivbackup'));
  const found = names.map(async (name) => ({ name, age: await ageOf(join(folder, name)) }));
  const isFromFuture = ({ age }: Backup): number => Number(age === Infinity);
  return (await Promise.all(found)).toSorted(
    (a, b) => isFromFuture(a) - isFromFuture(b) || (a.name < b.name ? 1 : -1),
  );
}

async function removeBackup(path: string): Promise<void> {
  await Promise.allSettled([rm(path), rm(keyFile(path), { force: true })]);
}

/** An empty database is no larger, sealed or not. */
const EMPTY_BYTES = 1 << 20;

/** Earlier versions made their first backup before there was anything to keep. */
async function isEmpty(path: string): Promise<boolean> {
  if ((await stat(path)).size > EMPTY_BYTES) return false;
  try {
    const engine = await openBackup(path, '');
    const rows = engine?.rows(ANY_CONTENT, [], 1);
    engine?.close();
    return rows?.length === 0;
  } catch {
    return false;
  }
}

/** Writes a backup when the last one is a week old. Never fails. */
export async function checkAutoBackup(): Promise<void> {
  const db = getDb();
  // A backup of half the data would drive out one of the whole.
  if (!db || !isComplete() || !db.prepare(ANY_CONTENT).get()) return;
  const folder = backupsDir();
  try {
    await makeFolder(folder);
    const all = await listBackups(folder);
    // Whatever else lies in the folder was put there by the user.
    const automatic = all.filter(({ name }) => isAutomatic(name));
    // A user's own backup counts too, but an old one doesn't ask for a new backup at every start.
    for (const newest of new Set([all[0], automatic[0]])) {
      if (newest && newest.age < WEEK && !(await isEmpty(join(folder, newest.name)))) return;
    }

    const path = join(folder, `${AUTOMATIC}${localDay()}.kivbackup`);
    const { file, password } = await sealImage(db.serialize());
    // The key first: a backup that nobody can open would keep the next one from being written.
    await writeFileAtomic(keyFile(path), platform.secrets.seal(password));
    await writeFileAtomic(path, file);
    await Promise.all(
      automatic.slice(OLDER_KEPT).map(({ name }) => removeBackup(join(folder, name))),
    );
    logger.info('AutoBackup', 'Saved to', path);
  } catch (error) {
    logger.error('AutoBackup', 'Failed:', String(error));
  }
}
