/*
 * Reads files named by a path, picked in a dialog, held in memory or listed from a folder; a file
 * that can't be read becomes a result with `success: false`. readLocalFile settles the path,
 * checks it and takes the file's status, then readAs finds the type by extension and calls
 * readContent. readBytes enters at readAs, and readDirectory sends each name through
 * readLocalFile. watch.ts shares listFolder.
 */
import { readdir, stat } from 'node:fs/promises';
import { basename, extname, join } from 'node:path';
import type { LocalReadRequest, LocalReadResult } from '#bridge/records/readers.ts';
import { platform } from '../../platform/index.ts';
import { approvePath, isAgentReadAllowed } from '../../support/guards.ts';
import { errorMessage } from '../../support/error-message.ts';
import { NOT_ALLOWED } from '../failures.ts';
import { hasExtension, typeIn } from '../file-types.ts';
import { DEFAULT_MAX_CHARS, readContent } from '../read-content.ts';
import { ALL_SUPPORTED_EXTENSIONS, FILE_TYPE_MAP } from './supported-types.ts';

const FILES_PER_FOLDER = 50;

export const failedRead = (error: string, filePath = ''): LocalReadResult => ({
  success: false,
  filePath,
  fileName: basename(filePath),
  fileType: '',
  error,
});

async function pickFile({ dialogTitle, fileTypes = ALL_SUPPORTED_EXTENSIONS }: LocalReadRequest) {
  // An empty choice leaves `picked` undefined, which ends in readLocalFile's answer for a
  // cancelled dialog. The dialog wants extensions without their dot: '.csv' becomes 'csv'.
  const [picked] = await platform.dialogs.openFiles({
    title: dialogTitle || '选择文件导入到知识库',
    filters: [{ name: '支持的文件', extensions: fileTypes.map((ext) => ext.replace(/^\./, '')) }],
  });
  return approvePath(picked);
}

export async function readLocalFile(request: LocalReadRequest): Promise<LocalReadResult> {
  const began = Date.now();
  const filePath = request.filePath || (await pickFile(request));
  if (!filePath) return failedRead('用户取消选择');
  // The refusal keeps the file's name but blanks its path: for /x/a.csv it says 'a.csv' and ''.
  if (!isAgentReadAllowed(filePath)) return { ...failedRead(NOT_ALLOWED, filePath), filePath: '' };
  // A failure becomes its message, so a string here means that there is no status.
  const status = await stat(filePath).catch(errorMessage);
  if (typeof status === 'string') return failedRead(status, filePath);

  const meta = { sizeBytes: status.size, lastModified: status.mtime.toISOString() };
  return readAs({ ...request, filePath }, meta, began);
}

/** For a file that the caller holds: nothing is read from the disk. */
export const readBytes = (fileName: string, bytes: Uint8Array, maxChars = 0) =>
  readAs({ filePath: fileName, bytes, maxChars }, { sizeBytes: bytes.length });

async function readAs(
  request: LocalReadRequest & { filePath: string; bytes?: Uint8Array },
  meta: NonNullable<LocalReadResult['meta']>,
  began = Date.now(),
): Promise<LocalReadResult> {
  const { filePath, bytes, sheetName, headerRow, maxChars } = request;
  const type = typeIn(FILE_TYPE_MAP, extname(filePath));
  const file = { filePath, fileName: basename(filePath), fileType: type ?? 'unknown' } as const;
  try {
    // Thrown inside the try, so that an unsupported file gets the same kind of answer as a failed
    // read, with type 'unknown' and a time.
    if (!type) throw new Error(`不支持的文件类型: ${extname(filePath) || '没有扩展名'}`);
    // A limit of 0 counts as not given and becomes DEFAULT_MAX_CHARS, which `??` would not do.
    const { text, tables, columns, truncated, notes, sheets } = await readContent(
      { filePath, bytes, type, sheetName, headerRow, maxChars: maxChars || DEFAULT_MAX_CHARS },
      { skipEmptyCells: type === 'excel' },
    );
    // Spreading undefined or 0 adds nothing, so `tables`, `notes` and `sheets` are left out where
    // there is nothing to put in them.
    return {
      success: true,
      ...file,
      text,
      ...(tables && { tables, columns }),
      truncated,
      ...(notes?.length && { notes }),
      meta: { ...meta, ...(sheets && { sheets }) },
      readTimeMs: Date.now() - began,
    };
  } catch (error) {
    return { success: false, ...file, error: errorMessage(error), readTimeMs: Date.now() - began };
  }
}

/** The matching names of a folder's own entries; none where it doesn't exist. */
export async function listFolder(
  folder: string,
  fileTypes = ALL_SUPPORTED_EXTENSIONS,
): Promise<string[]> {
  try {
    return (await readdir(folder)).filter(hasExtension(fileTypes));
  } catch (error) {
    // Other failures, such as a file in the folder's place, are thrown: a watch refuses to start
    // on them, while a running one tries again.
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return [];
    throw new Error(errorMessage(error), { cause: error });
  }
}

export async function readDirectory(
  folder: string,
  fileTypes?: string[],
): Promise<LocalReadResult[]> {
  if (!isAgentReadAllowed(folder)) return [];
  const results: LocalReadResult[] = [];
  // Cut after filtering, so names that don't match use up none of the fifty. The files are read
  // one after another.
  for (const name of (await listFolder(folder, fileTypes)).slice(0, FILES_PER_FOLDER)) {
    results.push(await readLocalFile({ filePath: join(folder, name) }));
  }
  return results;
}
