/*
 * Tests the document channels through the bridge that `startBridge` sets up: making one document,
 * making a batch, filling a template and listing the exports. The recurring checks are the answer,
 * the files on disk, and that a refusal leaves nothing behind. Some tests make the opener or the
 * file writer fail in order to see how the answer reports it.
 */
import { mkdirSync, readdirSync, readFileSync, rmSync, statSync, symlinkSync } from 'node:fs';
import { basename, join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import type { BatchDocgenResult, DocGenResult, ExportFileInfo } from '#bridge/records/documents.ts';
import { put, refused, startBridge } from '../testing/start.ts';
import { usableFileName } from '#bridge/rules/file-name.ts';

// Ends workers that a test may have started and gives back the real date, so that neither reaches
// the next test.
afterEach(async () => {
  vi.useRealTimers();
  await (await import('../../support/workers/run-worker.ts')).stopWorkers();
});

const drawing = { format: 'svg', data: { content: '<svg/>' }, autoOpen: false };

test('a document gets a name from the time, lands in the exports folder, opens and is listed', async () => {
  const { call, exportsDir, opened } = await startBridge();
  // Only `Date` is faked, so timers keep running. Month 2 is March, and the half second is dropped
  // from the name.
  vi.useFakeTimers({ now: new Date(2026, 2, 5, 8, 9, 10, 500), toFake: ['Date'] });
  const result = await call('docgen', { format: 'docx', data: { sections: [] }, fileName: null });
  const filePath = join(exportsDir, 'Kiv_2026-03-05T08-09-10.docx');
  expect(result).toEqual({ success: true, filePath, fileSize: statSync(filePath).size });
  expect(opened).toEqual([filePath]);

  // `B.PDF` is the one that counts: the others are a text file, a name starting with `~$`, and a
  // folder called `folder.pdf` with a file inside.
  for (const name of ['a.txt', '~$a.docx', 'folder.pdf/b.pdf', 'B.PDF'])
    put(join(exportsDir, name));
  const listed = await call<ExportFileInfo[]>('listExports');
  expect(listed.map(({ format }) => format).toSorted()).toEqual(['docx', 'pdf']);
  expect(listed[0]!.created >= listed[1]!.created).toBe(true);
  rmSync(exportsDir, { recursive: true });
  // Listing makes the deleted folder again; otherwise `readdirSync` would throw.
  expect([await call('listExports'), readdirSync(exportsDir)]).toEqual([[], []]);
});

// The two long titles stay within 120 bytes of UTF-8: 40 × 3 = 120, and 1 + 29 × 4 = 117, where
// one more emoji would make 121. No emoji is cut in half.
test.each([
  ['年报', '年报.xlsx'],
  ['年报.XLSX', '年报.XLSX'],
  ['run.bat', 'run.bat.xlsx'],
  ['2025/2026: 年报?\n草稿. ', '2025_2026_ 年报_ 草稿.xlsx'],
  ['C:\\Users\\li\\年报.xlsx', '年报.xlsx'],
  ['\u202e发票\u200f\u2066', '发票.xlsx'],
  ['NUL', '_NUL.xlsx'],
  [' .. ', 'Kiv.xlsx'],
  ['长'.repeat(300), `${'长'.repeat(40)}.xlsx`],
  [`a${'😀'.repeat(300)}`, `a${'😀'.repeat(29)}.xlsx`],
])('the title %j gives a usable name', (title, name) => {
  expect(usableFileName(title, 'xlsx')).toBe(name);
});

test('a document that nothing opens is made all the same, and says so', async () => {
  const { call, exportsDir, platform } = await startBridge();
  platform.outside.openPath = () => Promise.reject(new Error('没有能打开它的程序'));
  expect(await call('docgen', { ...drawing, fileName: '图', autoOpen: true })).toEqual({
    success: true,
    filePath: join(exportsDir, '图.svg'),
    fileSize: 6,
    warnings: ['「图.svg」已生成，但未能自动打开'],
    opened: false,
  });
});

test('a batch runs twenty, goes on after a failure, and overwrites nothing', async () => {
  const { call, exportsDir, opened } = await startBridge();
  const edited = put(join(exportsDir, '图.svg'), '改过');
  // 25 requests, of which 20 run: `null` fails and 19 drawings succeed. `图.svg` is taken, so the
  // first drawing becomes `图 (2).svg` and the nineteenth, at index 19, `图 (20).svg`.
  const requests = [null, ...Array.from({ length: 24 }, () => ({ ...drawing, fileName: '图' }))];
  const batch = await call<BatchDocgenResult>('batchDocgen', requests);
  expect(batch).toMatchObject({ successCount: 19, failCount: 1, outputDir: exportsDir });
  expect(batch.results[19]).toMatchObject({ filePath: join(exportsDir, '图 (20).svg') });
  expect([readFileSync(edited, 'utf8'), opened]).toEqual(['改过', []]);
  await expect(call('batchDocgen', {})).rejects.toThrow('参数格式不正确');
});

test('what can’t be made is refused in Chinese and leaves no file', async () => {
  const { call, exportsDir } = await startBridge();
  const cases: [string, unknown, string][] = [
    ['txt', {}, '不支持的格式: txt'],
    ['svg', {}, 'SVG 内容为空，data 中需包含 svgContent 或 content 字段'],
    ['docx', {}, 'Word 文档内容不完整：缺少正文'],
    ['xlsx', { sheets: '表' }, 'Excel 工作簿内容不完整：缺少工作表'],
  ];
  for (const [format, data, error] of cases)
    expect(await call('docgen', { format, data })).toEqual(refused(error));
  expect(readdirSync(exportsDir)).toEqual([]);
});

test(
  'nothing is written outside, into the data folder, or through a link',
  { tags: 'linux' },
  async () => {
    const { call, root, documents, data, temp } = await startBridge();
    const write = (more: object) => call<DocGenResult>('docgen', { ...drawing, ...more });
    const outside = join(root, 'outside');
    mkdirSync(outside);
    // This link leads to a folder that exists, the next two to places that don't, since a link
    // without a target can look like a free name.
    symlinkSync(outside, join(temp, 'out'));
    symlinkSync(join(outside, 'folder'), join(temp, 'nowhere'));
    symlinkSync(join(outside, 'file'), join(temp, 'a.svg'));
    for (const more of [
      ...[documents, data, join(temp, 'out')].map((outputDir) => ({ outputDir })),
      { fileName: '../../../a' },
    ]) {
      expect(await write(more)).toEqual(refused('输出目录不在允许的写入目录中'));
    }
    // A dangling link and a plain file in the folder's place get past the refusal above and fail
    // while saving; the pattern wants the reason in Chinese.
    for (const outputDir of [join(temp, 'nowhere'), put(join(temp, 'file'))]) {
      expect(await write({ outputDir })).toEqual(
        refused(expect.stringMatching(/^无法保存文件：\p{Script=Han}/u)),
      );
    }
    // The link `a.svg` takes the name although its target doesn't exist, so the drawing goes
    // beside it.
    const beside = await write({ outputDir: temp, fileName: 'a' });
    expect(beside.success && basename(beside.filePath)).toBe('a (2).svg');
    expect(readdirSync(outside)).toEqual([]);
  },
);

test('a full disk leaves no half file; a file that no program opens is still made', async () => {
  const { call, exportsDir, platform } = await startBridge();
  const full = Object.assign(new Error('no space left on device'), { code: 'ENOSPC' });
  // Fails a single time, so the second document below is really written.
  vi.spyOn(
    await import('../../support/files/atomic-file.ts'),
    'writeFileAtomic',
  ).mockRejectedValueOnce(full);
  expect(await call('docgen', drawing)).toEqual(refused('无法保存文件：磁盘已满，请先清理'));
  expect(readdirSync(exportsDir)).toEqual([]);
  platform.outside.openPath = () => Promise.reject(new Error('没有能打开它的程序'));
  expect(await call('docgen', { ...drawing, autoOpen: true })).toMatchObject({ success: true });
});

test('a template is checked; the document is made of what is given, and says that the template is not in it', async () => {
  const { call, root, temp, exportsDir } = await startBridge();
  const fill = (templatePath: string, more = {}) =>
    call<DocGenResult>('fillTemplate', {
      templatePath,
      format: 'docx',
      variables: { sections: [] },
      autoOpen: false,
      ...more,
    });
  const path = join(temp, '合同.dotx');
  expect(await fill(join(root, 'a.docx'))).toEqual(refused('模板路径不在允许的目录中'));
  expect(await fill(path)).toEqual(refused(`模板文件不存在: ${path}`));
  const made = await fill(put(path));
  expect(made).toMatchObject({
    filePath: expect.stringContaining(join(exportsDir, '合同_')),
    warnings: [expect.stringContaining('未采用模板')],
  });
  const outputPath = join(temp, '华信合同.docx');
  expect(await fill(path, { outputPath })).toMatchObject({ filePath: outputPath });
  // The variables are the document's data, so without `sections` the answer is the one that
  // `docgen` gives.
  expect(await fill(path, { variables: {} })).toEqual(refused('Word 文档内容不完整：缺少正文'));
});
