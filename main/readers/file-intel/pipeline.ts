/*
 * Runs a list of named steps one after another over a shared `run`. Each step gets the data the
 * step before it left in `outputData` and answers only the keys it changes, which are merged back.
 * A run usually begins with `read`, which fills the list that filtering, transforming and merging
 * work on, and `write` saves whatever stands there at that moment. The first error ends the run,
 * and progress goes to the main page around each step.
 */
import { basename, dirname, join } from 'node:path';
import * as z from 'zod/mini';
import type {
  FileIntelPipelineRequest,
  FileIntelPipelineResult,
  ParsedFileData,
} from '#bridge/records/readers.ts';
import { usableFileName } from '#bridge/rules/file-name.ts';
import { underFreeName, writeFileAtomic } from '../../support/files/atomic-file.ts';
import { checked } from '../../support/values/checked.ts';
import { isAgentWriteAllowed } from '../../support/guards.ts';
import { errorMessage } from '../../support/error-message.ts';
import { limit, text, texts } from '../requests.ts';
import { mainPage } from '../../support/page-link.ts';
import { classifyByContent, generateQuickSummary } from './analysis.ts';
import { parseFile } from './parse-file.ts';

type Run = Pick<FileIntelPipelineResult, 'outputData' | 'outputPath' | 'truncated'>;
/** Answers what it changes of the run. */
type Step = (
  params: unknown,
  datum: unknown,
  request: FileIntelPipelineRequest,
) => Run | Promise<Run>;

const readParams = z.object({ files: texts, maxChars: limit });
const filterParams = z.object({ type: text, value: text, minBytes: limit });
const transformParams = z.object({ operation: text });
const writeParams = z.object({ outputPath: text, format: text });

/** Summaries, tables and merged rows have no text and no size any more. */
function asFiles(list: unknown[]): ParsedFileData[] {
  // A row of a table or a list of rows has no `meta` object, so one such item fails the whole step
  // with a message that tells the user how to order the steps. An empty list passes.
  const files = list as ParsedFileData[];
  if (files.every((file) => typeof file.meta === 'object')) return files;
  throw new Error('此步骤需要文件内容，请将其放在摘要、提取表格或合并之前');
}

const read: Step = async (params, _datum, { inputFiles = [] }) => {
  // Files named in the step win over those of the request.
  const { files = inputFiles, maxChars = 200_000 } = checked(readParams, params);
  const parsed: ParsedFileData[] = [];
  // One file at a time. `parseFile` doesn't throw, so a file that can't be read stays in the list
  // with its error and the rest are still read.
  for (const filePath of files) parsed.push(await parseFile({ filePath, maxChars }));
  return { outputData: parsed, truncated: parsed.some(({ truncated }) => truncated) };
};

function filter(params: unknown, list: unknown[]): unknown {
  const { type, value = '', minBytes = 0 } = checked(filterParams, params);
  // Summaries keep their `fileType`, so this filter also works after `summarize`; the two below
  // need text or size and insist on whole files.
  if (type === 'fileType')
    return list.filter((item) => (item as ParsedFileData).fileType === value);
  if (type === 'contains') return asFiles(list).filter((file) => file.text.includes(value));
  if (type === 'minSize') return asFiles(list).filter(({ meta }) => meta.sizeBytes >= minBytes);
  // An unknown or missing type filters nothing.
  return list;
}

function tablesOf(item: unknown): ParsedFileData['tables'] {
  const { tables } = item as ParsedFileData;
  return Array.isArray(tables) ? tables : undefined;
}

function transform(params: unknown, list: unknown[]): unknown {
  const { operation } = checked(transformParams, params);
  // Takes off one level only: a workbook with two tables and a CSV with one give a list of three
  // tables, each still a list of rows.
  if (operation === 'extract_tables') return list.flatMap((item) => tablesOf(item) ?? []);
  if (operation === 'merge_text') {
    return asFiles(list)
      .map((file) => `=== ${file.fileName} ===\n${file.text}`)
      .join('\n\n');
  }
  // An unknown or missing operation leaves the list as it is.
  if (operation !== 'summarize') return list;
  return asFiles(list).map((file) => ({
    fileName: file.fileName,
    fileType: file.fileType,
    summary: generateQuickSummary(file),
    classification: classifyByContent(file),
    ...(file.error && { error: file.error }),
  }));
}

/**
 * Replaces each file that has tables by their rows and keeps other items whole: a CSV of two rows
 * and a text file become three items. An empty table list is still a list, so such a file adds
 * nothing.
 */
const merge = (_params: unknown, list: unknown[]): unknown =>
  list.flatMap((item): unknown[] => tablesOf(item)?.flat() ?? [item]);

/**
 * Fits a list function into a step. When the data is no list, as before any `read` or after
 * `merge_text` has made one string, it answers no change and the run keeps what it had.
 */
const onList =
  (change: (params: unknown, list: unknown[]) => unknown): Step =>
  (params, datum) =>
    Array.isArray(datum) ? { outputData: change(params, datum) } : {};

const write: Step = async (params, datum, request) => {
  const own = checked(writeParams, params);
  // The step's own path and format go before those of the request.
  const wanted = own.outputPath || request.outputPath;
  const format = own.format || request.outputFormat || 'json';
  if (!wanted) throw new Error('未指定输出路径，没有写入文件');
  // Under another ending, the same text could run when the file is opened.
  const outputPath = join(dirname(wanted), usableFileName(basename(wanted), 'json'));
  // Checks the path with its final name, the one that is written, not the one that was asked for.
  if (!isAgentWriteAllowed(outputPath)) throw new Error('输出路径不在允许的写入目录中');
  if (format !== 'json')
    throw new Error(`不支持的输出格式: ${format}（仅支持 json），没有写入文件`);
  // The user's own file: the system's usual rights hold. An answer names it, so it never replaces another.
  const content = JSON.stringify(datum ?? null, null, 2);
  // The answer is the path really used. If 账目.json is taken, that is 账目 (2).json, so callers must
  // not rely on the path they passed.
  return {
    outputPath: await underFreeName(outputPath, 0o666, (free) =>
      writeFileAtomic(free, content, 0o666),
    ),
  };
};

const steps = new Map([
  ['read', read],
  ['filter', onList(filter)],
  ['transform', onList(transform)],
  ['merge', onList(merge)],
  ['write', write],
]);

/** Reads files, filters and reshapes their records, and writes JSON; it asks no agent and makes no document. */
export async function executePipeline(
  request: FileIntelPipelineRequest,
): Promise<FileIntelPipelineResult> {
  const began = Date.now();
  const total = request.steps.length;
  const run: Run = {};
  let done = 0;
  // A function, not an object, because `done` and the time must be read when the run ends.
  const counts = () => ({
    stepsCompleted: done,
    totalSteps: total,
    pipelineTimeMs: Date.now() - began,
  });
  try {
    for (const { action, params } of request.steps) {
      const place = { step: done + 1, total, action };
      mainPage.send('fileIntel:pipelineProgress', { ...place, status: 'running' });
      // Merging keeps what a step doesn't mention: `truncated` from `read` survives a later
      // filter. An action the map doesn't know changes nothing and counts as done.
      Object.assign(run, await steps.get(action)?.(params, run.outputData, request));
      done += 1;
      mainPage.send('fileIntel:pipelineProgress', { ...place, status: 'done' });
    }
    return { success: true, ...counts(), ...run };
  } catch (error) {
    // Leaves `run` out, so a failed pipeline names no output file. If the second step fails,
    // `stepsCompleted` is 1.
    return { success: false, ...counts(), error: errorMessage(error) };
  }
}
