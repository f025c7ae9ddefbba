import { join } from 'node:path';

/** False in tests, which run the source as it is. */
export const isBuilt = !import.meta.filename.endsWith('.ts');

/** A file that ships beside the code, by its path below `main/`. The build puts all bundled code into that folder. */
export const shippedFile = (path: string): string =>
  join(import.meta.dirname, isBuilt ? '.' : '..', path);
