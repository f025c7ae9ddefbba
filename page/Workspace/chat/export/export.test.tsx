import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { eventually, mount, press } from '#page/testing/mount.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { ToastStore } from '#page/ui/overlays/toasts/toasts.ts';
import { AnswerExportToolbar } from './AnswerExportToolbar.tsx';
import { buildPrintableHtml } from './save-answer.ts';

const saveFile = vi.fn<(options?: object) => Promise<string | null>>();
const writeFile = vi.fn();
const printToPDF = vi.fn();
const said = () => ToastStore.getState().toasts.map(({ message }) => message);

beforeEach(async () => {
  stubBridge({ saveFile, writeFile, printToPDF });
  ToastStore.setState({ toasts: [] });
  await mount(<AnswerExportToolbar content="**赔偿** <2N>" title="甲/乙：1" />);
});
afterEach(() => {
  vi.resetAllMocks();
});

test('an answer is written where the user says, in its own letters', async () => {
  saveFile.mockResolvedValue('/文件/答.md');
  writeFile.mockResolvedValue({ success: true });
  await press('导出 Markdown');
  expect(saveFile.mock.calls[0]![0]).toMatchObject({ defaultPath: '甲-乙：1.md' });
  const [path, data] = writeFile.mock.calls[0] as [string, string];
  expect([path, Buffer.from(data, 'base64').toString()]).toEqual(['/文件/答.md', '**赔偿** <2N>']);
  expect(said()).toEqual([]);
});

test('a refusal is said, a change of mind is not', async () => {
  saveFile.mockResolvedValueOnce(null);
  await press('导出 Markdown');
  expect(writeFile).not.toHaveBeenCalled();
  saveFile.mockResolvedValue('/etc/答.md');
  writeFile.mockResolvedValue({ success: false, error: '路径不在允许的写入目录中' });
  await press('导出 Markdown');
  printToPDF.mockResolvedValue({ success: false, error: '没有响应' });
  await press('打印或 PDF');
  await eventually(() =>
    expect(said()).toEqual([
      '导出 Markdown 失败：路径不在允许的写入目录中',
      '导出 PDF 失败：没有响应',
    ]),
  );
});

test('titles become pages without harm', () => {
  expect(buildPrintableHtml('', '<script>&"')).toMatch(
    /<h1>对话导出<\/h1>\s*<pre>&lt;script&gt;&amp;&quot;<\/pre>/,
  );
});
