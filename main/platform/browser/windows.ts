import { spawn } from 'node:child_process';
import { logger } from '../../support/logger.ts';
import type { Answer, AppWindow, Windows, WindowOptions } from '../platform.ts';
import { signal } from '../signal.ts';
import { makeFloating } from '../system/index.ts';
import type { DevTools, Plain } from './devtools.ts';
import { interceptRequests, type Site } from './requests.ts';
import { BrowserWindow } from './window.ts';
import { read } from './wire.ts';

export interface WindowsSetUp extends Site {
  program: string;
  flags: string[];
  browser: DevTools;
  /** The script that puts the bridge into the page. */
  bridge: string;
  userAgent: string;
  outside(url: string): void;
}

/** Where a window waits, out of sight, until its page has painted. */
const AWAY = -12_000;

/** How long it waits there at the most. */
const PATIENCE = 6000;

/** Opens and serves our windows in the running browser. */
export class BrowserWindows implements Windows {
  private readonly handlers = new Map<string, Answer>();
  private readonly bySession = new Map<string, BrowserWindow>();
  private readonly wanted = new Map<string, BrowserWindow>();
  private readonly opened = new Set<BrowserWindow>();
  private readonly allClosed = signal();
  private count = 0;
  private setUp: WindowsSetUp | undefined;
  private waiting: (() => void)[] = [];
  readonly onAllClosed = this.allClosed.listen;

  handle(channel: string, answer: Answer): void {
    if (this.handlers.has(channel)) throw new Error(`${channel} has two handlers`);
    this.handlers.set(channel, answer);
  }
  all(): AppWindow[] {
    return [...this.opened];
  }

  open(options: WindowOptions): AppWindow {
    const window = new BrowserWindow(options);
    this.opened.add(window);
    if (this.setUp) this.launch(window, this.setUp);
    else this.waiting.push(() => this.setUp && this.launch(window, this.setUp));
    return window;
  }

  /** A second start of the browser hands the address to the running one and leaves. */
  private launch(window: BrowserWindow, { program, flags, origin }: WindowsSetUp): void {
    this.count += 1;
    const [path = '/', hash] = window.options.path.split('#');
    const url = `${origin}${path}?window=${this.count}`;
    this.wanted.set(url, window);
    const address = hash === undefined ? url : `${url}#${hash}`;
    const start = spawn(program, [...flags, `--app=${address}`], { stdio: 'ignore' });
    start.on('error', (error) =>
      logger.error('Window', 'The browser did not start', error.message),
    );
  }

  async start(setUp: WindowsSetUp): Promise<void> {
    const { browser } = setUp;
    const at = (session?: string): BrowserWindow | undefined => this.bySession.get(session ?? '');
    const byFrame = (frame: string): BrowserWindow | undefined =>
      [...this.bySession.values()].find(({ held }) => held?.target === frame);

    browser.on('Target.attachedToTarget', (event) => {
      this.attached(event, setUp).catch((error: Error) => {
        if (!browser.closed) logger.error('Window', 'A window could not be set up', error.message);
      });
    });
    browser.on('Target.detachedFromTarget', ({ sessionId }) => this.detached(sessionId));
    browser.onEnd(() => {
      for (const session of this.bySession.keys()) this.detached(session);
    });
    browser.on('Runtime.executionContextCreated', ({ context }, session) => {
      const { id, uniqueId, origin, auxData } = context;
      const window = at(session);
      const top = auxData.isDefault && auxData.frameId === window?.held?.target;
      if (top && origin === setUp.origin) window?.contexts.set(id, uniqueId);
    });
    browser.on('Runtime.executionContextDestroyed', (event, session) =>
      at(session)?.contexts.delete(event.executionContextId),
    );
    browser.on('Runtime.executionContextsCleared', (_, session) => at(session)?.emptied());
    browser.on('Runtime.bindingCalled', ({ payload, executionContextId }, session) => {
      const window = at(session);
      if (window?.contexts.has(executionContextId)) void this.called(window, payload);
    });
    browser.on('Inspector.targetCrashed', (_, session) => {
      logger.error('Window', 'The page crashed and is loaded again');
      browser.send('Page.reload', {}, session).catch(() => {});
    });
    // On the browser itself, so before any page exists.
    await Promise.all([
      interceptRequests(browser, {
        ...setUp,
        isOurs: (frame) => byFrame(frame) !== undefined,
        putBytes: (frame, name, bytes) => void byFrame(frame)?.bytes.set(name, bytes),
        takeBytes: (frame, name) => BrowserWindows.take(byFrame(frame), name),
      }),
      browser.send('Target.setAutoAttach', {
        autoAttach: true,
        waitForDebuggerOnStart: true,
        flatten: true,
        filter: [{ type: 'page' }, { exclude: true }],
      }),
      // Our page counts as public to the browser, a service on this machine as private.
      ...['loopback-network', 'local-network', 'notifications'].map((name) =>
        browser
          .send('Browser.setPermission', {
            permission: { name },
            setting: 'granted',
            origin: setUp.origin,
          })
          .catch(() => {}),
      ),
    ]);
    this.setUp = setUp;
    for (const open of this.waiting) open();
    this.waiting = [];
  }

  private static take(window: BrowserWindow | undefined, name: string): Uint8Array | undefined {
    const bytes = window?.bytes.get(name);
    window?.bytes.delete(name);
    return bytes;
  }

