/*
 * Downloads a document that the service makes for a tool. The tool's address and file name are
 * both texts with {holes}, filled from the values of the form: first the address, then the
 * request, then the name under which the blob is saved. An error thrown on the way ends as a
 * failed result with a text to show, so callers look at success instead of catching.
 */
import { failureText, inChinese } from '#page/service/errors.ts';
import { requestFile, serviceUrl } from '#page/service/requests/request.ts';
import { downloadFile } from '#page/files/download.ts';
import type { ToolDefinition } from '#page/solutions/tool-records.ts';

export type ToolExportResult =
  | { success: true; fileName: string }
  | { success: false; error: string };

type ExportTool = Pick<ToolDefinition, 'apiPath' | 'method' | 'fileNameTemplate' | 'fields'>;

/** Puts values into a text's {holes}; those without a value stay. */
const fill = (text: string, valueOf: (key: string) => string | undefined): string =>
  text.replace(/\{(\w+)\}/g, (hole, key: string) => valueOf(key) || hole);

function addressOf(
  { apiPath, fields }: ExportTool,
  values: Record<string, string>,
  format: string,
): URL {
  // A missing or blank value gives an empty text, so its hole stays open for the check below.
  // Braces that were typed become %7B and %7D here and can't pass for a hole.
  const path = fill(apiPath, (key) => encodeURIComponent(values[key]?.trim() ?? ''));
  const open = /\{(\w+)\}/.exec(path);
  if (open) {
    const label = fields?.find(({ key }) => key === open[1])?.label;
    throw new Error(`还没有填写${label ? `「${label}」` : ` ${open[1]}`}`);
  }
  const url = new URL(serviceUrl(path));
  url.searchParams.set('format', format);
  return url;
}

/** Has the service make a document, and offers it as a download. A value without a hole is not sent. */
export async function downloadToolExport(
  tool: ExportTool,
  values: Record<string, string>,
  format: string,
): Promise<ToolExportResult> {
  const { method = 'GET', fileNameTemplate = '{ticker}_report.{ext}' } = tool;
  try {
    const address = addressOf(tool, values, format);
    const { blob } = await requestFile(address.href, {
      method,
      timeoutMs: 60_000,
      refused: (status, serviceText) =>
        inChinese(serviceText, '下载失败') ??
        (status < 300 ? '下载失败' : `服务器错误 (${status})`),
    });
    // The chosen format comes last and wins over a value of the same key.
    const names: Record<string, string> = { ...values, ext: format, format };
    const fileName = fill(fileNameTemplate, (key) => names[key]);
    return { success: true, fileName: await downloadFile(blob, fileName) };
  } catch (error) {
    return { success: false, error: failureText(error, '下载失败') };
  }
}
