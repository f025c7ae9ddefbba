import { expect, test, vi } from 'vitest';
import type { DetectedApp } from '#bridge/records/local-app.ts';
import { startBridge } from '../testing/start.ts';

const available = (apps: DetectedApp[]) =>
  Object.fromEntries(apps.filter((app) => app.available).map(({ name, path }) => [name, path]));

test('Windows is asked for a client’s key, then for the registered program, then along the search path', async () => {
  const { install } = await startBridge();
  vi.stubEnv('OFFICE', 'D:\\办公');
  install(
    'reg',
    String.raw`case "$2 $4" in
      *'\JuShuiTan '*) printf '\r\n%s\r\n    (默认)    REG_SZ    (数值未设置)\r\n' 'HKEY_LOCAL_MACHINE\SOFTWARE\JuShuiTan';;
      HKLM*EXCEL.exe*) printf '\r\nkey\r\n    (默认)    REG_EXPAND_SZ    %s\r\n' '"%OFFICE%\EXCEL.EXE"';;
      HKLM*'wps.exe /reg:32') printf '    (默认)    REG_SZ    %s\r\n' 'C:\金山 WPS\wps.exe';;
      *WINWORD.exe*) printf '    (默认)    REG_SZ    (数值未设置)\r\n';;
      *) exit 1;;
    esac`,
  );
  install(
    'where',
    String.raw`[ "$1" = guanyiyun ] && printf '%s\r\n' 'C:\a\guanyiyun.exe' 'C:\b\guanyiyun.exe'`,
  );
  const { detectInstalledApps } = await import('./detect.ts');
  expect(available(await detectInstalledApps('win32'))).toEqual({
    JuShuiTan: 'HKEY_LOCAL_MACHINE\\SOFTWARE\\JuShuiTan',
    GuanYiYun: 'C:\\a\\guanyiyun.exe',
    Excel: 'D:\\办公\\EXCEL.EXE',
    WPS: 'C:\\金山 WPS\\wps.exe',
  });
});

test('a search of macOS that finds nothing is no application', async () => {
  const { call, install } = await startBridge();
  install(
    'mdfind',
    'if [ "$2" = "Adobe Photoshop" ]; then echo "/Applications/$2 2025"; echo /b; fi',
  );
  const apps = await call<DetectedApp[]>('detect');
  expect(apps[0]).toEqual({ name: 'WeChat', available: false, path: '' });
  expect(available(apps)).toEqual({ Photoshop: '/Applications/Adobe Photoshop 2025' });
});

test('Linux knows only the command-line tools, and nobody is asked', async () => {
  const { call, install, bin, messages } = await startBridge();
  vi.stubEnv('PATH', `${bin}:/usr/bin:/bin`);
  const path = install('kiv-calc');
  const apps = await call<DetectedApp[]>('detect');
  expect([apps.length, available(apps), messages]).toEqual([26, { 'kiv-calc (CLI)': path }, []]);
});
