import { rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { platform } from '../platform/index.ts';

const lockFile = (): string => join(platform.folders.userData, '.kiv-running.lock');

/** The file is for people who look at it; the program does without. */
const ignoring = (work: () => void): void => {
  try {
    work();
  } catch {
    // See above.
  }
};

export const writeLockFile = (): void =>
  ignoring(() => writeFileSync(lockFile(), JSON.stringify({ pid: process.pid, time: Date.now() })));

export const deleteLockFile = (): void => ignoring(() => rmSync(lockFile(), { force: true }));
