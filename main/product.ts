import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { ReleaseSettings } from './platform/updates/index.ts';

/** What the package says about the program. */
export const product = JSON.parse(
  readFileSync(join(import.meta.dirname, '..', '..', 'package.json'), 'utf8'),
) as { version: string; productName: string; updates?: ReleaseSettings };
