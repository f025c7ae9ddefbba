import { setTimeout as wait } from 'node:timers/promises';
import { firstAnswer, withSecondTry } from '../first-answer.ts';
import { hiddenFlags, prepareProfile } from '../flags.ts';
import { startBrowser, type DevTools } from '../pipe/devtools.ts';
import { guardRequests, type Visits } from './guard.ts';

/** The process costs memory, so it goes when nobody has needed it for a while. */
const IDLE = 60_000;

const BUSY_POLL_MS = 50;

export interface HiddenBrowser {
  devTools: DevTools;
  visits: Visits;
}

/** How the browser asks for web pages, by its own notation. */
const DIRECT = 'http=direct://;https=direct://';
const isDirectIn =
  (route: string) =>
  (url: string): boolean =>
    route.split(';').includes(`${new URL(url).protocol.slice(0, -1)}=direct://`);

/** A browser without windows that starts when it is needed, and anew when the next page has to take another route. */
export function hiddenProcess(program: () => string, profile: string) {
  let browser: Promise<HiddenBrowser> | undefined;
  /** Two at once would quarrel about the profile. */
  let before: Promise<void> | undefined;
  let idle: ReturnType<typeof setTimeout> | undefined;
  let inUse = 0;
  let route = DIRECT;

  const start = async (): Promise<HiddenBrowser> => {
    await before;
    const devTools = await withSecondTry(profile, async () => {
      prepareProfile(profile);
      const started = startBrowser(program(), hiddenFlags(profile, route));
      await firstAnswer(started);
      return started;
    });
    try {
      return { devTools, visits: await guardRequests(devTools, isDirectIn(route)) };
    } catch (error) {
      await devTools.stop();
      throw error;
    }
  };
  const open = (): Promise<HiddenBrowser> => {
    const opening = start();
    const forget = (): void => {
      if (browser === opening) browser = undefined;
    };
    opening.then(({ devTools }) => devTools.onEnd(forget), forget);
    return opening;
  };
  const stop = async (): Promise<void> => {
    clearTimeout(idle);
    before = browser?.then(({ devTools }) => devTools.stop()).catch(() => {}) ?? before;
    browser = undefined;
    await before;
  };

  const use = async <Result>(
    work: (browser: HiddenBrowser) => Promise<Result>,
    wanted = route,
  ): Promise<Result> => {
    const hasToWait = (): boolean => wanted !== route && inUse > 0;
    while (hasToWait()) await wait(BUSY_POLL_MS);
    if (wanted !== route) void stop();
    route = wanted;
    clearTimeout(idle);
    inUse += 1;
    browser ??= open();
    try {
      return await work(await browser);
    } finally {
      inUse -= 1;
      if (inUse === 0) idle = setTimeout(() => void stop(), IDLE).unref();
    }
  };

  return { use, stop };
}
