/*
 * Runs the documents panel by case against a stubbed service: uploading, finding and downloading
 * files, switching cases, and the page without cases. Answers held back with `deferred` let a test
 * look at the page while a request is under way and choose the order in which answers arrive. The
 * file dialog and the saving of downloads are replaced as well, so a test decides which files are
 * chosen and can read which were saved.
 */
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { eventually, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, settled } from '#page/testing/open-panel.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { deferred, noConnection, refusal, stubService } from '#page/testing/stub-service.ts';
import { chooseFiles } from '#page/ui/fields/choose-files.ts';

// With no factory given, Vitest puts mocks in place of the module's functions; the upload test
// sets what `chooseFiles` returns.
vi.mock('#page/ui/fields/choose-files.ts');

const names = () =>
  [...document.querySelectorAll('[aria-expanded] [title]')].map((one) => one.textContent);

const uploads = () =>
  [...document.querySelectorAll('[aria-label=上传列表] li')].map((item) => item.textContent);

test('files go up one after another, also behind another tab, and those that failed can be sent again', async () => {
  const lookAway = await openPanel('documents');
  const first = deferred();
  // One answer per request, in order: a.pdf waits on `first`, b.mp4 is refused, c.png finds no
  // connection, and the last is for the retry of c.png.
  const answers = [first.promise, refusal(413, '文件过大'), noConnection, {}];
  const sent = stubService({ 'POST */upload': () => answers.shift() });
  vi.mocked(chooseFiles).mockResolvedValue(
    ['a.pdf', 'b.mp4', 'c.png'].map((name) => new File(['x'], name)),
  );
  await press('上传文件');
  await eventually(() => expect(shown()).toContain('上传中...'));
  // Three files were chosen, but the second is not sent while the first is unanswered.
  expect(sent).toHaveLength(1);
  const form = sent[0]!.body as FormData;
  expect([form.get('case_id'), form.get('auto_recognize')]).toEqual(['case-1', 'true']);

  await lookAway();
  expect(uploads()).toHaveLength(3);
  first.resolve({});
  // The file that arrived has left the list; the two that failed stay, each with its reason. A
  // file of one byte reads as 0 KB.
  await eventually(() =>
    expect(uploads()).toEqual([
      'b.mp4 → 张某劳动仲裁0 KB文件过大重试',
      'c.png → 张某劳动仲裁0 KB网络连接失败重试',
    ]),
  );
  expect(shown()).toContain('已上传 1 个文件');
  await lookAway();
  await press('重试 c.png');
  await eventually(() => expect(uploads()).toHaveLength(1));
  await press('移除 b.mp4');
  expect(uploads()).toEqual([]);
});

test('a file is found by its summary and saved under its name; a refused one is not saved', async () => {
  const { bridge } = stubBridge({ saveDownload: (name) => ({ success: true, name, path: name }) });
  await openPanel('documents');
  // The word is not in the file's name, so the match must come from its other texts.
  await type('搜索文件', '竞业');
  expect(names()).toEqual(['劳动合同.txt']);
  await act(async () => document.querySelector<HTMLElement>('[title="劳动合同.txt"]')!.click());
  await press('下载');
  await settled();
  stubService({ '*/download': refusal(404, '文件不存在') });
  await press('下载');
  await settled();
  expect(shown()).toContain('文件不存在');
  // Holds the calls of both downloads; a single entry shows that the refused one saved nothing.
  const saved = vi.mocked(bridge.saveDownload).mock.calls;
  expect(saved.map(([name, bytes]) => [name, new TextDecoder().decode(bytes)])).toEqual([
    ['劳动合同.txt', expect.stringContaining('未约定竞业限制')],
  ]);
});

test('the service filters by category, and no file is ever shown under another case', async () => {
  const lookAway = await openPanel('documents');
  await eventually(() => expect(shown()).toContain('🔍 证据材料 (1)'));
  await press('🔍 证据材料 (1)');
  await settled();
  expect(names()).toEqual(['考勤记录.txt']);

  // Both answers are held back: the first case's for its newly pressed category, and the second
  // case's for its whole list.
  const [late, next] = [deferred(), deferred()];
  stubService({ '*/case-1/attachments': late.promise, '*/case-2/attachments': next.promise });
  await press('📜 合同文书 (1)');
  await press('张某劳动仲裁进行中');
  await press('赵某借贷纠纷赵某');
  // While the second case loads, the rows of the first must not stand in for it.
  expect(names()).toEqual([]);
  next.resolve({
    attachments: [{ id: 1, file_name: '借条.pdf', ai_tags: null }],
    category_counts: { x: 1 },
  });
  // The first case answers after the second, when its files are no longer wanted, and must not
  // replace them.
  late.resolve({ attachments: [{ id: 2, file_name: '劳动合同.pdf' }] });
  await settled();
  expect(names()).toEqual(['借条.pdf']);
  // The category pressed in the first case was dropped on switching. The one file counts under
  // "all".
  expect(document.querySelector('[aria-pressed=true]')?.textContent).toBe('全部 (1)');

  // A file would go up to the case that stands there.
  await lookAway();
  await settled();
  expect(names()).toEqual(['借条.pdf']);
});

test.each([
  [{ cases: [] }, '暂无案件'],
  [refusal(500), '案件列表加载失败'],
])('no cases are told from a failed load', async (answer, said) => {
  // An empty list and a failed request both leave nothing to pick, but must read differently.
  stubService({ 'GET /api/legal/cases': answer });
  await openPanel('documents');
  expect(shown()).toContain(said);
});
