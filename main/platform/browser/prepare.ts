import { setTimeout as wait } from 'node:timers/promises';
import { logger } from '../../support/logger.ts';
import { makeFloating } from '../system/index.ts';
import type { Plain } from './pipe/devtools.ts';
import type { BrowserWindow } from './window.ts';
import type { WindowsSetUp } from './set-up.ts';

/** How long the page may take to paint before the program goes on without. */
const PAINT_TIMEOUT_MS = 6000;

/** About as high as a title bar. */
const FRAME = 32;

/** The screen's free area, and the title bar's height in real pixels. */
const MEASURE = `[screen.availLeft, screen.availTop, screen.availWidth, screen.availHeight,
  Math.round((outerHeight - innerHeight) * devicePixelRatio)]`;
const MEASURE_ATTEMPTS = 30;
type Measures = [left: number, top: number, wide: number, high: number, titleBar: number];

const colour = (hex: string): { r: number; g: number; b: number; a: number } => {
  const value = Number.parseInt(hex.slice(1), 16);
  return { r: value >> 16, g: (value >> 8) & 255, b: value & 255, a: 1 };
};

/** Puts bridge and rules into a window before its page runs. The spare one is led to the address then. */
export async function prepareWindow(
  window: BrowserWindow,
  { sessionId: session, targetInfo }: Plain,
  { browser, bridge, userAgent: known }: WindowsSetUp,
  address?: string,
): Promise<void> {
  const target: string = targetInfo.targetId;
  const call = (method: string, params = {}): Promise<Plain> =>
    browser.send(method, params, session);
  const userAgent = await known;
  if (window.closed) {
    await call('Runtime.runIfWaitingForDebugger');
    await browser.send('Target.closeTarget', { targetId: target });
    return;
  }
  const windowId = browser
    .send('Browser.getWindowForTarget', { targetId: target })
    .then((answer): number => answer.windowId);
  window.held = { browser, target, session, windowId };

  const off = browser.on('Page.lifecycleEvent', ({ name }, from) => {
    if (from === session && name === 'firstPaint') shown();
  });
  const anyway = setTimeout(() => shown(), PAINT_TIMEOUT_MS);
  const shown = (): void => {
    off();
    clearTimeout(anyway);
    window.ready();
  };
  window.onClosed(() => {
    off();
    clearTimeout(anyway);
  });
  const watchFirstPaint = (): Promise<Plain> =>
    call('Page.setLifecycleEventsEnabled', { enabled: true });

  // The browser carries these out in their order.
  await Promise.all([
    windowId,
    call('Page.enable'),
    address === undefined && watchFirstPaint(),
    call('Runtime.enable'),
    // Or the browser would parse the page's script once more for each new error's place, which nobody here reads.
    call('Runtime.setMaxCallStackSizeToCapture', { size: 0 }),
    call('Runtime.addBinding', { name: '__zideverCall' }),
    call('Page.addScriptToEvaluateOnNewDocument', { source: bridge, runImmediately: true }),
    call('Emulation.setUserAgentOverride', { userAgent }),
    call('Emulation.setDefaultBackgroundColorOverride', {
      color: colour(window.options.background),
    }),
    call('Runtime.runIfWaitingForDebugger'),
    measure(window, call).then((measures) => place(window, browser.child.pid, measures)),
    address !== undefined && call('Page.navigate', { url: address }).then(watchFirstPaint),
  ]);
  window.attached(window.held);
}

/** A page that navigates meanwhile takes the question with it: then the next one is asked. */
export async function measure(
  window: Pick<BrowserWindow, 'closed'>,
  call: (method: string, params: object) => Promise<Plain>,
): Promise<Measures> {
  for (let attempt = 1; ; attempt += 1) {
    try {
      const { result } = await call('Runtime.evaluate', {
        expression: MEASURE,
        returnByValue: true,
      });
      if (!Array.isArray(result.value)) throw new Error('the screen could not be measured');
      return result.value as Measures;
    } catch (error) {
      if (window.closed || attempt === MEASURE_ATTEMPTS) throw error;
      await wait(attempt * 10);
    }
  }
}

/** In the middle of its screen, or filling it when the screen is too small. */
async function place(
  window: BrowserWindow,
  process: number | undefined,
  [left, top, wide, high, titleBar]: Measures,
): Promise<void> {
  const { width, height, floating, title } = window.options;
  const { x = left + Math.max(0, Math.round((wide - width) / 2)) } = window.options;
  const { y = top + Math.max(FRAME, Math.round((high - height) / 2)) } = window.options;
  window.setBounds({ x, y, width: Math.min(width, wide), height: Math.min(height, high) });
  if (width > wide || height + FRAME > high) window.maximize();
  if (!floating) return;
  try {
    window.floats(await makeFloating({ title, process }, { titleBar }));
  } catch (error) {
    logger.warn('Window', 'A window keeps its frame', String(error));
  }
}
