import type { FileFilter } from '#bridge/shell.ts';
import type { UiAutomation } from './ui-automation/order.ts';

export type { FileFilter };

/** The desktop as the back end sees it. Components know only this; `browser/` provides it, in tests `memory.ts`. */
export interface Platform {
  readonly app: AppFacts;
  readonly folders: Folders;
  readonly lifecycle: Lifecycle;
  readonly windows: Windows;
  readonly dialogs: Dialogs;
  readonly clipboard: Clipboard;
  readonly notices: Notices;
  readonly shortcuts: Shortcuts;
  readonly screen: Screen;
  readonly secrets: Secrets;
  readonly outside: Outside;
  readonly pages: HiddenPages;
  readonly updates: UpdateClient;
  /** What the system wants a request to an outside address to go through. Nothing when it may go out directly. */
  readonly proxyFor: (url: URL) => Promise<URL | undefined>;
  /** The window that the user works in, of whatever program. Nothing on Linux, or when it can't be read. */
  foreground(): Promise<ForegroundWindow | undefined>;
  /** The same for the window that shows at a point of the screen, or else under the mouse pointer. */
  windowAt(point?: Point): Promise<ForegroundWindow | undefined>;
  /** Notes the window in front, before a dialog of ours takes its place. The answer puts it back and tells whether it could. */
  noteForeground(): () => Promise<boolean>;
  /** Reads or operates the window of another program. Only Windows has it. */
  readonly uiAutomation?: UiAutomation;
}

export interface Point {
  x: number;
  y: number;
}

export interface ForegroundWindow {
  title: string;
  /** The name of its process, on Windows without the extension; empty when that can't be read. */
  app: string;
  /** 0 on macOS. */
  pid: number;
}

export interface AppFacts {
  readonly name: string;
  readonly version: string;
  /** Version of the browser engine, once it is known. */
  readonly engine?: string;
  /** Installed by a package, not started from a source folder. */
  readonly packaged: boolean;
}

export interface Folders {
  readonly documents: string;
  readonly downloads: string;
  readonly desktop: string;
  readonly temp: string;
  /** Ours alone: lock file, browser profile, window sizes. */
  readonly userData: string;
}

/** Adds a listener; what it returns removes it. */
export type Listen<Args extends unknown[] = []> = (listener: (...args: Args) => void) => () => void;

export interface Lifecycle {
  /** False when the program already runs; the running one then got our arguments. */
  claimInstance(): Promise<boolean>;
  /** What the program was started with, once: other programs can't see it any more. */
  takeArguments(): string[];
  /** The desktop takes orders; windows may still be on their way. */
  ready(): Promise<void>;
  /** The desktop could not be had after all, such as with a browser that is too old. Told once, also to who asks late. */
  onFailed(listener: (error: Error) => void): void;
  onSecondInstance: Listen<[args: string[]]>;
  /** A link that the system hands to the running program without a second start (macOS). */
  onOpenUrl: Listen<[url: string]>;
  onActivate: Listen;
  onWindowAllClosed: Listen;
  /** Awaited: windows close when every listener is done. */
  onBeforeQuit(listener: () => void | Promise<void>): () => void;
  onWillQuit: Listen;
  /** Quits in order: before-quit, windows close, will-quit, end. */
  quit(): void;
  exit(code: number): void;
}

export interface Bounds extends Point {
  width: number;
  height: number;
}

export interface WindowOptions {
  /** Path of the page with its hash route, such as `/index.html#/copilot`. */
  path: string;
  title: string;
  width: number;
  height: number;
  minWidth?: number;
  minHeight?: number;
  x?: number;
  y?: number;
  background: string;
  icon?: string;
  /** Without frame, above other windows and not in the task bar. */
  floating?: boolean;
}

export interface AppWindow {
  readonly closed: boolean;
  readonly visible: boolean;
  /** Asked of the desktop each time: the user changes it too. */
  state(): Promise<'normal' | 'minimized' | 'maximized'>;
  /** An event for this window's page. Dropped when the window is closed or nobody in the page listens. */
  send(channel: string, payload?: unknown): void;
  /** The same for what must not get lost: it waits until the page listens. */
  sendWhenListening(channel: string, payload?: unknown): void;
  show(): void;
  hide(): void;
  minimize(): void;
  maximize(): void;
  restore(): void;
  focus(): void;
  close(): void;
  bounds(): Promise<Bounds>;
  setBounds(bounds: Partial<Bounds>): void;
  setOnTop(on: boolean): void;
  /** Where the files lie that the page has under this number in `zideverFiles`; empty for a pasted picture. */
  placesOfFiles(files: number): Promise<string[]>;
  /** Puts files into the page's field of this number, as if the user had chosen them. */
  putFiles(field: number, paths: string[]): Promise<void>;
  /** The page has painted for the first time. */
  onReady: Listen;
  onClosed: Listen;
}

/** What a channel does with the arguments that the page sent. */
export type ChannelHandler = (...args: unknown[]) => unknown;

