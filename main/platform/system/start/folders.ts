import { mkdirSync, readFileSync } from 'node:fs';
import { homedir, tmpdir } from 'node:os';
import { isAbsolute, join } from 'node:path';
import type { Folders } from '../../platform.ts';
import { knownFolder } from '../os/windows/known-folders.ts';

type Personal = 'documents' | 'downloads' | 'desktop';

const usual = { documents: 'Documents', downloads: 'Downloads', desktop: 'Desktop' } as const;

/** What the user's `user-dirs.dirs` says about one folder, such as `XDG_DOCUMENTS_DIR="$HOME/文档"`. */
export function userDir(settings: string, folder: Personal, home: string): string | undefined {
  const key = folder === 'downloads' ? 'DOWNLOAD' : folder.toUpperCase();
  const lines = [...settings.matchAll(/^\s*XDG_(\w+)_DIR\s*=\s*"(.*)"\s*$/gm)];
  const text = lines.findLast(([, name]) => name === key)?.[2]?.replaceAll(/\\(.)/g, '$1');
  if (!text) return undefined;
  const path = text.replace(/^\$HOME(?=\/|$)/, home).replace(/\/+$/, '');
  // The home folder itself stands for "none".
  return isAbsolute(path) && path !== home ? path : undefined;
}

const configHome = (): string => process.env['XDG_CONFIG_HOME'] || join(homedir(), '.config');

function linuxFolder(folder: Personal): string | undefined {
  try {
    return userDir(readFileSync(join(configHome(), 'user-dirs.dirs'), 'utf8'), folder, homedir());
  } catch {
    return undefined;
  }
}

function personal(folder: Personal): string {
  const system = { win32: knownFolder, linux: linuxFolder }[process.platform as 'win32' | 'linux'];
  return system?.(folder) ?? join(homedir(), usual[folder]);
}

const settingsHome = (): string => {
  if (process.platform === 'win32') {
    return process.env['APPDATA'] ?? join(homedir(), 'AppData', 'Roaming');
  }
  if (process.platform === 'darwin') return join(homedir(), 'Library', 'Application Support');
  return configHome();
};

/** Where the system keeps this user's things. Each is looked up once, when first asked for. */
export function systemFolders(appName: string): Folders {
  const known = new Map<string, string>();
  const once = (name: string, find: () => string): string => {
    const path = known.get(name) ?? find();
    known.set(name, path);
    return path;
  };
  return {
    get documents() {
      return once('documents', () => personal('documents'));
    },
    get downloads() {
      return once('downloads', () => personal('downloads'));
    },
    get desktop() {
      return once('desktop', () => personal('desktop'));
    },
    temp: tmpdir(),
    get userData() {
      return once('userData', () => {
        const path = join(settingsHome(), appName);
        mkdirSync(path, { recursive: true, mode: 0o700 });
        return path;
      });
    },
  };
}
