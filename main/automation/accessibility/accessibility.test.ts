import { afterEach, describe, expect, test, vi } from 'vitest';
import type { ChatReadResult, NewChatMessagesEvent } from '#bridge/automation/accessibility.ts';
import type { UiAnswer, UiAutomation } from '../../platform/ui-automation/order.ts';
import {
  standInDesktop,
  type StandInElement,
  type StandInProgram,
} from '../../platform/ui-automation/testing/mono.ts';
import { getAppSafety } from '../shared/safety-zones.ts';
import { freshComponent } from '../testing/fresh.ts';

async function start(uiAutomation?: UiAutomation) {
  const started = await freshComponent('accessibility', async (window) => {
    const component = await import('./channels.ts');
    component.setupAccessibilityBridgeIPC();
    component.setAccessibilityMainWindow(window);
  });
  started.desktop.others.uiAutomation = uiAutomation;
  return started;
}
afterEach(() => void vi.useRealTimers());

test('on other systems than Windows nothing is read or done', async () => {
  const { call } = await start();
  expect(await call('readChat', 'qianniu')).toEqual({
    success: false,
    app: 'qianniu',
    messages: [],
    error: 'Accessibility 仅支持 Windows',
  });
  expect(await call('batchActions', 'jushuitan', [{ type: 'click' }, { type: 'key' }])).toEqual([
    { success: false, action: 'click', error: 'UI Automation 仅支持 Windows' },
  ]);
});

test('only the read-only zone is read, and only the safe zone is written', async () => {
  const script = vi.fn<UiAutomation>();
  const { call } = await start(script);
  const zones = async (list: string) =>
    (await call<string[]>(list)).map((key) => getAppSafety(key)?.zone);
  expect(await zones('supportedApps')).toEqual(['readonly', 'readonly', 'readonly']);
  expect(await zones('writeAllowedApps')).toEqual(['safe', 'safe', 'safe']);
  for (const key of ['wechat', 'jushuitan', 'constructor']) {
    expect(await call('readChat', key)).toMatchObject({ error: `不支持的应用: ${key}` });
  }
  for (const key of ['wechat', 'qianniu', 'constructor']) {
    expect(await call('action', key, { type: 'key', key: '~' })).toMatchObject({
      error: `应用 ${key} 不在写操作白名单中（仅安全区 ERP 允许）`,
    });
  }
  expect(await call('action', 'jushuitan', { type: 'type', text: 1 })).toMatchObject({
    error: '操作格式不正确：text',
  });
  expect(await call('batchActions', 'jushuitan', null)).toMatchObject([{ success: false }]);
  expect(script).not.toHaveBeenCalled();
});

describe('watching', () => {
  const chat = (...contents: string[]): UiAnswer => ({
    success: true,
    windowTitle: '接待中心',
    messages: contents.map((content) => ({ content })),
  });

  test('tells each change once, keeps its first interval, and outlives failed reads', async () => {
    const long = '长'.repeat(500);
    const script = vi
      .fn<UiAutomation>()
      .mockResolvedValueOnce(chat('在吗'))
      .mockRejectedValueOnce(new Error('超时'))
      .mockResolvedValueOnce(chat())
      .mockResolvedValueOnce(chat('在吗'))
      .mockResolvedValueOnce(chat('在吗', long))
      .mockResolvedValueOnce(chat('您好', long));
    const { call, window } = await start(script);
    vi.useFakeTimers();
    await call('watchChat', 'qianniu', null);
    expect(await call('watchChat', 'qianniu', 10)).toEqual({ success: true });
    await vi.advanceTimersByTimeAsync(6 * 3000);
    await call('stopAll');
    await vi.advanceTimersByTimeAsync(3000);
    expect(script).toHaveBeenCalledTimes(6);
    const sent = window.sent('accessibility:newMessages') as NewChatMessagesEvent[];
    expect(sent.map(({ messages }) => messages.length)).toEqual([1, 2]);
    expect(sent[0]).toMatchObject({ app: 'qianniu', windowTitle: '接待中心' });
  });

  test('a slow read is not overtaken, and says nothing once the watch is stopped', async () => {
    let answer!: (answer: UiAnswer) => void;
    const script = vi.fn<UiAutomation>(() => new Promise((resolve) => (answer = resolve)));
    const { call, window } = await start(script);
    vi.useFakeTimers();
    await call('watchChat', 'feige', 1000);
    await vi.advanceTimersByTimeAsync(9000);
    await call('stopWatch', 'feige');
    answer(chat('在吗'));
    await vi.advanceTimersByTimeAsync(9000);
    expect([script.mock.calls.length, window.events]).toEqual([1, []]);
  });
});

