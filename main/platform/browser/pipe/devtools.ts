/*
 * Starts a browser with two extra pipes and exchanges CBOR messages with it. `send` files a
 * promise under a new id and writes the command; what comes back is cut into messages by `feed`
 * and handed to `message`, which settles the promise with that id or calls the event's listeners.
 * When a pipe or the process fails, `end` rejects the calls still waiting and runs the callbacks
 * of `onEnd`. After that `closed` stays true and further calls are refused.
 */
import { spawn, type ChildProcess } from 'node:child_process';
import type { Readable, Writable } from 'node:stream';
import { decodeCbor, encodeCbor, messageSize } from './cbor.ts';

// oxlint-disable-next-line typescript/no-explicit-any -- the protocol's records are what its documentation says
export type Plain = any;
/** Bytes of a message after which its length is known. */
const HEAD = 7;

type Listener = (params: Plain, session: string | undefined) => void;

interface Message {
  id?: number;
  method?: string;
  params?: Plain;
  result?: Plain;
  error?: { message: string; data?: string };
  sessionId?: string;
}

/** Drives a browser over two private pipes. No port is open: only this process can reach it. */
export class DevTools {
  closed = false;
  private last = 0;
  private readonly waiting = new Map<
    number,
    { method: string; ok: (result: Plain) => void; no: (error: Error) => void }
  >();
  private readonly listeners = new Map<string, Set<Listener>>();
  private readonly endings: (() => void)[] = [];
  private parts: Buffer[] = [];
  private have = 0;
  private need = HEAD;

  constructor(
    readonly child: ChildProcess,
    private readonly to: Writable,
    from: Readable,
  ) {
    const end = (): void => this.end();
    from.on('data', (part: Buffer) => this.feed(part));
    from.on('close', end).on('error', end);
    to.on('error', end);
    child.on('error', end);
  }

  /**
   * Joins the pieces only when enough have come for the next step. A message of 1000 bytes that
   * arrives as 400, 400 and 200 raises `need` from 7 to 1000 at the first piece, and the three are
   * joined at the last.
   */
  private feed(part: Buffer): void {
    this.parts.push(part);
    this.have += part.length;
    while (this.have >= this.need) {
      const bytes = this.parts.length === 1 ? part : Buffer.concat(this.parts);
      const size = messageSize(bytes);
      if (size === undefined || bytes.length < size) {
        this.parts = [bytes];
        this.need = size ?? HEAD;
        return;
      }
      const rest = bytes.subarray(size);
      // The next round takes `part` as the whole when a single piece is left, so it has to be the
      // remainder by then.
      part = rest;
      this.parts = rest.length > 0 ? [rest] : [];
      this.have = rest.length;
      this.need = HEAD;
      // Handed on after the state is set for the remainder, so a listener that throws can't cause
      // the same bytes to be read twice.
      this.message(decodeCbor(bytes.subarray(0, size)) as Message);
    }
  }

  private message({ id, method = '', params, result, error, sessionId }: Message): void {
    if (id === undefined) {
      for (const listener of this.listeners.get(method) ?? []) listener(params, sessionId);
      return;
    }
    // An answer whose id is not waiting is dropped.
    const call = this.waiting.get(id);
    this.waiting.delete(id);
    if (error) call?.no(new Error(`${call.method}: ${error.message} ${error.data ?? ''}`.trim()));
    else call?.ok(result);
  }

  private end(): void {
    // Several events can lead here for the same ending; the first one counts.
    if (this.closed) return;
    // Set before the callbacks run, so that a `send` from one of them is rejected at once instead
    // of waiting for an answer.
    this.closed = true;
    for (const { method, no } of this.waiting.values()) no(new Error(`${method}: browser gone`));
    this.waiting.clear();
    for (const run of this.endings) run();
  }

  /** Runs when the browser has ended, whoever ended it. */
  onEnd(run: () => void): void {
    if (this.closed) run();
    else this.endings.push(run);
  }

  on(event: string, listener: Listener): () => void {
    const all = this.listeners.get(event) ?? new Set();
    this.listeners.set(event, all.add(listener));
    return () => void all.delete(listener);
  }

  send(method: string, params: object = {}, sessionId?: string): Promise<Plain> {
    if (this.closed) return Promise.reject(new Error(`${method}: browser gone`));
    this.last += 1;
    const id = this.last;
    return new Promise((ok, no) => {
      this.waiting.set(id, { method, ok, no });
      // Holds the parts back until `uncork`, so that one message isn't written out in many small
      // pieces.
      this.to.cork();
      for (const part of encodeCbor({ id, method, params, sessionId })) this.to.write(part);
      this.to.uncork();
    });
  }

  /** Answers the exit code once its process has ended; null when it was killed. */
  ended(): Promise<number | null> {
    const { child } = this;
    // The exit event doesn't come again for a process that has already ended, so waiting for it
    // would never finish.
    if (child.exitCode !== null || child.signalCode !== null) {
      return Promise.resolve(child.exitCode);
    }
    return new Promise((resolve) => void child.once('exit', resolve));
  }

  async stop(): Promise<void> {
    const gone = this.ended();
    const force = setTimeout(() => this.child.kill('SIGKILL'), 3000);
    // The browser may be gone before it answers, so a rejection here is expected. If it hasn't
    // ended after three seconds, the timer kills it.
    this.send('Browser.close').catch(() => {});
    await gone;
    clearTimeout(force);
  }
}

export function startBrowser(program: string, flags: string[]): DevTools {
  const child = spawn(program, ['--remote-debugging-pipe=cbor', ...flags], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'],
    // Under Linux the desktop's theme fills a window that has painted nothing yet, and its language is that of date fields.
    env: { ...process.env, GTK_THEME: 'Adwaita:dark', LANGUAGE: 'zh_CN' },
  });
  // Positions in `stdio` are the browser's descriptors: it reads commands from 3 and writes
  // answers to 4.
  return new DevTools(child, child.stdio[3] as Writable, child.stdio[4] as Readable);
}
