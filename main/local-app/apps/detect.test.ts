// @module-tag linux
import { expect, test, vi } from 'vitest';
import type { DetectedApp } from '#bridge/records/local-app.ts';
import { startBridge } from '../testing/start.ts';

const available = (apps: DetectedApp[]) =>
  Object.fromEntries(apps.filter((app) => app.available).map(({ name, path }) => [name, path]));

test('Windows is asked for a client’s key, then for the registered program, then along the search path', async () => {
  const { install } = await startBridge();
  const searched = install('guanyiyun');
  const appPaths = String.raw`SOFTWARE\Microsoft\Windows\CurrentVersion\App Paths`;
  // JuShuiTan's own key counts although its value is empty, because the key's name becomes the
  // path. The empty WINWORD.exe entry fails the drive-letter test instead, so Word stays out of
  // the result.
  const registry: Record<string, string> = {
    'HKLM\\SOFTWARE\\JuShuiTan': '',
    [`HKLM\\${appPaths}\\EXCEL.exe`]: 'D:\\办公\\EXCEL.EXE',
    [`HKCU\\${appPaths}\\wps.exe`]: 'C:\\金山 WPS\\wps.exe',
    [`HKLM\\${appPaths}\\WINWORD.exe`]: '',
  };
  const { detectInstalledApps } = await import('./detect.ts');
  const apps = await detectInstalledApps('win32', (key) =>
    key in registry ? { name: key, value: registry[key]! } : undefined,
  );
  expect(available(apps)).toEqual({
    JuShuiTan: 'HKLM\\SOFTWARE\\JuShuiTan',
    GuanYiYun: searched,
    Excel: 'D:\\办公\\EXCEL.EXE',
    WPS: 'C:\\金山 WPS\\wps.exe',
  });
});

test('a search of macOS that finds nothing is no application', async () => {
  const { call, install } = await startBridge();
  // `mdfind` gets `-name` and then the bundle, hence `$2`. For Photoshop it prints two lines, of
  // which the first becomes the path; for the other bundles it succeeds and prints nothing, which
  // gives an empty path.
  install(
    'mdfind',
    'if [ "$2" = "Adobe Photoshop" ]; then echo "/Applications/$2 2025"; echo /b; fi',
  );
  // Detection takes the `onMac` way on whatever is not win32, so the macOS search can be tried on
  // Linux.
  const apps = await call<DetectedApp[]>('detect');
  expect(apps[0]).toEqual({ name: 'WeChat', available: false, path: '' });
  expect(available(apps)).toEqual({ Photoshop: '/Applications/Adobe Photoshop 2025' });
});

test('Linux knows only the command-line tools, and nobody is asked', async () => {
  const { call, install, bin, messages } = await startBridge();
  vi.stubEnv('PATH', `${bin}:/usr/bin:/bin`);
  const path = install('kiv-calc');
  const apps = await call<DetectedApp[]>('detect');
  // 21 known applications and 5 tools make 26. No `mdfind` is installed here, so the applications
  // come back as not available.
  expect([apps.length, available(apps), messages]).toEqual([26, { 'kiv-calc (CLI)': path }, []]);
});
