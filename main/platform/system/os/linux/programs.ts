/*
 * Finds out which of several programs can be run here by looking through the folders of PATH,
 * without starting anything.
 */
import { accessSync, constants, statSync } from 'node:fs';
import { join } from 'node:path';

export function isProgram(path: string): boolean {
  try {
    accessSync(path, constants.X_OK);
    // Folders can carry the execute permission too, so the check above isn't enough.
    return statSync(path).isFile();
  } catch {
    return false;
  }
}

/** The first of these programs that is installed. */
export function installed<Name extends string>(...names: Name[]): Name | undefined {
  const folders = (process.env['PATH'] ?? '').split(':').filter(Boolean);
  return names.find((name) => folders.some((folder) => isProgram(join(folder, name))));
}
