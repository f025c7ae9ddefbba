/*
 * Turns one file into a record of its text, tables and figures, or into a record of why that
 * failed. The path is checked first, then the status and type are read, and only then does
 * `readContent` open the contents. What is learned on the way gathers in `known`, which both the
 * success and the failure answer build on.
 */
import { stat } from 'node:fs/promises';
import { basename } from 'node:path';
import type { ParsedFileData, ParseRequest } from '#bridge/records/readers.ts';
import { isAgentReadAllowed } from '../../support/guards.ts';
import { errorMessage } from '../../support/error-message.ts';
import { NOT_ALLOWED } from '../failures.ts';
import { classifyFile, extensionOf, isReadable } from '../file-types.ts';
import { DEFAULT_MAX_CHARS, readContent } from '../read-content.ts';

/** The record of a file that was not read. */
export const failedParse = (filePath: string, error: string): ParsedFileData => ({
  success: false,
  filePath,
  fileName: basename(filePath),
  fileType: 'unknown',
  text: '',
  meta: { sizeBytes: 0, lastModified: '', wordCount: 0, charCount: 0 },
  error,
  parseTimeMs: 0,
});

/** Never throws: whatever goes wrong is a record with `success` false and the reason. */
export async function parseFile(
  request: ParseRequest,
  { typed = false, tablesOnly = false } = {},
): Promise<ParsedFileData> {
  const began = Date.now();
  const { filePath, maxChars = DEFAULT_MAX_CHARS, sheetName, headerRow } = request;
  // The failure record without its error is the starting point, so a file that breaks after `stat`
  // still reports its type, size and date.
  const { error: _, ...known } = failedParse(filePath, '');
  // A refusal comes before `stat` and blanks the path, so it doesn't tell whether the file exists.
  if (!isAgentReadAllowed(filePath)) return { ...known, filePath: '', error: NOT_ALLOWED };
  try {
    const { size, mtime } = await stat(filePath);
    const type = classifyFile(extensionOf(filePath));
    known.fileType = type;
    known.meta = { ...known.meta, sizeBytes: size, lastModified: mtime.toISOString() };
    // Thrown inside the `try` on purpose: the `catch` below makes a record of it, with size and
    // type already filled in.
    if (!isReadable(type)) throw new Error(`不支持解析的文件类型: ${extensionOf(filePath)}`);
    const job = { filePath, type, maxChars, sheetName, headerRow, typed, tablesOnly };
    const {
      text,
      truncated,
      tables,
      columns,
      origins,
      notes,
      sections,
      pages,
      wordCount,
      sheets,
      pageCount,
    } = await readContent(job);
    // Optional keys are added only when there is something to tell. An empty `tables` array still
    // counts and is kept, while empty `notes` are left out.
    return {
      ...known,
      success: true,
      text,
      truncated,
      ...(tables && { tables, columns, ...(tablesOnly && { origins }) }),
      ...(notes?.length && { notes }),
      ...(sections && { sections }),
      ...(pages && { pages }),
      meta: {
        ...known.meta,
        wordCount,
        charCount: text.length,
        ...(sheets && { sheets }),
        ...(pageCount && { pageCount }),
      },
      parseTimeMs: Date.now() - began,
    };
  } catch (error) {
    return { ...known, error: errorMessage(error), parseTimeMs: Date.now() - began };
  }
}
