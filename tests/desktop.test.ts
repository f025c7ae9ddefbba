/*
 * Runs the browser-based platform with a real browser on a virtual screen, against small pages
 * written into a temporary folder. Pages and tests talk through the bridge: a page's script calls
 * it, and a handler registered on the windows collects what arrives. One platform serves all tests
 * except the last, which makes hidden pages of its own. A first window stays open throughout, and
 * the count of windows further down includes it.
 */
import { execFileSync } from 'node:child_process';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { hiddenPages } from '#main/platform/browser/hidden/index.ts';
import { browserPlatform } from '#main/platform/browser/index.ts';
import { browserLauncher } from '#main/platform/browser/launcher.ts';
import type { Platform } from '#main/platform/index.ts';
import { findBrowser } from '#main/platform/system/start/find-browser.ts';
import { noUpdates } from '#main/platform/updates/no-updates.ts';
import { discard, newHome, startScreen, until } from './window.ts';

const home = newHome();
const site = join(home, 'site');
let screen: Awaited<ReturnType<typeof startScreen>>;
let desktop: Platform;

beforeAll(async () => {
  screen = await startScreen();
  // Set before the platform starts its browser, which then inherits the temporary home and the
  // virtual display.
  vi.stubEnv('HOME', home);
  vi.stubEnv('XDG_CONFIG_HOME', join(home, '.config'));
  vi.stubEnv('DISPLAY', screen.display);
  mkdirSync(site);
  // The script sends back what it hears with an exclamation mark added, so a test can tell that a
  // message went to the page and returned.
  writeFileSync(
    join(site, 'index.html'),
    `<title>小窗口</title><body>一<script>
      addEventListener('message', () => {});
      zideverBridge.copilot.onCopied((text) => zideverBridge.copilot.show(text + '!'));
    </script>`,
  );
  // The bridge script is read from built output, so a build has to exist in dist or in the folder
  // that KIV_BUILD names.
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
    launcher: browserLauncher('Kiv Zidever', { accelerated: true, tools: false }),
  });
  await desktop.lifecycle.ready();
  // The browser ends with its last window, and the program with it.
  openScript('first', '');
});
afterAll(async () => {
  // Quitting ends the process, which is the runner's here.
  const ended = vi.spyOn(process, 'exit').mockImplementation((() => {}) as () => never);
  desktop.lifecycle.quit();
  // With the exit replaced, its call is the sign that the browser has been ended; the folder it
  // used is discarded after that.
  await until('end', () => ended.mock.calls.length > 0);
  screen.stop();
  vi.unstubAllEnvs();
  discard(home);
});

/** Opens a page of its own that consists of a script. */
function openScript(name: string, script: string) {
  writeFileSync(
    join(site, `${name}.html`),
    `<title>${name}</title><body>${name}<script>${script}</script>`,
  );
  const look = { title: name, width: 500, height: 400, background: '#0a0a0f' };
  return desktop.windows.open({ path: `/${name}.html`, ...look });
}

const xprop = (id: string): string =>
  execFileSync('xprop', ['-id', id, '_NET_WM_STATE', '_MOTIF_WM_HINTS'], { encoding: 'utf8' });
/**
 * Fails with an exception when no such window is visible, because xdotool then ends with an error.
 * Callers that wait for hiding or showing have to catch it.
 */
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
  // Sent right after opening, when the page can't have been loaded yet, so the message has to be
  // kept until the script listens.
  window.sendWhenListening('copilot:copied', '早到的消息');
  await until('ready', () => window.visible);
  await until('heard', () => heard.length > 0);
  expect(heard).toEqual(['早到的消息!']);

  const id = await until('window', () => windowId());
  await until('on top', () => xprop(id).includes('_NET_WM_STATE_ABOVE'));
  // The first number says that the decorations field counts, and the third, that field, is zero:
  // no frame.
  expect(xprop(id)).toMatch(/_MOTIF_WM_HINTS.*= 0x2, 0x0, 0x0/);
  window.setBounds({ x: 100, y: 120 });
  await until('moved', async () => (await window.bounds()).x === 100);

  window.hide();
  await until('hidden', () => {
    try {
      return windowId() === '';
    } catch {
      // No window found is just what is awaited here.
      return true;
    }
  });
  window.show();
  await until('shown', () => {
    try {
      return windowId() !== '';
    } catch {
      // Not there yet, so until asks again.
      return false;
    }
  });
  // Registered before the closing, so that the event can't slip by.
  const closed = new Promise<void>((resolve) => {
    window.onClosed(resolve);
  });
  window.close();
  await closed;
});

