/*
 * Compares the digest of a file with an expected one, both for a download before it lands and for
 * the page on request. verifyDownload settles path, existence and algorithm with an error of their
 * own, and leaves the rest to verifyFileHash, which answers false instead of throwing.
 */
import { existsSync } from 'node:fs';
import type { VerifyResult } from '#bridge/shell.ts';
import { fileDigest, isDigest } from '../../support/fetch/digest.ts';
import { isReadPathAllowed } from '../../support/guards.ts';

/** A file that can't be read does not match. */
export async function verifyFileHash(
  path: string,
  expected: string,
  algorithm?: string,
  signal?: AbortSignal,
): Promise<boolean> {
  const digest = await fileDigest(path, algorithm, signal).catch(() => undefined);
  return digest === expected.toLowerCase();
}

export async function verifyDownload(
  filePath: string,
  expectedHash: string,
  hashAlgorithm?: string | null,
): Promise<VerifyResult> {
  // Over the bridge an undefined one arrives as null.
  const algorithm = hashAlgorithm ?? 'sha256';
  const refused = (error: string): VerifyResult => ({ success: false, error });
  // Comes before the look at the disk, so a path outside the allowed folders isn't told apart by
  // whether it exists.
  if (!isReadPathAllowed(filePath)) return refused('路径不在允许的读取目录中');
  if (!existsSync(filePath)) return refused('文件不存在');
  if (!isDigest(algorithm)) return refused(`不支持的校验算法：${algorithm}`);
  return { success: true, match: await verifyFileHash(filePath, expectedHash, algorithm) };
}
