import { setTimeout as wait } from 'node:timers/promises';
import { logger } from '../../support/logger.ts';
import { isControlForbidden } from '../system/os/windows/browser-policy.ts';
import type { DevTools } from './pipe/devtools.ts';
import { freeProfile } from './profile.ts';

/** A cold browser on a slow disk needs its time. */
const LONGEST_MS = 20_000;
/** Whoever has said nothing by then may not be allowed to. */
const SILENT_MS = 2000;

const ASK_ADMINISTRATOR =
  '如果这台电脑由单位统一管理，请联系管理员在浏览器策略中允许远程调试（RemoteDebuggingAllowed）。';

class EndedEarly extends Error {}

async function silence(browser: DevTools, signal: AbortSignal): Promise<never> {
  await wait(SILENT_MS, undefined, { signal });
  if (!isControlForbidden(browser.child.spawnfile)) {
    await wait(LONGEST_MS - SILENT_MS, undefined, { signal });
  }
  browser.child.kill('SIGKILL');
  throw new Error(`浏览器不接受程序的控制。${ASK_ADMINISTRATOR}`);
}

/** Waits until a browser takes orders and answers what it calls itself, such as `Edg/141.0.3537.57`. */
export async function firstAnswer(browser: DevTools): Promise<string> {
  const answered = new AbortController();
  const answer = browser.send('Browser.getVersion').catch(() => {
    throw new EndedEarly(
      `浏览器启动后立即退出了。请确认它能正常打开：${browser.child.spawnfile}。${ASK_ADMINISTRATOR}`,
    );
  });
  try {
    return (await Promise.race([answer, silence(browser, answered.signal)])).product as string;
  } finally {
    answered.abort();
  }
}

const MOST_TRIES = 4;

/**
 * Starts a browser, and once more when it ends before its first answer. One that puts an update in place does so, and
 * leaves its profile to another; the browser of a program that was killed may have it too. Both have to go first.
 */
export async function withSecondTry<Result>(
  profile: string,
  start: (again: boolean) => Promise<Result>,
): Promise<Result> {
  for (let tries = 1; ; tries += 1) {
    try {
      return await start(tries > 1);
    } catch (error) {
      if (!(error instanceof EndedEarly)) throw error;
      const wasHeld = await freeProfile(profile);
      if (tries === MOST_TRIES || (tries > 1 && !wasHeld)) throw error;
      logger.warn('Browser', 'It ended before its first answer and is started once more');
    }
  }
}
