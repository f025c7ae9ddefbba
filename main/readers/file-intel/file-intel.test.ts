import { existsSync, readFileSync, symlinkSync, utimesSync } from 'node:fs';
import { join } from 'node:path';
import { describe, expect, test, vi } from 'vitest';
import type {
  BatchAnalyzeResult,
  ClassifiedScan,
  FileIntelPipelineResult,
  ScanResult,
} from '#bridge/records/readers.ts';
import { useDesk } from '../testing/desk.ts';

/** Windows lists what lies in a OneDrive folder as links. */
const inOneDrive = vi.hoisted(() => ({ on: false }));
vi.mock('node:fs/promises', async (original) => {
  const fs = await original<typeof import('node:fs/promises')>();
  const readdir = async (folder: string, options: { withFileTypes: true }) => {
    const entries = await fs.readdir(folder, options);
    const asLink = { isFile: () => false, isDirectory: () => false, isSymbolicLink: () => true };
    return inOneDrive.on ? entries.map((entry) => Object.assign(entry, asLink)) : entries;
  };
  return { ...fs, readdir };
});

const desk = useDesk();
const { put, call } = desk;

/** The first is the newest. */
const newestFirst = (...paths: string[]): void =>
  paths.forEach((path, at) => utimesSync(path, 0, 1_000_000 - at));

describe('a scan', () => {
  const scan = (more: object = {}) =>
    call<ScanResult>('fileIntel:scanDir', { dirPath: desk.folder, ...more });
  const names = async (more: object) => (await scan(more)).files.map(({ name }) => name).toSorted();

  test('lists office files, newest first, and groups them', async () => {
    newestFirst(put('c.xls', 'x'), put('a.PDF', 'x'.repeat(1534)), put('b.xlsx', 'x'));
    for (const name of ['~$b.xlsx', '.a.txt', 'a.exe', 'pdf', '下级/a.txt']) put(name, 'x');
    expect(await call<ClassifiedScan>('fileIntel:scanAndClassify', desk.folder)).toMatchObject({
      scan: {
        files: [{ name: 'c.xls' }, { ext: '.pdf', type: 'pdf' }, { sizeHuman: '1 B' }],
        totalSizeHuman: '1.5 KB',
        typeSummary: { excel: 2, pdf: 1 },
        truncated: false,
        foldersLeftOut: 1,
      },
      classified: { excel: [{ name: 'c.xls' }, { name: 'b.xlsx' }], pdf: [{ name: 'a.PDF' }] },
    });
    expect(await names({ fileTypes: ['PDF', '.exe'] })).toEqual(['a.PDF', 'a.exe']);
    expect(await scan({ maxFiles: 2 })).toMatchObject({ totalFiles: 2, truncated: true });
  });

  test('goes three levels down, and follows no link', { tags: 'linux' }, async () => {
    for (const name of ['0.txt', 'a/b/c/3.txt', 'a/b/c/d/4.txt', '.git/1.txt']) put(name, '');
    symlinkSync(desk.folder, join(desk.folder, 'a/环'));
    expect(await names({ recursive: true })).toEqual(['0.txt', '3.txt']);
    expect(await names({ recursive: true, maxDepth: 999 })).toEqual(['0.txt', '3.txt', '4.txt']);
    inOneDrive.on = true;
    expect(await names({ recursive: true })).toEqual(['0.txt', '3.txt']);
    inOneDrive.on = false;
  });

  test('takes a folder elsewhere only once the user has picked it', async () => {
    const dirPath = join(import.meta.dirname, '../testing');
    expect((await scan({ dirPath })).error).toBe('路径不在允许的读取目录中');
    expect(await call('fileIntel:selectDir')).toBeNull();
    desk.desktop.picks.push([dirPath]);
    expect(await call('fileIntel:selectDir')).toBe(dirPath);
    expect(await names({ dirPath })).toEqual(['README.md']);
    expect((await scan({ dirPath: join(dirPath, '无') })).error).toMatch(/^目录不存在: /);
    expect((await scan({ dirPath: 7 })).success).toBe(false);
  });
});

