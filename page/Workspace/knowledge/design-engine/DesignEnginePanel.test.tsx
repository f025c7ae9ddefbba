/*
 * Drives the whole design panel through its labels and buttons, with the service and the desktop
 * bridge stubbed. Reports enter through the navigation store as they do from a workflow, and must
 * be handed over before the panel opens, since it looks for them when it mounts. The results are
 * read from the page, from the saved files, from the requests sent, and from the list of unsent
 * texts.
 */
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { unsentTexts } from '#page/session/unsent.ts';
import { field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, settled, signIn } from '#page/testing/open-panel.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { noConnection, stubService } from '#page/testing/stub-service.ts';
import { WorkspaceNavStore } from '../../shared/navigation/nav-store.ts';

/**
 * The address of the first image on the page, or undefined while no picture is shown.
 */
const picture = () => document.querySelector('img')?.src;

/**
 * Waits for the work that the press sets off. A test that has to act while a document is still
 * being made calls press alone.
 */
async function run(button: string): Promise<void> {
  await press(button);
  await settled();
}

/** Choosing a solution drops what was handed over, so that comes first. */
async function handOver(markdown: string): Promise<void> {
  await signIn();
  useSolutionStore.setState({ solutionId: 'law-firm', currentSolutionId: 'law-firm' });
  WorkspaceNavStore.getState().navigateToDesignEngine(markdown);
}

/** The name and the first bytes of each file that is saved. */
function watchDownloads(): string[] {
  // Bytes 1 to 3 are enough to tell the formats apart: '%PDF' gives 'PDF', '<svg' gives 'svg', and
  // a PNG has its name right after its first byte.
  const saved: string[] = [];
  stubBridge({
    saveDownload: (name, bytes) => {
      saved.push(`${name} ${String.fromCharCode(...bytes.slice(1, 4))}`);
      return { success: true, name, path: name };
    },
  });
  return saved;
}

test('a report that was handed over is previewed, and saved in the format it was made in', async () => {
  const saved = watchDownloads();
  const sent = stubService();
  // The first heading serves as the title. Its asterisks are dropped and the slash can't stand in
  // a file name, so the files are called '一-季度'. Three slides make page 3 a valid choice below.
  const markdown = '# 一/**季度**\n\n甲\n\n---\n\n# 二\n\n乙\n\n---\n\n# 三\n\n丙';
  await handOver(markdown);
  await openPanel('design-engine');
  expect(WorkspaceNavStore.getState().pendingDesignMarkdown).toBeNull();
  expect(picture()).toMatch(/^data:image\/png;base64,iVBOR/);
  // The picture made on opening was only shown, so this press is what saves it.
  await run('下载');

  await type('格式', 'pdf');
  await type('主题', 'light');
  await type('页码', '3');
  await run('生成 PDF');
  expect(saved).toEqual(['一-季度.png PNG', '一-季度.pdf PDF']);
  // Nobody pressed anything for the first request: opening the panel asks for the first page as a
  // dark PNG. Pages count from 1 in the field and from 0 in the request, so 3 is sent as 2.
  expect(sent.filter(({ path }) => path.includes('design')).map(({ body }) => body)).toEqual([
    { markdown, format: 'png', page: 0, theme: 'dark', agent: 'legal' },
    { markdown, format: 'pdf', page: 2, theme: 'light', agent: 'legal' },
  ]);
});

test('a refusal is shown in its own words, and leaves picture and file', async () => {
  const saved = watchDownloads();
  await openPanel('design-engine');
  // An SVG is shown and not saved at once, so nothing is in the saved list until the download
  // button is pressed.
  await type('格式', 'svg');
  await run('生成 SVG');
  const before = picture();
  expect(before).toMatch(/^data:image\/svg\+xml/);
  await type('格式', 'pdf');
  await type('页码', '99');
  await run('生成 PDF');
  expect(document.querySelector('[role=alert]')?.textContent).toMatch(/^只有 \d 页$/);
  await run('下载');
  // The download button saves the last file that was made, not the format now chosen, so the
  // refused PDF leaves the SVG to be saved.
  expect([picture(), saved]).toEqual([before, ['Kiv 季度报告.svg svg']]);
});

test('a file that could not be saved is not announced, and can be saved later', async () => {
  const saveDownload = vi
    .fn()
    .mockResolvedValueOnce({ success: false, error: '磁盘空间不足' })
    .mockImplementation((name: string) => ({ success: true, name }));
  stubBridge({ saveDownload });
  await openPanel('design-engine');
  await run('生成 PPTX');
  expect(shown()).toContain('磁盘空间不足');
  expect(shown()).not.toContain('已保存');
  // The document is held even though saving it failed, so this saves it again without generating
  // it anew.
  await run('下载');
  expect(shown()).toContain('「Kiv 季度报告.pptx」已保存');
});

