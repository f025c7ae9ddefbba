/*
 * Drives the panel as a user or the back end would: by keys, buttons and events of the stubbed
 * bridge. Replies and the look at the application in front depend on timers, so those are faked
 * and moved by hand. The first test checks the reply texts alone, the others what the panel does
 * with them.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { AppCategory } from '#bridge/automation/copilot.ts';
import { field, mount, press, shown, type } from '#page/testing/mount.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { CopilotPanel } from './CopilotPanel.tsx';
import { cannedCopilotReply } from './replies.ts';

beforeEach(
  () =>
    void vi.useFakeTimers({
      toFake: ['setTimeout', 'setInterval', 'clearTimeout', 'clearInterval'],
    }),
);
afterEach(() => void vi.useRealTimers());

/**
 * The async variant also lets promises settle between timers, which the panel's calls over the
 * bridge need.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
const input = () => field('输入请求');
const enter = (how: KeyboardEventInit = {}) =>
  act(
    async () =>
      void input().dispatchEvent(
        new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, ...how }),
      ),
  );
const inFront = (category: AppCategory) =>
  ({ success: true, title: '', app: '', pid: 1, category }) as const;

// Length goes before application: 201 characters get the notice of receipt whatever is in front,
// while 200 still get the hints for it. An application without hints of its own gets the short
// answer.
test.each<[number, AppCategory | undefined, string]>([
  [201, 'wechat', '已接收来自微信 🚫的内容（201字），还没有作任何分析。'],
  [201, undefined, '已接收来自应用的内容'],
  [200, 'wecom', '检测到您正在使用企业微信 🚫。\n\n专家可以帮您：\n• 润色'],
  [1, 'feishu', '检测到您正在使用飞书。\n\n专家可以帮您：\n• 草拟审批意见'],
  [1, 'browser', '收到。'],
])('the reply to %i characters in %s', (length, category, start) => {
  expect(cannedCopilotReply('字'.repeat(length), category)).toContain(start);
});

test('Enter sends, also without the desktop program, but not with Shift, an input method or nothing typed', async () => {
  await mount(<CopilotPanel />);
  // Nothing is typed yet. This Enter and the two below with Shift and an unfinished composition
  // must all leave the empty state in place.
  await enter();
  await type('输入请求', ' 你好 ');
  await enter({ shiftKey: true });
  await enter({ isComposing: true });
  expect(shown()).toContain('AI 副驾驶就绪');
  await enter();
  // One millisecond before the reply is due at 800. The text was sent without its outer spaces and
  // the field is already empty.
  await pass(799);
  expect([shown(), input().value]).toEqual(['Kiv AI 副驾驶你好思考中...', '']);
  await pass(1);
  expect(shown()).toContain('你好收到。');
});

test('a handed-over text is answered for the application in front and stays in the field', async () => {
  const { bridge, emit } = stubBridge({ copilot: { activeWindow: () => inFront('wechat') } });
  const { activeWindow, clipboard } = vi.mocked(bridge.copilot, true);
  await mount(<CopilotPanel />);
  // The next look at the window fails; the label below still names the application found before.
  activeWindow.mockResolvedValue({ success: false });
  await pass(3000);
  expect(activeWindow).toHaveBeenCalledTimes(2);
  expect(shown()).toContain('· 微信 🚫');

  // Another application has come to the front since the label was read, and the reply has to be
  // meant for this one.
  activeWindow.mockResolvedValue(inFront('dingtalk'));
  await emit('copilot:analyze', { text: '请假申请' });
  // Comes while the first text is still waiting for its reply. It replaces the text in the field
  // but isn't sent, so the log below holds one question and one answer.
  await emit('copilot:analyze', { text: '来得太早' });
  await pass(800);
  expect(input().value).toBe('来得太早');
  expect(document.querySelector('[role=log]')?.textContent).toBe(
    `请假申请${cannedCopilotReply('', 'dingtalk')}复制到剪贴板`,
  );

  clipboard.write.mockResolvedValue({ success: false, error: '' });
  await press('复制到剪贴板');
  // The reply's bare text is written, without the question or the button's label.
  expect(clipboard.write).toHaveBeenCalledWith(cannedCopilotReply('', 'dingtalk'));
  expect(shown()).toContain('复制失败');
});

test('clipboard and screen buttons change nothing when they get nothing', async () => {
  const { bridge } = stubBridge();
  const { clipboard, screenshot } = vi.mocked(bridge.copilot, true);
  await mount(<CopilotPanel />);
  // The first read delivers something and every later one is empty; the screenshots below follow
  // the same pattern.
  clipboard.read
    .mockResolvedValueOnce({ text: '条款', html: '' })
    .mockResolvedValue({ text: '', html: '' });
  screenshot
    .mockResolvedValueOnce({ success: true, dataUrl: 'data:,a' })
    .mockResolvedValue({ success: false, dataUrl: null });
  // Pressed one after the other. The third and fourth press get nothing, and the text and picture
  // of the first two must survive them.
  for (const button of ['读取剪贴板', '截图', '读取剪贴板', '截图']) await press(button);
  expect([input().value, document.querySelector('img')?.src]).toEqual(['条款', 'data:,a']);
  await press('移除截图');
  expect(document.querySelector('img')).toBeNull();
});
