/*
 * Drives the whole program on a virtual screen and checks its floating assistant window from two
 * sides: through the page, and through X11 tools that see what the window manager sees. One
 * program serves the file, and the tests build on each other in order. The first opens the window
 * and keeps it for the second, which expects it where the first dragged it and still unpinned. The
 * last one ends the program, so nothing that needs it can follow.
 */
import { execFileSync, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startAgents } from '#local-service/routes/dispatch/agents.ts';
import { startService, type RunningService } from '#local-service/server.ts';
import { enterWorkScreen, signIn } from './steps.ts';
import { discard, startProgram, startScreen, until, type Program } from './window.ts';

let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let stopAgents: () => void;
let program: Program;
let copilot: Page;

/**
 * A function, because the display is known only after beforeAll has started the screen.
 */
const onScreen = () =>
  ({ env: { ...process.env, DISPLAY: screen.display }, encoding: 'utf8' }) as const;
const xdotool = (...args: (string | number)[]) =>
  spawnSync('xdotool', args.map(String), onScreen()).stdout.trim();
/** Empty while it is hidden. */
const windowId = () => xdotool('search', '--onlyvisible', '--name', '副驾驶');
const isOnTop = () =>
  execFileSync('xprop', ['-id', windowId(), '_NET_WM_STATE'], onScreen()).includes('ABOVE');
const bounds = () => copilot.evaluate(() => [screenX, screenY, innerWidth, innerHeight]);
const patiently = { timeout: 15_000 };

beforeAll(async () => {
  [screen, service, stopAgents] = await Promise.all([startScreen(), startService(), startAgents()]);
  program = await startProgram({ display: screen.display, service });
  await signIn(program.page);
  await enterWorkScreen(program.page, 'law-firm');
});
// The question marks matter when the start failed halfway: what did start is still ended. The
// program goes before the service and the screen it uses.
afterAll(async () => {
  await program?.quit();
  await service?.close();
  stopAgents?.();
  screen?.stop();
  if (program) discard(program.home);
});

test('the sidebar opens a floating window in the corner, which can be dragged, unpinned and hidden', async () => {
  const opened = program.page.context().waitForEvent('page');
  await program.page.getByRole('button', { name: 'AI 副驾驶' }).click();
  copilot = await opened;
  await copilot.getByText('需先在「设置」中开启').waitFor();
  // The id is asked first, as isOnTop needs a visible window to look at.
  await until('on top', () => windowId() && isOnTop());
  // The screen is 1600 wide, as the screenshot below shows, so the right edge at 1160 + 420 = 1580
  // leaves a margin of 20.
  await expect.poll(bounds, patiently).toEqual([1160, 460, 420, 520]);

  // The pointer goes 100 to the left and 50 up, and the window with it: 1160 becomes 1060 and 460
  // becomes 410. The button is released only after the check, so the window has to follow during
  // the drag.
  xdotool('mousemove', 1360, 480, 'mousedown', 1, 'mousemove', 1260, 430);
  await expect.poll(bounds, patiently).toEqual([1060, 410, 420, 520]);
  xdotool('mouseup', 1);

  await copilot.getByRole('button', { name: '取消置顶' }).click();
  await until('unpinned', () => !isOnTop());
  await copilot.getByRole('button', { name: '关闭' }).click();
  await until('hidden', () => !windowId());
});

test('once switched on, the shortcuts bring it back with clipboard and screen', async () => {
  const { page } = program;
  await page.getByRole('button', { name: '设置' }).click();
  await page.getByRole('switch', { name: '开启全局副驾驶' }).click();
  await page.getByRole('button', { name: '开启', exact: true }).click();
  await page.getByRole('switch', { name: '关闭全局副驾驶' }).waitFor();
  await page.evaluate(() => globalThis.zideverBridge!.copilot.clipboard.write('请审阅这一条'));

  xdotool('key', 'ctrl+shift+m');
  await copilot.getByRole('log').getByText('请审阅这一条').waitFor();
  await until('shown', windowId);
  // Unpinned in the test before, and hiding and showing must not pin it again.
  expect(isOnTop()).toBe(false);
  expect(await copilot.locator(':focus').getAttribute('aria-label')).toBe('输入请求');
  await expect.poll(bounds, patiently).toEqual([1060, 410, 420, 520]);
  xdotool('key', 'ctrl+shift+s');
  const width = () =>
    copilot.getByAltText('截图').evaluate((image: HTMLImageElement) => image.naturalWidth);
  await expect.poll(width, patiently).toBe(1600);
  xdotool('key', 'ctrl+shift+space');
  await until('hidden', () => !windowId());
});

test('a remote task runs once the link is made, also with an expired token, and shows on both screens', async () => {
  const { page } = program;
  await page.getByRole('button', { name: /^远程派遣/ }).click();
  service.accounts.expire();
  await page.getByRole('button', { name: '连接后端' }).click();
  await page.getByText(/legal Agent 已收到任务/).waitFor();
  await page.getByRole('button', { name: '← 返回' }).click();
  await page.getByRole('button', { name: /^Dispatch 控制台/ }).click();
  await page.getByText('在线设备（1）').waitFor();
  await page.getByText(/legal Agent 已收到任务/).waitFor();
});

test('closing the main window ends the program, though the copilot is only hidden', async () => {
  // Listens before the page is closed, since an exit in between would be missed. The first value
  // of the event is the exit code.
  const ended = once(program.process, 'exit');
  await program.page.close();
  expect((await ended)[0]).toBe(0);
});
