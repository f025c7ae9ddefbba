import { readFile, rm } from 'node:fs/promises';
import { join as joinPath } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { platform } from '#main/platform/index.ts';
import { writeFileAtomicSync } from '#main/support/files/atomic-file.ts';
import { backupsDir, folderTrouble } from '#main/support/files/data-dir.ts';
import { isHeld, whenFree, whenFreeSync } from '#main/support/files/locks.ts';
import { logger } from '#main/support/logger.ts';
import { openEngine, openEngineNow, type Engine } from '../engine.ts';
import type { DatabaseFile } from './database-file.ts';
import { warnUser } from '../../warn-user.ts';

/** So long a start waits for a program that holds the file. */
const HELD_TIMEOUT_MS = 5000;
/** A file that somebody is still copying grows within this time. */
const SETTLED_MS = 3000;

async function setAside(file: DatabaseFile, consequence = ''): Promise<void> {
  const aside = await file.setAside();
  logger.warn('Database', 'Corrupt file moved to:', aside);
  warnUser(
    '本地数据文件已损坏',
    `${consequence}原文件保留在 ${aside}。可在设置中恢复备份，每周的自动备份在 ${backupsDir()}。`,
  );
}

/** What lies there at the start; an empty database when nothing does, or when another program won't let go of it. */
export async function openFile(file: DatabaseFile): Promise<Engine> {
  const found = await file.read(HELD_TIMEOUT_MS).catch((error: unknown) => {
    if (!isHeld(error)) throw error;
    return undefined;
  });
  if (!found) return openEngine();
  file.accept(found);
  try {
    return await openEngine(found.image);
  } catch (error) {
    logger.warn('Database', 'Failed to load existing db, attempting recovery:', String(error));
    // When not even an empty one opens, the fault is not the file's.
    const empty = await openEngine();
    await setAside(file, '程序以空数据库启动，');
    return empty;
  }
}

/** Where a run leaves what it could not save at its end. */
const leftFile = (): string => joinPath(platform.folders.userData, 'kiv-zidever.unsaved.db');

/** What the last run has left, if anything. */
export async function readLeft(): Promise<Engine | undefined> {
  const image = await readFile(leftFile()).catch(() => undefined);
  return image && openEngine(image).catch(() => undefined);
}
export const forgetLeft = (): Promise<void> => rm(leftFile(), { force: true });

/** Saves the open database, after joining to it whatever else has appeared in its file's place. */
export function fileKeeper(
  file: DatabaseFile,
  engine: () => Engine,
  join: (found: Engine) => boolean,
): { save: () => Promise<void>; saveNow: () => void } {
  let told = false;

  async function takeIn(): Promise<void> {
    const found = await file.read();
    if (!found) return;
    const opened = await openEngine(found.image).catch(() => undefined);
    if (opened && join(opened)) {
      if (!told)
        platform.notices.show({
          title: '本地数据已合并',
          body: '“文档”文件夹中出现了另一份数据，例如磁盘重新接上了。它已与本次的记录合并。',
        });
      told = true;
    } else {
      await wait(SETTLED_MS);
      if (!file.isUnchanged(found)) return;
      // Throws when the end has come meanwhile: then nothing may be moved any more.
      engine();
      await setAside(file);
    }
    file.accept(found);
  }

  return {
    async save() {
      do {
        while (await whenFree(() => file.isStrange())) await takeIn();
      } while (!(await file.write(engine().image())));
    },
    saveNow() {
      try {
        if (whenFreeSync(() => file.isStrange())) {
          const found = file.readNow();
          if (!join(openEngineNow(found.image))) throw new Error('what lies there is damaged');
          file.accept(found);
        }
        file.writeNow(engine().image());
      } catch (error) {
        logger.warn('Database', 'What is unsaved waits for the next start:', String(error));
        writeFileAtomicSync(leftFile(), engine().image());
        platform.notices.show({
          title: '本次的记录暂存在本机',
          body: `${folderTrouble(error)}。下次启动时会自动并入。`,
        });
      }
    },
  };
}
