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

/** Megabytes that a program and all it started take, shared memory counted once (Linux). */
export function memoryOf(pid: number): number {
  const all = parents();
  const within = (id: number | undefined): boolean =>
    id === pid || (id !== undefined && id > 1 && within(all.get(id)));
  let kilobytes = 0;
  for (const id of all.keys()) {
    if (!within(id)) continue;
    try {
      const [, own = 0] =
        /^Pss:\s+(\d+)/m.exec(readFileSync(`/proc/${id}/smaps_rollup`, 'utf8')) ?? [];
      kilobytes += Number(own);
    } catch {
      // See above.
    }
  }
  return kilobytes / 1024;
}
