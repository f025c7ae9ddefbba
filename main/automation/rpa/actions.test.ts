// @module-tag linux
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import type { RpaActionResult } from '#bridge/automation/rpa.ts';
import { readyRpa, startRpa } from './testing/start.ts';

/**
 * Complete as it stands: the tests spread it and change one field at a time.
 */
const click = { type: 'click', x: 10, y: 20 };
const locate = { type: 'locateOnScreen', imagePath: '/图片/按钮.png' };

// A freshly started component has `known.rpaAvailable` at false, and an action is refused on that
// flag before its fields are even looked at.
test('nothing runs until interpreter and libraries have been found', async () => {
  const { call, fail, calls } = await startRpa();
  const refused = {
    success: false,
    action: 'click',
    error: 'RPA 依赖未安装，请先调用 rpa:installDeps',
  };
  expect(await call('action', click)).toEqual(refused);
  // The command is still the default `python`, while only `python3` can be found here. The check
  // therefore fails as a whole, and a failed check names no library as missing.
  expect(await call('checkDeps')).toMatchObject({ available: false, missing: [] });

  fail('no-pillow');
  // `status` detects the interpreter first, which stores `python3` for the check that follows.
  // Without Pillow the flag stays false, although pyautogui is there.
  expect(await call('status')).toMatchObject({
    pythonVersion: expect.stringMatching(/^3\./),
    rpaAvailable: false,
    deps: { pyautogui: true, missing: ['pywinauto', 'Pillow'] },
  });
  expect(await call('action', click)).toEqual(refused);

  fail('');
  // pywinauto is reported as missing but does not count: availability needs only pyautogui and
  // Pillow.
  expect(await call('checkDeps')).toMatchObject({ available: true, missing: ['pywinauto'] });
  vi.stubEnv('PATH', '/nowhere');
  // With no interpreter to be found the libraries are not checked again, so `deps` is null and
  // `rpaAvailable` keeps the true of the check before.
  expect(await call('status')).toEqual({ pythonAvailable: false, rpaAvailable: true, deps: null });
  expect(calls()).toEqual([]);
});

test('libraries are installed in fixed versions, and only when the user agrees', async () => {
  const { call, fail, calls, desktop } = await startRpa();
  // Stores `python3` as the command; the pip run below uses it.
  await call('detectPython');
  expect(await call('installDeps')).toEqual({ success: false, error: '用户取消' });
  expect(calls()).toEqual([]);

  // One yes each for the offline attempt, the second installation and the click at the end.
  desktop.presses.push(1, 1, 1);
  fail('offline');
  expect(await call('installDeps')).toEqual({ success: false, error: '网络不可用' });
  fail('');
  desktop.others.proxy = new URL('http://proxy:8080');
  expect(await call('installDeps')).toEqual({ success: true });
  // Index 0 is the offline attempt, made before the proxy was set.
  const pip = calls()[1]!;
  // Drops each word that begins like `name==1`. A package without a fixed version would be left
  // over and break the comparison.
  expect(pip.filter((word) => !/^[\w-]+==\d/.test(`${word}`))).toEqual([
    'pip',
    'install',
    '--user',
    '-q',
    '--proxy',
    'http://proxy:8080/',
  ]);
  // No check is needed in between: a successful installation sets the flag itself.
  expect(await call('action', click)).toMatchObject({ success: true });
});