  private async attached(
    event: Plain,
    { browser, bridge, userAgent }: WindowsSetUp,
  ): Promise<void> {
    const { sessionId: session, targetInfo } = event;
    const target: string = targetInfo.targetId;
    const call = (method: string, params = {}): Promise<Plain> =>
      browser.send(method, params, session);
    const url = `${targetInfo.url}`.split('#')[0] ?? '';
    const window = this.wanted.get(url);
    this.wanted.delete(url);
    if (!window) {
      // A window that isn't ours has to run before it can be closed, or it blocks the page that opened it.
      call('Runtime.runIfWaitingForDebugger').catch(() => {});
      if (!url.startsWith('devtools:'))
        await browser.send('Target.closeTarget', { targetId: target });
      return;
    }
    this.bySession.set(session, window);
    const { windowId, bounds } = await browser.send('Browser.getWindowForTarget', {
      targetId: target,
    });
    window.held = { browser, target, session, windowId };
    const place = (to: object): Promise<unknown> =>
      browser.send('Browser.setWindowBounds', { windowId, bounds: to });
    const { width, height, background } = window.options;
    const present = (): void => void this.present(window).catch(() => {});
    // A page that paints nothing must not leave the user without a window.
    const anyway = setTimeout(present, PATIENCE);
    const off = browser.on('Page.lifecycleEvent', ({ name }, from) => {
      if (from !== session || name !== 'firstPaint') return;
      off();
      clearTimeout(anyway);
      present();
    });
    await Promise.all([
      place({ left: AWAY, top: bounds.top, width, height }),
      call('Page.enable'),
      call('Page.setLifecycleEventsEnabled', { enabled: true }),
      call('Runtime.enable'),
      call('Runtime.addBinding', { name: '__zideverCall' }),
      call('Page.addScriptToEvaluateOnNewDocument', { source: bridge, runImmediately: true }),
      call('Emulation.setUserAgentOverride', { userAgent }),
      call('Emulation.setDefaultBackgroundColorOverride', { color: colour(background) }),
      call('Runtime.runIfWaitingForDebugger'),
    ]);
    window.attached(window.held);
  }

  /** In the middle of its screen, or filling it when the screen is too small. */
  private async present(window: BrowserWindow): Promise<void> {
    const { held } = window;
    if (!held || window.visible) return;
    const { width, height, floating, title } = window.options;
    const { result } = await held.browser.send(
      'Runtime.evaluate',
      { expression: MEASURE, returnByValue: true },
      held.session,
    );
    const [left, top, wide, high, titleBar] = result.value as [
      number,
      number,
      number,
      number,
      number,
    ];
    if (floating) {
      const process = held.browser.child.pid;
      window.floats(await makeFloating({ title, process }, { titleBar }));
    }
    const { x = left + Math.max(0, Math.round((wide - width) / 2)) } = window.options;
    const { y = top + Math.max(FRAME, Math.round((high - height) / 2)) } = window.options;
    window.setBounds({ x, y, width: Math.min(width, wide), height: Math.min(height, high) });
    if (width > wide || height + FRAME > high) window.maximize();
    window.visible = true;
    window.ready();
  }

  private detached(session: string): void {
    const window = this.bySession.get(session);
    if (!window) return;
    this.bySession.delete(session);
    this.opened.delete(window);
    window.detached();
    if (this.opened.size === 0) this.allClosed.tell();
  }

  private async called(window: BrowserWindow, text: string): Promise<void> {
    let said;
    try {
      said = read(text, (name) => BrowserWindows.take(window, name));
    } catch {
      return;
    }
    const [id, channel, args] = said;
    if (channel.startsWith('~')) {
      this.aboutItself(window, channel, args);
      return;
    }
    const answer = this.handlers.get(channel);
    try {
      if (!answer) throw new Error(`no such channel: ${channel}`);
      const value = await answer(...args);
      if (id !== 0) window.deliver(['ok', id, [value ?? null]]);
    } catch (error) {
      const message = error instanceof Error ? error.message : String(error);
      if (id !== 0) window.deliver(['no', id, [message]]);
    }
  }

  /** What the bridge script says for itself, not for the page. */
  private aboutItself(window: BrowserWindow, what: string, args: unknown[]): void {
    if (what === '~open') this.setUp?.outside(`${args[0]}`);
    if (what === '~listens') window.listens(`${args[0]}`);
    if (what === '~size') {
      const { minWidth = 0, minHeight = 0 } = window.options;
      const [width, height] = args.map(Number) as [number, number];
      if (width >= minWidth && height >= minHeight) return;
      window.setBounds({
        width: Math.max(width, minWidth),
        height: Math.max(height, minHeight),
      });
    }
  }
}

/** About as high as a title bar. */
const FRAME = 32;

/** The screen's free area, and the title bar's height in real pixels. */
const MEASURE = `[screen.availLeft, screen.availTop, screen.availWidth, screen.availHeight,
  Math.round((outerHeight - innerHeight) * devicePixelRatio)]`;

const colour = (hex: string): { r: number; g: number; b: number; a: number } => {
  const value = Number.parseInt(hex.slice(1), 16);
  return { r: value >> 16, g: (value >> 8) & 255, b: value & 255, a: 1 };
};
