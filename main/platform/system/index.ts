import { join } from 'node:path';
import type { AppFacts, AppWindow, Listen, Platform } from '../platform.ts';
import { signal } from '../signal.ts';
import { uiAutomationOnWindows } from '../ui-automation/index.ts';
import { clipboard } from './clipboard/index.ts';
import { dialogs } from './dialogs/index.ts';
import { foreground, noteForeground, windowAt } from './desktop/foreground/index.ts';
import { systemFolders } from './start/folders.ts';
import type { Instance } from './start/instance.ts';
import { systemStore } from './secrets/store.ts';
import { notices } from './notices/index.ts';
import { isNoticeClick } from './notices/windows.ts';
import { outside } from './outside/index.ts';
import { proxyFor } from './proxy/index.ts';
import { screen } from './desktop/screen/index.ts';
import { secrets } from './secrets/index.ts';
import { shortcuts } from './desktop/shortcuts/index.ts';
import type { WindowMark } from './window-mark.ts';

export { takeArguments } from './start/arguments.ts';
export { checkBrowserVersion, findBrowser } from './start/find-browser.ts';
export { makeFloating } from './desktop/floating/index.ts';

interface SystemOptions {
  app: AppFacts;
  instance: Instance;
  /** A PNG for notices and for the system's list of programs. */
  icon?: string;
  /** Starts this program; a link is added as the last argument. Node with its first script when not given. */
  command?: string[];
  /** Lets dialogs belong to a window. Without one asked for, the browser's process alone will do. */
  markOf?: (window?: AppWindow) => Partial<WindowMark> | undefined;
}

/** The desktop's services that need no page. Each loads what it needs at its first use. */
export interface SystemServices extends Omit<
  Platform,
  'windows' | 'pages' | 'updates' | 'lifecycle'
> {
  /** Somebody started the program again, with these arguments. */
  readonly onSecondStart: Listen<[args: string[]]>;
  /** A link that macOS hands to the running program. */
  readonly onOpenUrl: Listen<[url: string]>;
  /** Ends what the services started: shortcuts, dialogs, waiting notices, the instance's place. */
  stop(): Promise<void>;
}

const ourselves = (): string[] => [process.execPath, ...process.argv.slice(1, 2)];

export function systemServices(options: SystemOptions): SystemServices {
  const { app, instance, icon, command = ourselves(), markOf = () => undefined } = options;
  const program = { name: app.name, command, icon };
  const folders = systemFolders(app.name);
  const stopping = new AbortController();
  const keys = shortcuts();
  const links = signal<[string]>();
  const secondStarts = signal<[string[]]>();
  // Some starts only bring news for the running program.
  instance.onSecond((args) => {
    const [link = ''] = args;
    if (process.platform === 'darwin' && /^kiv-\w+:/.test(link)) links.emit(link);
    else if (!isNoticeClick(args)) secondStarts.emit(args);
  });
  return {
    app,
    folders,
    onSecondStart: secondStarts.listen,
    onOpenUrl: links.listen,
    dialogs: dialogs({ folders, markOf, signal: stopping.signal }),
    clipboard,
    notices: notices(program, stopping.signal),
    shortcuts: keys,
    screen,
    secrets: secrets(() => join(folders.userData, 'secret-keys.json'), systemStore(app.name)),
    outside: outside(program),
    proxyFor,
    foreground,
    windowAt,
    noteForeground,
    uiAutomation: process.platform === 'win32' ? uiAutomationOnWindows() : undefined,
    stop: async () => {
      stopping.abort();
      keys.unregisterAll();
      await instance.release();
    },
  };
}
