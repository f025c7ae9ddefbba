/*
 * Starts a browser with a tiny page and ends it again, as a measure to hold the program against.
 * The caller owns the process and must pass it to stop.
 */
import { spawn, type ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import { prepareProfile, windowFlags } from '#main/platform/browser/flags.ts';
import { findBrowser } from '#main/platform/system/start/find-browser.ts';

/** The browser with a page of one word, started as the program starts it. */
export function browserAlone(display: string, profile: string, port: number): ChildProcess {
  prepareProfile(profile);
  return spawn(
    findBrowser(),
    [
      ...windowFlags({ userData: profile, accelerated: true, tools: false }),
      '--window-size=1440,900',
      `--remote-debugging-port=${port}`,
      '--app=data:text/html,<p>x',
    ],
    { stdio: 'ignore', env: { ...process.env, DISPLAY: display } },
  );
}

export async function stop(browser: ChildProcess): Promise<void> {
  // Listening begins before the kill, so the exit can't be missed. The browser must still be
  // running, as an exit that is past isn't reported again.
  const gone = once(browser, 'exit');
  browser.kill();
  await gone;
}