test('windows opened at once all come, except the one that was closed before', async () => {
  const seen: unknown[] = [];
  desktop.windows.handle('copilot:window:pin', (name) => void seen.push(name));
  const [left, gone, right] = ['left', 'gone', 'right'].map((name) =>
    openScript(name, 'zideverBridge.copilot.pin(document.title)'),
  );
  // Closed at once, while its page is still on the way. It must count as closed immediately, and
  // its script must not report.
  gone?.close();
  expect(gone?.closed).toBe(true);
  await until('both', () => left?.visible && right?.visible);
  // Sorted, because it is open which of the two pages loads first.
  expect(seen.map(String).toSorted()).toEqual(['left', 'right']);
  // The left and right windows and the one from beforeAll.
  expect(desktop.windows.all()).toHaveLength(3);
});

test('an answer that comes after the page was loaded anew does not reach the new page', async () => {
  const asked: ((answer: string) => void)[] = [];
  const heard: unknown[] = [];
  // The answers are held back, so the test can give the first page's after the second page has
  // asked.
  desktop.windows.handle('copilot:activeWindow', () => new Promise((ok) => asked.push(ok)));
  desktop.windows.handle('copilot:clipboard:write', (text) => void heard.push(text));
  // The script runs once per load. The note in sessionStorage survives the reload and keeps the
  // second page from loading itself anew again.
  const window = openScript(
    'reload',
    `zideverBridge.copilot.activeWindow().then(zideverBridge.copilot.clipboard.write);
    if (!sessionStorage.again) setTimeout(() => { sessionStorage.again = 1; location.reload(); }, 100);`,
  );
  await until('both pages', () => asked.length === 2);
  // Given first on purpose: if it reached the new page, it would be the first thing heard.
  asked[0]?.('for the old page');
  asked[1]?.('for the new page');
  await until('answer', () => heard.length > 0);
  expect(heard).toEqual(['for the new page']);
  window.close();
});

test('a hidden page runs a script and answers; one that never answers is given up', async () => {
  const page =
    'data:text/html;charset=utf-8,<title>价目</title><a href="https://example.com/a">甲</a>';
  await expect(
    desktop.pages.run(page, '({ title: document.title, links: document.links.length })'),
  ).resolves.toEqual({ title: '价目', links: 1 });
  // The limit holds for loading too, which takes its time on a busy machine.
  await expect(desktop.pages.run(page, 'for (;;);', { timeout: 4000 })).rejects.toThrow('没有响应');
  // Comes after the page that never answered, so it also shows that a stuck script doesn't block
  // the next run.
  await expect(desktop.pages.run('http://127.0.0.1:9/', '1')).rejects.toThrow('无法打开网页');
});

test('who needs a hidden page just as its browser goes to rest gets a new one', async () => {
  const pages = hiddenPages(findBrowser, join(home, 'resting'), desktop.proxyFor);
  const ask = () => pages.run('data:text/html,<title>a</title>', 'document.title');
  await ask();
  // Not awaited, so the next question arrives while the browser is still ending. The one after it
  // shows that the new browser stays usable.
  void pages.stop();
  expect([await ask(), await ask()]).toEqual(['a', 'a']);
  // Awaited this time, because the browser's folder lies in the home that afterAll discards.
  await pages.stop();
});
