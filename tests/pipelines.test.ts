/*
 * Runs pipeline templates from files in a folder to the finished document and reads that document
 * back to check its content. The program's own channels do the work on an in-memory platform,
 * while a local service plays the AI. `runTemplate` is the common path: it writes the inputs, runs
 * the steps, compares the reported progress and parses the first output. Window and platform are
 * shared, so it clears their records on each run.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { PipelineResult, PipelineStepResult } from '#bridge/records/pipeline.ts';
import { excelFile, pdfFile, wordFile } from '#local-service/files/download.ts';
import type { Reply } from '#local-service/http/routes.ts';
import { startService, type RunningService } from '#local-service/server.ts';
import { getPipelineTemplates } from '#bridge/rules/pipeline-templates.ts';
import { setPipelineMainWindow, setupDataPipelineIPC } from '#main/local-app/pipeline/channels.ts';
import { usePlatform } from '#main/platform/index.ts';
import { memoryPlatform } from '#main/platform/memory.ts';
import { parseFile } from '#main/readers/file-intel/parse-file.ts';
import { updateSession } from '#main/storage/session/session.ts';
import { stopWorkers } from '#main/support/workers/run-worker.ts';
import { createWindow } from '#main/shell/main-window.ts';
import { discard } from './window.ts';

// Each template from a real folder, through the service on this machine, to the document that is opened.

const desktop = memoryPlatform();
let service: RunningService;

// The platform must be in place before channels and window are made, and the window must exist
// before it can be handed to the pipeline. The token is stored last, so that the steps run as a
// signed-in user.
beforeAll(async () => {
  service = await startService();
  vi.stubEnv('KIV_API_ORIGIN', service.origin);
  usePlatform(desktop.platform);
  setupDataPipelineIPC();
  createWindow();
  setPipelineMainWindow(desktop.windows[0]);
  updateSession({ auth_token: service.accounts.signIn('demo@kiv.example', 'secret').access_token });
});
afterAll(async () => {
  await Promise.all([service.close(), stopWorkers()]);
  discard(desktop.root);
});

/** Answers the result, and the document as it reads back. */
async function runTemplate(id: string, contents: Record<string, string | Promise<Reply>>) {
  const folder = join(desktop.platform.folders.documents, id);
  // Fails if the folder exists already, so each template can be run only once in this file.
  mkdirSync(folder);
  for (const [name, content] of Object.entries(contents)) {
    // A string is written as it stands, which also allows damaged files. Generated documents come
    // as a reply whose body holds the bytes.
    writeFileSync(
      join(folder, name),
      typeof content === 'string' ? content : ((await content).body as Uint8Array),
    );
  }
  const { steps } = getPipelineTemplates()[id]!;
  // A template that begins by reading gets the files by name, in the order of `contents`. Others
  // have to find them through `firstDirPath`.
  if (steps[0]?.type === 'read') {
    steps[0].params = { files: Object.keys(contents).map((name) => join(folder, name)) };
  }
  const window = desktop.windows[0]!;
  window.events.length = 0;
  const result = (await desktop.call('dataPipeline:executeTemplate', id, {
    steps,
    firstDirPath: folder,
    agentBaseUrl: `${service.origin}/api/finance`,
  })) as PipelineResult;

  expect(result.error).toBeUndefined();
  const events = window.sent('dataPipeline:progress') as PipelineStepResult[];
  // Each step must report `done` exactly once and in the template's order.
  expect(events.filter(({ status }) => status === 'done').map(({ label }) => label)).toEqual(
    steps.map(({ label }) => label),
  );
  // `splice(0)` also empties the record, so the next run is compared with its own documents only.
  expect(result.outputFiles).toEqual(desktop.recorded.opened.splice(0));
  return { result, ...(await parseFile({ filePath: result.outputFiles[0]!, maxChars: Infinity })) };
}

