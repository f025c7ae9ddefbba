/*
 * Runs the updater on fake time, with a window that records what the page is told. The tests emit
 * update events or call channels, move the clock and then compare the complete list of status
 * messages and the count of installs. Full lists are compared on purpose: an extra message fails a
 * test as much as a missing one.
 */
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { usePlatform } from '../../platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '../../platform/memory.ts';
import { MemoryWindow } from '../../platform/memory-window.ts';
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
// The order matters: the clock must be fake and the platform, its check and the window in place
// before setupAutoUpdater starts its timers.
beforeEach(() => {
  vi.useFakeTimers();
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
  // Also drops the calls and failures that the test before left on this shared mock.
  check.mockReset().mockResolvedValue();
  desktop.updates.check = check;
  window = new MemoryWindow({ path: '/', title: '', width: 1, height: 1, background: '' });
  setUpdaterMainWindow(window);
  setupUpdaterIPC();
  setupAutoUpdater();
});
afterEach(() => {
  // Stops the timers while the fake clock that made them is still in force.
  cleanupAutoUpdater();
  vi.unstubAllEnvs();
  vi.useRealTimers();
});

const told = (): unknown[] => window.sent('update:status');

test('looks for updates after ten seconds and every half hour, and bothers nobody when that fails', async () => {
  check.mockRejectedValue(new Error('offline'));
  // One millisecond short of ten seconds nothing has happened; the next one brings the first
  // check.
  await vi.advanceTimersByTimeAsync(9999);
  expect(check).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(check).toHaveBeenCalledTimes(1);
  // Two half-hourly checks fall into this hour, which makes three with the first.
  await vi.advanceTimersByTimeAsync(60 * MINUTE);
  expect(check).toHaveBeenCalledTimes(3);
  expect(told()).toEqual([]);
});

test('does neither in development nor after the program began to quit', async () => {
  // beforeEach has already started the timers. One wait covers both cases: a check would show that
  // cleanup had left a timer running or that setup had started one in development.
  cleanupAutoUpdater();
  vi.stubEnv('KIV_DEV_SERVER_URL', 'http://localhost:5173/');
  setupAutoUpdater();
  await vi.advanceTimersByTimeAsync(60 * MINUTE);
  expect(check).not.toHaveBeenCalled();
});

test('the page hears of offers, progress and failures', async () => {
  const { updates } = desktop;
  updates.available.emit('2.0.0');
  // The percentage reaches the page rounded, 41.6 as 42. The `none` event that follows leaves no
  // message in the list.
  updates.progress.emit({ percent: 41.6, bytesPerSecond: 10, transferred: 416, total: 1000 });
  updates.none.emit();
  updates.error.emit('disk full');
  // A check the page asked for reports its failure, unlike the timed ones.
  check.mockRejectedValue(new Error('no feed'));
  await desktop.call('update:check');
  // This error has no message, so the page gets the updater's own text for a failed download.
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

const REFUSED = { status: 'error', error: '安装包安全校验失败' };

// Each row is a path below the test's root and the milliseconds from the user's yes to the
// install; undefined means the package is refused. An .msi is taken from the two update folders
// but not from downloads, where the .exe is.
test.each<[path: string, after: number | undefined]>([
  ['temp/updates/kiv.msi', 1500],
  ['user-data/updates/kiv.msi', 1500],
  ['downloads/kiv.exe', 2000],
  ['downloads/kiv.msi', undefined],
  ['temp/a&b/kiv.msi', undefined],
])('%s is installed after %s ms', async (path, after) => {
  desktop.updates.downloaded.emit({ version: '2.0.0', file: join(desktop.root, path) });
  await desktop.call('update:answerMayQuit', true);
  // Stops one millisecond before the install is due, so that the next step pins the exact delay.
  // Refused packages get a whole minute in which nothing may happen.
  await vi.advanceTimersByTimeAsync((after ?? MINUTE) - 1);
  expect(desktop.updates.installs).toBe(0);
  await vi.advanceTimersByTimeAsync(1);
  expect(desktop.updates.installs).toBe(after ? 1 : 0);
  expect(told()).toEqual([after ? { status: 'installing', version: '2.0.0' } : REFUSED]);
});

test('an update waits for what is under way: without the user’s yes it is only offered again', async () => {
  const file = join(desktop.root, 'downloads/kiv.exe');
  desktop.updates.downloaded.emit({ version: '2.0.0', file });
  // A minute is far longer than the longest delay of 2000 ms, so silence evidently doesn't count
  // as a yes.
  await vi.advanceTimersByTimeAsync(MINUTE);
  expect(desktop.updates.installs).toBe(0);
  // The no is answered with the offer itself, so the page can show the update again, and no later
  // timer installs it.
  await desktop.call('update:answerMayQuit', false);
  await vi.advanceTimersByTimeAsync(MINUTE);
  expect([told(), desktop.updates.installs]).toEqual([
    [{ status: 'available', version: '2.0.0' }],
    0,
  ]);
});
