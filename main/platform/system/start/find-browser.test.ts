import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { browserPlaces, checkBrowserVersion, findBrowser, isKnownTooOld } from './find-browser.ts';

test('on Windows Edge comes before Chrome, wherever each is installed', () => {
  const env = { 'ProgramFiles(x86)': 'C:\\Program Files (x86)', LOCALAPPDATA: 'D:\\用户\\Local' };
  expect(browserPlaces('win32', env, '')).toEqual([
    'C:\\Program Files (x86)\\Microsoft\\Edge\\Application\\msedge.exe',
    'D:\\用户\\Local\\Microsoft\\Edge\\Application\\msedge.exe',
    'C:\\Program Files (x86)\\Google\\Chrome\\Application\\chrome.exe',
    'D:\\用户\\Local\\Google\\Chrome\\Application\\chrome.exe',
    'C:\\Program Files (x86)\\Chromium\\Application\\chrome.exe',
    'D:\\用户\\Local\\Chromium\\Application\\chrome.exe',
  ]);
});

test.runIf(process.platform === 'linux')('the chosen browser, the installed one, or none', () => {
  const folder = mkdtempSync(join(tmpdir(), 'kiv-browser-'));
  const [chrome, plain] = [join(folder, 'google-chrome'), join(folder, 'chromium')];
  writeFileSync(chrome, '', { mode: 0o755 });
  writeFileSync(plain, '', { mode: 0o644 });
  expect(findBrowser({ PATH: folder })).toBe(chrome);
  expect(findBrowser({ PATH: '', KIV_BROWSER: chrome })).toBe(chrome);
  const edge = join(folder, 'microsoft-edge');
  for (const [version, chosen] of [
    ['120.0.1.2', chrome],
    ['141.0.1.2', edge],
  ]) {
    writeFileSync(edge, `#!/bin/sh\necho Microsoft Edge ${version}`, { mode: 0o755 });
    expect(findBrowser({ PATH: folder })).toBe(chosen);
  }
  // A wrong setting is reported, not passed over in favour of another browser.
  expect(() => findBrowser({ PATH: folder, KIV_BROWSER: plain })).toThrow(`无法运行：${plain}`);
  rmSync(folder, { recursive: true });
});

test('on Windows the folders beside a browser tell its version', () => {
  const folder = mkdtempSync(join(tmpdir(), 'kiv-browser-'));
  const tooOld = (): boolean => isKnownTooOld(join(folder, 'msedge.exe'), 'win32');
  expect(tooOld()).toBe(false);
  mkdirSync(join(folder, '109.0.1518.140'));
  expect(tooOld()).toBe(true);
  mkdirSync(join(folder, '141.0.3537.57'));
  expect(tooOld()).toBe(false);
  rmSync(folder, { recursive: true });
});

test.each([
  ['Edg/141.0.3537.57', true],
  ['HeadlessChrome/140.0.0.0', true],
  ['Chrome/139.0.7258.154', false],
])('%s is new enough: %s', (product, fine) => {
  if (fine) expect(() => checkBrowserVersion(product)).not.toThrow();
  else expect(() => checkBrowserVersion(product)).toThrow('Chrome 139.0.7258.154');
});
