/*
 * Mounts the three notices one at a time and reads the text on the page after each change.
 * Connection changes go through the connectivity store or a browser event, updater reports through
 * the stubbed bridge. Time is faked, so waiting is a matter of moving the clock inside act.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { BridgeEvents } from '#bridge/index.ts';
import { mount, press, shown } from '#page/testing/mount.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { stubService } from '#page/testing/stub-service.ts';
import { NetworkToast } from './NetworkToast.tsx';
import { OfflineBanner } from './OfflineBanner.tsx';
import { UpdateBanner } from './UpdateBanner.tsx';
import { useConnectivityStore, type ConnectivityMode } from '../../session/connectivity.ts';

beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
});

/**
 * The async act lets React finish the effects and renders that the change sets off before the test
 * reads the page.
 */
const turn = (mode: ConnectivityMode) => act(async () => useConnectivityStore.setState({ mode }));
const pass = (ms: number) => act(async () => vi.advanceTimersByTime(ms));

test('each change of the connection is told for its own three and a half seconds', async () => {
  // The mode is set before mounting: a connection that was there from the start is no news.
  await turn('online');
  await mount(<NetworkToast />);
  expect(shown()).toBe('');
  await turn('offline');
  expect(shown()).toContain('已进入离线模式');
  await pass(1000);
  await turn('online');
  // The offline message began 4400 ms ago and would have ended at 3500. The text still there at
  // 3400 ms of its own time shows that the second message doesn't inherit the first one's end.
  await pass(3400);
  expect(shown()).toBe('✓网络连接已恢复');
  await pass(600);
  expect(shown()).toBe('');
});

test('the strip of a start without a network goes when the network is back', async () => {
  stubService({ 'GET /api/health': {} });
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(true);
  await turn('offline');
  await mount(<OfflineBanner />);
  expect(shown()).toContain('当前处于离线模式');
  await act(async () => window.dispatchEvent(new Event('online')));
  expect(shown()).toBe('');
});

test('a new version from its offer to its installation', async () => {
  const updater = { check: vi.fn(), download: vi.fn() };
  const { emit } = stubBridge({ updater });
  const report = (status: BridgeEvents['update:status']) => emit('update:status', status);
  await mount(<UpdateBanner />);

  await report({ status: 'available', version: '1.4.0' });
  await press('稍后');
  expect(shown()).toBe('');
  // An error after "later" stays hidden, while the same version offered once more is shown again.
  await report({ status: 'error', error: '检查更新失败' });
  expect(shown()).toBe('');
  await report({ status: 'available', version: '1.4.0' });
  expect(shown()).toContain('新版本 v1.4.0 可用');

  await press('立即安装');
  expect(updater.download).toHaveBeenCalledOnce();
  expect(shown()).toContain('正在下载 v1.4.0... 0%');
  // No version is reported here, yet the text below names 1.4.0: it comes from the state the
  // install button set. 1536 / 1024 gives 1.5 KB and 5242880 / 1048576 gives 5.0 MB.
  const progress = { progress: 42, transferred: 1536, total: 5_242_880, bytesPerSecond: 900 };
  await report({ status: 'downloading', ...progress });
  expect(shown()).toBe('正在下载 v1.4.0... 42%　1.5 KB / 5.0 MB　900 B/s');

  await report({ status: 'error', error: '安装包安全校验失败' });
  expect(shown()).toContain('更新失败: 安装包安全校验失败');
  // A retry asks for a new check and takes the error away before any answer has come.
  await press('重试');
  expect(updater.check).toHaveBeenCalledOnce();
  expect(shown()).toBe('');
});
