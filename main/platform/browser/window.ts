import { signal } from '../signal.ts';
import type { AppWindow, Bounds, WindowOptions } from '../platform.ts';
import type { Floating } from '../system/index.ts';
import type { DevTools, Plain } from './devtools.ts';
import { write } from './wire.ts';

/** What a window is in the browser once it is there. */
export interface Held {
  browser: DevTools;
  target: string;
  session: string;
  windowId: number;
}

export class BrowserWindow implements AppWindow {
  closed = false;
  visible = false;
  held: Held | undefined;
  /** Script contexts of our own origin's top frame: only these may call, only these are told. */
  readonly contexts = new Map<number, string>();
  /** Large byte arrays on their way, each fetched once. */
  readonly bytes = new Map<string, Uint8Array>();
  private readonly heard = new Set<string>();
  private unheard: { channel: string; payload: unknown }[] = [];
  private early: ((held: Held) => void)[] = [];
  /** How the window system keeps it: only for windows without frame. */
  private floating: Floating | undefined;
  private onTop = true;
  private readonly painted = signal();
  private readonly gone = signal();
  readonly onReady = this.painted.listen;
  readonly onClosed = this.gone.listen;

  constructor(readonly options: WindowOptions) {}

  /** Runs now, or as soon as the browser has the window. */
  private with(work: (held: Held) => Promise<unknown>): void {
    const run = (held: Held): void => void work(held).catch(() => {});
    if (this.closed) return;
    if (this.held) run(this.held);
    else this.early.push(run);
  }
  private shape(bounds: object): void {
    this.with(({ browser, windowId }) =>
      browser.send('Browser.setWindowBounds', { windowId, bounds }),
    );
  }

  attached(held: Held): void {
    this.held = held;
    for (const run of this.early) run(held);
    this.early = [];
  }
  floats(floating: Floating | undefined): void {
    this.floating = floating;
    if (this.closed) floating?.release();
    floating?.setOnTop(this.onTop);
  }
  ready(): void {
    this.painted.tell();
  }
  detached(): void {
    if (this.closed) return;
    this.closed = true;
    this.floating?.release();
    this.contexts.clear();
    this.gone.tell();
  }
  /** A new document has to listen anew. */
  emptied(): void {
    this.contexts.clear();
    this.heard.clear();
  }
  listens(channel: string): void {
    this.heard.add(channel);
    const waiting = this.unheard.filter((event) => event.channel === channel);
    this.unheard = this.unheard.filter((event) => event.channel !== channel);
    for (const { payload } of waiting) this.send(channel, payload);
  }

  /** A text inside a string literal, never code. */
  deliver(message: unknown[]): void {
    const { held } = this;
    if (!held || this.contexts.size === 0) return;
    const text = JSON.stringify(write(message, (at, bytes) => this.bytes.set(at, bytes)));
    for (const uniqueContextId of this.contexts.values()) {
      const call = { expression: `__zideverDeliver(${text})`, uniqueContextId, silent: true };
      held.browser.send('Runtime.evaluate', call, held.session).catch(() => {});
    }
  }
  send(channel: string, payload?: unknown): void {
    this.deliver(['event', channel, payload === undefined ? [] : [payload]]);
  }
  sendWhenHeard(channel: string, payload?: unknown): void {
    if (this.heard.has(channel)) this.send(channel, payload);
    else this.unheard.push({ channel, payload });
  }

  async state(): Promise<'normal' | 'minimized' | 'maximized'> {
    if (!this.held) return 'normal';
    const { browser, windowId } = this.held;
    const { bounds }: Plain = await browser.send('Browser.getWindowBounds', { windowId });
    return bounds.windowState === 'fullscreen' ? 'maximized' : bounds.windowState;
  }
  show(): void {
    this.visible = true;
    if (this.floating) this.floating.show();
    else this.shape({ windowState: 'normal' });
  }
  hide(): void {
    this.visible = false;
    if (this.floating) this.floating.hide();
    else this.shape({ windowState: 'minimized' });
  }
  minimize(): void {
    this.shape({ windowState: 'minimized' });
  }
  maximize(): void {
    this.shape({ windowState: 'maximized' });
  }
  restore(): void {
    this.shape({ windowState: 'normal' });
  }
  focus(): void {
    this.with(({ browser, session }) => browser.send('Page.bringToFront', {}, session));
  }
  close(): void {
    this.with(({ browser, target }) => browser.send('Target.closeTarget', { targetId: target }));
  }
  async bounds(): Promise<Bounds> {
    const { x = 0, y = 0, width, height } = this.options;
    if (!this.held) return { x, y, width, height };
    const { browser, windowId } = this.held;
    const { bounds }: Plain = await browser.send('Browser.getWindowBounds', { windowId });
    return { x: bounds.left, y: bounds.top, width: bounds.width, height: bounds.height };
  }
  setBounds({ x, y, width, height }: Partial<Bounds>): void {
    this.shape({ left: x, top: y, width, height });
  }
  setOnTop(on: boolean): void {
    this.onTop = on;
    this.floating?.setOnTop(on);
  }
}
