import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** The browser refuses to start as root with its sandbox; users are never root. */
const asRoot = process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : [];

const quiet = [
  '--no-first-run',
  '--no-default-browser-check',
  '--disable-search-engine-choice-screen',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--disable-default-apps',
  '--disable-extensions',
  '--disable-breakpad',
  '--disable-quic',
  '--password-store=basic',
  '--use-mock-keychain',
  '--hide-crash-restore-bubble',
  ...asRoot,
];

/** The timers of a page that nobody sees otherwise run once a second. */
const unthrottled = [
  '--disable-renderer-backgrounding',
  '--disable-background-timer-throttling',
  '--disable-backgrounding-occluded-windows',
];

const gpu = (accelerated: boolean): string[] => (accelerated ? [] : ['--disable-gpu']);

export interface FlagOptions {
  userData: string;
  accelerated: boolean;
  /** Opens the developer tools with each window. */
  tools: boolean;
}

type Settings = { [name: string]: Settings | boolean | number };

/**
 * What no flag sets: the desktop's own window frame, and none of the offers a browser makes to its reader, such as to
 * keep a password or to translate a Chinese page.
 */
const preferences: Settings = {
  browser: { custom_chrome_frame: false },
  translate: { enabled: false },
  credentials_enable_service: false,
  profile: { password_manager_enabled: false },
  autofill: { profile_enabled: false, credit_card_enabled: false },
  // Without a toolbar its bubble has no place and covers a corner; the page says what was saved.
  download_bubble: { partial_view_enabled: false },
  // None: a link under the pointer would have its host looked up, and an answer can write anything into a host's name.
  // What a page has fetched in advance, no guard is asked about either.
  net: { network_prediction_options: 2 },
};

const merged = (into: Settings, from: Settings): Settings => {
  const entries = Object.entries(from).map(([name, value]) => {
    const held = into[name];
    const both = typeof value === 'object' && typeof held === 'object';
    return [name, both ? merged(held, value) : value] as const;
  });
  return { ...into, ...Object.fromEntries(entries) };
};

/** Of our windows; the page's own storage lies in it. */
export const windowProfile = (userData: string): string => join(userData, 'browser');

/** Before each start of the browser; it keeps its own settings in the same file. */
export function prepareProfile(profile: string): void {
  const folder = join(profile, 'Default');
  const file = join(folder, 'Preferences');
  let held: Settings = {};
  try {
    held = JSON.parse(readFileSync(file, 'utf8')) as Settings;
  } catch {
    // The first start, or a file that the browser would replace as well.
  }
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  writeFileSync(file, JSON.stringify(merged(held, preferences)));
}

/** For the windows. Both starts of the browser must have the same ones. */
export const windowFlags = ({ userData, accelerated, tools }: FlagOptions): string[] => [
  `--user-data-dir=${windowProfile(userData)}`,
  '--class=kiv-zidever',
  '--lang=zh-CN',
  '--accept-lang=zh-CN',
  ...unthrottled,
  // What the page keeps in local storage otherwise reaches the disk minutes later.
  '--enable-aggressive-domstorage-flushing',
  '--disable-features=CalculateNativeWinOcclusion',
  // On Windows either relaunch would cut the pipe.
  '--do-not-de-elevate',
  '--edge-skip-compat-layer-relaunch',
  ...quiet,
  ...gpu(accelerated),
  ...(tools ? ['--auto-open-devtools-for-tabs'] : []),
];

/**
 * The browser's first start opens an empty window: a page of ours would be asked for before we can answer. The browser
 * refuses this port by itself, and the process it makes for the site then serves our page.
 */
export const SPARE_ADDRESS = 'http://kiv-zidever.localhost:1/';

export const spareWindow = [
  `--app=${SPARE_ADDRESS}`,
  '--window-size=1440,900',
  '--force-dark-mode',
];

/** For pages without a window: a further process with a profile of its own. `route` is for http and https. */
export const hiddenFlags = (profile: string, route: string): string[] => [
  '--headless',
  '--disable-gpu',
  '--mute-audio',
  '--deny-permission-prompts',
  '--accept-lang=zh-CN',
  // A web socket can't be held for checking as other requests are: it is sent to a proxy that doesn't exist.
  `--proxy-server=${route};socks=socks5://nowhere.invalid`,
  '--proxy-bypass-list=<-loopback>',
  `--user-data-dir=${profile}`,
  // Asks for addresses that a page names, and no guard is asked.
  '--disable-features=FedCm',
  ...unthrottled,
  ...quiet,
];
