/*
 * Runs foreign pages and prints HTML in a headless browser process that starts on demand and is
 * stopped after a spell without use. Both run and pdf hand their work to within, which counts the
 * visit, gets the shared process, opens a page in a fresh browser context and races the work
 * against a time limit. The work talks to the page through call and starts loads through loaded.
 * The visits share the process, the idle timer and the count, so the timer is set only when the
 * count is back at zero.
 */
import type { HiddenPages, PageVisit, PrintOptions } from '../platform.ts';
import { firstAnswer, startBrowser, type DevTools, type Plain } from './devtools.ts';
import { hiddenFlags } from './flags.ts';

/** The process costs memory, so it goes when nobody has needed it for a while. */
const IDLE = 60_000;

interface Page {
  call: (method: string, params?: object) => Promise<Plain>;
  /**
   * Takes a function, not a promise, so that the listener for the load event is in place before
   * the load starts.
   */
  loaded: (start: () => Promise<Plain>) => Promise<void>;
}

const pause = (ms: number): Promise<void> =>
  new Promise((resolve) => {
    setTimeout(resolve, ms);
  });

/** Pages without a window, in a process that shares nothing with ours: foreign pages never come near the bridge. */
export function hiddenPages(
  program: () => string,
  userData: string,
): HiddenPages & { stop: () => Promise<void> } {
  // Holds the promise of the start, so visits that arrive while the browser is starting share it.
  let browser: Promise<DevTools> | undefined;
  /** Two at once would quarrel about the profile. */
  let before: Promise<void> | undefined;
  let idle: ReturnType<typeof setTimeout> | undefined;
  let inUse = 0;

  const start = async (): Promise<DevTools> => {
    await before;
    const devTools = startBrowser(program(), hiddenFlags(userData));
    await firstAnswer(devTools);
    return devTools;
  };
  const open = (): Promise<DevTools> => {
    const opening = start();
    const forget = (): void => {
      // By the time an old process ends, a newer one may stand here, and that one must stay.
      if (browser === opening) browser = undefined;
    };
    // A failed start is forgotten too, so the next visit tries afresh; the caller still gets the
    // error through the returned promise.
    opening.then((devTools) => devTools.onEnd(forget), forget);
    return opening;
  };
  const stop = async (): Promise<void> => {
    clearTimeout(idle);
    before = browser?.then((devTools) => devTools.stop()).catch(() => {});
    browser = undefined;
    await before;
  };

  async function within<Result>(
    timeout: number,
    work: (page: Page) => Promise<Result>,
  ): Promise<Result> {
    clearTimeout(idle);
    inUse += 1;
    // Nothing is awaited between the check and the assignment, so two visits can't both start a
    // process.
    browser ??= open();
    let timer: ReturnType<typeof setTimeout> | undefined;
    let context: string | undefined;
    let devTools: DevTools | undefined;
    try {
      // The time limit is set only after this, so a slow browser start doesn't count against the
      // page.
      const running = await browser;
      devTools = running;
      const tooLong = new Promise<never>((_, no) => {
        timer = setTimeout(() => no(new Error(`网页在 ${timeout / 1000} 秒内没有响应`)), timeout);
      });
      const visit = async (): Promise<Result> => {
        // Kept outside the function, so that the cleanup below can reach the context when the time
        // runs out during the work.
        ({ browserContextId: context } = await running.send('Target.createBrowserContext', {
          disposeOnDetach: true,
        }));
        const { targetId } = await running.send('Target.createTarget', {
          url: 'about:blank',
          browserContextId: context,
        });
        const { sessionId } = await running.send('Target.attachToTarget', {
          targetId,
          flatten: true,
        });
        const call = (method: string, params = {}): Promise<Plain> =>
          running.send(method, params, sessionId);
        await call('Page.enable');
        return work({ call, loaded: (go) => loading(running, sessionId, go) });
      };
      return await Promise.race([visit(), tooLong]);
    } finally {
      clearTimeout(timer);
      if (context) {
        // Closes the page and drops its cookies and storage. A failure here must not replace the
        // result or error of the work.
        await devTools
          ?.send('Target.disposeBrowserContext', { browserContextId: context })
          .catch(() => {});
      }
      inUse -= 1;
      if (inUse === 0) {
        idle = setTimeout(() => void stop(), IDLE);
        // The timer alone doesn't keep the program running.
        idle.unref();
      }
    }
  }

  return {
    stop,
    run: (
      url: string,
      script: string,
      { timeout = 15_000, userAgent, settle = 0 }: PageVisit = {},
    ) =>
      within(timeout, async ({ call, loaded }) => {
        await Promise.all([
          call('Emulation.setDeviceMetricsOverride', {
            width: 1280,
            height: 900,
            deviceScaleFactor: 1,
            mobile: false,
          }),
          call('Browser.setDownloadBehavior', { behavior: 'deny' }).catch(() => {}),
          userAgent && call('Emulation.setUserAgentOverride', { userAgent }),
        ]);
        await loaded(() => call('Page.navigate', { url }));
        await pause(settle);
        const { result, exceptionDetails } = await call('Runtime.evaluate', {
          expression: script,
          awaitPromise: true,
          returnByValue: true,
        });
        // An exception in the script comes as part of a normal answer. A thrown Error has a
        // description; for a thrown string the general text is used.
        if (exceptionDetails) {
          throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
        }
        return result.value as unknown;
      }),
    pdf: (html: string, { margins, background, settle = 0 }: PrintOptions) =>
      within(60_000, async ({ call, loaded }) => {
        // Set before the content, so the document can neither run scripts nor fetch anything while
        // it loads.
        await Promise.all([
          call('Emulation.setScriptExecutionDisabled', { value: true }),
          call('Network.enable'),
          call('Network.emulateNetworkConditions', {
            offline: true,
            latency: 0,
            downloadThroughput: 0,
            uploadThroughput: 0,
          }),
        ]);
        const { frameTree } = await call('Page.getFrameTree');
        await loaded(() => call('Page.setDocumentContent', { frameId: frameTree.frame.id, html }));
        await pause(settle);
        // Paper and margins are in inches: 8.27 by 11.69 is A4, 210 mm / 25.4 being 8.27. The
        // margins are passed on unconverted.
        const { data } = await call('Page.printToPDF', {
          printBackground: background,
          paperWidth: 8.27,
          paperHeight: 11.69,
          marginTop: margins.top,
          marginBottom: margins.bottom,
          marginLeft: margins.left,
          marginRight: margins.right,
        });
        return data as Uint8Array;
      }),
  };
}

/** Waits for the load event of what `go` starts. A page that can't be reached fails at once. */
async function loading(
  browser: DevTools,
  session: string,
  go: () => Promise<Plain>,
): Promise<void> {
  let off: (() => void) | undefined;
  const loaded = new Promise<void>((resolve) => {
    off = browser.on('Page.loadEventFired', (_, from) => {
      // The listener hears the load events of other visits as well.
      if (from === session) resolve();
    });
  });
  try {
    // Page.navigate reports an unreachable address in its answer instead of rejecting.
    const { errorText } = (await go()) ?? {};
    if (errorText) throw new Error(`无法打开网页（${errorText}）`);
    await loaded;
  } finally {
    off?.();
  }
}
