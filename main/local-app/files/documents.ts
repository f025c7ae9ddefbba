/*
 * Turns a request into a new document on disk and, unless told otherwise, opens it. handleDocGen
 * does the work in a fixed order: check the request, settle the path, render the bytes, save them,
 * then try to open the saved file. batchDocGen feeds it several requests one after another, and
 * fillTemplate first rewrites its own request into one that handleDocGen understands. A throw
 * inside attempt becomes a result with success false, which both callers rely on.
 */
import { existsSync } from 'node:fs';
import { basename, dirname, parse } from 'node:path';
import * as z from 'zod/mini';
import type { BatchDocgenResult, DocGenResult } from '#bridge/records/documents.ts';
import { renderDocument } from '../../docgen/render.ts';
import { platform } from '../../platform/index.ts';
import { attempt } from '../../platform/register.ts';
import { checked } from '../../support/values/checked.ts';
import { isAgentReadAllowed } from '../../support/guards.ts';
import { logger } from '../../support/logger.ts';
import { getExportsDir } from './exports-folder.ts';
import { notOpened, outputPath, saveNewFile } from './save.ts';

const FORMATS = ['docx', 'pptx', 'xlsx', 'svg'] as const;
const LARGEST_BATCH = 20;

const schema = z.object({
  format: z.string(),
  template: z.nullish(z.string()),
  data: z.optional(z.unknown()),
  outputDir: z.nullish(z.string()),
  fileName: z.nullish(z.string()),
  autoOpen: z.optional(z.unknown()),
});

/** `value` is a `DocGenRequest`. */
export const handleDocGen = (value: unknown): Promise<DocGenResult> =>
  attempt(async () => {
    const request = checked(schema, value);
    const { data, outputDir, fileName, template } = request;
    // The match is exact, so "DOCX" is refused. Taking the entry found in FORMATS also narrows the
    // type from any string to the known ones.
    const format = FORMATS.find((known) => known === request.format);
    if (!format) throw new Error(`不支持的格式: ${request.format}`);
    // Settled before rendering, so a refused folder costs no work. The template's name only serves
    // as a prefix when no fileName is given.
    const path = outputPath(outputDir || getExportsDir(), format, { fileName, prefix: template });
    if (!path) throw new Error('输出目录不在允许的写入目录中');
    const { bytes, notes } = await renderDocument({ format, data });
    // The path that comes back can differ from the one asked for when that name is taken, so
    // everything below uses filePath.
    const filePath = await saveNewFile(path, bytes);
    // The file is there even if no program opens it.
    const opened =
      request.autoOpen === false ||
      (await platform.outside.openPath(filePath).then(
        () => true,
        (error: unknown) => {
          logger.warn('LocalApp', 'New file not opened', String(error));
          return false;
        },
      ));
    // With autoOpen false nothing was tried, which counts as opened and adds no warning.
    const warnings = opened ? notes : [...notes, notOpened(filePath)];
    return {
      success: true as const,
      filePath,
      fileSize: bytes.length,
      ...(warnings.length > 0 && { warnings }),
      ...(!opened && { opened }),
    };
  });

export async function batchDocGen(requests: unknown): Promise<BatchDocgenResult> {
  const results: DocGenResult[] = [];
  // Requests after the twentieth get no result: of 25, 20 run, and the two counts add up to 20.
  for (const request of checked(z.array(z.unknown()), requests).slice(0, LARGEST_BATCH)) {
    results.push(await handleDocGen(request));
  }
  const successCount = results.filter(({ success }) => success).length;
  return {
    results,
    successCount,
    failCount: results.length - successCount,
    outputDir: getExportsDir(),
  };
}

const templateSchema = z.object({
  templatePath: z.string(),
  variables: z.optional(z.unknown()),
  outputPath: z.nullish(z.string()),
});

/** Makes the document of what is given for it. Nothing can fill the template's own text yet, and the answer says so. */
export async function fillTemplate(request: unknown): Promise<DocGenResult> {
  const { templatePath, variables, outputPath: wanted } = checked(templateSchema, request);
  if (!isAgentReadAllowed(templatePath))
    return { success: false, error: '模板路径不在允许的目录中' };
  if (!existsSync(templatePath))
    return { success: false, error: `模板文件不存在: ${templatePath}` };
  // The spread takes the raw request because checked keeps only the schema's keys, and format is
  // not among them. A wanted path of "/a/b.docx" becomes folder "/a" and name "b.docx".
  const result = await handleDocGen({
    ...(request as object),
    data: variables,
    template: parse(templatePath).name,
    ...(wanted && { outputDir: dirname(wanted), fileName: basename(wanted) }),
  });
  if (!result.success) return result;
  const warnings = ['未采用模板中的文字和版式，文档仅由所给内容生成', ...(result.warnings ?? [])];
  return { ...result, warnings };
}
