import { win32 } from 'node:path';
import { expect, test } from 'vitest';
import type { ErpInstallResult, ErpSetupStep } from '#bridge/automation/erp-setup.ts';
import { freshComponent } from '../testing/fresh.ts';
import { autoSetupAll, detectErp } from './detect.ts';
import type { Machine } from './machine.ts';
import { findErp } from './registry.ts';

const start = () =>
  freshComponent('erpSetup', async (window) => {
    const component = await import('./channels.ts');
    component.setupErpAutoSetupIPC();
    component.setErpSetupMainWindow(window);
  });

interface Found {
  /** Command lines that succeed, or fail with a text. */
  printed?: Record<string, string | { failure: string }>;
  /** Keys with their own values. */
  registry?: Record<string, string>;
  programs?: Record<string, string>;
}

const windows = ({ printed = {}, registry = {}, programs = {} }: Found): Machine => ({
  system: 'win32',
  readKey: (key) => (key in registry ? { name: key, value: registry[key]! } : undefined),
  onSearchPath: (name) => programs[name],
  async run(program, args) {
    expect(win32.isAbsolute(program)).toBe(true);
    const answer = printed[[win32.parse(program).name, ...args].join(' ')];
    if (typeof answer === 'string') return { ok: true, output: answer };
    return { ok: false, output: answer?.failure ?? '' };
  },
});

const jushuitan = findErp('jushuitan')!;
const qianniu = findErp('qianniu')!;
const folder = 'D:\\聚水潭 (x86)';
const registry = { 'HKCU\\SOFTWARE\\JuShuiTan': folder };
const programs = { JST: 'C:\\JST.exe' };
const running = {
  printed: {
    'tasklist /FO CSV /NH':
      '"System","4","Services","0","140 K"\r\n"jst.exe","4120","Console","1","88,204 K"\r\n',
  },
};
const outline = (steps: ErpSetupStep[]) =>
  steps.map(({ step, status, detail, error }) =>
    `${step} ${status} ${detail ?? error ?? ''}`.trim(),
  );

test.each<[string, Found, [boolean, boolean, string | undefined]]>([
  ['nothing', {}, [false, false, undefined]],
  ['a key', { registry }, [true, false, folder]],
  [
    'a key without a value',
    { registry: { 'HKLM\\SOFTWARE\\JuShuiTan': '' } },
    [true, false, undefined],
  ],
  ['a process', { ...running, programs }, [true, true, undefined]],
  ['both', { ...running, registry }, [true, true, folder]],
  ['the search path', { programs }, [true, false, programs.JST]],
])('detection finds %s', async (_, there, expected) => {
  const found = await detectErp(jushuitan, windows(there));
  expect([found.installed, found.running, found.installPath]).toEqual(expected);
  const elsewhere = await detectErp(jushuitan, { ...windows(there), system: 'darwin' });
  expect(elsewhere).toMatchObject({ installed: false, running: false, webAvailable: true });
});

test('the report on several tools says what is there, on the web, and missing', async () => {
  const report = await autoSetupAll(['feige', 'qianniu', 'jushuitan', 'sap'], windows(running));
  expect(report.needInstall).toEqual(['qianniu']);
  expect(report.message.split('\n')).toEqual([
    '检测 3 个应用:',
    '  ✅ 聚水潭 ERP — 已安装且运行中',
    '  ❌ 千牛工作台 — 未安装',
    '  🌐 抖店飞鸽 — Web 版可用',
    '',
    '以下可直接使用 Web 版（推荐）:',
    `  🌐 抖店飞鸽: ${findErp('feige')?.webUrl}`,
  ]);
});

