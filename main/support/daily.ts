import { localDay } from '#bridge/rules/local-day.ts';
import { errorMessage } from './error-message.ts';
import { logger } from './logger.ts';

/** Timers stand still while the machine sleeps, so the clock is asked this often. */
const CLOCK_CHECK_MS = 10 * 60_000;

let timer: NodeJS.Timeout | undefined;
let lastRun: Promise<void> = Promise.resolve();

/** Runs it now, and once on every day that begins while the program is open. */
export function startDaily(work: () => Promise<void>): void {
  clearInterval(timer);
  let day: string | undefined;
  const check = (): void => {
    const today = localDay();
    if (today === day) return;
    day = today;
    lastRun = lastRun.then(work).catch((error: unknown) => {
      logger.error('Daily', 'Failed, and waits for the next day:', errorMessage(error));
    });
  };
  check();
  timer = setInterval(check, CLOCK_CHECK_MS);
}

export function stopDaily(): Promise<void> {
  clearInterval(timer);
  return lastRun;
}
