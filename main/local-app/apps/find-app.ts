import { existsSync } from 'node:fs';
import { open, realpath } from 'node:fs/promises';
import { homedir } from 'node:os';
import { isAbsolute, join } from 'node:path';
import { isProgram } from '../../platform/system/os/linux/programs.ts';
import { isInstalled, onSearchPath } from '../../support/programs/search-path.ts';
import { APP_DETECTION_CHECKS } from './known-apps.ts';
import { registeredPath } from './registry.ts';

/** The full path of the program with this bare name. */
export function installedProgram(name: string): string | undefined {
  const found = onSearchPath(name);
  if (found || process.platform !== 'win32') return found;
  const path = registeredPath(name);
  return path && /\.exe$/i.test(path) && isInstalled(path) ? path : undefined;
}

async function isScript(path: string): Promise<boolean> {
  const file = await open(path);
  const { buffer } = await file.read(Buffer.alloc(2), 0, 2).finally(() => file.close());
  return buffer.toString() === '#!';
}

async function programAt(target: string): Promise<string | undefined> {
  // Even a look at a network share hands it the user's sign-in.
  if (/^[/\\]{2}/.test(target) || !existsSync(target)) return undefined;
  const path = await realpath(target);
  if (process.platform === 'win32') return /^[a-z]:\\[^:]+\.exe$/i.test(path) ? path : undefined;
  if (process.platform === 'darwin') return path.endsWith('.app') ? path : undefined;
  // Many installed programs of Linux are started by a script.
  return isProgram(path) && (isInstalled(path) || !(await isScript(path))) ? path : undefined;
}

const inApplications = (name: string): string | undefined =>
  ['/Applications', '/System/Applications', join(homedir(), 'Applications')]
    .map((folder) => join(folder, `${name}.app`))
    .find((path) => existsSync(path));

/** A program on this machine, by its path or its name: no script, no network share, no address. */
export async function findApp(target: string): Promise<string | undefined> {
  if (isAbsolute(target)) return programAt(target);
  if (!/^[^/\\:*?"\p{Cc}]+$/u.test(target)) return undefined;
  const bare = (name: string): string => name.replace(/\.(exe|app)$/i, '');
  const known = APP_DETECTION_CHECKS.find(({ name, bundle }) =>
    [name, bare(bundle)].some((one) => one.toLowerCase() === bare(target).toLowerCase()),
  );
  if (process.platform === 'darwin') return inApplications(bare(known?.bundle ?? target));
  return installedProgram(known?.program ?? bare(target));
}
