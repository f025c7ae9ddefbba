import type { AppFacts, Platform, UpdateClient } from '../platform.ts';
import {
  checkBrowserVersion,
  findBrowser,
  systemServices,
  takeArguments,
} from '../system/index.ts';
import { firstAnswer, type DevTools } from './pipe/devtools.ts';
import { hiddenPages } from './hidden/index.ts';
import type { Launched, Launcher } from './launcher.ts';
import { lifecycle } from './lifecycle.ts';
import type { Site } from './requests.ts';
import { BrowserWindow } from './window.ts';
import { BrowserWindows } from './windows.ts';

interface BrowserPlatformOptions extends Site {
  app: AppFacts;
  /** The bundled script that puts the bridge into the page. */
  bridge: string;
  userAgent: (engine: string | undefined) => string;
  updates: UpdateClient;
  launcher: Launcher;
  icon?: string;
}

/** How long windows may take to close before the browser is ended anyway. */
const PATIENCE = 3000;

/** The program's desktop: windows of the installed browser, everything else from the system. */
export function browserPlatform(options: BrowserPlatformOptions): Platform {
  const { app, origin, root, policy, service, updates, launcher } = options;
  let browser: DevTools | undefined;
  let starting: Promise<void> | undefined;
  const facts: { -readonly [Fact in keyof AppFacts]: AppFacts[Fact] } = { ...app };
  const system = systemServices({
    app: facts,
    instance: launcher.instance,
    icon: options.icon,
    markOf: (window) => ({
      title: window instanceof BrowserWindow ? window.options.title : undefined,
      process: browser?.child.pid,
    }),
  });
  const { userData } = system.folders;
  const windows = new BrowserWindows();
  const pages = hiddenPages(findBrowser, userData);

  /** Answers the user agent of our windows, once the browser has shown that it will do. */
  const identify = async (started: DevTools): Promise<string> => {
    const product = await firstAnswer(started);
    checkBrowserVersion(product);
    // Somebody ended it, or on a Mac quit it like any program.
    started.onEnd(() => course.quit());
    facts.engine = /[\d.]+$/.exec(product)?.[0];
    const userAgent = options.userAgent(facts.engine);
    console.log(`[App] User-Agent set: ${userAgent}`);
    return userAgent;
  };

  const start = async (launched: Launched): Promise<void> => {
    browser = launched.browser;
    const userAgent = identify(browser);
    const setUp = { platform: process.platform, origin, bytes: `${origin}/~bytes/`, service };
    // A starting browser is slow to answer, so all is asked at once.
    const serving = windows.start({
      ...launched,
      origin,
      root,
      policy,
      service,
      userAgent,
      bridge: `{const __zideverSetUp=${JSON.stringify(setUp)};${options.bridge}}`,
      outside: (url) => {
        const ours = url.startsWith(`${origin}/`);
        if (/^https?:/i.test(url) && !ours) void system.outside.openUrl(url).catch(() => {});
      },
    });
    // Of a browser that fails, the first answer has the message for the user.
    serving.catch(() => {});
    await userAgent;
    await serving;
  };

  const closeWindows = async (): Promise<void> => {
    const closed = windows.all().map(
      (window) =>
        new Promise<void>((resolve) => {
          window.onClosed(resolve);
          window.close();
        }),
    );
    const patience = new Promise((resolve) => {
      setTimeout(resolve, PATIENCE);
    });
    await Promise.race([Promise.all(closed), patience]);
  };

  const { windowsGone, activated, failed, ...course } = lifecycle({
    claimInstance: launcher.claim,
    takeArguments: () => takeArguments(app.name),
    onSecondInstance: system.onSecondStart,
    onOpenUrl: system.onOpenUrl,
    // The browser starts while the back end opens its files.
    ready: async () => {
      starting ??= start(launcher.launch());
      starting.catch(failed);
    },
    leave: () => launcher.instance.leave(),
    closeWindows,
    end: async () => {
      await Promise.all([browser?.stop(), pages.stop()]);
      // Last of all: the next start needs the browser's profile.
      await system.stop();
    },
  });
  windows.onAllClosed(windowsGone);
  windows.onUnasked(activated);
  for (const name of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) {
    process.on(name, () => course.quit());
  }

  return { ...system, windows, pages, updates, lifecycle: course };
}
