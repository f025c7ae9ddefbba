import { setTimeout as wait } from 'node:timers/promises';

// Virus scanners and synchronised folders hold a file for some seconds, above all one that was just written.

const codeOf = (error: unknown): string => (error as NodeJS.ErrnoException).code ?? '';

/** Another program holds the file; elsewhere than on Windows these codes speak of rights, which no waiting changes. */
export const isHeld = (error: unknown): boolean =>
  codeOf(error) === 'EBUSY' ||
  (process.platform === 'win32' && ['EPERM', 'EACCES'].includes(codeOf(error)));

/** Nothing lies there: no such file, or not even its folder. What is merely locked may hold everything. */
export const isMissing = (error: unknown): boolean => ['ENOENT', 'ENOTDIR'].includes(codeOf(error));

const PAUSES = [20, 40, 60, 80, 100, 120, 140, 160, 180];

/** Tries again while another program holds the file, for about a second; nothing else runs meanwhile. */
export function whenFreeSync<Result>(work: () => Result): Result {
  for (const pause of PAUSES) {
    try {
      return work();
    } catch (error) {
      if (!isHeld(error)) throw error;
      Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, pause);
    }
  }
  return work();
}

/** The same without holding anybody up, and for as long as the caller can wait. */
export async function whenFree<Result>(
  work: () => Result | Promise<Result>,
  timeoutMs = 900,
): Promise<Result> {
  const end = performance.now() + timeoutMs;
  for (let pause = 20; ; pause = Math.min(pause * 1.5, 250)) {
    try {
      return await work();
    } catch (error) {
      if (!isHeld(error) || performance.now() + pause > end) throw error;
      await wait(pause);
    }
  }
}
