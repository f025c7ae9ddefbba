import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { eventually, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, settled } from '#page/testing/open-panel.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { deferred, noConnection, refusal, stubService } from '#page/testing/stub-service.ts';
import { chooseFiles } from '#page/ui/fields/choose-files.ts';

vi.mock('#page/ui/fields/choose-files.ts');

const names = () =>
  [...document.querySelectorAll('[aria-expanded] [title]')].map((one) => one.textContent);

test('files go up one after another, the list is loaded once, and those that failed are named', async () => {
  await openPanel('documents');
  const first = deferred();
  const answers = [first.promise, refusal(413, '文件过大'), noConnection];
  const sent = stubService({ 'POST */upload': () => answers.shift() });
  vi.mocked(chooseFiles).mockResolvedValue(
    ['a.pdf', 'b.mp4', 'c.png'].map((name) => new File(['x'], name)),
  );
  await press('上传文件');
  await eventually(() => expect(shown()).toContain('上传中...'));
  expect(sent).toHaveLength(1);
  const form = sent[0]!.body as FormData;
  expect([form.get('case_id'), form.get('auto_recognize')]).toEqual(['case-1', 'true']);

  first.resolve({});
  await settled();
  expect(sent.map(({ method }) => method)).toEqual(['POST', 'POST', 'POST', 'GET']);
  expect(shown()).toContain('「张某劳动仲裁」，请重新上传：b.mp4（文件过大）c.png（网络连接失败）');
});

test('a file is found by its summary and saved under its name; a refused one is not saved', async () => {
  const { bridge } = stubBridge({ saveDownload: (name) => ({ success: true, name, path: name }) });
  await openPanel('documents');
  await type('搜索文件', '竞业');
  expect(names()).toEqual(['劳动合同.txt']);
  await act(async () => document.querySelector<HTMLElement>('[title="劳动合同.txt"]')!.click());
  await press('下载');
  await settled();
  stubService({ '*/download': refusal(404, '文件不存在') });
  await press('下载');
  await settled();
  expect(shown()).toContain('文件不存在');
  const saved = vi.mocked(bridge.saveDownload).mock.calls;
  expect(saved.map(([name, bytes]) => [name, new TextDecoder().decode(bytes)])).toEqual([
    ['劳动合同.txt', expect.stringContaining('未约定竞业限制')],
  ]);
});

test('the service filters by category, and no file is ever shown under another case', async () => {
  await openPanel('documents');
  await press('🔍 证据材料 (1)');
  await settled();
  expect(names()).toEqual(['考勤记录.txt']);

  const [late, next] = [deferred(), deferred()];
  stubService({ '*/case-1/attachments': late.promise, '*/case-2/attachments': next.promise });
  await press('📜 合同文书 (1)');
  await press('张某劳动仲裁进行中');
  await press('赵某借贷纠纷赵某');
  expect(names()).toEqual([]);
  next.resolve({
    attachments: [{ id: 1, file_name: '借条.pdf', ai_tags: null }],
    category_counts: { x: 1 },
  });
  late.resolve({ attachments: [{ id: 2, file_name: '劳动合同.pdf' }] });
  await settled();
  expect(names()).toEqual(['借条.pdf']);
  expect(document.querySelector('[aria-pressed=true]')?.textContent).toBe('全部 (1)');
});

test.each([
  [{ cases: [] }, '暂无案件'],
  [refusal(500), '案件列表加载失败'],
])('no cases are told from a failed load', async (answer, said) => {
  stubService({ 'GET /api/legal/cases': answer });
  await openPanel('documents');
  expect(shown()).toContain(said);
});