test('blank text asks for nothing; a stock brings its template; the engine is checked on request', async () => {
  const sent = stubService({ '/api/design/health': noConnection });
  // Spaces are a text that was handed over, so they replace the sample, but they are blank and
  // start no preview.
  await handOver('  ');
  await openPanel('design-engine');
  await run('预览');
  expect(sent.filter(({ path }) => path.includes('design'))).toEqual([]);

  await act(async () =>
    WorkspaceNavStore.getState().setSelectedStock({
      name: '示例锂能',
      ticker: 'DEMO1',
      market: 'A',
    }),
  );
  await press('示例锂能 报告模板');
  expect(field('Markdown 内容').value).toContain('title: 示例锂能（DEMO1）投研报告');

  await run('检查');
  // The new stub answers the health check again. The button now reads '离线', and pressing it
  // repeats the check.
  stubService();
  await run('离线');
  expect(shown()).toContain('在线');
});

const write = (text: string) => type('Markdown 内容', text);
const written = () => field('Markdown 内容').value;
/**
 * One entry stands for any number of unsaved texts.
 */
const NAMED = ['未生成文件的设计文稿'];

test('reports take the place of texts of one’s own, which can all be brought back, and are named until saved', async () => {
  watchDownloads();
  // A waiting report is taken up only when the panel mounts, so receive has to leave the panel
  // once before it reads the editor.
  const lookAway = await openPanel('design-engine');
  const receive = async (report: string) => {
    WorkspaceNavStore.getState().navigateToDesignEngine(report);
    await lookAway();
    await settled();
    expect(written()).toBe(report);
  };
  await write('# 自己写的');
  await receive('# 报告一');
  await receive('# 报告二');
  await write('# 报告二，改过');
  await receive('# 报告三');
  // By now report one is gone: it was unchanged, and only the text just replaced and unsaved ones
  // are kept. Each restore moves the current text to the end of the waiting ones, so three texts
  // go round in a circle.
  for (const text of ['# 报告二，改过', '# 自己写的', '# 报告三', '# 报告二，改过', '# 自己写的']) {
    await press('恢复之前的内容');
    expect(written()).toBe(text);
  }
  // This saves '# 自己写的', which is in the editor, while the changed report two still waits unsaved
  // behind it.
  await run('生成 PPTX');
  expect(unsentTexts(), 'the changed report').toEqual(NAMED);
  await receive('# 报告四');
  await press('恢复之前的内容');
  expect(written()).toBe('# 报告二，改过');
  await run('生成 PPTX');
  await receive('# 报告五');
  await run('生成 PPTX');
  expect(unsentTexts(), 'both were saved before').toEqual([]);
  // Report five was just saved and is kept only as the text replaced last; the older saved ones
  // are dropped.
  await receive('# 报告六');
  await press('恢复之前的内容');
  expect(written(), 'nothing of one’s own is left to be brought back').toBe('# 报告五');
});

test('a text is named before the program ends, unless it came from elsewhere, was saved as it stands or was erased', async () => {
  const saveDownload = vi
    .fn()
    .mockResolvedValueOnce({ success: false, error: '磁盘空间不足' })
    .mockImplementation((name: string) => ({ success: true, name }));
  stubBridge({ saveDownload });
  const lookAway = await openPanel('design-engine');
  const sample = written();
  expect(unsentTexts()).toEqual([]);
  await write('# 方案');
  await run('预览');
  await run('生成 PPTX');
  expect(unsentTexts(), 'not saved').toEqual(NAMED);
  await run('下载');
  expect(unsentTexts()).toEqual([]);

  await write('# 方案二');
  expect(unsentTexts()).toEqual(NAMED);
  // The text changes before the document is finished. Only the text that the file was made of
  // counts as saved, so the changed one is still named.
  await press('生成 PPTX');
  await write('# 方案二，改过');
  await settled();
  expect(unsentTexts(), 'changed meanwhile').toEqual(NAMED);
  // Here the panel is left while the document is being made, and the saved text must still be
  // marked.
  await press('生成 PPTX');
  await lookAway();
  await settled();
  expect(unsentTexts(), 'saved while the user was elsewhere').toEqual([]);

  // Neither a blank text nor the untouched sample counts as work that could be lost.
  for (const text of [' ', sample]) {
    await write('# 方案三');
    expect(unsentTexts()).toEqual(NAMED);
    await write(text);
    expect(unsentTexts()).toEqual([]);
  }
});

// In the second case the hint comes after the closing dashes, so it is plain text and the format
// stays PPTX.
test.each([
  ['---\ntitle: 报告\nformat_hint: pdf\n---\n\n正文', '生成 PDF'],
  ['---\ntitle: 报告\n---\n\nformat_hint: pdf\n', '生成 PPTX'],
])('only the front matter chooses the format: %j', async (markdown, button) => {
  await handOver(markdown);
  await openPanel('design-engine');
  // The labels of the two neighbouring buttons run together in the page's text.
  expect(shown()).toContain(`预览${button}`);
});
