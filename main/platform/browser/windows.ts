import { spawn } from 'node:child_process';
import { logger } from '../../support/logger.ts';
import type { Answer, AppWindow, Windows, WindowOptions } from '../platform.ts';
import { signal } from '../signal.ts';
import type { DevTools, Plain } from './devtools.ts';
import { prepareWindow } from './prepare.ts';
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

/** Opens and serves our windows in the running browser. */
export class BrowserWindows implements Windows {
  private readonly handlers = new Map<string, Answer>();
  private readonly bySession = new Map<string, BrowserWindow>();
  private readonly wanted = new Map<string, BrowserWindow>();
  private readonly opened = new Set<BrowserWindow>();
  private readonly allClosed = signal();
  private count = 0;
  private setUp: WindowsSetUp | undefined;
  private starting: Promise<void> | undefined;
  /** The browser's first window, empty until one of ours takes it over. */
  private spare: Plain;
  private spareToCome = false;
  private waiting: BrowserWindow[] = [];
  readonly onAllClosed = this.allClosed.listen;

  /** `begin` starts the browser and then calls `start`. */
  constructor(private readonly begin: () => Promise<void>) {}

  handle(channel: string, answer: Answer): void {
    if (this.handlers.has(channel)) throw new Error(`${channel} has two handlers`);
    this.handlers.set(channel, answer);
  }
  all(): AppWindow[] {
    return [...this.opened];
  }

  /** The browser ends with its last window; on a Mac the program then goes on and may want it again. */
  wake(): Promise<void> {
    this.spareToCome ||= this.starting === undefined;
    this.starting ??= this.begin();
    return this.starting;
  }

  open(options: WindowOptions): AppWindow {
    const window = new BrowserWindow(options);
    this.opened.add(window);
    this.waiting.push(window);
    this.wake().catch(() => {});
    this.serve();
    return window;
  }

  /** Gives each window that waits its place: the first the spare one, the others one of their own. */
  private serve(): void {
    const { setUp } = this;
    if (!setUp || this.spareToCome) return;
    for (const window of this.waiting.splice(0)) {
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

  async start(setUp: WindowsSetUp): Promise<void> {
    const { browser } = setUp;
    const at = (session?: string): BrowserWindow | undefined => this.bySession.get(session ?? '');
    const byFrame = (frame: string): BrowserWindow | undefined =>
      [...this.bySession.values()].find(({ held }) => held?.target === frame);

    browser.on('Target.attachedToTarget', (event) => {
      this.attached(event, setUp);
    });
    browser.on('Target.detachedFromTarget', ({ sessionId }) => this.detached(sessionId));
    browser.onEnd(() => {
      this.setUp = undefined;
      this.starting = undefined;
      this.spare = undefined;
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
    this.serve();
  }

  private static take(window: BrowserWindow | undefined, name: string): Uint8Array | undefined {
    const bytes = window?.bytes.get(name);
    window?.bytes.delete(name);
    return bytes;
  }

  private attached(event: Plain, setUp: WindowsSetUp): void {
    const { sessionId, targetInfo } = event;
    const url = withoutHash(targetInfo.url);
    const window = this.wanted.get(url);
    this.wanted.delete(url);
    if (window) this.fill(window, event, setUp);
    else if (this.spareToCome && url.startsWith('data:')) {
      this.spareToCome = false;
      this.spare = event;
      // Its title would be its address otherwise.
      setUp.browser.send('Runtime.runIfWaitingForDebugger', {}, sessionId).catch(() => {});
      this.serve();
    } else {
      // A window that isn't ours has to run before it can be closed, or it blocks the page that opened it.
      const { browser } = setUp;
      browser.send('Runtime.runIfWaitingForDebugger', {}, sessionId).catch(() => {});
      if (url.startsWith('devtools:')) return;
      browser.send('Target.closeTarget', { targetId: targetInfo.targetId }).catch(() => {});
    }
  }

  private fill(window: BrowserWindow, event: Plain, setUp: WindowsSetUp, address?: string): void {
    this.bySession.set(event.sessionId, window);
    prepareWindow(window, event, setUp, address).catch((error: Error) => {
      if (setUp.browser.closed) return;
      logger.error('Window', 'A window could not be set up', error.message);
    });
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

const withoutHash = (url: string): string => url.split('#')[0] ?? '';
