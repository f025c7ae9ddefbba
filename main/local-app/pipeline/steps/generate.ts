/*
 * Writes what a run has arrived at into a new file, and opens the files made. Format, folder and
 * name are settled first; the content is then turned into bytes, saved, and its path added to the
 * run's `outputFiles`, which the opening step reads. Warnings collect on the same run and are also
 * handed to the writer. When format or folder is refused, finished answers are still saved as a
 * Word document before the step fails.
 */
import { dirname } from 'node:path';
import * as z from 'zod/mini';
import { humanSize } from '../../../readers/file-types.ts';
import { cut } from '../../../readers/parsers/content.ts';
import { text, texts } from '../../../readers/requests.ts';
import { checked } from '#main/support/values/checked.ts';
import { maybe } from '#main/support/values/maybe.ts';
import { getExportsDir } from '../../files/exports-folder.ts';
import { notOpened, outputPath, saveNewFile } from '../../files/save.ts';
import { handleAppLaunch } from '../../launch.ts';
import { inputName, normalizeToArray } from '../datum.ts';
import { isIncomplete, type Content } from '../output/content.ts';
import { OUTPUT_FORMATS, writeOutput, type NewFile, type OutputFormat } from '../output/write.ts';
import { listed } from './listed.ts';
import type { Run, StepCall } from './step.ts';

const generateParams = z.object({
  format: text,
  title: text,
  outputDir: text,
  theme: text,
  fileName: text,
  /** The failed items that a filter took out come after the others. */
  listFailed: maybe(z.boolean()),
  /** The fields that each answer should have. */
  required: texts,
});

interface GeneratedFile {
  filePath: string;
  fileSize: number;
  /** Of Office documents only. */
  fileSizeHuman?: string;
  format: string;
}

const MOST_OPENED = 5;

const notAllowed = (folder: string): string => `输出目录不在允许的目录中: ${folder}`;

interface Place {
  folder: string;
  naming: { fileName?: string; prefix: string };
}

/** In the folder that was asked for, or else where every export goes: the work is done, and only its place failed. */
async function save(
  { bytes, format }: NewFile,
  { folder, naming }: Place,
  run: Run,
): Promise<string> {
  // No path means that the folder isn't allowed.
  const path = outputPath(folder, format, naming);
  if (!path) throw new Error(notAllowed(folder));
  try {
    return await saveNewFile(path, bytes);
  } catch (error) {
    const other = outputPath(getExportsDir(), format, naming);
    // In the same folder a second try would meet the same obstacle, so the first error is passed
    // on.
    if (!other || dirname(other) === dirname(path)) throw error;
    run.warnings.push(`未能写入「${folder}」，文件已保存到导出文件夹`);
    return saveNewFile(other, bytes);
  }
}

async function writeFile(
  wanted: OutputFormat,
  content: Content,
  place: Place,
  run: Run,
): Promise<GeneratedFile> {
  const file = await writeOutput(wanted, content, run.signal);
  // Has to come before saving: `save` may add a warning, which would be lost if the list were
  // replaced afterwards.
  run.warnings = file.warnings;
  const filePath = await save(file, place, run);
  // Added once the file is there, so a failed save leaves no path behind.
  run.outputFiles.push(filePath);
  const { format, bytes } = file;
  return {
    filePath,
    fileSize: bytes.length,
    ...(format !== 'json' && format !== 'csv' && { fileSizeHuman: humanSize(bytes.length) }),
    format,
  };
}

export async function stepGenerate({ params, datum, run }: StepCall): Promise<GeneratedFile> {
  const given = checked(generateParams, params);
  // An empty format means `xlsx`; an unknown one, such as `bat`, leaves this undefined and is
  // refused below.
  const format = OUTPUT_FORMATS.find((known) => known === (given.format || 'xlsx'));
  const folder = given.outputDir || getExportsDir();
  const title = given.title || 'Kiv AI 分析报告';
  const prefix = cut(title, 10).text;
  const naming = { fileName: given.fileName, prefix };
  const { required = [] } = given;
  const incomplete = normalizeToArray(datum).filter((item) => isIncomplete(item, required));
  if (incomplete.length > 0) {
    // Incomplete items are named but don't stop the file from being written.
    run.warnings.push(
      `${incomplete.length} 项缺少${required.join('、')}中的内容，请核对：${listed(incomplete.map(inputName), '项')}`,
    );
  }
  // Built after the check above, so the warning about incomplete items is already in the list it
  // carries.
  const content: Content = {
    datum: given.listFailed ? [...normalizeToArray(datum), ...run.filteredFailures] : datum,
    required,
    title,
    theme: given.theme || 'kiv',
    warnings: run.warnings,
    columns: run.columns,
  };
  // Asked before anything is written. A folder that is allowed gives false here, which lets the
  // step go on.
  const refusal = format
    ? !outputPath(folder, format, naming) && notAllowed(folder)
    : `不支持的输出格式: ${given.format}`;
  if (!format || refusal) {
    // Answers that took hours are kept, if not as it was asked.
    const place = { folder: getExportsDir(), naming: { prefix } };
    // The wanted file name and folder are set aside, since either the format or the folder was
    // refused.
    if (run.hasAnswers) await writeFile('docx', content, place, run);
    throw new Error(refusal || undefined);
  }
  const isEmpty = Array.isArray(content.datum) && content.datum.length === 0;
  // Null, undefined and empty text count as nothing; 0 and false are content.
  if (isEmpty || (content.datum ?? '') === '') throw new Error('没有可写入文件的内容');
  const file = await writeFile(format, content, { folder, naming }, run);
  // The next step gets this file's details as its datum, and the table's columns don't fit those.
  run.columns = undefined;
  return file;
}

/** The files are made, whether or not anything opens them. */
export async function stepOpen({ datum, run }: StepCall): Promise<unknown> {
  const { outputFiles, warnings } = run;
  if (outputFiles.length === 0) warnings.push('没有可打开的文件');
  if (outputFiles.length > MOST_OPENED)
    warnings.push(`共生成 ${outputFiles.length} 个文件，只打开了前 ${MOST_OPENED} 个`);
  for (const target of outputFiles.slice(0, MOST_OPENED)) {
    const { success } = await handleAppLaunch({ action: 'open_file', target });
    // One file that doesn't open doesn't keep the rest from being tried.
    if (success) continue;
    warnings.push(notOpened(target));
    run.opened = false;
  }
  // Handed on unchanged, so a step after this one works with the same datum.
  return datum;
}
