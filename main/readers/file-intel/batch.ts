/*
 * Scans a folder, parses its readable files one after another and gathers an item for each. The
 * page hears of every file twice, before its analysis and after it with the outcome. What an item
 * holds depends on the operation, though a parsed file always has a summary. Only a failed scan
 * makes the whole batch fail.
 */
import type {
  BatchAnalyzeRequest,
  BatchAnalyzeResult,
  BatchItem,
  FileInfo,
} from '#bridge/records/readers.ts';
import { isReadable } from '../file-types.ts';
import { mainPage } from '../../support/page-link.ts';
import { classifyByContent, extractKeyData, generateQuickSummary } from './analysis.ts';
import { parseFile } from './parse-file.ts';
import { scanDirectory } from './scan.ts';

/**
 * Summary, class and key data see no more than this much of a file; the item's truncated tells
 * whether it was cut.
 */
const CHARS_PER_FILE = 50_000;

/**
 * The whole shape with zeros and an empty list, so a caller can read a failure like a result.
 */
export const failedBatch = (dirPath: string, error?: string): BatchAnalyzeResult => ({
  success: false,
  dirPath,
  totalFiles: 0,
  processedFiles: 0,
  results: [],
  totalTimeMs: 0,
  error,
});

async function analyze(file: FileInfo, operation?: string): Promise<BatchItem> {
  const { path: filePath, name: fileName, type: fileType, sizeBytes } = file;
  const item = { filePath, fileName, fileType, sizeBytes };
  const parsed = await parseFile({ filePath, maxChars: CHARS_PER_FILE });
  if (!parsed.success) return { ...item, status: 'error', error: parsed.error };
  // A custom operation gets the class as well. Without an operation there is only the summary.
  const classify = operation === 'classify' || operation === 'custom';
  return {
    ...item,
    status: 'done',
    summary: generateQuickSummary(parsed),
    ...(classify && { classification: classifyByContent(parsed) }),
    ...(operation === 'extract' && { extractedData: extractKeyData(parsed) }),
    truncated: parsed.truncated,
  };
}

/** A first view of a folder, by rules alone. A file that can't be read is an item with its reason; the batch goes on. */
export async function batchAnalyze(request: BatchAnalyzeRequest): Promise<BatchAnalyzeResult> {
  const began = Date.now();
  const { dirPath, fileTypes, maxFiles = 100, operation } = request;
  const scan = await scanDirectory({ dirPath, fileTypes, maxFiles });
  if (!scan.success)
    return { ...failedBatch(dirPath, scan.error), totalTimeMs: Date.now() - began };

  // The scan has already applied maxFiles, so files of unreadable types use up places: 100 found
  // with 30 unreadable leave 70.
  const files = scan.files.filter(({ type }) => isReadable(type));
  const results: BatchItem[] = [];
  for (const file of files) {
    // Counts from 1, by the results so far: with two finished, the next is 3. This holds because
    // files are never analyzed side by side.
    const place = { current: results.length + 1, total: files.length, file: file.name };
    mainPage.send('fileIntel:batchProgress', { ...place, status: 'processing' });
    const item = await analyze(file, operation);
    results.push(item);
    mainPage.send('fileIntel:batchProgress', { ...place, status: item.status });
  }
  return {
    success: true,
    dirPath,
    totalFiles: files.length,
    processedFiles: results.filter(({ status }) => status === 'done').length,
    results,
    truncated: scan.truncated,
    foldersLeftOut: scan.foldersLeftOut,
    totalTimeMs: Date.now() - began,
  };
}
