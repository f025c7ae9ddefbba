import { readFileSync, readdirSync } from 'node:fs';

/** Parent of every process. */
function parents(): Map<number, number> {
  const found = new Map<number, number>();
  for (const name of readdirSync('/proc')) {
    if (!/^\d+$/.test(name)) continue;
    try {
      // The program's name stands in brackets and may hold anything.
      const [, parent] = readFileSync(`/proc/${name}/stat`, 'utf8').split(') ')[1]!.split(' ');
      found.set(Number(name), Number(parent));
    } catch {
      // It ended meanwhile.
    }
  }
  return found;
}

/**
 * Megabytes of their own that a program and all it started hold, shared memory counted once (Linux). The browser's
 * files in memory are left out: how much of them counts depends on what else runs.
 */
export function memoryOf(pid: number): number {
  const all = parents();
  const within = (id: number | undefined): boolean =>
    id === pid || (id !== undefined && id > 1 && within(all.get(id)));
  let kilobytes = 0;
  for (const id of all.keys()) {
    if (!within(id)) continue;
    try {
      const parts = readFileSync(`/proc/${id}/smaps_rollup`, 'utf8');
      for (const [, own] of parts.matchAll(/^Pss_(?:Anon|Shmem):\s+(\d+)/gm)) {
        kilobytes += Number(own);
      }
    } catch {
      // See above.
    }
  }
  return kilobytes / 1024;
}
