import { basename } from 'node:path';
import * as z from 'zod/mini';
import { humanSize } from '../../../readers/file-types.ts';
import { cut } from '../../../readers/parsers/content.ts';
import { text } from '../../../readers/requests.ts';
import { checked } from '#main/support/values/checked.ts';
import { maybe } from '#main/support/values/maybe.ts';
import { getExportsDir } from '../../files/exports-folder.ts';
import { outputPath, saveNewFile } from '../../files/save.ts';
import { handleAppLaunch } from '../../launch.ts';
import { normalizeToArray } from '../datum.ts';
import { OUTPUT_FORMATS, writeOutput } from '../output/write.ts';
import type { StepCall } from './step.ts';

const generateParams = z.object({
  format: text,
  title: text,
  outputDir: text,
  theme: text,
  fileName: text,
  /** The failed items that a filter took out come after the others. */
  listFailed: maybe(z.boolean()),
});

interface GeneratedFile {
  filePath: string;
  fileSize: number;
  /** Of Office documents only. */
  fileSizeHuman?: string;
  format: string;
}

export async function stepGenerate({ params, datum, run }: StepCall): Promise<GeneratedFile> {
  const given = checked(generateParams, params);
  const format = OUTPUT_FORMATS.find((known) => known === (given.format || 'xlsx'));
  const title = given.title || 'Kiv AI 分析报告';
  const folder = given.outputDir || getExportsDir();
  if (!format) throw new Error(`不支持的输出格式: ${given.format}`);
  const path = outputPath(folder, format, {
    fileName: given.fileName,
    prefix: cut(title, 10).text,
  });
  if (!path) throw new Error(`输出目录不在允许的目录中: ${folder}`);

  const { bytes, warnings } = await writeOutput(format, {
    datum: given.listFailed ? [...normalizeToArray(datum), ...run.filteredFailures] : datum,
    title,
    theme: given.theme || 'kiv',
    warnings: run.warnings,
    columns: run.columns,
  });
  const filePath = await saveNewFile(path, bytes);
  run.outputFiles.push(filePath);
  run.warnings = warnings;
  run.columns = undefined;
  const fileSize = bytes.length;
  return {
    filePath,
    fileSize,
    ...(format !== 'json' && format !== 'csv' && { fileSizeHuman: humanSize(fileSize) }),
    format,
  };
}

/** The files are there even if no program opens them. */
export async function stepOpen({ datum, run }: StepCall): Promise<unknown> {
  for (const target of run.outputFiles) {
    const { success } = await handleAppLaunch({ action: 'open_file', target });
    if (!success) run.warnings.push(`「${basename(target)}」已生成，但未能自动打开`);
  }
  return datum;
}
