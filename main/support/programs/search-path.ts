import { lstatSync, realpathSync } from 'node:fs';
import { delimiter, isAbsolute, join } from 'node:path';
import { isProgram } from '../../platform/system/os/linux/programs.ts';
import { getAllowedReadDirs, isPathAllowed } from '../guards.ts';
import { systemProgram } from './powershell.ts';

const isExposed = (path: string): boolean => isPathAllowed(path, getAllowedReadDirs());

/** Programs from the Windows store, `winget` among them, are links that can be started but not followed. */
function isStoreAlias(path: string): boolean {
  try {
    return /\\Microsoft\\WindowsApps\\[^\\]+$/i.test(path) && !lstatSync(path).isDirectory();
  } catch {
    return false;
  }
}

/** A program that lies where downloads and agents' files land could be anything, whatever it is called. */
export function isInstalled(path: string): boolean {
  if (!isAbsolute(path) || isExposed(path)) return false;
  return isProgram(path) ? !isExposed(realpathSync(path)) : isStoreAlias(path);
}

/** The full path of a program by its bare name. Never from the working folder, and on Windows never a script. */
export function onSearchPath(name: string): string | undefined {
  const windows = process.platform === 'win32';
  const file = windows ? `${name.replace(/\.exe$/i, '')}.exe` : name;
  const folders = (process.env['PATH'] ?? '').split(delimiter);
  const paths = folders.map((folder) => join(folder.replaceAll('"', ''), file));
  return (windows ? [systemProgram(file), ...paths] : paths).find(isInstalled);
}
