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
import { rowCounts } from '../row-counts.ts';

/** So long a start waits for a program that holds the file. */
const HELD_TIMEOUT_MS = 5000;
/** A file that somebody is still copying grows within this time. */
const SETTLED_MS = 3000;

/** Copies what can still be read of a damaged database into a new one. */
export type Rescue = (damaged: Buffer) => Promise<Engine | undefined>;

/** Puts a damaged file aside, and answers what could be read of it. */
async function setAside(file: DatabaseFile, rescue: Rescue): Promise<Engine | undefined> {
  const aside = await file.setAside();
  logger.warn('Database', 'Corrupt file moved to:', aside);
  const rescued = await readFile(aside)
    .then(rescue)
    .catch(() => undefined);
  const counts = rescued ? rowCounts(rescued) : '';
  warnUser(
    '本地数据文件已损坏',
    `${counts ? `已从中找回${counts}` : '其中的内容无法读取'}。原文件保留在 ${aside}。如有缺失，可在设置中恢复备份，每周的自动备份在 ${backupsDir()}。`,
  );
  return rescued;
}

/** What lies there at the start; an empty database when nothing does, or when another program won't let go of it. */
export async function openFile(
  file: DatabaseFile,
  rescue: Rescue,
): Promise<{ engine: Engine; isSaved: boolean }> {
  const found = await file.read(HELD_TIMEOUT_MS).catch((error: unknown) => {
    if (!isHeld(error)) throw error;
    return undefined;
  });
  if (!found) return { engine: await openEngine(), isSaved: false };
  file.accept(found);
  try {
    return { engine: await openEngine(found.image), isSaved: true };
  } catch (error) {
    logger.warn('Database', 'Failed to load existing db, attempting recovery:', String(error));
    // When not even an empty one opens, the fault is not the file's.
    const empty = await openEngine();
    const rescued = await setAside(file, rescue);
    if (rescued) empty.close();
    return { engine: rescued ?? empty, isSaved: false };
  }
}

/** Where a run leaves what it could not save at its end. */
const leftFile = (): string => joinPath(platform.folders.userData, 'kiv-zidever.unsaved.db');

interface Left {
  engine: Engine;
  /** The file that it has come from, and takes the place of. Earlier versions didn't note it. */
  parent?: string | undefined;
}

/** One line of JSON, then the image. */
const HEADER = '{';
const leftText = (parent: string | undefined, image: Uint8Array): Buffer =>
  Buffer.concat([Buffer.from(`${JSON.stringify({ parent })}\n`), image]);

/** What the last run has left, if anything. */
export async function readLeft(): Promise<Left | undefined> {
  try {
    const left = await readFile(leftFile());
    if (left.toString('latin1', 0, 1) !== HEADER) return { engine: await openEngine(left) };
    const end = left.indexOf('\n');
    const { parent } = JSON.parse(left.toString('utf8', 0, end)) as Pick<Left, 'parent'>;
    return { engine: await openEngine(left.subarray(end + 1)), parent };
  } catch {
    return undefined;
  }
}
export const forgetLeft = (): Promise<void> => rm(leftFile(), { force: true });

/** Saves the open database, after joining to it whatever else has appeared in its file's place. */
export function fileKeeper(
  file: DatabaseFile,
  engine: () => Engine,
  join: (found: Engine) => boolean,
  rescue: Rescue,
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
          body: '「文档」文件夹中出现了另一份数据，例如磁盘重新接上了。它已与本次的记录合并。',
        });
      told = true;
    } else {
      await wait(SETTLED_MS);
      if (!file.isUnchanged(found)) return;
      // Throws when the end has come meanwhile: then nothing may be moved any more.
      engine();
      const rescued = await setAside(file, rescue);
      if (rescued) join(rescued);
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
        writeFileAtomicSync(leftFile(), leftText(file.parent, engine().image()));
        platform.notices.show({
          title: '本次的记录暂存在本机',
          body: `${folderTrouble(error)}。下次启动时会自动并入。`,
        });
      }
    },
  };
}
