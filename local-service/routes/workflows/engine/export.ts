/*
 * Turns a workflow run into a file or page in one of five formats. All of them rest on the same
 * rows, one per step with name, status and time. Markdown is the source of the PDF too, while HTML
 * and Excel are built from the rows directly. The zip calls the export again for three other
 * formats and packs the results.
 */
import { strToU8, zipSync } from 'fflate';
import { download, excelFile, pdfFile } from '#local-service/files/download.ts';
import { HttpError, type Reply } from '#local-service/http/routes.ts';
import { html, page } from '#local-service/web/html.ts';
import type { Run } from './run.ts';
import { detailOf } from './views.ts';

const WORDS: Record<string, string> = {
  draft: '未开始',
  running: '执行中',
  awaiting_approval: '待审批',
  completed: '已完成',
  cancelled: '已取消',
};

/**
 * A status without a Chinese word is shown as it is. 1234 ms becomes 1.2 秒, and a step with no
 * time or with 0 gets a dash.
 */
const rowsOf = (run: Run) =>
  detailOf(run).steps.map(({ step_name, status, elapsed_ms }) => [
    step_name,
    WORDS[status] ?? status,
    elapsed_ms ? `${(elapsed_ms / 1000).toFixed(1)} 秒` : '-',
  ]);

/**
 * The order must match the cells of rowsOf. The line under the Markdown heading has three columns
 * as well, so a new column has to be added in all three places.
 */
const HEAD = ['步骤', '状态', '用时'];

const markdownOf = (run: Run) => `# ${run.name}

创建于 ${new Date(run.created).toLocaleString('zh-CN')}，编号 ${run.id}。演示数据。

| ${HEAD.join(' | ')} |
|---|---|---:|
${rowsOf(run)
  .map((row) => `| ${row.join(' | ')} |`)
  .join('\n')}
`;

const tableRow = (cells: string[]) =>
  html`<tr>
    ${cells.map((cell) => html`<td>${cell}</td>`)}
  </tr>`;

/** The record of a run, to read or to keep. */
export async function exportRun(run: Run, format: string): Promise<Reply> {
  const markdown = markdownOf(run);
  switch (format) {
    case 'html': {
      return page(
        run.name,
        html`<div class="wide">
          <h2>${run.name}</h2>
          <p class="note">${run.id}</p>
          <table>
            <tr>
              ${HEAD.map((name) => html`<th>${name}</th>`)}
            </tr>
            ${rowsOf(run).map(tableRow)}
          </table>
        </div>`,
      );
    }
    case 'markdown':
      return download(`${run.name}.md`, markdown);
    case 'pdf':
      return pdfFile(run.name, markdown);
    case 'excel':
      return excelFile(run.name, { 步骤: [HEAD, ...rowsOf(run)] });
    case 'zip': {
      const files: Record<string, Uint8Array> = {};
      // Keys are file extensions and values are format names. As zip is not among them, the call
      // below goes only one level deep.
      for (const [extension, one] of Object.entries({
        html: 'html',
        md: 'markdown',
        xlsx: 'excel',
      })) {
        // The body is text for some formats and bytes for others. zipSync takes bytes, so text is
        // first encoded as UTF-8.
        const body = (await exportRun(run, one)).body as string | Uint8Array;
        files[`${run.id}.${extension}`] = typeof body === 'string' ? strToU8(body) : body;
      }
      return download(`${run.name}.zip`, zipSync(files));
    }
    default:
      throw new HttpError(422, `不支持的格式：${format}`);
  }
}
