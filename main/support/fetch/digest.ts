/*
 * Tells whether Node can compute a digest by trying to create its hash, and hashes files as a
 * stream, so that their size doesn't matter to memory.
 */
import { createHash } from 'node:crypto';
import { createReadStream } from 'node:fs';

export function isDigest(algorithm: string): boolean {
  try {
    createHash(algorithm);
    return true;
  } catch {
    return false;
  }
}

/** In hexadecimal, read piece by piece. */
export async function fileDigest(
  path: string,
  algorithm = 'sha256',
  signal?: AbortSignal,
): Promise<string> {
  const hash = createHash(algorithm);
  // An abort or a read error throws out of the loop, so half a file never yields a digest.
  for await (const part of createReadStream(path, { signal })) hash.update(part as Buffer);
  return hash.digest('hex');
}
