/*
 * Lists the files below a folder with their sizes and dates. A generator walks the folders and
 * yields paths, `firstFiles` draws from it and asks for the status of many files at once, and
 * `scanDirectory` sorts and sums up the result. Because the walk is lazy, reaching the limit also
 * stops the reading of further folders. Folders too deep to enter are gathered in an array that
 * the walk and its caller share.
 */
import type { Dirent, Stats } from 'node:fs';
import { lstat, readdir, stat } from 'node:fs/promises';
import { basename, join } from 'node:path';
import type { ClassifiedScan, FileInfo, ScanRequest, ScanResult } from '#bridge/records/readers.ts';
import { isAgentReadAllowed } from '../../support/guards.ts';
import { NOT_ALLOWED } from '../failures.ts';
import {
  ALL_EXTENSIONS,
  classifyFile,
  extensionOf,
  hasExtension,
  humanSize,
} from '../file-types.ts';

/** So many files are asked for their status at once. */
const AT_ONCE = 100;

export const failedScan = (dirPath: string, error: string): ScanResult => ({
  success: false,
  dirPath,
  files: [],
  totalFiles: 0,
  totalSize: 0,
  totalSizeHuman: '0 B',
  typeSummary: {},
  scanTimeMs: 0,
  error,
});

function buildFileInfo(path: string, status: Stats): FileInfo {
  const ext = extensionOf(path);
  return {
    name: basename(path),
    path,
    ext,
    type: classifyFile(ext),
    sizeBytes: status.size,
    sizeHuman: humanSize(status.size),
    lastModified: status.mtime.toISOString(),
    created: status.birthtime.toISOString(),
    isDirectory: status.isDirectory(),
  };
}

/** Windows lists what OneDrive keeps as links, too. The file itself tells whether it leads elsewhere. */
const itself = async (entry: Dirent, path: string): Promise<Dirent | Stats> =>
  entry.isSymbolicLink() ? lstat(path).catch(() => entry) : entry;

/** Links are not followed, so a loop of them can't hold the walk. `leftOut` gets the folders that lie too deep. */
async function* walk(
  folder: string,
  levels: number,
  wanted: (name: string) => boolean,
  leftOut: string[],
): AsyncGenerator<string> {
  // A folder that can't be listed counts as empty, so one locked folder doesn't end the scan.
  for (const entry of await readdir(folder, { withFileTypes: true }).catch(() => [])) {
    // Office puts a `~$` file beside a document while it is open; it holds no content of its own.
    if (entry.name.startsWith('.') || entry.name.startsWith('~$')) continue;
    const path = join(folder, entry.name);
    // A real link is still a link after `lstat`, neither file nor folder, and so falls through
    // both branches below.
    const kind = await itself(entry, path);
    if (kind.isFile() && wanted(entry.name)) yield path;
    else if (kind.isDirectory() && isAgentReadAllowed(path)) {
      // With three levels, a/b/c is entered with 0 left: its files are listed, but a/b/c/d goes to
      // `leftOut`. A scan that isn't recursive starts at 0 and so counts the direct subfolders.
      if (levels >= 1) yield* walk(path, levels - 1, wanted, leftOut);
      else leftOut.push(path);
    }
  }
}

/**
 * Gives at most `most` files, in the order of the walk.
 */
async function firstFiles(paths: AsyncGenerator<string>, most: number): Promise<FileInfo[]> {
  const files: FileInfo[] = [];
  let asked: Promise<FileInfo | undefined>[] = [];
  const collect = async (): Promise<void> => {
    // `Promise.all` keeps the order of asking. A file that vanished or can't be read is dropped
    // and takes no place in the limit.
    for (const file of await Promise.all(asked)) if (file) files.push(file);
    asked = [];
  };
  for await (const path of paths) {
    asked.push(
      stat(path)
        .then((status) => buildFileInfo(path, status))
        .catch(() => undefined),
    );
    // Never asks for more than is still needed. For 501 files that is five rounds of 100 and one
    // of 1; if some fail, the walk goes on to replace them.
    if (asked.length >= Math.min(AT_ONCE, most - files.length)) await collect();
    // Leaving the loop also closes the generator, and with it the walk.
    if (files.length >= most) break;
  }
  // Takes in the last, unfilled round when the walk ends before the limit.
  await collect();
  return files;
}

/** Names, sizes and dates, never contents. The limit cuts the walk; the files it found are then sorted. */
export async function scanDirectory(request: ScanRequest): Promise<ScanResult> {
  const began = Date.now();
  const { dirPath, fileTypes = ALL_EXTENSIONS, maxFiles = 500, maxDepth = 3, recursive } = request;
  if (!isAgentReadAllowed(dirPath)) return failedScan(dirPath, NOT_ALLOWED);
  const folder = await stat(dirPath).catch(() => undefined);
  if (!folder?.isDirectory()) return failedScan(dirPath, `目录不存在: ${dirPath}`);

  const leftOut: string[] = [];
  const paths = walk(dirPath, recursive ? maxDepth : 0, hasExtension(fileTypes), leftOut);
  // One more than is listed tells whether there are more.
  const found = await firstFiles(paths, maxFiles + 1);
  // With a limit of 500, a 501st file is found only to set `truncated`; it is neither listed nor
  // counted in the sums.
  const files = found.slice(0, maxFiles);
  const typeSummary: ScanResult['typeSummary'] = {};
  for (const { type } of files) typeSummary[type] = (typeSummary[type] ?? 0) + 1;
  const totalSize = files.reduce((sum, { sizeBytes }) => sum + sizeBytes, 0);
  // ISO dates in UTC sort as text in the order of time. An older `a` gives 1 and moves back, so
  // the newest comes first.
  files.sort(({ lastModified: a }, { lastModified: b }) => Number(a < b) - Number(a > b));
  return {
    success: true,
    dirPath,
    files,
    totalFiles: files.length,
    totalSize,
    totalSizeHuman: humanSize(totalSize),
    typeSummary,
    truncated: found.length > files.length,
    foldersLeftOut: leftOut.length,
    scanTimeMs: Date.now() - began,
  };
}

/**
 * Keeps the order of the scan, so each group is newest first as well.
 */
export function groupByType(scan: ScanResult): ClassifiedScan {
  const classified: ClassifiedScan['classified'] = {};
  for (const file of scan.files) (classified[file.type] ??= []).push(file);
  return { scan, classified };
}
