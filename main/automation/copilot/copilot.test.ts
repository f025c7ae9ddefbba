import { expect, test, vi } from 'vitest';
import { freshComponent } from '../testing/fresh.ts';

async function start() {
  let component!: typeof import('./channels.ts');
  const fresh = await freshComponent('copilot', async (window) => {
    component = await import('./channels.ts');
    component.setupCopilotBridgeIPC();
    component.setCopilotMainWindow(window);
  });
  const { windows, shortcuts } = fresh.desktop;
  return {
    ...fresh,
    component,
    windows,
    /** Presses a shortcut, and lets what it began come to its end. */
    press: async (key: string) => {
      shortcuts.get(`CommandOrControl+Shift+${key}`)?.();
      await new Promise(setImmediate);
    },
  };
}

test('one window opens in the corner, hides and comes back where it was left, also without consent', async () => {
  const { call, windows } = await start();
  await Promise.all([call('show', '合同第三条'), call('show')]);
  expect(windows).toHaveLength(1);
  const window = windows[0]!;
  expect(window.options).toMatchObject({
    x: 1480,
    y: 540,
    width: 420,
    height: 520,
    floating: true,
  });
  expect(window.sent('copilot:analyze')).toEqual([{ text: '合同第三条' }]);

  await call('window:move', { x: 10.6, y: 20.2 });
  await call('window:resize', { width: 400.5, height: 300 });
  await call('window:close');
  expect(await call('getStatus')).toMatchObject({ enabled: false, windowVisible: false });
  await call('toggle');
  expect(window.visible).toBe(true);
  expect(await window.bounds()).toEqual({ x: 11, y: 20, width: 401, height: 300 });

  window.close();
  await Promise.all([call('toggle'), call('toggle')]);
  expect(windows.map(({ closed, visible }) => closed || visible)).toEqual([true, false]);
});

test('clipboard, screen and shortcuts are read only between consent and its withdrawal', async () => {
  const { call, desktop, press, windows } = await start();
  const { getFlag } = await import('../../shell/module-flags/flags.ts');
  Object.assign(desktop.clipboard, { text: ' 密码 ', html: '<b>密码</b>' });
  const read = () =>
    Promise.all([call('clipboard:read'), call('screenshot'), call('screenshot:area')]);
  const none = { success: false, dataUrl: null };
  const refused = [{ text: '', html: '' }, none, none];
  expect(await read()).toEqual(refused);

  expect(await call('setEnabled', true)).toEqual({ success: true, enabled: true });
  expect(getFlag('copilot')).toBe(true);
  const dataUrl = 'data:image/png;base64,iVBORw==';
  const image = { success: true, dataUrl };
  expect(await read()).toEqual([{ text: ' 密码 ', html: '<b>密码</b>' }, image, image]);
  await press('S');
  await press('M');
  desktop.clipboard.text = ' \n';
  await press('M');
  expect(windows[0]!.events).toEqual([
    { channel: 'copilot:screenshot', payload: { dataUrl } },
    { channel: 'copilot:analyze', payload: { text: '密码' } },
  ]);

  await call('setEnabled', false);
  expect([windows[0]!.visible, desktop.shortcuts.size, getFlag('copilot')]).toEqual([
    false,
    0,
    false,
  ]);
  expect(await read()).toEqual(refused);
});

test('without an image the shortcut opens nothing', async () => {
  const { component, desktop, press, windows } = await start();
  vi.spyOn(desktop.platform.screen, 'capture').mockRejectedValue(new Error('没有找到显示器'));
  component.initCopilotBridge();
  await press('S');
  expect(windows).toEqual([]);
});

test('copying tells both windows and the user, and says so when it failed', async () => {
  const { call, desktop, window, windows } = await start();
  await call('show');
  expect(await call('clipboard:write', '您好')).toEqual({ success: true });
  expect(desktop.clipboard.text).toBe('您好');
  for (const told of [window, windows[0]!])
    expect(told.sent('copilot:copied')).toEqual([{ text: '您好' }]);
  vi.spyOn(desktop.platform.clipboard, 'writeText').mockRejectedValue(new Error('剪贴板被占用'));
  expect(await call('clipboard:write', '再见')).toEqual({ success: false, error: '剪贴板被占用' });
  expect(desktop.recorded.notices).toMatchObject([{ title: 'Kiv AI 专家', urgency: 'low' }]);
});

test('what copies without a press replaces nothing but what came the same way', async () => {
  const { call, desktop } = await start();
  const copy = async (text: string, byItself?: boolean) => {
    await call('clipboard:write', text, byItself);
    return desktop.clipboard.text;
  };
  expect(await copy('回答一', true)).toBe('回答一');
  expect(await copy('回答二', true)).toBe('回答二');
  desktop.clipboard.text = '6222 0200 1234';
  expect(await call('clipboard:write', '回答三', true)).toMatchObject({
    success: false,
    taken: true,
  });
  expect(desktop.clipboard.text).toBe('6222 0200 1234');
  expect(await copy('用户按下复制')).toBe('用户按下复制');
  expect(await copy('回答四', true)).toBe('用户按下复制');
  Object.assign(desktop.clipboard, { text: '', image: new Uint8Array(1) });
  expect(await copy('回答五', true)).toBe('');
});

test('the application in front is never the copilot itself, and is probed once at a time', async () => {
  const { call, desktop } = await start();
  const probe = vi.spyOn(desktop.platform, 'foreground');
  const answers = await Promise.all([call('activeWindow'), call('activeWindow')]);
  expect(answers).toEqual([{ success: false }, { success: false }]);
  expect(probe).toHaveBeenCalledOnce();

  const dingtalk = { title: '钉钉', app: 'DingTalk', pid: 7 };
  desktop.others.foreground = dingtalk;
  await call('show');
  desktop.others.foreground = { title: 'Kiv AI 副驾驶', app: 'msedge', pid: 8 };
  await new Promise(setImmediate);
  expect(await call('activeWindow')).toEqual({ success: true, ...dingtalk, category: 'dingtalk' });
});

test('the copilot closes with the main window, also while it is still opening', async () => {
  const { call, component, desktop } = await start();
  const showing = call('show');
  component.setCopilotMainWindow(undefined);
  await showing;
  expect(desktop.platform.windows.all()).toEqual([]);
});

test('closes when its user signs out or another signs in, and stays when they only sign in again', async () => {
  const { call, windows } = await start();
  const { updateSession } = await import('../../storage/session/session.ts');
  const signIn = (email?: string) => updateSession({ auth_user: email && { email } });
  signIn('a@kiv.example');
  await call('show', '客户甲');
  signIn('A@kiv.example');
  expect(windows[0]?.closed).toBe(false);
  for (const next of ['b@kiv.example', undefined]) {
    await call('show');
    signIn(next);
    await vi.waitFor(() => expect(windows.every(({ closed }) => closed)).toBe(true));
  }
});
