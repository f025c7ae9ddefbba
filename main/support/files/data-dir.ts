import { join } from 'node:path';
import { platform } from '../../platform/index.ts';
import { errorMessage } from '../error-message.ts';
import { isHeld } from './locks.ts';

/** Where everything lies that the user entrusts to this program. */
export const dataDir = (): string => join(platform.folders.documents, 'Kiv Zidever');

/** What the back end keeps there for itself: the guards let no file call of the page reach it. */
export const ownFiles = {
  session: 'session.json',
  moduleFlags: 'module-flags.json',
  database: 'kiv-zidever.db',
} as const;
export const ownFile = (name: keyof typeof ownFiles): string => join(dataDir(), ownFiles[name]);

export const BACKUPS = 'backups';
export const backupsDir = (): string => join(dataDir(), BACKUPS);

/** On a drive that is unplugged or a network folder that can't be reached. */
const AWAY = [
  'ENOENT',
  'ENOTDIR',
  'ENODEV',
  'ENXIO',
  'EIO',
  'ENOTCONN',
  'EHOSTDOWN',
  'ESTALE',
  'UNKNOWN',
];

/** Why the folder can't be used, for the user. */
export function folderTrouble(error: unknown): string {
  if (isHeld(error)) return '本地数据文件暂时无法访问，可能正被其他程序（如杀毒软件或网盘）占用';
  if (AWAY.includes((error as NodeJS.ErrnoException).code ?? ''))
    return '「文档」文件夹所在的磁盘没有连接';
  return errorMessage(error);
}
