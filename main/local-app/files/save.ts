import { basename, join, resolve } from 'node:path';
import { errorMessage } from '../../support/error-message.ts';
import { SHARED } from '../../shell/generic/files.ts';
import { underFreeName, writeFileAtomic } from '../../support/files/atomic-file.ts';
import { isAgentWriteAllowed, isWritePathAllowed } from '../../support/guards.ts';
import { usableFileName } from '#bridge/rules/file-name.ts';
import { generateFileName } from '../../support/files/file-name.ts';

export const notSaved = (error: unknown): Error =>
  new Error(`无法保存文件：${errorMessage(error)}`, { cause: error });

/** What to tell of a file that is there, though nothing could open it. */
export const notOpened = (path: string): string => `「${basename(path)}」已生成，但未能自动打开`;

interface Naming {
  /** A title will do. */
  fileName?: string | null;
  /** Without a name, one is made of this and the time. */
  prefix?: string | null;
}

/** Where a new file of this format goes; nothing when an agent may not write there. */
export function outputPath(
  folder: string,
  format: string,
  { fileName, prefix }: Naming,
): string | undefined {
  const name = fileName ? usableFileName(fileName, format) : generateFileName(format, prefix ?? '');
  const path = resolve(folder, name);
  const climbsOut =
    fileName?.split(/[/\\]/).includes('..') && !isWritePathAllowed(join(folder, fileName));
  return isWritePathAllowed(folder) && isAgentWriteAllowed(path) && !climbsOut ? path : undefined;
}

/** Whole or not at all, and never over another file. Answers the path that it got. */
export const saveNewFile = (path: string, content: Uint8Array | string): Promise<string> =>
  underFreeName(path, SHARED, (free) => writeFileAtomic(free, content, SHARED)).catch(
    (error: unknown) => {
      throw notSaved(error);
    },
  );
