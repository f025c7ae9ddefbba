import { execFileSync } from 'node:child_process';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { browserPlatform } from '#main/platform/browser/index.ts';
import type { Platform } from '#main/platform/index.ts';
import { noUpdates } from '#main/platform/updates/no-updates.ts';
import { discard, newHome, startScreen, until } from './window.ts';

const home = newHome();
const site = join(home, 'site');
let screen: Awaited<ReturnType<typeof startScreen>>;
let desktop: Platform;

beforeAll(async () => {
  screen = await startScreen();
  vi.stubEnv('HOME', home);
  vi.stubEnv('XDG_CONFIG_HOME', join(home, '.config'));
  vi.stubEnv('DISPLAY', screen.display);
  mkdirSync(site);
  writeFileSync(
    join(site, 'index.html'),
    `<title>小窗口</title><body>一<script>
      addEventListener('message', () => {});
      zideverBridge.copilot.onCopied((text) => zideverBridge.copilot.show(text + '!'));
    </script>`,
  );
  const built = join(import.meta.dirname, '..', process.env['KIV_BUILD'] ?? 'dist');
  const { readFile } = await import('node:fs/promises');
  desktop = browserPlatform({
    app: { name: 'Kiv Zidever', version: '1.0.0', packaged: false },
    origin: 'http://kiv-zidever.localhost',
    root: site,
    policy: `default-src 'self' 'unsafe-inline'`,
    service: 'http://127.0.0.1:9',
    bridge: await readFile(join(built, 'main/zidever-bridge.js'), 'utf8'),
    userAgent: () => 'test',
    updates: noUpdates,
    accelerated: true,
  });
  await desktop.life.ready();
});
afterAll(async () => {
  // Quitting ends the process, which is the runner's here.
  const ended = vi.spyOn(process, 'exit').mockImplementation((() => {}) as () => never);
  desktop.life.quit();
  await until('end', () => ended.mock.calls.length > 0);
  screen.stop();
  vi.unstubAllEnvs();
  discard(home);
});

const xprop = (id: string): string =>
  execFileSync('xprop', ['-id', id, '_NET_WM_STATE', '_MOTIF_WM_HINTS'], { encoding: 'utf8' });
const windowId = (): string =>
  execFileSync('xdotool', ['search', '--onlyvisible', '--name', '小窗口'], { encoding: 'utf8' })
    .trim()
    .split('\n')[0] ?? '';

test('a floating window has no frame, stays on top, hides, and hears what waited for it', async () => {
  const heard: unknown[] = [];
  desktop.windows.handle('copilot:show', (text) => void heard.push(text));
  const window = desktop.windows.open({
    path: '/index.html#/copilot',
    title: '小窗口',
    width: 400,
    height: 300,
    background: '#0a0a0f',
    floating: true,
  });
  window.sendWhenHeard('copilot:copied', '早到的消息');
  await until('ready', () => window.visible);
  await until('heard', () => heard.length > 0);
  expect(heard).toEqual(['早到的消息!']);

  const id = await until('window', () => windowId());
  await until('on top', () => xprop(id).includes('_NET_WM_STATE_ABOVE'));
  expect(xprop(id)).toMatch(/_MOTIF_WM_HINTS.*= 0x2, 0x0, 0x0/);
  window.setBounds({ x: 100, y: 120 });
  await until('moved', async () => (await window.bounds()).x === 100);

  window.hide();
  await until('hidden', () => {
    try {
      return windowId() === '';
    } catch {
      return true;
    }
  });
  window.show();
  await until('shown', () => {
    try {
      return windowId() !== '';
    } catch {
      return false;
    }
  });
  const closed = new Promise<void>((resolve) => {
    window.onClosed(resolve);
  });
  window.close();
  await closed;
});

test('a hidden page runs a script and answers; one that never answers is given up', async () => {
  const page =
    'data:text/html;charset=utf-8,<title>价目</title><a href="https://example.com/a">甲</a>';
  await expect(
    desktop.pages.run(page, '({ title: document.title, links: document.links.length })'),
  ).resolves.toEqual({ title: '价目', links: 1 });
  await expect(desktop.pages.run(page, 'for (;;);', { timeout: 500 })).rejects.toThrow('没有响应');
  await expect(desktop.pages.run('http://127.0.0.1:9/', '1')).rejects.toThrow('无法打开网页');
});
