import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { usePlatform } from '../../platform/index.ts';
import { memoryPlatform, MemoryWindow, type MemoryPlatform } from '../../platform/memory.ts';
import {
  cleanupAutoUpdater,
  setupAutoUpdater,
  setUpdaterMainWindow,
  setupUpdaterIPC,
} from './channels.ts';

const MINUTE = 60_000;

let desktop: MemoryPlatform;
let window: MemoryWindow;
const check = vi.fn<() => Promise<void>>();
beforeEach(() => {
  vi.useFakeTimers();
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
  check.mockReset().mockResolvedValue();
  desktop.updates.check = check;
  window = new MemoryWindow({ path: '/', title: '', width: 1, height: 1, background: '' });
  setUpdaterMainWindow(window);
  setupUpdaterIPC();
  setupAutoUpdater();
});
afterEach(() => {
  cleanupAutoUpdater();
  vi.unstubAllEnvs();
  vi.useRealTimers();
});

const told = (): unknown[] => window.sent('update:status');

test('looks for updates after ten seconds and every half hour, and bothers nobody when that fails', async () => {
  check.mockRejectedValue(new Error('offline'));
  await vi.advanceTimersByTimeAsync(9999);
  expect(check).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(check).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(60 * MINUTE);
  expect(check).toHaveBeenCalledTimes(3);
  expect(told()).toEqual([]);
});

test('does neither in development nor after the program began to quit', async () => {
  cleanupAutoUpdater();
  vi.stubEnv('KIV_DEV_SERVER_URL', 'http://localhost:5173/');
  setupAutoUpdater();
  await vi.advanceTimersByTimeAsync(60 * MINUTE);
  expect(check).not.toHaveBeenCalled();
});

test('the page hears of offers, progress and failures', async () => {
  const { updates } = desktop;
  updates.available.emit('2.0.0');
  updates.progress.emit({ percent: 41.6, bytesPerSecond: 10, transferred: 416, total: 1000 });
  updates.none.emit();
  updates.error.emit('disk full');
  check.mockRejectedValue(new Error('no feed'));
  await desktop.call('update:check');
  updates.download = () => Promise.reject(new Error());
  await desktop.call('update:download');
  expect(told()).toEqual([
    { status: 'available', version: '2.0.0' },
    { status: 'downloading', progress: 42, bytesPerSecond: 10, transferred: 416, total: 1000 },
    { status: 'error', error: 'disk full' },
    { status: 'error', error: 'no feed' },
    { status: 'error', error: '下载更新失败' },
  ]);
});

describe('a package for the Windows Installer', () => {
  const arrive = (...path: string[]): string => {
    const file = join(desktop.root, ...path);
    desktop.updates.downloaded.emit({ version: '2.0.0', file });
    return file;
  };
  const REFUSED = { status: 'error', error: '安装包安全校验失败' };
  const INSTALLING = { status: 'installing', version: '2.0.0' };

  test.each(['temp', 'user-data'])('starts from %s, then the program quits', async (place) => {
    const file = arrive(place, 'updates', 'kiv.msi');
    await vi.advanceTimersByTimeAsync(1499);
    expect(told()).toEqual([INSTALLING]);
    expect(desktop.recorded.started).toEqual([]);
    await vi.advanceTimersByTimeAsync(1);
    const args = ['/passive', '/norestart', '/i', file];
    expect(desktop.recorded).toMatchObject({
      started: [{ program: 'C:\\Windows\\System32\\msiexec.exe', args }],
      quits: 1,
    });
  });

  test.each([
    ['from elsewhere', ['downloads', 'kiv.msi'], [REFUSED]],
    ['with a sign in its path', ['temp', 'a&b', 'kiv.msi'], [REFUSED]],
    ['that is not genuine', ['temp', 'kiv.msi'], [INSTALLING, REFUSED]],
  ])('does not start %s', async (_name, path, events) => {
    desktop.updates.genuine = false;
    arrive(...path);
    await vi.advanceTimersByTimeAsync(MINUTE);
    expect(told()).toEqual(events);
    expect(desktop.recorded).toMatchObject({ started: [], quits: 0 });
  });
});

test('any other package is left to the update client after two seconds', async () => {
  desktop.updates.downloaded.emit({ version: '2.0.0', file: '/anywhere/kiv.exe' });
  await vi.advanceTimersByTimeAsync(1999);
  expect(desktop.updates.installs).toBe(0);
  await vi.advanceTimersByTimeAsync(1);
  expect(desktop.updates.installs).toBe(1);
  expect(told()).toEqual([{ status: 'installing', version: '2.0.0' }]);
});
