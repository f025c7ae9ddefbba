import { spawn } from 'node:child_process';
import { withPart, type Part } from '#bridge/large-values.ts';
import { errorMessage } from '../../support/error-message.ts';
import { logger } from '../../support/logger.ts';
import type { ChannelHandler, AppWindow, Windows, WindowOptions } from '../platform.ts';
import { signal } from '../signal.ts';
import { SPARE_ADDRESS } from './flags.ts';
import type { DevTools, Plain } from './pipe/devtools.ts';
import { prepareWindow } from './prepare.ts';
import { interceptRequests } from './requests.ts';
import type { WindowsSetUp } from './set-up.ts';
import { BrowserWindow } from './window.ts';
import { read, takeFrom } from './pipe/wire.ts';

/** Opens and serves our windows in the running browser. */
export class BrowserWindows implements Windows {
  private readonly handlers = new Map<string, ChannelHandler>();
  private readonly bySession = new Map<string, BrowserWindow>();
  private readonly wanted = new Map<string, BrowserWindow>();
  private readonly opened = new Set<BrowserWindow>();
  /** Windows that the browser opened by itself, on their way out. */
  private readonly refused = new Set<string>();
  private readonly allClosed = signal();
  private readonly unasked = signal();
  private count = 0;
  private setUp: WindowsSetUp | undefined;
  /** The browser's first window, empty until one of ours takes it over. */
  private spare: Plain;
  private spareToCome = true;
  private waiting: BrowserWindow[] = [];
  readonly onAllClosed = this.allClosed.listen;
  /** The browser opened a window though there was none of ours: a Mac does so when its icon is pressed. */
  readonly onUnasked = this.unasked.listen;

  handle(channel: string, answer: ChannelHandler): void {
    if (this.handlers.has(channel)) throw new Error(`${channel} has two handlers`);
    this.handlers.set(channel, answer);
  }
  all(): AppWindow[] {
    return [...this.opened];
  }

  /** Done when all pages have answered. */
  async beat(): Promise<void> {
    await Promise.all([...this.opened].map((window) => window.beat()));
  }

  open(options: WindowOptions): AppWindow {
    const window = new BrowserWindow(options, () => {
      this.opened.delete(window);
      if (this.opened.size === 0) this.allClosed.emit();
    });
    this.opened.add(window);
    this.waiting.push(window);
    this.serve();
    return window;
  }

  /** Gives each window that waits its place: the first the spare one, the others one of their own. */
  private serve(): void {
    const { setUp } = this;
    if (!setUp || this.spareToCome) return;
    for (const window of this.waiting.splice(0)) {
      if (window.closed) continue;
      const { spare } = this;
      this.spare = undefined;
      if (spare) this.fill(window, spare, setUp, this.addressOf(window, setUp));
      else this.launch(window, setUp);
    }
  }

  private addressOf(window: BrowserWindow, { origin }: WindowsSetUp): string {
    this.count += 1;
    const [path = '/', hash] = window.options.path.split('#');
    const url = `${origin}${path}?window=${this.count}`;
    return hash === undefined ? url : `${url}#${hash}`;
  }

  /** A second start of the browser hands the address to the running one and leaves. */
  private launch(window: BrowserWindow, setUp: WindowsSetUp): void {
    const address = this.addressOf(window, setUp);
    this.wanted.set(withoutHash(address), window);
    const start = spawn(setUp.program, [...setUp.flags, `--app=${address}`], { stdio: 'ignore' });
    start.on('error', (error) =>
      logger.error('Window', 'The browser did not start', error.message),
    );
  }

  /** The browser has gone. What it showed waits for the next one, or for its end. */
  browserGone(): void {
    this.setUp = undefined;
    this.spare = undefined;
    this.spareToCome = true;
    this.bySession.clear();
    for (const window of this.opened) window.lost();
    this.waiting = [...this.opened];
  }