test('the channels know six tools, and no others', async () => {
  const { call, desktop } = await start();
  expect(await call('detect', null)).toHaveLength(6);
  expect((await call<object[]>('registry'))[0]).not.toHaveProperty('processNames');
  expect(await call('autoSetup', null)).toHaveProperty('detection.length', 3);
  expect(await call('autoSetup', [])).toMatchObject({ message: '检测 0 个应用:' });
  expect(await call('detect', 'sap')).toEqual({ success: false, error: '未知 ERP: sap' });
  expect(await call('install', 'sap')).toMatchObject({ method: 'none', message: '未知 ERP: sap' });
  expect(await call('getConfigGuide', 'sap')).toBeNull();
  expect(await call('getConfigGuide', 'qianniu')).toMatchObject({ guide: qianniu.configGuide });
  expect(await call('openWeb', 'wangwang')).toEqual({ success: false, error: '该 ERP 无 Web 版' });
  expect(await call('openWeb', 'jushuitan')).toEqual({ success: true, url: jushuitan.webUrl });
  expect(desktop.recorded.opened).toEqual([jushuitan.webUrl]);
});

test('an installation does what the user chose, three times a minute', async () => {
  const { call, desktop, window } = await start();
  const install = (id: string) => call<ErpInstallResult>('install', id, null);

  const cancelled = await install('jushuitan');
  expect(cancelled).toMatchObject({ success: false, method: 'cancelled' });
  expect(outline(window.sent('erpSetup:step') as ErpSetupStep[])).toEqual([
    '1 running',
    '1 success 未检测到安装',
    '2 running',
    '2 failed 用户取消',
  ]);

  desktop.presses.push(1, 1);
  expect(await install('jushuitan')).toMatchObject({ success: true, method: 'web' });
  const downloaded = await install('qianniu');
  expect(downloaded).toMatchObject({ success: true, method: 'winget' });
  expect(downloaded.steps.map(({ step }) => step)).toEqual([1, 2, 3, 4, 5]);
  expect(desktop.recorded.opened).toEqual([jushuitan.webUrl, qianniu.downloadUrl]);

  expect(await install('qianniu')).toMatchObject({ message: '操作频率超限', steps: [] });
  expect(desktop.recorded.messages.map(({ buttons }) => buttons?.join())).toEqual([
    '取消,使用 Web 版,安装桌面版',
    '取消,使用 Web 版,安装桌面版',
    '取消,安装桌面版',
  ]);
});

test('a tool that is there needs no question, and a browser that stays shut is a failure', async () => {
  const { desktop } = await start();
  const { guideInstallation } = await import('./install.ts');
  const existing = await guideInstallation(jushuitan, 'winget', windows(running));
  expect(existing.method).toBe('existing');
  expect(outline(existing.steps)).toEqual(['1 success 聚水潭 ERP 已安装且正在运行']);
  expect(desktop.recorded.messages).toEqual([]);

  desktop.presses.push(1);
  desktop.platform.outside.openUrl = () => Promise.reject(new Error('没有浏览器'));
  const shut = await guideInstallation(qianniu, 'winget', windows({}));
  expect([shut.success, outline(shut.steps).at(-1)]).toEqual([false, '4 failed 没有浏览器']);
});

test.each([
  ['', 'winget', ['3 success 使用 winget 包管理器', '4 success winget 安装完成']],
  [
    { failure: '找不到程序包\r\n' },
    'download',
    [
      '3 success 引导用户下载安装',
      '4 failed 找不到程序包',
      '4 success 已打开 千牛工作台 官方下载页面',
    ],
  ],
])('a package that answers %j is reported as %s', async (answer, method, steps) => {
  const { desktop } = await start();
  const { guideInstallation } = await import('./install.ts');
  const order =
    'winget install --id Shop.Tool --accept-package-agreements --accept-source-agreements';
  const machine = windows({
    programs: { winget: 'C:\\Apps\\winget.exe' },
    printed: { [order]: answer },
  });
  desktop.presses.push(1);
  const result = await guideInstallation({ ...qianniu, wingetId: 'Shop.Tool' }, 'winget', machine);
  expect([result.method, outline(result.steps).slice(2, -1)]).toEqual([method, steps]);
});
