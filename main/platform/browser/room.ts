import { rmSync, statfsSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const PLENTY = 100 << 20;
const NEEDED = 8 << 20;

/**
 * Throws when the disk is full. A browser that starts there anyway throws away what its pages have stored, for good.
 * With little room only a trial tells, since a user may not be given all of it.
 */
export function checkRoom(folder: string): void {
  const { bavail, bsize } = statfsSync(folder);
  if (bavail * bsize > PLENTY) return;
  const trial = join(folder, 'trial.tmp');
  try {
    writeFileSync(trial, Buffer.alloc(NEEDED));
  } finally {
    rmSync(trial, { force: true });
  }
}