  async start(setUp: WindowsSetUp): Promise<void> {
    const { browser } = setUp;
    const at = (session?: string): BrowserWindow | undefined => this.bySession.get(session ?? '');
    const byFrame = (frame: string): BrowserWindow | undefined =>
      [...this.bySession.values()].find(({ held }) => held?.target === frame);

    browser.on('Target.attachedToTarget', (event) => this.attached(event, setUp));
    browser.on('Target.detachedFromTarget', ({ sessionId }) => {
      if (this.spare?.sessionId === sessionId) this.spare = undefined;
      const window = at(sessionId);
      this.bySession.delete(sessionId);
      window?.detached();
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
      const from = window?.contexts.get(executionContextId);
      if (window && from !== undefined) void this.called(window, from, payload);
    });
    // The page asks by itself, in words that name what would be lost. One that we close isn't held up.
    browser.on('Page.javascriptDialogOpening', ({ type }, session) => {
      const accept = at(session)?.closing ?? false;
      if (type !== 'beforeunload') return;
      browser.send('Page.handleJavaScriptDialog', { accept }, session).catch(() => {});
    });
    browser.on('Inspector.targetCrashed', (_, session) => {
      logger.error('Window', 'The page crashed and is loaded again');
      at(session)?.emptied();
      browser.send('Page.reload', {}, session).catch(() => {});
    });
    // On the browser itself, so before any page exists.
    await Promise.all([
      setUp.userAgent,
      interceptRequests(browser, {
        ...setUp,
        windowOf: byFrame,
        isRefused: (frame) => this.refused.has(frame),
        leave: (frame, url) => {
          setUp.outside(url);
          if (this.refused.has(frame)) close(browser, frame);
        },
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
    this.serve();
  }

  private attached(event: Plain, setUp: WindowsSetUp): void {
    const { sessionId, targetInfo } = event;
    const url = withoutHash(targetInfo.url);
    const window = this.wanted.get(url);
    this.wanted.delete(url);
    if (window) this.fill(window, event, setUp);
    else if (this.spareToCome && url === SPARE_ADDRESS) {
      this.spareToCome = false;
      this.spare = event;
      setUp.browser.send('Runtime.runIfWaitingForDebugger', {}, sessionId).catch(() => {});
      this.serve();
    } else this.refuse(event, setUp);
  }

  /** Not ours: a link pressed with Ctrl, or a key of the browser's own. */
  private refuse({ sessionId, targetInfo }: Plain, { browser }: WindowsSetUp): void {
    const { targetId, url } = targetInfo;
    // It has to run before it can be closed, or it blocks the page that opened it.
    browser.send('Runtime.runIfWaitingForDebugger', {}, sessionId).catch(() => {});
    if (url.startsWith('devtools:')) return;
    this.refused.add(targetId);
    // Where a link leads shows in a moment; then it closes.
    setTimeout(() => close(browser, targetId), url === '' ? 1000 : 0);
    if (this.opened.size === 0) this.unasked.emit();
  }

  private fill(window: BrowserWindow, event: Plain, setUp: WindowsSetUp, address?: string): void {
    this.bySession.set(event.sessionId, window);
    prepareWindow(window, event, setUp, address).catch((error: Error) => {
      if (window.closed) return;
      logger.error('Window', 'A window could not be set up', error.message);
    });
  }

  /** The page may have been loaded anew before its answer is there, so that goes to who asked and nobody else. */
  private async called(window: BrowserWindow, from: string, text: string): Promise<void> {
    let said;
    try {
      said = read(text, (name) => takeFrom(window.fromPage, name));
    } catch {
      return;
    }
    const [id, channel, own] = said;
    if (channel === '~part') {
      window.argsSoFar = withPart(window.argsSoFar, own as Part) as unknown[];
      return;
    }
    const args = window.argsSoFar ?? own;
    window.argsSoFar = undefined;
    if (channel.startsWith('~')) {
      this.aboutItself(window, channel, args);
      return;
    }
    const answer = this.handlers.get(channel);
    try {
      if (!answer) throw new Error(`no such channel: ${channel}`);
      const value = await answer(...args);
      if (id !== 0) await window.answer(id, channel, value ?? null, from);
    } catch (error) {
      const message = errorMessage(error);
      if (id !== 0) void window.deliver(['no', id, [message]], from);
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

const close = (browser: DevTools, targetId: string): void => {
  browser.send('Target.closeTarget', { targetId }).catch(() => {});
};

const withoutHash = (url: string): string => url.split('#')[0] ?? '';
