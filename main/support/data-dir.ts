import { join } from 'node:path';
import { platform } from '../platform/index.ts';

/** Where everything lies that the user entrusts to this program. */
export const dataDir = (): string => join(platform.folders.documents, 'Kiv Zidever');
