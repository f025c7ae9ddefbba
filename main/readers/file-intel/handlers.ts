/*
 * Puts a schema check in front of the scan, the parse, the batch and the pipeline, whose requests
 * arrive here as unknown data. `answer` joins three things: the shape a request must have, the
 * function that does the work and a function that turns an error text into that call's own failure
 * record. The folder dialog stands beside them, since a picked folder must be approved before a
 * scan may read it.
 */
import * as z from 'zod/mini';
import { platform } from '../../platform/index.ts';
import { checked } from '../../support/values/checked.ts';
import { approveFolder } from '../../support/guards.ts';
import { maybe } from '../../support/values/maybe.ts';
import { answer, headerRow, limit, text, texts } from '../requests.ts';
import { mainPage } from '../../support/page-link.ts';
import { batchAnalyze, failedBatch } from './batch.ts';
import { failedParse, parseFile } from './parse-file.ts';
import { executePipeline } from './pipeline.ts';
import { failedScan, groupByType, scanDirectory } from './scan.ts';

const folder = { dirPath: z.string(), fileTypes: texts, maxFiles: limit };

export const scan = answer(
  z.object({ ...folder, maxDepth: limit, recursive: maybe(z.boolean()) }),
  scanDirectory,
  (error) => failedScan('', error),
);

/**
 * Goes through `scan`, so the same checks hold. A failed scan has an empty file list and therefore
 * gives no groups, with the error kept inside `scan`.
 */
export const scanAndClassify = async (dirPath: unknown, fileTypes: unknown) =>
  groupByType(await scan({ dirPath, fileTypes }));

export const parse = answer(
  z.object({ filePath: z.string(), maxChars: limit, sheetName: text, headerRow }),
  parseFile,
  (error) => failedParse('', error),
);

export const batch = answer(z.object({ ...folder, operation: text }), batchAnalyze, (error) =>
  failedBatch('', error),
);

/**
 * A step may leave `params` out: it then gets an empty object, so the step's own schema still has
 * an object to check.
 */
const step = z.object({
  action: z.string(),
  params: z._default(z.record(z.string(), z.unknown()), {}),
});

export const pipeline = answer(
  z.object({ steps: z.array(step), inputFiles: texts, outputFormat: text, outputPath: text }),
  executePipeline,
  (error) => ({ success: false, stepsCompleted: 0, totalSteps: 0, pipelineTimeMs: 0, error }),
);

export async function selectDirectory(title: unknown): Promise<string | null> {
  const picked = await platform.dialogs.chooseFolder({
    title: checked(text, title) || '选择要扫描的目录',
    parent: mainPage.window,
  });
  // Without this approval a later scan of a folder outside the allowed ones is refused. The answer
  // is null when no approved path comes back.
  return approveFolder(picked) ?? null;
}
