import { extname } from 'node:path';
import type { DialogOptions } from '../../platform.ts';

const endingOf = (path: string): string => extname(path).slice(1).toLowerCase();

/**
 * A dialog that opens such files lists only those with an ending of its filters. On Linux and macOS nothing adds it to a
 * name that was typed without one.
 */
export function withEnding(
  path: string,
  { filters = [], defaultPath = '' }: DialogOptions,
): string {
  const known = filters.flatMap(({ extensions }) => extensions);
  const own = endingOf(path);
  if (known.length === 0 || known.includes(own) || (own && known.includes('*'))) return path;
  const proposed = endingOf(defaultPath);
  const ending = known.includes(proposed) ? proposed : known.find((each) => each !== '*');
  return ending ? `${path}.${ending}` : path;
}
