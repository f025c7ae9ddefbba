import { existsSync, mkdirSync } from 'node:fs';
import { mkdir } from 'node:fs/promises';
import { dirname, resolve } from 'node:path';
import { isMissing } from './locks.ts';

/** Of a read-only disk the recursive call says that nothing is there. A plain one names the reason. */
function realReason(path: string, error: unknown): unknown {
  if (!isMissing(error)) return error;
  let first = resolve(path);
  while (!existsSync(dirname(first)) && dirname(first) !== first) first = dirname(first);
  try {
    mkdirSync(first);
    return error;
  } catch (reason) {
    // A link that leads nowhere is there, but what it names is missing.
    return (reason as NodeJS.ErrnoException).code === 'EEXIST' ? error : reason;
  }
}

/** With its parents, where they are missing. */
export async function makeFolder(path: string): Promise<void> {
  try {
    await mkdir(path, { recursive: true });
  } catch (error) {
    throw realReason(path, error);
  }
}

export function makeFolderSync(path: string): void {
  try {
    mkdirSync(path, { recursive: true });
  } catch (error) {
    throw realReason(path, error);
  }
}