describe.runIf(process.platform === 'linux')('the script, against a stand-in window', () => {
  async function facing(...programs: StandInProgram[]) {
    const { uiAutomation, done } = await standInDesktop(programs);
    return { ...(await start(uiAutomation)), done };
  }
  const items = (...names: string[]) => names.map((name) => ({ name, type: 'item' as const }));
  const texts = (...names: string[]) => names.map((name) => ({ name, type: 'text' as const }));
  const numbered = Array.from({ length: 80 }, (_, at) => `第${at}条`);

  test.each<[string, StandInElement[], string[]]>([
    ['the last fifty items', items(...numbered), numbered.slice(30)],
    ['a lone item', [...items(' ', '好'), ...texts('快捷短语')], ['好']],
    ['texts, when all items are blank', [...items(''), ...texts('发送', ' 包邮吗 ')], ['包邮吗']],
    ['nothing of a list that changes', [...items('好'), { type: 'item', gone: true }], []],
  ])('reads %s', async (_, elements, contents) => {
    const { call, done } = await facing(
      { process: 'AliIM', title: '旺旺' },
      { process: 'AliWorkbench', windowless: true },
      { process: '千牛工作台', title: '接待中心 😀', elements },
    );
    expect(await call<ChatReadResult>('readChat', 'qianniu')).toEqual({
      success: true,
      app: 'qianniu',
      windowTitle: '接待中心 😀',
      messages: contents.map((content, at) => ({
        sender: `msg_${at}`,
        content,
        isCustomer: at % 2 === 0,
      })),
    });
    expect(done()).toEqual([]);
  });

  test('says so when the application has no window', async () => {
    const { call } = await facing({ process: 'WeChat' });
    expect(await call('readChat', 'feige')).toMatchObject({ error: '未找到目标应用窗口' });
    expect(await call('action', 'guanyiyun', { type: 'key', key: '~' })).toMatchObject({
      error: 'Target window not found',
    });
  });

  const erp: StandInProgram = {
    process: 'JST',
    title: '订单',
    elements: [
      { pattern: 'invoke' },
      { name: '取消', id: '审核', pattern: 'invoke' },
      { name: '审核', pattern: 'invoke' },
      { name: '发货', id: 'ship', pattern: 'invoke', missedLooks: 2 },
      { name: '图标', box: [10, 20, 31, 11] },
      { name: '备注', pattern: 'value' },
      { name: '画布' },
      { name: '第一单', pattern: 'select' },
    ],
  };
  const keys = (...strokes: string[]) => strokes.map((stroke) => `keys ${stroke}`);
  const hostile = "\"; $(calc) '加急' 😀\n第二行";
  const written = hostile.replace('\n', '\r\n');

  test.each([
    [{ type: 'click', target: '审核' }, ['invoke 审核']],
    [{ type: 'click', target: 'ship', waitMs: 0 }, ['invoke 发货']],
    [{ type: 'click', target: '图标' }, ['mouse 25,25']],
    [{ type: 'type', target: '备注', text: hostile }, [`value 备注 ${written}`]],
    [
      { type: 'type', target: '画布', text: hostile },
      [`clipboard ${written}`, 'focus 画布', 'keys ^v'],
    ],
    [
      { type: 'key', key: '^+s{TAB 2}%(a{)})' },
      ['focus 订单', ...keys('^+s', '{TAB 2}', '%a', '%{)}')],
    ],
    [{ type: 'focus', target: '备注' }, ['focus 备注']],
    [{ type: 'select', target: '第一单' }, ['select 第一单']],
  ])('does %j', async (action, expected) => {
    const { call, done } = await facing(erp);
    expect(await call('action', 'jushuitan', action)).toEqual({
      success: true,
      action: action.type,
      target: 'target' in action ? action.target : undefined,
    });
    expect(done()).toEqual(expected);
  });

  const behind = 'Target window is not in front';
  test.each([
    [{ type: 'key', target: '没有', key: '~', waitMs: 1 }, {}, 'Element not found: 没有', []],
    [{ type: 'click' }, {}, 'Element not found: ', []],
    [{ type: 'select', target: '画布' }, {}, 'Element cannot be selected: 画布', []],
    [{ type: 'drag' }, {}, 'Unknown action: drag', []],
    [{ type: 'key', key: 'a{ENTER' }, {}, 'Invalid key sequence: a{ENTER', []],
    [{ type: 'click', target: '画布' }, {}, 'Element is not on the screen', []],
    [
      { type: 'click', target: '图标' },
      { covered: true },
      'Element is covered by another window',
      [],
    ],
    [{ type: 'click', target: '图标' }, { staysBehind: true }, behind, []],
    [
      { type: 'type', target: '画布', text: '好' },
      { staysBehind: true },
      behind,
      ['clipboard 好', 'focus 画布'],
    ],
    [{ type: 'key', key: '(%{TAB}hi)~' }, {}, behind, ['focus 订单', 'keys %{TAB}']],
  ])('refuses %j %j', async (action, state, error, expected) => {
    const { call, done } = await facing({ ...erp, ...state });
    expect(await call('action', 'jushuitan', action)).toEqual({
      success: false,
      action: action.type,
      error,
    });
    expect(done()).toEqual(expected);
  });

  test('a batch ends with its first failure', async () => {
    const { call, done } = await facing(erp);
    const batch = ['审核', '没有', '取消'].map((target) => ({ type: 'click', target, waitMs: 1 }));
    expect(await call('batchActions', 'jushuitan', batch)).toMatchObject([
      { success: true },
      { success: false },
    ]);
    expect(done()).toEqual(['invoke 审核']);
  });
});
