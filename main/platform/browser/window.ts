import { needsParts, toParts, type Part } from '#bridge/large-values.ts';
import { signal } from '../signal.ts';
import type { AppWindow, Bounds, WindowOptions } from '../platform.ts';
import type { Floating } from '../system/desktop/floating/floating.ts';
import type { DevTools, Plain } from './pipe/devtools.ts';
import { write, type Message } from './pipe/wire.ts';

/** What a window is in the browser once it is there. */
interface Held {
  browser: DevTools;
  target: string;
  session: string;
  /** The page needn't wait for it. */
  windowId: Promise<number>;
}

export class BrowserWindow implements AppWindow {
  closed = false;
  /** Told to close. */
  closing = false;
  visible = false;
  held: Held | undefined;
  /** Script contexts of our own origin's top frame: only these may call, only these are told. */
  readonly contexts = new Map<number, string>();
  /** Large byte arrays on their way beside the messages, each taken once. */
  readonly toPage = new Map<string, Uint8Array>();
  readonly fromPage = new Map<string, Uint8Array>();
  /** Of a large call, whose parts come right before it. */
  argsSoFar: unknown[] | undefined;
  /** By channel: the last answer that is on its way in parts, or waits behind one. */
  private readonly answering = new Map<string, Promise<void>>();
  private readonly subscribed = new Set<string>();
  private unsubscribed: { channel: string; payload: unknown }[] = [];
  private early: ((held: Held) => void)[] = [];
  /** How the window system keeps it: only for windows without frame. */
  private floating: Floating | undefined;
  private onTop = true;
  /** Told to hide, perhaps before it had painted or could float. */
  private hidden = false;
  private readonly painted = signal();
  private readonly gone = signal();
  readonly onReady = this.painted.listen;
  readonly onClosed = this.gone.listen;

  constructor(
    readonly options: WindowOptions,
    private readonly forget: () => void,
  ) {}

  /** Runs now, or as soon as the browser has the window. */
  private with(work: (held: Held) => Promise<unknown>): void {
    const run = (held: Held): void => void work(held).catch(() => {});
    if (this.closed) return;
    if (this.held) run(this.held);
    else this.early.push(run);
  }
  private shape(bounds: object): void {
    this.with(async ({ browser, windowId }) =>
      browser.send('Browser.setWindowBounds', { windowId: await windowId, bounds }),
    );
  }

  async beat(): Promise<void> {
    const { browser, session } = this.held ?? {};
    await browser?.send('Runtime.evaluate', { expression: '0' }, session);
  }

  attached(held: Held): void {
    this.held = held;
    for (const run of this.early) run(held);
    this.early = [];
  }
  floats(floating: Floating | undefined): void {
    this.floating = floating;
    if (this.closed) {
      floating?.release();
      return;
    }
    floating?.setOnTop(this.onTop);
    if (this.hidden) floating?.hide();
  }
  ready(): void {
    this.visible = !this.hidden;
    this.painted.emit();
  }
  /** Its browser has gone, and the next one may show it again. */
  lost(): void {
    this.held = undefined;
    this.visible = false;
    this.floating?.release();
    this.floating = undefined;
    this.emptied();
  }
  detached(): void {
    if (this.closed) return;
    this.closed = true;
    this.lost();
    this.gone.emit();
    this.forget();
  }
  /** A new document has to listen anew, and what the old one was to fetch nobody will. */
  emptied(): void {
    this.contexts.clear();
    this.subscribed.clear();
    this.toPage.clear();
    this.argsSoFar = undefined;
  }
  listens(channel: string): void {
    this.subscribed.add(channel);
    const waiting = this.unsubscribed.filter((event) => event.channel === channel);
    this.unsubscribed = this.unsubscribed.filter((event) => event.channel !== channel);
    for (const { payload } of waiting) this.send(channel, payload);
  }