test('each kind of action reaches the library with its values', async () => {
  const { call, calls, desktop } = await readyRpa();
  // Quotes, statements and a closing backslash would change a script they were pasted into. Sent
  // as JSON data, the text has to arrive character for character.
  const code = '"); import os; os.system("calc") #\\';
  // Each row is an action followed by the library calls it should cause, which may be several or
  // none. A scroll moves the pointer first only when its x is given and not 0.
  const rows: [action: { type: string; [name: string]: unknown }, ...calls: unknown[][]][] = [
    [click, ['click', 10, 20]],
    [{ ...click, type: 'doubleClick' }, ['doubleClick', 10, 20]],
    [{ ...click, type: 'rightClick', x: 0 }, ['rightClick', 0, 20]],
    [{ ...click, type: 'moveTo' }, ['moveTo', 10, 20, { duration: 0.3 }]],
    [{ type: 'hotkey', keys: ['Ctrl', 's'] }, ['hotkey', 'ctrl', 's']],
    [{ type: 'scroll', scrollAmount: -3, x: 0, y: 5 }, ['scroll', -3]],
    [{ ...click, type: 'scroll' }, ['moveTo', 10, 20], ['scroll', 0]],
    [{ type: 'alert', text: code }, ['alert', { text: code, title: 'Kiv RPA' }]],
    // Shorter than the interpreter's start.
    [{ type: 'wait', waitSeconds: 0.001 }],
  ];
  for (const [action] of rows) {
    expect(await call('action', action)).toEqual({ success: true, action: action.type });
  }
  expect(await call('action', locate)).toHaveProperty('location', {
    x: 10,
    y: 20,
    width: 30,
    height: 40,
  });
  // Without its action, each row adds its calls in order. The 0.8 is the default confidence, which
  // `locate` leaves out.
  expect(calls()).toEqual([
    ...rows.flatMap(([, ...expected]) => expected),
    ['locateOnScreen', locate.imagePath, 0.8],
  ]);
  // All these actions needed a single question, because the first yes is kept.
  expect(desktop.recorded.messages).toHaveLength(1);
});

test('text is pasted, and the clipboard is given back', async () => {
  const { call, calls, desktop } = await readyRpa();
  const earlier = { text: '原有内容', html: '<b>原有内容</b>', image: undefined };
  Object.assign(desktop.clipboard, earlier);
  // The script is only told to press the paste keys, so the text itself can be seen nowhere but
  // here.
  const written = vi.spyOn(desktop.platform.clipboard, 'writeText');
  for (const text of ['加急', 'A1']) {
    expect(await call('action', { type: 'type', text })).toMatchObject({ success: true });
  }
  expect(written.mock.calls).toEqual([['加急'], ['A1']]);
  // Every format has to come back, not just the text that was overwritten.
  expect(desktop.clipboard).toEqual(earlier);
  const pasted = ['hotkey', expect.stringMatching(/ctrl|command/), 'v'];
  expect(calls()).toEqual([pasted, pasted]);
});

test('screenshots go to our own folder, or to an allowed one', async () => {
  const { call, desktop } = await readyRpa();
  const { userData, downloads } = desktop.platform.folders;
  const { screenshotPath = '' } = await call<RpaActionResult>('screenshot');
  // The digits cut off are the time in milliseconds, which differs with each run.
  expect(screenshotPath.replace(/\d+\.png$/, '')).toBe(
    join(userData, 'rpa-scripts', 'screenshot_'),
  );
  const savePath = join(downloads, '屏幕.png');
  await call('action', { type: 'screenshot', savePath });
  // The recording library writes the word `screen` in place of an image.
  expect([screenshotPath, savePath].map((path) => readFileSync(path, 'utf8'))).toEqual([
    'screen',
    'screen',
  ]);
});

test('a wrong action is refused without a question or a script', async () => {
  const { call, calls, desktop } = await readyRpa();
  // `prepareAction` throws each of these before consent is asked for. `constructor` exists on
  // every plain object, so it shows that inherited names do not pass as kinds.
  for (const [action, error] of [
    [{ type: 'click', x: 1 }, '参数格式不正确：y'],
    [{ ...click, x: '1); exit(' }, '参数格式不正确：x'],
    [{ type: 'hotkey', keys: [] }, '未指定热键'],
    [{ type: 'locateOnScreen' }, '未指定模板图片'],
    [{ type: 'screenshot', savePath: join(desktop.root, 'a.png') }, '保存路径不在允许写入的目录中'],
    [{ type: 'constructor' }, '未知操作: constructor'],
    [null, '未知操作: '],
  ]) {
    expect(await call('action', action)).toMatchObject({ success: false, error });
  }
  // Refused actions count towards the limit of 30 too: 7 rows above and 23 calls here use it up,
  // and the click is number 31.
  for (let made = 7; made < 30; made += 1) await call('action', null);
  expect(await call('action', click)).toEqual({
    success: false,
    action: 'click',
    error: 'RPA 操作频率超限',
  });
  expect([calls(), desktop.recorded.messages]).toEqual([[], []]);
});

