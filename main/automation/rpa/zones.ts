import type { RpaAction } from '#bridge/automation/rpa.ts';
import { platform } from '../../platform/index.ts';
import type { ForegroundWindow } from '../../platform/platform.ts';
import { APP_PROCESS_MAP } from '../accessibility/apps.ts';
import { classifyApp } from '../shared/classify-app.ts';
import { checkWrite, getAppSafety } from '../shared/safety-zones.ts';
import { pause } from '../../support/timers.ts';
import { stopping } from './state.ts';

// Keys go to the window in front, the mouse to the one under it. Neither may be read-only or banned.

const WATCH_EVERY_MS = 100;
const WITH_MOUSE = new Set(['click', 'doubleClick', 'rightClick', 'scroll']);
const WITHOUT_INPUT = new Set(['screenshot', 'locateOnScreen', 'wait', 'alert']);

export const givesInput = (kind: string): boolean => !WITHOUT_INPUT.has(kind);

/** A chat window may be titled with the buyer's name alone, and macOS translates the names of processes. */
function appKeysOf(window: ForegroundWindow): string[] {
  const app = window.app.toLowerCase();
  const byProcess = Object.entries(APP_PROCESS_MAP)
    .filter(([, names]) => names.some((name) => name.toLowerCase() === app))
    .map(([key]) => key);
  return [classifyApp(window), classifyApp({ title: app }), ...byProcess];
}

function checkWindow(window: ForegroundWindow, role: string): void {
  for (const key of appKeysOf(window)) {
    const safety = getAppSafety(key);
    if (safety && !safety.canWrite) {
      throw new Error(`${role}是${safety.label}：${checkWrite(key).reason}`);
    }
  }
}

/** Throws where the action would reach such an application. False when a window couldn't be read. */
async function checkWindows({ type, x, y }: RpaAction): Promise<boolean> {
  const front = await platform.foreground();
  if (front) checkWindow(front, '当前窗口');
  if (!WITH_MOUSE.has(type)) return Boolean(front);
  const hit = await platform.windowAt(x === undefined || y === undefined ? undefined : { x, y });
  if (hit) checkWindow(hit, '目标位置的窗口');
  return Boolean(front && hit);
}

/** The interpreter takes a while to start, and typing too: `work` is ended when such an application comes up meanwhile. */
export async function withinZones<Result>(
  action: RpaAction,
  work: (signal: AbortSignal) => Promise<Result>,
): Promise<Result> {
  // Linux never tells, and has none of these applications.
  if (!(await checkWindows(action)) && process.platform !== 'linux') {
    throw new Error('无法确定当前窗口，已停止操作');
  }
  const over = new AbortController();
  const signal = AbortSignal.any([over.signal, stopping.signal]);
  const watch = async (): Promise<never> => {
    for (;;) {
      await pause(WATCH_EVERY_MS, signal);
      signal.throwIfAborted();
      // While a dialog opens or closes, no window is in front: that is no reason to stop.
      await checkWindows(action);
    }
  };
  try {
    return await Promise.race([work(signal), watch()]);
  } finally {
    over.abort();
  }
}
