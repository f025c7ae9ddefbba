import type { AppFacts, Dialogs, Platform, UpdateClient } from '../platform.ts';
import {
  checkBrowserVersion,
  findBrowser,
  systemServices,
  takeArguments,
} from '../system/index.ts';
import { firstAnswer, withSecondTry } from './first-answer.ts';
import { windowProfile } from './flags.ts';
import type { DevTools } from './pipe/devtools.ts';
import { hiddenPages } from './hidden/index.ts';
import type { Launched, Launcher } from './launcher.ts';
import { lifecycle } from './lifecycle.ts';
import { watchPulse } from './pulse.ts';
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
const CLOSE_TIMEOUT_MS = 3000;

async function wantsWindowsBack(dialogs: Dialogs): Promise<boolean> {
  const pressed = dialogs.message({
    kind: 'error',
    title: 'Kiv Zidever',
    message: '显示程序窗口的浏览器意外关闭了。',
    detail: '已保存的内容不受影响。重新打开窗口后可以继续工作。',
    buttons: ['重新打开', '退出程序'],
  });
  // Where nothing can be asked, the program ends.
  return (await pressed.catch(() => undefined)) === 0;
}

async function wantsToQuit(dialogs: Dialogs): Promise<boolean> {
  const pressed = dialogs.message({
    kind: 'warning',
    title: 'Kiv Zidever',
    message: '程序窗口没有响应。',
    detail: '可以继续等待，也可以退出程序。已保存的内容不受影响。',
    buttons: ['继续等待', '退出程序'],
    cancel: 0,
  });
  return (await pressed.catch(() => undefined)) === 1;
}

/** The program's desktop: windows of the installed browser, everything else from the system. */
export function browserPlatform(options: BrowserPlatformOptions): Platform {
  const { app, origin, root, policy, service, updates, launcher } = options;
  let browser: DevTools | undefined;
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
  const pages = hiddenPages(findBrowser, userData, system.proxyFor);

  /** Answers the user agent of our windows, once the browser has shown that it will do. */
  const identify = async (started: DevTools): Promise<string> => {
    const product = await firstAnswer(started);
    checkBrowserVersion(product);
    started.onEnd(() => void ended(started));
    facts.engine = /[\d.]+$/.exec(product)?.[0];
    const userAgent = options.userAgent(facts.engine);
    console.log(`[App] User-Agent set: ${userAgent}`);
    return userAgent;
  };

  const start = async (launched: Launched): Promise<void> => {
    browser = launched.browser;
    const userAgent = identify(browser);
    const isOwnService = service === process.env['KIV_OWN_SERVICE'];
    const bytes = `${origin}/~bytes/`;
    const setUp = { platform: process.platform, origin, bytes, service, isOwnService };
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

  const begin = (again = false): void => {
    withSecondTry(windowProfile(userData), (oncemore) =>
      start(launcher.launch(again || oncemore)),
    ).catch(failed);
  };

  /** Somebody closed its last window, or on a Mac quit it like any program; else it crashed. */
  const ended = async (gone: DevTools): Promise<void> => {
    windows.browserGone();
    const crashed = !isQuitting() && (await gone.ended()) !== 0;
    if (crashed && (await wantsWindowsBack(system.dialogs)) && !isQuitting()) {
      begin(true);
      return;
    }
    for (const window of windows.all()) window.close();
    course.quit();
  };

  const closeWindows = async (): Promise<void> => {
    const closed = windows.all().map(
      (window) =>
        new Promise<void>((resolve) => {
          window.onClosed(resolve);
          window.close();
        }),
    );
    const timeout = new Promise((resolve) => {
      setTimeout(resolve, CLOSE_TIMEOUT_MS);
    });
    await Promise.race([Promise.all(closed), timeout]);
  };

  const { windowsGone, activated, failed, isQuitting, ...course } = lifecycle({
    claimInstance: launcher.claim,
    takeArguments: () => takeArguments(app.name),
    onSecondInstance: system.onSecondStart,
    onOpenUrl: system.onOpenUrl,
    // The browser starts while the back end opens its files.
    ready: async () => {
      // Without any browser the program needn't go on.
      launcher.launch();
      if (!browser) begin();
    },
    leave: () => launcher.instance.leave(),
    closeWindows,
    end: async () => {
      await Promise.all([browser?.stop(), pages.stop()]);
      // Last of all: the next start needs the browser's profile.
      await system.stop();
    },
  });
  watchPulse(
    () => windows.beat(),
    async () => {
      if (!isQuitting() && (await wantsToQuit(system.dialogs))) course.quit();
    },
  );
  windows.onAllClosed(windowsGone);
  windows.onUnasked(activated);
  for (const name of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) {
    process.on(name, () => course.quit());
  }

  return { ...system, windows, pages, updates, lifecycle: course };
}