test('contracts are reviewed one by one; a damaged one is named', async () => {
  const { text, fileName } = await runTemplate('contract-review', {
    '1 损坏.docx': 'PK',
    '2 租赁.docx': wordFile('租赁合同', '租期三年。'),
    '3 采购.pdf': pdfFile('采购合同', '货到付款。'),
  });
  expect(fileName).toMatch(/^合同批量审查报告_.*\.docx$/);
  // The pattern fixes the order as well: the damaged file is named with its failure, and the two
  // after it are still reviewed.
  expect(text).toMatch(
    /1 损坏.docx\s+未能完成：[^]*2 租赁.docx[^]*演示数据[^]*3 采购.pdf[^]*演示数据/,
  );
});

test('invoices become a table of their fields, with those that could not be read at its end', async () => {
  const { tables } = await runTemplate('invoice-summary', {
    'a.jpg': 'JFIF',
    'b.pdf': pdfFile(
      '增值税专用发票',
      '发票号码：25312000000123456789\n\n销售方：华信商贸\n\n金额：1,200.50\n\n税额：156.07',
    ),
  });
  // `a.jpg` went in first but comes out last, because it failed. The amount loses its thousands
  // comma and final zero, so 1,200.50 reads 1200.5.
  expect(tables?.[0]).toMatchObject([
    {
      输入: 'b.pdf',
      发票号: '25312000000123456789',
      卖方: '华信商贸',
      金额: '1200.5',
      状态: '完成',
    },
    { 输入: 'a.jpg', 'AI 分析结果': '不支持解析的文件类型: .jpg', 状态: '失败' },
  ]);
});

test('each customer of a list gets a chapter under their name', async () => {
  const { text } = await runTemplate('customer-analysis', {
    '名单.xlsx': excelFile('名单', {
      客户: [
        ['序号', '客户'],
        [1, '华信商贸'],
        [2, '远航物流'],
      ],
    }),
  });
  // With the `m` flag `^` matches at each line, so a name has to open its own line and be followed
  // by its own analysis.
  expect(text).toMatch(/^华信商贸\n[^]*演示数据[^]*^远航物流\n[^]*演示数据/m);
});

test('statements are analysed', async () => {
  const { text, result } = await runTemplate('financial-analysis', {
    '报表.xlsx': excelFile('报表', {
      利润表: [
        ['项目', '金额'],
        ['营业收入', 980_000],
      ],
    }),
  });
  expect(text).toMatch(/财务分析报告[^]*演示数据/);
  expect(result.warnings).toBeUndefined();
});

test('the translation of a long document says where it ends', async () => {
  // The sentence has 13 characters, so 1000 of them make 13,000, which is above the 10,000 named
  // in the notice.
  const { text } = await runTemplate('document-translation', {
    '章程.docx': wordFile('章程', '股东应当按期足额缴纳出资。'.repeat(1000)),
  });
  expect(text).toContain('请注意：「章程.docx」篇幅过长，AI 只处理了前 10000 个字符');
});

test('a merge loses no row of a long table and no column of a wide one', async () => {
  // Simply 24 different headings, 202401 to 202424, and not real months throughout.
  const months = Array.from({ length: 24 }, (_, at) => `${202_401 + at}`);
  const long = Array.from({ length: 3000 }, (_, at) => `客户${at},${'备注'.repeat(20)}`);
  const { tables, columns } = await runTemplate('multi-file-merge', {
    'a.csv': ['客户,备注', ...long].join('\n'),
    'b.xlsx': excelFile('月报', {
      一: [
        ['客户', ...months],
        ['华信商贸', ...months.map((_, at) => at + 0.5)],
      ],
    }),
  });
  expect(columns?.[0]).toEqual(['客户', '备注', ...months, '来源文件']);
  // 3000 rows from the CSV and one from the workbook. The last heading is at index 23, so its cell
  // holds 23 + 0.5, and columns are matched by heading because only 客户 is in both files.
  expect(tables?.[0]).toHaveLength(3001);
  expect(tables?.[0]?.at(-1)).toMatchObject({ 客户: '华信商贸', 202424: '23.5' });
});
