/*
 * Times the way from launch to first paint, for a bare browser and for the program, and gives back
 * one figure with both medians. The two take turns on the same display and keep their profile or
 * home from round to round. Start and paint are both read as times of day, because they are taken
 * in different processes.
 */
import { spawn } from 'node:child_process';
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright-core';
import { findBrowser } from '#main/platform/system/find-browser.ts';
import { discard, freePort, newHome, startProgram, until } from '../window.ts';
import { median, type Figure } from './report.ts';

/** When the page first showed something, as a time of day. */
const firstPaint = (page: Page): Promise<number> =>
  until('first paint', () =>
    page.evaluate(() => {
      const [paint] = performance.getEntriesByName('first-contentful-paint');
      // Before anything is painted there is no entry; the undefined then makes `until` ask again.
      return paint && performance.timeOrigin + paint.startTime;
    }),
  );

/** The browser alone with a page of one word. */
async function bareBrowser(display: string, profile: string): Promise<number> {
  const port = await freePort();
  const began = Date.now();
  const flags = ['--no-first-run', '--disable-background-networking', '--disable-sync'];
  // Chromium refuses to start as root with its sandbox on.
  const root = process.getuid?.() === 0 ? ['--no-sandbox'] : [];
  const child = spawn(
    findBrowser(),
    [
      ...flags,
      ...root,
      `--user-data-dir=${profile}`,
      `--remote-debugging-port=${port}`,
      '--app=data:text/html,<p>x',
    ],
    { stdio: 'ignore', env: { ...process.env, DISPLAY: display } },
  );
  // The port refuses connections until the browser listens, so a failure here just means another
  // try.
  const browser = await until('browser', () =>
    chromium.connectOverCDP(`http://127.0.0.1:${port}`).catch(() => undefined),
  );
  const page = await until('page', () => browser.contexts()[0]?.pages()[0]);
  const painted = await firstPaint(page);
  child.kill();
  // The next round opens the same profile, so this browser has to be gone first. One ended by a
  // signal has a `signalCode` and no `exitCode`.
  await until('end', () => child.exitCode !== null || child.signalCode !== null);
  return painted - began;
}

async function program(display: string, origin: string, home: string): Promise<number> {
  const began = Date.now();
  const running = await startProgram({ display, service: { origin }, home });
  const painted = await firstPaint(running.page);
  await running.quit();
  return painted - began;
}

export async function start(display: string, origin: string, rounds = 7): Promise<Figure[]> {
  const profile = mkdtempSync(join(tmpdir(), 'kiv-bare-'));
  const home = newHome();
  const ours: number[] = [];
  const bare: number[] = [];
  // The first round makes the profiles and doesn't count.
  for (let round = 0; round <= rounds; round += 1) {
    const times = [await bareBrowser(display, profile), await program(display, origin, home)];
    // Seven rounds make eight passes; of the seven that count, the median is the fourth in order.
    if (round === 0) continue;
    bare.push(times[0] ?? 0);
    ours.push(times[1] ?? 0);
  }
  discard(home);
  discard(profile);
  return [
    {
      what: 'start to first paint',
      value: median(ours),
      bare: median(bare),
      aim: 2,
      asRatio: true,
    },
  ];
}
