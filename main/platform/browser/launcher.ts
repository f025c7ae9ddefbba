import { findBrowser } from '../system/start/find-browser.ts';
import { systemFolders } from '../system/start/folders.ts';
import { singleInstance, type Instance } from '../system/start/instance.ts';
import {
  prepareProfile,
  spareWindow,
  windowFlags,
  windowProfile,
  type FlagOptions,
} from './flags.ts';
import { startBrowser, type DevTools } from './pipe/devtools.ts';
import { checkRoom } from './room.ts';

export interface Launched {
  program: string;
  flags: string[];
  browser: DevTools;
}

/** The little that it takes to get the browser going, apart from the rest of the desktop so that it is read first. */
export interface Launcher {
  instance: Instance;
  /** True for the first start; whoever asks again gets the same answer. */
  claim: () => Promise<boolean>;
  /** Starts the browser, unless that is done and it isn't wanted again. Throws when there is none. */
  launch: (again?: boolean) => Launched;
}

export function browserLauncher(name: string, options: Omit<FlagOptions, 'userData'>): Launcher {
  const folders = systemFolders(name);
  const instance = singleInstance(() => folders.userData);
  let claimed: Promise<boolean> | undefined;
  let launched: Launched | undefined;

  function start(): Launched {
    const program = findBrowser();
    const { userData } = folders;
    checkRoom(userData);
    prepareProfile(windowProfile(userData));
    const flags = windowFlags({ ...options, userData });
    const browser = startBrowser(program, [...flags, ...spareWindow]);
    return { program, flags, browser };
  }

  return {
    instance,
    claim: () => (claimed ??= instance.claim()),
    launch: (again = false) => (launched = (again ? undefined : launched) ?? start()),
  };
}