export interface Windows {
  open(options: WindowOptions): AppWindow;
  all(): AppWindow[];
  /** One handler for each channel, for the pages of all windows. */
  handle(channel: string, answer: ChannelHandler): void;
}

export interface DialogOptions {
  title?: string;
  defaultPath?: string;
  filters?: FileFilter[];
  /** The window it belongs to. */
  parent?: AppWindow;
}

export interface MessageOptions {
  kind?: 'info' | 'question' | 'warning' | 'error';
  title: string;
  message: string;
  detail?: string;
  /** The first is the usual answer. */
  buttons?: string[];
  /** Index of the button that Escape and closing stand for; the last one when not given. */
  cancel?: number;
  parent?: AppWindow;
}

export interface Dialogs {
  /** Empty when cancelled. */
  openFiles(options: DialogOptions & { several?: boolean }): Promise<string[]>;
  saveFile(options: DialogOptions): Promise<string | undefined>;
  chooseFolder(options: DialogOptions): Promise<string | undefined>;
  /** Answers the index of the pressed button. */
  message(options: MessageOptions): Promise<number>;
}

export interface Clipboard {
  /** Nothing of any kind has been copied. */
  isEmpty(): Promise<boolean>;
  readText(): Promise<string>;
  readHtml(): Promise<string>;
  writeText(text: string): Promise<void>;
  /** As PNG. */
  readImage(): Promise<Uint8Array | undefined>;
  writeImage(png: Uint8Array): Promise<void>;
  /** Remembers what the user has copied. The answer puts it back. */
  keep(): Promise<() => Promise<void>>;
}

export interface Notice {
  title: string;
  body: string;
  /** A low one makes no sound. */
  urgency?: 'low' | 'normal' | 'critical';
  onClick?: () => void;
  /** The system could not show it after all. */
  onFailed?: () => void;
}

export interface Notices {
  /** False where the system shows none. */
  readonly supported: boolean;
  show(notice: Notice): void;
}

export interface Shortcuts {
  /** Keys as in `CommandOrControl+Shift+M`. False when another program has them. */
  register(keys: string, run: () => void): boolean;
  unregister(keys: string): void;
  unregisterAll(): void;
}

export interface Screen {
  /** The whole primary display as PNG, made to fit 1920 × 1080. */
  capture(): Promise<Uint8Array>;
  /** Of the display with the mouse pointer: without task bar and docks. */
  workArea(): Promise<Bounds>;
}

/** Seals short texts for this user on this machine. It always works: without a system store a private key file serves. */
export interface Secrets {
  seal(text: string): string;
  /** Throws when the text was sealed by another user or machine. */
  unseal(sealed: string): string;
}

export interface Outside {
  /** Opens a file or folder with the program the system has for it. Throws with the system's text. */
  openPath(path: string): Promise<void>;
  /** Opens an http or https address in the user's browser, a `mailto:` one in the mail program. */
  openUrl(url: string): Promise<void>;
  showInFolder(path: string): Promise<void>;
  /** Makes this program the one that opens links of these schemes. */
  registerSchemes(schemes: string[]): Promise<void>;
  /** Starts a program that outlives this one. */
  startDetached(program: string, args: string[]): void;
}

export interface PageVisit {
  /** Milliseconds for each of loading, waiting and the script. */
  timeout?: number;
  userAgent?: string;
  /** Waits this long after loading, for pages that build themselves. */
  settle?: number;
  /** An expression: the script runs once it is true in the page. */
  waitFor?: string;
  /** There are two cookie stores, which share nothing and last over restarts. */
  store?: 'public' | 'signed-in';
  /**
   * Asked before every request that the page makes. What it throws drops that request, and ends the visit when it was
   * for the page itself.
   */
  checkRequest?: (url: string) => Promise<void>;
  /**
   * Given the IP address that an answer came from: the browser looks names up by itself, and may be told another one.
   * What it throws ends the visit. Not asked where a proxy stands between.
   */
  checkAddress?: (address: string, url: string) => void;
}

export interface PrintOptions {
  /** Inches. */
  margins: { top: number; bottom: number; left: number; right: number };
  background: boolean;
  settle?: number;
}

export interface HiddenPages {
  /** Loads a web page without a window, runs the script apart from the page's own and answers its plain result. */
  run(url: string, script: string, visit?: PageVisit): Promise<unknown>;
  /** Prints on A4 with scripts and network off. */
  pdf(html: string, options: PrintOptions): Promise<Uint8Array>;
}

export interface UpdateProgress {
  percent: number;
  bytesPerSecond: number;
  transferred: number;
  total: number;
}

export interface UpdateClient {
  /** Looks at the feed; what it finds arrives through the listeners. */
  check(): Promise<void>;
  download(): Promise<void>;
  /**
   * Quits, installs the downloaded package and starts the program again. Only the package that the feed describes, which
   * on Windows is signed by its publisher.
   */
  quitAndInstall(): void;
  onAvailable: Listen<[version: string]>;
  onNone: Listen;
  onProgress: Listen<[progress: UpdateProgress]>;
  onDownloaded: Listen<[update: { version: string; file: string }]>;
  onError: Listen<[message: string]>;
}
