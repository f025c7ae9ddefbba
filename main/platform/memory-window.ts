import type { AppWindow, Bounds, WindowOptions } from './platform.ts';
import { signal } from './signal.ts';

/** A window without a screen: it remembers the events it was sent. */
export class MemoryWindow implements AppWindow {
  closed = false;
  shape: 'normal' | 'minimized' | 'maximized' = 'normal';
  visible = false;
  onTop = false;
  readonly events: { channel: string; payload: unknown }[] = [];
  readonly ready = signal();
  readonly gone = signal();
  readonly onReady = this.ready.listen;
  readonly onClosed = this.gone.listen;
  /** Places of the page's files, and what was put into its fields. */
  readonly files = { held: [] as string[], put: [] as string[] };
  private place: Bounds;

  constructor(readonly options: WindowOptions) {
    const { x = 0, y = 0, width, height } = options;
    this.place = { x, y, width, height };
  }
  send(channel: string, payload?: unknown): void {
    // Only plain data crosses; a copy shows what the page would get.
    this.events.push({ channel, payload: structuredClone(payload) });
  }
  sendWhenListening(channel: string, payload?: unknown): void {
    this.send(channel, payload);
  }
  /** The payloads of one event, in order. */
  sent(channel: string): unknown[] {
    return this.events.filter((event) => event.channel === channel).map(({ payload }) => payload);
  }
  show(): void {
    this.visible = true;
  }
  hide(): void {
    this.visible = false;
  }
  state(): Promise<'normal' | 'minimized' | 'maximized'> {
    return Promise.resolve(this.shape);
  }
  minimize(): void {
    this.shape = 'minimized';
  }
  maximize(): void {
    this.shape = 'maximized';
  }
  restore(): void {
    this.shape = 'normal';
  }
  focus(): void {
    this.visible = true;
  }
  close(): void {
    if (this.closed) return;
    this.closed = true;
    this.gone.emit();
  }
  bounds(): Promise<Bounds> {
    return Promise.resolve(this.place);
  }
  setBounds(bounds: Partial<Bounds>): void {
    this.place = { ...this.place, ...bounds };
  }
  setOnTop(on: boolean): void {
    this.onTop = on;
  }
  placesOfFiles(): Promise<string[]> {
    return Promise.resolve(this.files.held);
  }
  putFiles(_field: number, paths: string[]): Promise<void> {
    this.files.put.push(...paths);
    return Promise.resolve();
  }
}