test('what goes wrong in the script is a failure', async () => {
  const { call, fail } = await readyRpa();
  // The first error comes from the script's own answer. `dies` leaves no error output, which
  // brings up the general message, and `silent` leaves nothing that can be parsed.
  for (const [fault, action, error] of [
    ['', { type: 'hotkey', keys: ['strg', 'a'] }, 'Unknown key: strg'],
    ['not-found', locate, 'Element not found on screen'],
    ['none', locate, 'Element not found on screen'],
    ['corner', click, 'fail-safe triggered'],
    ['dies', click, '执行失败'],
    ['silent', click, '输出解析失败'],
  ] as const) {
    fail(fault);
    expect(await call('action', action)).toEqual({ success: false, action: action.type, error });
  }
});

test('a user who declines is asked again, and nothing is done', async () => {
  const { call, calls, desktop } = await readyRpa();
  // Takes back the yes that `readyRpa` has queued.
  desktop.presses.length = 0;
  expect(await call('action', click)).toMatchObject({ success: false, error: '用户取消' });
  expect(await call('screenshot')).toMatchObject({ success: false, error: '用户取消' });
  // Two questions, since a no is not remembered.
  expect([calls(), desktop.recorded.messages.length]).toEqual([[], 2]);
});

test.each([
  ['WeChat', '当前窗口是微信：红线区应用，禁止任何自动化操作'],
  ['AliIM', '当前窗口是千牛工作台：只读区应用，请手动粘贴发送（防封号）'],
])('no input goes to %s, also when it comes up during typing', async (app, error) => {
  const { call, calls, fail, desktop } = await readyRpa();
  // Keeps the script busy long enough for the window to change during the run.
  fail('slow');
  const typing = call('action', { type: 'type', text: 'a long text' });
  // The switch must come after the script has begun, or the check before the start would already
  // refuse.
  await vi.waitUntil(() => calls().length === 1, 20_000);
  desktop.others.foreground = { app, title: '', pid: 2 };
  expect(await typing).toMatchObject({ success: false, error });

  for (const action of [click, { type: 'type', text: '好' }, { type: 'hotkey', keys: ['enter'] }]) {
    expect(await call('action', action)).toMatchObject({ success: false, error });
  }
  // Still the one call of the typing that was ended: none of the later actions got as far as the
  // library.
  expect([calls().length, desktop.clipboard.text]).toEqual([1, '']);
});

test('the mouse does not reach a banned window that shows beside the one in front', async () => {
  const { call, calls, desktop } = await readyRpa();
  const windowAt = vi.spyOn(desktop.platform, 'windowAt');
  desktop.others.underPointer = { app: '微信', title: '', pid: 2 };
  for (const action of [click, { type: 'scroll', scrollAmount: 1 }]) {
    expect(await call('action', action)).toMatchObject({
      error: '目标位置的窗口是微信：红线区应用，禁止任何自动化操作',
    });
  }
  // The click is checked at its own point. The scroll has no position, so the window is asked for
  // without one.
  expect([calls(), windowAt.mock.calls]).toEqual([[], [[{ x: 10, y: 20 }], [undefined]]]);
});

test('a key is held back when a banned window comes up while the interpreter starts', async () => {
  const { call, calls, desktop, fail } = await readyRpa();
  fail('slow-start');
  // The first look finds a permitted window and every later one WeChat, so only a check made after
  // the start can stop the key.
  vi.spyOn(desktop.platform, 'foreground')
    .mockResolvedValueOnce(desktop.others.foreground)
    .mockResolvedValue({ app: 'WeChat', title: '', pid: 2 });
  expect(await call('action', { type: 'hotkey', keys: ['enter'] })).toMatchObject({
    error: expect.stringContaining('红线区'),
  });
  expect(calls()).toEqual([]);
});
