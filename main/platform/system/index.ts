import type { AppFacts, AppWindow, Listen, Platform } from '../platform.ts';
import { systemFolders } from './folders.ts';
import { singleInstance, type Instance } from './instance.ts';

export { checkBrowserVersion, findBrowser } from './find-browser.ts';

/** How the window system knows one of our windows. */
export interface WindowMark {
  title: string;
  /** The browser's process, to tell our window from another with the same title. */
  process?: number;
}

export interface SystemOptions {
  app: AppFacts;
  /** A PNG for notices and for the system's list of programs. */
  icon?: string;
  /** Starts this program; a link is added as the last argument. Node with its first script when not given. */
  command?: string[];
  /** Lets dialogs belong to a window. */
  markOf?: (window: AppWindow) => WindowMark | undefined;
}

/** The desktop's services that need no page. Each loads what it needs at its first use. */
export interface SystemServices extends Omit<Platform, 'windows' | 'pages' | 'updates' | 'life'> {
  readonly instance: Instance;
  /** A link that macOS hands to the running program. */
  readonly onOpenUrl: Listen<[url: string]>;
  /** Ends what the services started: shortcuts, waiting notices, the instance's place. */
  stop(): Promise<void>;
}

const later = (service: string): never => {
  throw new Error(`${service} is being written`);
};

export function systemServices({ app }: SystemOptions): SystemServices {
  const folders = systemFolders(app.name);
  const instance = singleInstance(() => folders.userData);
  return {
    app,
    folders,
    instance,
    onOpenUrl: () => () => {},
    stop: () => instance.release(),
    get dialogs() {
      return later('dialogs');
    },
    get clipboard() {
      return later('clipboard');
    },
    get notices() {
      return later('notices');
    },
    get shortcuts() {
      return later('shortcuts');
    },
    get screen() {
      return later('screen');
    },
    get secrets() {
      return later('secrets');
    },
    get outside() {
      return later('outside');
    },
  };
}
