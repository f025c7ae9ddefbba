import { stat } from 'node:fs/promises';
import { join } from 'node:path';
import type { WatchDirRequest, WatchDirStatus } from '#bridge/records/readers.ts';
import { isAgentReadAllowed } from '../../support/guards.ts';
import { LONGEST_TIMER_MS } from '../../support/timers.ts';
import { listFolder } from './read.ts';

const SHORTEST_MS = 100;

/** By the path as the request wrote it. */
const watchedDirs = new Map<string, { timer?: NodeJS.Timeout }>();

/** Each matching file with its size and time: the same name written anew is another file. */
async function versionsIn({ dirPath, fileTypes }: WatchDirRequest): Promise<Map<string, string>> {
  const versions = new Map<string, string>();
  for (const name of await listFolder(dirPath, fileTypes)) {
    const path = join(dirPath, name);
    const status = await stat(path).catch(() => undefined);
    if (status) versions.set(path, `${status.size} ${status.mtimeMs}`);
  }
  return versions;
}

export function stopWatchDirectory(dirPath: string): WatchDirStatus {
  clearTimeout(watchedDirs.get(dirPath)?.timer);
  watchedDirs.delete(dirPath);
  return { watching: false, dirPath };
}

export function stopAllWatches(): void {
  for (const dirPath of watchedDirs.keys()) stopWatchDirectory(dirPath);
}

/** A file is reported when two checks in a row find it the same, so an export that is still being written waits. */
export async function startWatchDirectory(
  request: WatchDirRequest,
  onChange: (files: string[]) => void,
): Promise<WatchDirStatus> {
  const { dirPath, intervalSeconds } = request;
  if (!isAgentReadAllowed(dirPath))
    return { watching: false, dirPath, error: '路径不在允许的目录中' };
  stopWatchDirectory(dirPath);
  // Registered before the first look, so that a stop which comes meanwhile finds it.
  const watch: { timer?: NodeJS.Timeout } = {};
  watchedDirs.set(dirPath, watch);
  const isRunning = (): boolean => watchedDirs.get(dirPath) === watch;
  const known = await versionsIn(request).catch((error: unknown) => {
    if (isRunning()) stopWatchDirectory(dirPath);
    throw error;
  });
  const period = Math.min(Math.max((intervalSeconds || 60) * 1000, SHORTEST_MS), LONGEST_TIMER_MS);

  function checkLater(before: Map<string, string>): void {
    watch.timer = setTimeout(() => void check(before), period).unref();
  }

  async function check(before: Map<string, string>): Promise<void> {
    // A folder that can't be listed now is tried again next time.
    const now = await versionsIn(request).catch(() => new Map<string, string>());
    if (!isRunning()) return;
    checkLater(now);
    const settled = [...now].filter(
      ([path, version]) => version === before.get(path) && version !== known.get(path),
    );
    for (const [path, version] of settled) known.set(path, version);
    if (settled.length > 0) onChange(settled.map(([path]) => path));
  }

  if (isRunning()) checkLater(new Map());
  return { watching: true, dirPath };
}