  /** To the page, or only to the one of its contexts that asked. The message is a text inside a string literal, never code. */
  deliver(message: Message, to?: string): Promise<unknown> {
    const { held } = this;
    const contexts = [...this.contexts.values()].filter((id) => to === undefined || id === to);
    if (!held || contexts.length === 0) return Promise.resolve();
    const text = JSON.stringify(write(message, (at, bytes) => this.toPage.set(at, bytes)));
    const expression = `__zideverDeliver(${text})`;
    return Promise.allSettled(
      contexts.map((uniqueContextId) =>
        held.browser.send(
          'Runtime.evaluate',
          { expression, uniqueContextId, silent: true },
          held.session,
        ),
      ),
    );
  }
  /** A large answer goes in parts, and those of other channels pass it; on one channel they keep their order. */
  async answer(id: number, channel: string, value: unknown, to: string): Promise<void> {
    const before = this.answering.get(channel);
    if (!before && !needsParts(value)) {
      void this.deliver(['ok', id, [value]], to);
      return;
    }
    const sent = (before ?? Promise.resolve()).then(() => this.inParts(id, value, to));
    const turn = sent.catch(() => {});
    this.answering.set(channel, turn);
    await turn;
    if (this.answering.get(channel) === turn) this.answering.delete(channel);
    return sent;
  }
  private async inParts(id: number, value: unknown, to: string): Promise<void> {
    const parts: Iterable<Part> = needsParts(value) ? toParts(value) : [[[], value]];
    let previous: Promise<unknown> | undefined;
    for (const part of parts) {
      // The next part is written while the page reads this one, and no more pile up before other answers.
      const taken = this.deliver(['part', id, part], to);
      await previous;
      previous = taken;
    }
    void this.deliver(['ok', id, []], to);
  }
  send(channel: string, payload?: unknown): void {
    void this.deliver(['event', channel, payload === undefined ? [] : [payload]]);
  }
  sendWhenListening(channel: string, payload?: unknown): void {
    if (this.subscribed.has(channel)) this.send(channel, payload);
    else this.unsubscribed.push({ channel, payload });
  }

  /** How it stands in the browser now; undefined before it comes and once it has gone. */
  private async present(): Promise<Plain> {
    const { browser, windowId } = this.held ?? {};
    const answer = windowId
      ?.then((id) => browser?.send('Browser.getWindowBounds', { windowId: id }))
      .catch(() => undefined);
    return (await answer)?.bounds;
  }

  async state(): Promise<'normal' | 'minimized' | 'maximized'> {
    const { windowState = 'normal' } = (await this.present()) ?? {};
    return windowState === 'fullscreen' ? 'maximized' : windowState;
  }
  show(): void {
    this.visible = true;
    this.hidden = false;
    if (this.floating) this.floating.show();
    else this.shape({ windowState: 'normal' });
  }
  hide(): void {
    this.visible = false;
    this.hidden = true;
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
  /** One that is still on its way is closed as soon as it comes. */
  close(): void {
    this.closing = true;
    if (!this.held) this.detached();
    this.with(({ browser, target }) => browser.send('Target.closeTarget', { targetId: target }));
  }
  async bounds(): Promise<Bounds> {
    const { x = 0, y = 0 } = this.options;
    const { left, top, width, height } = (await this.present()) ?? {
      ...this.options,
      left: x,
      top: y,
    };
    return { x: left, y: top, width, height };
  }
  setBounds({ x, y, width, height }: Partial<Bounds>): void {
    this.shape({ left: x, top: y, width, height });
  }
  setOnTop(on: boolean): void {
    this.onTop = on;
    this.floating?.setOnTop(on);
  }

  /** Works with what our own page has under this number in `zideverFiles`. */
  private async withFiles<Answer>(
    at: number,
    work: (call: (method: string, params: object) => Promise<Plain>, objectId: string) => Answer,
  ): Promise<Awaited<Answer>> {
    const [uniqueContextId] = this.contexts.values();
    const { held } = this;
    if (!held || uniqueContextId === undefined) throw new Error('the page has gone');
    const call = (method: string, params: object): Promise<Plain> =>
      held.browser.send(method, params, held.session);
    const objectGroup = `files ${at}`;
    const expression = `zideverFiles[${at}]`;
    const { result } = await call('Runtime.evaluate', { expression, uniqueContextId, objectGroup });
    try {
      return await work(call, result.objectId);
    } finally {
      void call('Runtime.releaseObjectGroup', { objectGroup }).catch(() => {});
    }
  }
  placesOfFiles(files: number): Promise<string[]> {
    return this.withFiles(files, async (call, objectId) => {
      const { result } = await call('Runtime.getProperties', { objectId, ownProperties: true });
      const items = (result as Plain[]).filter(({ name }) => /^\d+$/.test(name));
      return Promise.all(
        items.map(async ({ value }): Promise<string> => {
          const { path } = await call('DOM.getFileInfo', { objectId: value.objectId });
          return path;
        }),
      );
    });
  }
  async putFiles(field: number, paths: string[]): Promise<void> {
    await this.withFiles(field, (call, objectId) =>
      call('DOM.setFileInputFiles', { objectId, files: paths }),
    );
  }
}
