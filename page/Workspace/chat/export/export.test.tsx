/*
 * Presses the buttons of the export toolbar and checks what reaches the desktop bridge and what
 * the user is told. The bridge is made of three mocks: one answers with the chosen path, one takes
 * the file's bytes, one turns a page into a PDF. Before each test the toasts are emptied and a
 * toolbar is mounted, so a test only has to set the replies and press. The last test calls the
 * page builder directly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { eventually, mount, press } from '#page/testing/mount.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { ToastStore } from '#page/ui/overlays/toasts/toasts.ts';
import { ChatMessageBubble } from '../messages/ChatMessageBubble.tsx';
import { ChatMessageStore } from '../stores/message-store.ts';
import { AnswerExportToolbar } from './AnswerExportToolbar.tsx';
import { buildPrintableHtml } from './printable.ts';

/**
 * Resolves with the chosen path, or with null when the user closes the dialog.
 */
const saveFile = vi.fn<(options?: object) => Promise<string | null>>();
const writeFile = vi.fn();
const printToPDF = vi.fn();
const said = () => ToastStore.getState().toasts.map(({ message }) => message);

beforeEach(async () => {
  stubBridge({ saveFile, writeFile, printToPDF });
  ToastStore.setState({ toasts: [] });
  const sources = [{ title: '《民法典》<第 628 条>', authority: '全国人大', expired: true }];
  // The title has a slash, which can't stand in a file name, and the content has an angle bracket,
  // which must be escaped in a page but not in Markdown.
  await mount(<AnswerExportToolbar content="**赔偿** <2N>" title="甲/乙：1" sources={sources} />);
});
afterEach(() => {
  // Takes away the replies as well as the recorded calls, so `mock.calls[0]` is the first call of
  // the test at hand.
  vi.resetAllMocks();
});

test('an answer is written where the user says, in its own letters', async () => {
  saveFile.mockResolvedValue('/文件/答.md');
  writeFile.mockResolvedValue({ success: true });
  await press('导出 Markdown');
  // The slash is replaced, while the full-width colon may stay.
  expect(saveFile.mock.calls[0]![0]).toMatchObject({ defaultPath: '甲-乙：1.md' });
  const [path, data] = writeFile.mock.calls[0] as [string, string];
  // The file crosses the bridge as base64, so it is decoded before it is compared.
  expect([path, Buffer.from(data, 'base64').toString()]).toEqual(['/文件/答.md', '**赔偿** <2N>']);
  expect(said()).toEqual(['已保存到 /文件/答.md']);
});

test('an answer goes without the notes on what was done with its actions', async () => {
  const answer = '答'.repeat(60);
  const { addMessage, appendToMessage } = ChatMessageStore.getState();
  const id = addMessage({ role: 'assistant', content: answer });
  for (const note of ['✓ 本地计算', '⚡ 操作完成：1 项完成'])
    appendToMessage(id, `\n\n---\n${note}`);
  const message = ChatMessageStore.getState().messages.at(-1)!;
  await mount(<ChatMessageBubble message={message} />);
  saveFile.mockResolvedValue('/文件/答.md');
  writeFile.mockResolvedValue({ success: true });
  // The toolbar from `beforeEach` has a button of the same name; the selector points to the bubble
  // mounted last.
  await press('导出 Markdown', 'body > :last-child');
  const [, data] = writeFile.mock.calls[0] as [string, string];
  expect(Buffer.from(data, 'base64').toString()).toBe(answer);
});

test('a client gets the answer as it is drawn, with its sources', async () => {
  printToPDF.mockResolvedValue({ success: true, data: 'JVBERg==' });
  saveFile.mockResolvedValue('/文件/答.pdf');
  writeFile.mockResolvedValue({ success: true });
  await press('打印或 PDF');
  // The drawing code is imported on demand, so the toast may come some time after the press.
  await eventually(() => expect(said()).toEqual(['已保存到 /文件/答.pdf']));
  const page = printToPDF.mock.calls[0]![0] as string;
  expect(page).toContain('<h1>甲/乙：1</h1><p><strong>赔偿</strong> &lt;2N&gt;</p>');
  expect(page).toContain('<li>《民法典》&lt;第 628 条&gt;，全国人大，已过期</li>');
});

test('a refusal is said, a change of mind is not', async () => {
  // Holds for one call only: the first export is called off, the later ones get a path.
  saveFile.mockResolvedValueOnce(null);
  await press('导出 Markdown');
  expect(writeFile).not.toHaveBeenCalled();
  saveFile.mockResolvedValue('/etc/答.md');
  writeFile.mockResolvedValue({ success: false, error: '路径不在允许的写入目录中' });
  await press('导出 Markdown');
  printToPDF.mockResolvedValue({ success: false, error: '没有响应' });
  await press('打印或 PDF');
  // Two toasts for three presses: the export that was called off left none.
  await eventually(() =>
    expect(said()).toEqual([
      '导出 Markdown 失败：路径不在允许的写入目录中',
      '导出 PDF 失败：没有响应',
    ]),
  );
});

test('titles become pages without harm; what has none gets no heading', () => {
  expect(buildPrintableHtml('<script>&"', '')).toContain('<h1>&lt;script&gt;&amp;&quot;</h1>');
  expect(buildPrintableHtml('', '<p>甲</p>')).not.toContain('<h1>');
  useSolutionStore.setState({ solutionId: 'hk-finance-tax' });
  expect(buildPrintableHtml('', '<p>稅</p>')).toContain('<html lang="zh-HK">');
});