describe('a batch', () => {
  const analyze = (operation: string) =>
    call<BatchAnalyzeResult>('fileIntel:batchAnalyze', { dirPath: desk.folder, operation });

  test('passes over pictures, goes on after a bad file and reports each', async () => {
    newestFirst(put('password.pdf'), put('图.png', 'x'), put('ledger.xlsx'));
    const batch = await analyze('extract');
    expect(batch).toMatchObject({
      success: true,
      totalFiles: 2,
      processedFiles: 1,
      results: [
        { status: 'error', error: expect.stringContaining('密码') as string },
        { extractedData: { tableCount: 2, totalRows: 5, dates: ['2024-03-05', '2024-12-31'] } },
      ],
    });
    expect(batch.results[1]?.summary).toMatch(
      /^ledger.xlsx（excel） \| \d+ 字 \| 3 个工作表 \| 5 行数据 \| \n摘要: \[Sheet: 明细] 部门 .*\.{3}$/,
    );
    expect(desk.window.sent('fileIntel:batchProgress')).toEqual([
      { current: 1, total: 2, file: 'password.pdf', status: 'processing' },
      { current: 1, total: 2, file: 'password.pdf', status: 'error' },
      { current: 2, total: 2, file: 'ledger.xlsx', status: 'processing' },
      { current: 2, total: 2, file: 'ledger.xlsx', status: 'done' },
    ]);
  });

  test('finds amounts, dates and the columns in the file’s order', async () => {
    put('a.csv', '项目,2024\n"¥1,200.50元、3 万元、100万",2024年3月5日 2024/3/5 2024-03-05');
    expect((await analyze('extract')).results[0]?.extractedData).toMatchObject({
      columnHeaders: ['项目', '2024'],
      amounts: ['1,200.50元', '3万元'],
      dates: ['2024-03-05'],
    });
  });

  test.each([
    ['CONTRACT.txt', '', '合同'],
    ['a.txt', '发票随合同寄出', '合同'],
    ['a.txt', '税额 13 元', '发票'],
    ['a.txt', '你好', '其他文档'],
  ])('classes %s holding %j as %s', async (name, text, classification) => {
    put(name, text);
    expect((await analyze('classify')).results).toMatchObject([{ classification }]);
  });
});

describe('the small pipeline', () => {
  type StepRow = [action: string, params?: object];
  const run = (...rows: StepRow[]) =>
    call<FileIntelPipelineResult>('fileIntel:pipeline', {
      inputFiles: [put('a.csv', '甲\n1\n2'), put('b.txt', '会议纪要')],
      steps: [['read'], ...rows].map(([action, params = {}]) => ({ action, params })),
    });

  test.each<[StepRow, unknown]>([
    [['filter', { type: 'fileType', value: 'csv' }], [{ fileName: 'a.csv' }]],
    [['filter', { type: 'contains', value: '纪要' }], [{ fileName: 'b.txt' }]],
    [['filter', { type: 'minSize', minBytes: 12 }], [{ fileName: 'b.txt' }]],
    [
      ['transform', { operation: 'summarize' }],
      [{ fileType: 'csv' }, { classification: '会议记录' }],
    ],
    [['transform', { operation: 'extract_tables' }], [[{ 甲: '1' }, { 甲: '2' }]]],
    [
      ['transform', { operation: 'merge_text' }],
      '=== a.csv ===\n甲\n1\n2\n\n=== b.txt ===\n会议纪要',
    ],
    [['merge'], [{ 甲: '1' }, { 甲: '2' }, { fileName: 'b.txt' }]],
  ])('%j', async (step, outputData) => {
    expect(await run(step)).toMatchObject({ success: true, stepsCompleted: 2, outputData });
  });

  test('names an output file only when it wrote one', async () => {
    const outputPath = join(desk.folder, '结果.json');
    for (const [params, reason] of [
      [{ outputPath, format: 'xlsx' }, '不支持的输出格式: xlsx'],
      [{}, '未指定输出路径'],
      [{ outputPath: '/结果.json' }, '输出路径不在允许的写入目录中'],
    ] as const) {
      const { error, ...result } = await run(['write', params]);
      expect(error).toContain(reason);
      expect(result).toMatchObject({ success: false, stepsCompleted: 1 });
    }
    expect(existsSync(outputPath)).toBe(false);

    desk.window.events.length = 0;
    const result = await run(['write', { outputPath }]);
    expect(JSON.parse(readFileSync(result.outputPath!, 'utf8'))).toEqual(result.outputData);
    expect(desk.window.sent('fileIntel:pipelineProgress')).toEqual([
      { step: 1, total: 2, action: 'read', status: 'running' },
      { step: 1, total: 2, action: 'read', status: 'done' },
      { step: 2, total: 2, action: 'write', status: 'running' },
      { step: 2, total: 2, action: 'write', status: 'done' },
    ]);
  });
});
