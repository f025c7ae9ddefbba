import { randomBytes } from 'node:crypto';
import { closeSync, fsyncSync, openSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { open, readdir, rm, writeFile } from 'node:fs/promises';
import { dirname, join, parse, resolve } from 'node:path';
import { whenFree, whenFreeSync } from './locks.ts';
import { makeFolder, makeFolderSync } from './make-folder.ts';

const neighbour = (path: string): string => `${path}.${randomBytes(4).toString('hex')}.tmp`;
const NEIGHBOUR = /\.[0-9a-f]{8}\.tmp$/;

interface Write {
  readonly path: string;
  overtaken: boolean;
  /** The last look at what would be replaced; it throws when that must stay. */
  readonly check?: () => void;
}

/** Writes under way, oldest first. One that finishes after a newer one of the same file must not undo it. */
const underway = new Set<Write>();

function land(temporary: string, write: Write): void {
  write.check?.();
  renameSync(temporary, write.path);
  for (const older of underway) {
    if (older === write) break;
    if (older.path === write.path) older.overtaken = true;
  }
}

async function landWhenFree(temporary: string, write: Write): Promise<void> {
  await whenFree(() => {
    if (!write.overtaken) land(temporary, write);
  });
  if (write.overtaken) await rm(temporary, { force: true });
}

/** Puts a finished file in its place, whatever stood there. */
export const moveInto = (file: string, path: string): Promise<void> =>
  landWhenFree(file, { path: resolve(path), overtaken: false });

/**
 * The folder's own entry has to reach the disk too. Windows has no such call and needs none; some network folders
 * refuse it, and the file is there all the same.
 */
async function syncFolder(path: string): Promise<void> {
  if (process.platform === 'win32') return;
  const folder = await open(path, 'r').catch(() => undefined);
  await folder?.sync().catch(() => {});
  await folder?.close();
}

/**
 * The file holds either its old content or the new one, whatever happens meanwhile. Only this user can read it unless
 * `mode` says otherwise.
 */
export async function writeFileAtomic(
  file: string,
  content: Uint8Array | string,
  mode = 0o600,
  check?: () => void,
): Promise<void> {
  const path = resolve(file);
  const temporary = neighbour(path);
  const write: Write = { path, overtaken: false, check };
  underway.add(write);
  try {
    await makeFolder(dirname(path));
    const target = await open(temporary, 'wx', mode);
    try {
      await target.writeFile(content);
      await target.sync();
    } finally {
      await target.close();
    }
    await landWhenFree(temporary, write);
  } catch (error) {
    await rm(temporary, { force: true }).catch(() => {});
    throw error;
  } finally {
    underway.delete(write);
  }
  await syncFolder(dirname(path));
}

/** The same for what must be written before the caller goes on. */
export function writeFileAtomicSync(
  file: string,
  content: Uint8Array | string,
  check?: () => void,
): void {
  const path = resolve(file);
  const temporary = neighbour(path);
  makeFolderSync(dirname(path));
  try {
    const target = openSync(temporary, 'wx', 0o600);
    try {
      writeFileSync(target, content);
      fsyncSync(target);
    } finally {
      closeSync(target);
    }
    whenFreeSync(() => land(temporary, { path, overtaken: false, check }));
  } catch (error) {
    try {
      rmSync(temporary, { force: true });
    } catch {
      // What went wrong first is what the caller has to hear.
    }
    throw error;
  }
}

/** Takes the name by making an empty file, so that two writers never get the same one and no link is followed. */
async function reserve(wanted: string, mode: number): Promise<string> {
  const { dir, name, ext } = parse(wanted);
  await makeFolder(dir);
  for (let copy = 1; ; copy += 1) {
    const path = copy === 1 ? wanted : join(dir, `${name} (${copy})${ext}`);
    try {
      await writeFile(path, '', { flag: 'wx', mode });
      return path;
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'EEXIST') throw error;
    }
  }
}

/** Has `fill` write a new file, as "name (2)" and so on when the name is taken. Nothing stays if it fails. */
export async function underFreeName(
  wanted: string,
  mode: number,
  fill: (path: string) => Promise<void>,
): Promise<string> {
  const path = await reserve(wanted, mode);
  try {
    await fill(path);
    return path;
  } catch (error) {
    await rm(path, { force: true }).catch(() => {});
    throw error;
  }
}

/** Removes what writes left behind that the end of an earlier run cut off. */
export async function removeUnfinished(folder: string): Promise<void> {
  const names = await readdir(folder).catch(() => []);
  const left = names.filter((name) => NEIGHBOUR.test(name)).map((name) => join(folder, name));
  await Promise.allSettled(left.map((path) => rm(path)));
}
