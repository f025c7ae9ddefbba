import { strToU8, zipSync } from 'fflate';
import { Refusal, Reply } from '../http/routes.ts';
import { html, page } from '../web/html.ts';
import type { Run } from './runs.ts';
import { detailOf } from './views.ts';

const WORDS: Record<string, string> = {
  draft: '未开始',
  running: '执行中',
  awaiting_approval: '待审批',
  completed: '已完成',
  cancelled: '已取消',
};

const rowsOf = (run: Run) =>
  detailOf(run).steps.map(({ step_name, status, elapsed_ms }) => [
    step_name,
    WORDS[status] ?? status,
    elapsed_ms ? `${(elapsed_ms / 1000).toFixed(1)} 秒` : '-',
  ]);

const HEAD = ['步骤', '状态', '用时'];

const markdownOf = (run: Run) => `# ${run.name}

创建于 ${new Date(run.created).toLocaleString('zh-CN')}，编号 ${run.id}。演示数据。

| ${HEAD.join(' | ')} |
|---|---|---:|
${rowsOf(run)
  .map((row) => `| ${row.join(' | ')} |`)
  .join('\n')}
`;

const file = (name: string, type: string, bytes: Uint8Array) =>
  new Reply(200, bytes, {
    'Content-Type': type,
    'Content-Disposition': `attachment; filename="${name}"`,
  });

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
      return file(`${run.id}.md`, 'text/markdown; charset=utf-8', strToU8(markdown));
    case 'pdf': {
      const { layOut } = await import('../design/layout.ts');
      const { toPdf } = await import('../design/paint.ts');
      return new Reply(200, toPdf(layOut(markdown), 'light', run.name), {
        'Content-Type': 'application/pdf',
      });
    }
    case 'excel': {
      const { default: excel } = await import('exceljs');
      const book = new excel.Workbook();
      book.addWorksheet('步骤').addRows([HEAD, ...rowsOf(run)]);
      const type = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';
      return file(`${run.id}.xlsx`, type, new Uint8Array(await book.xlsx.writeBuffer()));
    }
    case 'zip':
      return file(
        `${run.id}.zip`,
        'application/zip',
        zipSync({ [`${run.id}.md`]: strToU8(markdown) }),
      );
    default:
      throw new Refusal(422, `不支持的格式：${format}`);
  }
}
