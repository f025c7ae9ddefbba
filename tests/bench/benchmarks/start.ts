import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { chromium, type Page } from 'playwright-core';
import { enterWorkScreen, signIn } from '../../steps.ts';
import {
  discard,
  freePort,
  newHome,
  startProgram,
  until,
  type ProgramOptions,
} from '../../window.ts';
import { browserAlone, stop } from '../browser-alone.ts';
import { median, type Figure } from '../report.ts';

const ROUNDS = 9;
/** Neither side is watched while it starts: the page's own clock says afterwards when it painted. */
const UNWATCHED_MS = 2000;

/** When the page first showed something, as a time of day. */
const firstPaint = (page: Page): Promise<number> =>
  until('first paint', () =>
    page.evaluate(() => {
      const [paint] = performance.getEntriesByName('first-contentful-paint');
      return paint && performance.timeOrigin + paint.startTime;
    }),
  );

/** When the browser alone had painted its page, in milliseconds from its start. */
async function bareBrowser(display: string, profile: string): Promise<number> {
  const port = await freePort();
  const began = Date.now();
  const child = browserAlone(display, profile, port);
  await wait(UNWATCHED_MS);
  const browser = await until('browser', () =>
    chromium.connectOverCDP(`http://127.0.0.1:${port}`).catch(() => undefined),
  );
  const page = await until('page', () => browser.contexts()[0]?.pages()[0]);
  const painted = await firstPaint(page);
  await stop(child);
  return painted - began;
}

/** When the work screen's largest text or picture was drawn, as a time of day. */
async function workScreenPaint(page: Page): Promise<number> {
  await page.getByRole('region', { name: 'Kiv 编排计划' }).waitFor();
  return until('largest paint', () =>
    page.evaluate(() => {
      const paints = new PerformanceObserver(() => {});
      paints.observe({ type: 'largest-contentful-paint', buffered: true });
      const paint = paints.takeRecords().at(-1);
      return paint && performance.timeOrigin + paint.startTime;
    }),
  );
}

async function program(options: ProgramOptions, paint: typeof firstPaint): Promise<number> {
  const began = Date.now();
  const running = await startProgram({ ...options, unwatchedMs: UNWATCHED_MS });
  const painted = await paint(running.page);
  await running.quit();
  return painted - began;
}

async function signedInHome(options: ProgramOptions): Promise<string> {
  const running = await startProgram(options);
  await signIn(running.page);
  await enterWorkScreen(running.page, 'law-firm');
  await running.quit();
  return running.home;
}

export async function start(given: ProgramOptions): Promise<Figure[]> {
  // Certificates of the machine's own, which few machines have, would be read first of all.
  const options = { ...given, env: { NODE_EXTRA_CA_CERTS: '' } };
  const profile = mkdtempSync(join(tmpdir(), 'kiv-bare-'));
  const home = newHome();
  const signedIn = await signedInHome(options);
  const rounds: Record<'bare' | 'first' | 'work', number>[] = [];
  for (let round = 0; round <= ROUNDS; round += 1) {
    rounds.push({
      bare: await bareBrowser(options.display, profile),
      first: await program({ ...options, home }, firstPaint),
      work: await program({ ...options, home: signedIn }, workScreenPaint),
    });
  }
  for (const folder of [profile, home, signedIn]) discard(folder);
  // The first round makes the profiles and doesn't count.
  const time = (of: 'bare' | 'first' | 'work') => median(rounds.slice(1).map((round) => round[of]));
  const bare = time('bare');
  return [
    { what: 'start to first paint', value: time('first'), bare, aim: 1.4, asRatio: true },
    {
      what: 'start, signed in, to the work screen with its data',
      value: time('work'),
      bare,
      aim: 1.7,
      asRatio: true,
    },
  ];
}
