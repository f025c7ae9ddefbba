import { join } from 'node:path';
import { platform } from '../../platform/index.ts';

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
