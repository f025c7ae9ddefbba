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

/** A program and all that it started, and what they started. */
function familyOf(pid: number): number[] {
  const all = parents();
  const within = (id: number | undefined): boolean =>
    id === pid || (id !== undefined && id > 1 && within(all.get(id)));
  return [...all.keys()].filter(within);
}

/** Milliseconds of processor time that a program and all it started have taken so far (Linux). */
export function processorTimeOf(pid: number): number {
  const ticks = familyOf(pid).map((id) => {
    try {
      const fields = readFileSync(`/proc/${id}/stat`, 'utf8').split(') ')[1]!.split(' ');
      return Number(fields[11]) + Number(fields[12]);
    } catch {
      return 0;
    }
  });
  // A hundred ticks a second, whatever the kernel's own clock.
  return ticks.reduce((sum, own) => sum + own, 0) * 10;
}

/**
 * Megabytes of their own that a program and all it started hold, shared memory counted once (Linux). The browser's
 * files in memory are left out: how much of them counts depends on what else runs.
 */
export function memoryOf(pid: number): number {
  let kilobytes = 0;
  for (const id of familyOf(pid)) {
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
