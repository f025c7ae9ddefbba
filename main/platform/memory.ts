/*
 * Builds a `Platform` whose parts read and write plain local variables, and hands those variables
 * back next to it. A test steers the code it exercises by filling the queues and `others` or by
 * emitting signals, then looks at what `recorded`, `windows` and `clipboard` hold. Handlers
 * registered through the platform stay private and are reached through `call`. Each run of the
 * function has its own state, so nothing carries over from one desktop to the next.
 */
import { mkdirSync, mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type {
  ChannelHandler,
  ForegroundWindow,
  MessageOptions,
  Notice,
  Platform,
} from './platform.ts';
import { MemoryWindow } from './memory-window.ts';
import { signal } from './signal.ts';
import type { UiAutomation } from './ui-automation/order.ts';

/** A whole desktop in memory for tests: real folders in a fresh temporary place, everything else recorded. */
export function memoryPlatform() {
  const root = mkdtempSync(join(tmpdir(), 'kiv-'));
  const folder = (name: string): string => {
    const path = join(root, name);
    mkdirSync(path);
    return path;
  };
  const folders = {
    documents: folder('documents'),
    downloads: folder('downloads'),
    desktop: folder('desktop'),
    temp: folder('temp'),
    userData: folder('user-data'),
  };

  /** What dialogs answer, the next first; cancelled when there is none. */
  const picks: string[][] = [];
  // Button indexes for coming message boxes, used from the front; see `message` for what counts
  // when the list is empty.
  const presses: number[] = [];
  const recorded = {
    messages: [] as MessageOptions[],
    notices: [] as Notice[],
    opened: [] as string[],
    started: [] as { program: string; args: string[] }[],
    quits: 0,
    exits: [] as number[],
  };
  const clipboard = { text: '', html: '', image: undefined as Uint8Array | undefined };
  /** What other programs show. */
  const others = {
    /** For all outside addresses. */
    proxy: undefined as URL | undefined,
    foreground: undefined as ForegroundWindow | undefined,
    underPointer: undefined as ForegroundWindow | undefined,
    uiAutomation: undefined as UiAutomation | undefined,
  };
  // Closed windows stay in this list, so a test can still read their events; `all` leaves them
  // out.
  const windows: MemoryWindow[] = [];
  const handlers = new Map<string, ChannelHandler>();
  const shortcuts = new Map<string, () => void>();
  // Tests may put their own functions here: the platform looks them up at each call, so a
  // replacement made later still counts.
  const pages = {
    run: (_url: string, _script: string): unknown => undefined,
    pdf: (html: string): Uint8Array => new TextEncoder().encode(`%PDF-1.7\n${html}`),
  };
  // The test holds the emitting side, the platform passes on only `listen`.
  const lifecycle = {
    failed: signal<[Error]>(),
    second: signal<[string[]]>(),
    url: signal<[string]>(),
    activate: signal(),
    allClosed: signal(),
    beforeQuit: new Set<() => void | Promise<void>>(),
    willQuit: signal(),
  };
  // Neither `check` nor `download` emits anything by itself; a test emits the signals or replaces
  // the two functions.
  const updates = {
    available: signal<[string]>(),
    none: signal(),
    progress:
      signal<[{ percent: number; bytesPerSecond: number; transferred: number; total: number }]>(),
    downloaded: signal<[{ version: string; file: string }]>(),
    error: signal<[string]>(),
    check: async (): Promise<void> => {},
    download: async (): Promise<void> => {},
    installs: 0,
  };

  const platform: Platform = {
    app: { name: 'Kiv Zidever', version: '1.0.0', engine: '140.0.0.0', packaged: false },
    folders,
    lifecycle: {
      claimInstance: () => Promise.resolve(true),
      takeArguments: () => [],
      ready: () => Promise.resolve(),
      onFailed: lifecycle.failed.listen,
      onSecondInstance: lifecycle.second.listen,
      onOpenUrl: lifecycle.url.listen,
      onActivate: lifecycle.activate.listen,
      onWindowAllClosed: lifecycle.allClosed.listen,
      // A set of functions instead of a signal, because these listeners may return promises and
      // `emit` drops what a listener returns. From the set a test can call and await them.
      onBeforeQuit: (listener) => {
        lifecycle.beforeQuit.add(listener);
        return () => void lifecycle.beforeQuit.delete(listener);
      },
      onWillQuit: lifecycle.willQuit.listen,
      // Only counted: no listener runs and no window closes, so a test plays the steps of quitting
      // itself.
      quit: () => {
        recorded.quits += 1;
      },
      exit: (code) => {
        recorded.exits.push(code);
      },
    },
    windows: {
      open: (options) => {
        const window = new MemoryWindow(options);
        windows.push(window);
        return window;
      },
      all: () => windows.filter(({ closed }) => !closed),
      // A second handler for a channel throws instead of replacing the first, so a channel
      // registered twice shows up in tests.
      handle: (channel, answer) => {
        if (handlers.has(channel)) throw new Error(`${channel} has two handlers`);
        handlers.set(channel, answer);
      },
    },
    dialogs: {
      // All three file dialogs draw from the one queue, in the order they are opened. With picks
      // `[['a', 'b'], ['c']]`, `openFiles` answers both a and b, a following `saveFile` answers c,
      // and a third dialog counts as cancelled.
      openFiles: () => Promise.resolve(picks.shift() ?? []),
      saveFile: () => Promise.resolve(picks.shift()?.[0]),
      chooseFolder: () => Promise.resolve(picks.shift()?.[0]),
      message: (options) => {
        recorded.messages.push(options);
        // A queued press wins, then the cancel button, then the last one: three buttons without
        // `cancel` give 2, no button list gives 0. `??` matters here, since index 0 is a proper
        // answer for both a press and `cancel`.
        return Promise.resolve(
          presses.shift() ?? options.cancel ?? (options.buttons?.length ?? 1) - 1,
        );
      },
    },
    clipboard: {
      // Goes by content, so an empty text counts as nothing copied.
      isEmpty: () => Promise.resolve(!clipboard.text && !clipboard.html && !clipboard.image),
      readText: () => Promise.resolve(clipboard.text),
      readHtml: () => Promise.resolve(clipboard.html),
      writeText: (text) => {
        clipboard.text = text;
        return Promise.resolve();
      },
      readImage: () => Promise.resolve(clipboard.image),
      writeImage: (png) => {
        clipboard.image = png;
        return Promise.resolve();
      },
      // The copy is taken now, not when the answer is called. Putting it back writes into the same
      // object, which the test also holds, and an `image` that was undefined then becomes
      // undefined again.
      keep: () => {
        const kept = { ...clipboard };
        return Promise.resolve(async () => void Object.assign(clipboard, kept));
      },
    },
    notices: { supported: true, show: (notice) => void recorded.notices.push(notice) },
    shortcuts: {
      // Keys already taken keep their first function. A test gets a refusal by putting the keys
      // into `shortcuts` beforehand.
      register: (keys, run) => {
        if (shortcuts.has(keys)) return false;
        shortcuts.set(keys, run);
        return true;
      },
      unregister: (keys) => void shortcuts.delete(keys),
      unregisterAll: () => shortcuts.clear(),
    },
    screen: {
      capture: () => Promise.resolve(new Uint8Array([0x89, 0x50, 0x4e, 0x47])),
      workArea: () => Promise.resolve({ x: 0, y: 0, width: 1920, height: 1080 }),
    },
    secrets: {
      // Readable by anyone, but different from the plain text, so a test notices when a text was
      // stored unsealed.
      seal: (text) => Buffer.from(`sealed ${text}`).toString('base64'),
      unseal: (sealed) => {
        // Decoding base64 in Node doesn't throw on stray characters, so the prefix check is what
        // turns away a text that `seal` didn't make.
        const text = Buffer.from(sealed, 'base64').toString();
        if (!text.startsWith('sealed ')) throw new Error('not sealed here');
        return text.slice('sealed '.length);
      },
    },
    outside: {
      // Paths, addresses and folders shown go into one list, which keeps their order but not which
      // method was called.
      openPath: (path) => {
        recorded.opened.push(path);
        return Promise.resolve();
      },
      openUrl: (url) => {
        recorded.opened.push(url);
        return Promise.resolve();
      },
      showInFolder: (path) => {
        recorded.opened.push(path);
        return Promise.resolve();
      },
      registerSchemes: () => Promise.resolve(),
      startDetached: (program, args) => void recorded.started.push({ program, args }),
    },
    pages: {
      run: (url, script) => Promise.resolve(pages.run(url, script)),
      pdf: (html) => Promise.resolve(pages.pdf(html)),
    },
    updates: {
      check: () => updates.check(),
      download: () => updates.download(),
      quitAndInstall: () => {
        updates.installs += 1;
      },
      onAvailable: updates.available.listen,
      onNone: updates.none.listen,
      onProgress: updates.progress.listen,
      onDownloaded: updates.downloaded.listen,
      onError: updates.error.listen,
    },
    proxyFor: () => Promise.resolve(others.proxy),
    foreground: () => Promise.resolve(others.foreground),
    // The point is not looked at: `underPointer` answers for every place, and without it the
    // window in front does.
    windowAt: () => Promise.resolve(others.underPointer ?? others.foreground),
    noteForeground: () => {
      // Reads the window now, so that the answer brings back this one even if the test has set
      // another since.
      const { foreground } = others;
      return () => {
        others.foreground = foreground;
        return Promise.resolve(true);
      };
    },
    // A getter, because a test may set `uiAutomation` after the platform is made; a plain property
    // would keep the undefined of the start.
    get uiAutomation() {
      return others.uiAutomation;
    },
  };

  return {
    platform,
    root,
    picks,
    presses,
    recorded,
    clipboard,
    others,
    windows,
    shortcuts,
    pages,
    lifecycle,
    updates,
    /** Calls a channel as the page would: plain data in, plain data out. */
    async call(channel: string, ...args: unknown[]): Promise<unknown> {
      const answer = handlers.get(channel);
      if (!answer) throw new Error(`no handler for ${channel}`);
      // Both ways are cloned, so a handler can't change the caller's objects, and a function among
      // the arguments or in the result rejects the call.
      return structuredClone(await answer(...structuredClone(args)));
    },
  };
}

/**
 * Derived from the function, so a field added to its result is in the type at once.
 */
export type MemoryPlatform = ReturnType<typeof memoryPlatform>;
