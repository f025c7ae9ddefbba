/*
 * Turns named files, or those of one folder, into parsed data for the steps that follow. Both
 * steps end in the same reader, which checks each path, parses a few at a time and keeps the given
 * order. What could not be read, was cut short or was noted by the parser goes to the run's
 * warnings. For a folder, a listing comes first and settles which names count, how they are sorted
 * and how many are taken.
 */
import type { Dirent } from 'node:fs';
import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import * as z from 'zod/mini';
import type { ParsedFileData } from '#bridge/records/readers.ts';
import { valueOf } from '#bridge/rules/numerals.ts';
import { failedParse, parseFile } from '../../../readers/file-intel/parse-file.ts';
import { hasExtension } from '../../../readers/file-types.ts';
import { limit, text, texts } from '../../../readers/requests.ts';
import { checked } from '#main/support/values/checked.ts';
import { isAgentReadAllowed } from '../../../support/guards.ts';
import { listed, notesByFile } from './listed.ts';
import type { Run, StepCall } from './step.ts';

const FILE_TYPES = ['.xlsx', '.xls', '.csv', '.docx', '.doc', '.pdf', '.txt', '.md', '.json'];

const readParams = z.object({ files: texts, maxChars: limit });
const folderParams = z.object({ dirPath: text, fileTypes: texts, maxFiles: limit });
const readDirParams = z.object({ files: texts, maxChars: limit });

/** Each in a thread of its own. */
const AT_ONCE = 2;

/** A file that can't be read stays in the list, with its reason; the step fails when none can. */
async function readAll(paths: string[], maxChars: number, run: Run): Promise<ParsedFileData[]> {
  // A refused path becomes a failed entry instead of an exception, so the other files are still
  // read and the refusal is reported like any other failure.
  const read = async (filePath: string): Promise<ParsedFileData> =>
    isAgentReadAllowed(filePath)
      ? parseFile({ filePath, maxChars }, { typed: true, tablesOnly: run.onlyTables })
      : failedParse(filePath, '路径不在允许的目录中');
  const files: ParsedFileData[] = [];
  // Five paths go as two, two and one. An abort is noticed between the groups, so files already
  // being parsed are waited for. Results keep the order of the paths, whichever file is done
  // first.
  for (let start = 0; start < paths.length; start += AT_ONCE) {
    run.signal.throwIfAborted();
    files.push(...(await Promise.all(paths.slice(start, start + AT_ONCE).map(read))));
  }
  const unread = files
    .filter(({ success }) => !success)
    .map(({ fileName, error }) => `「${fileName}」未能读取：${error}`);
  if (unread.length === files.length) throw new Error(unread.join('；'));
  const cut = files
    .filter(({ truncated }) => truncated)
    .map(({ fileName }) => `「${fileName}」篇幅过长，只读取了前 ${maxChars} 个字符`);
  const notes = files.flatMap(({ fileName, notes: own = [] }) =>
    own.map((note): [string, string] => [fileName, note]),
  );
  run.warnings.push(...unread, ...cut, ...notesByFile(notes));
  // Column order belongs to a datum of table rows. The datum is now a list of files, so an order
  // left by an earlier merge would no longer fit.
  run.columns = undefined;
  return files;
}

export function stepRead({ params, run }: StepCall): Promise<ParsedFileData[]> {
  // Rows cut off at a limit would be missing from a merged table without an error, so a run that
  // merges has no default limit. A `maxChars` given in the parameters still wins.
  const { files = [], maxChars = run.needsAllRows ? Infinity : 200_000 } = checked(
    readParams,
    params,
  );
  // With no files, zero unread would equal zero files in `readAll`, which would then throw an
  // error without any words.
  if (files.length === 0) throw new Error('未指定要读取的文件');
  return readAll(files, maxChars, run);
}

/** 二月 and 2月 stand before 十月 and 10月. */
const withMonthNumber = (name: string): string =>
  name.replace(/[一二三四五六七八九十]+(?=月)/g, (month) => `${valueOf(month) ?? month}`);

/** The files to read in a folder, and in words what is left out. */
async function listFolder(params: unknown): Promise<{ paths: string[]; leftOut: string[] }> {
  const { dirPath = '', fileTypes = FILE_TYPES, maxFiles = 50 } = checked(folderParams, params);
  if (!isAgentReadAllowed(dirPath)) throw new Error(`目录不在允许的目录中: ${dirPath}`);
  const all = await readdir(dirPath, { withFileTypes: true }).catch(
    (error: NodeJS.ErrnoException) => {
      // Other failures, such as a denied permission, pass through unchanged.
      throw error.code === 'ENOENT' ? new Error(`目录不存在: ${dirPath}`) : error;
    },
  );
  // Not the hidden files, the lock files of Office, nor what Windows keeps for itself.
  const entries = all.filter(({ name }) => !/^(\.|~\$|(thumbs\.db|desktop\.ini)$)/i.test(name));
  const isWanted = hasExtension(fileTypes);
  // Numeric comparison puts 2月 before 10月. Together with the month conversion, 十月, 3月 and 二月 come
  // out as 二月, 3月, 十月.
  const { compare } = new Intl.Collator('zh-CN', { numeric: true });
  const namesOf = (kept: (entry: Dirent) => boolean) =>
    entries
      .filter(kept)
      .map(({ name }) => name)
      .toSorted((one, other) => compare(withMonthNumber(one), withMonthNumber(other)));
  const names = namesOf((entry) => !entry.isDirectory() && isWanted(entry.name));
  const folders = namesOf((entry) => entry.isDirectory());
  const others = namesOf((entry) => !entry.isDirectory() && !isWanted(entry.name));
  const leftOut = [
    ...(folders.length > 0 ? [`子文件夹中的文件未处理：${listed(folders, '个')}`] : []),
    ...(others.length > 0 ? [`这些文件的类型不在处理范围内：${listed(others, '个')}`] : []),
  ];
  // The error also carries what was left out, since subfolders or files of other types often
  // explain why nothing was found.
  if (names.length === 0) {
    const reason = `目录中没有 ${fileTypes.join('、')} 文件: ${dirPath}`;
    throw new Error([reason, ...leftOut].join('；'));
  }
  // The names are sorted by now, so the limit keeps the first ones in reading order: of 60 files
  // and a limit of 50, the last ten are dropped and the warning says so.
  if (names.length > maxFiles) {
    leftOut.push(`目录中共有 ${names.length} 个文件，只处理了前 ${maxFiles} 个`);
  }
  return { paths: names.slice(0, maxFiles).map((name) => join(dirPath, name)), leftOut };
}

/** For the question whether they may be sent. */
export const folderFiles = async (folder: unknown): Promise<string[]> =>
  (await listFolder(folder)).paths;

export async function stepReadDir({ params, run }: StepCall): Promise<ParsedFileData[]> {
  const { paths, leftOut } = await listFolder(params);
  // Given `files` take the place of the listed paths, but the folder has been listed by then and
  // must exist and hold a wanted file.
  const { files = paths, maxChars = run.needsAllRows ? Infinity : 100_000 } = checked(
    readDirParams,
    params,
  );
  run.warnings.push(...leftOut);
  return readAll(files, maxChars, run);
}
