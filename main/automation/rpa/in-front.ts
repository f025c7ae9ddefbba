import { platform } from '../../platform/index.ts';
import { classifyApp } from '../shared/classify-app.ts';
import { checkWrite, getAppSafety } from '../shared/safety-zones.ts';
import { pause } from '../shared/timers.ts';
import { stopping } from './state.ts';

const WATCH_EVERY_MS = 100;

/** Mouse and keys go to whatever is in front: throws when nothing may be written into that. */
export async function checkAppInFront(): Promise<void> {
  const window = await platform.foreground();
  if (!window) {
    // Linux never tells, and has none of these applications.
    if (process.platform === 'linux') return;
    throw new Error('无法确定当前窗口，已停止操作');
  }
  const key = classifyApp(window);
  const safety = getAppSafety(key);
  if (safety && !safety.canWrite) {
    throw new Error(`当前窗口是${safety.label}：${checkWrite(key).reason}`);
  }
}

/** For input that takes a while: `work` is ended when such an application comes to the front meanwhile. */
export async function watchingAppInFront<Result>(
  work: (signal: AbortSignal) => Promise<Result>,
): Promise<Result> {
  const over = new AbortController();
  const signal = AbortSignal.any([over.signal, stopping.signal]);
  const watch = async (): Promise<never> => {
    for (;;) {
      await pause(WATCH_EVERY_MS, signal);
      signal.throwIfAborted();
      await checkAppInFront();
    }
  };
  try {
    return await Promise.race([work(signal), watch()]);
  } finally {
    over.abort();
  }
}
