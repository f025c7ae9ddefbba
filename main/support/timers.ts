import { setTimeout } from 'node:timers/promises';

/** A longer timer would fire at once. */
export const LONGEST_TIMER_MS = 2 ** 31 - 1;

/** Ends early, and without an error, when the signal is given. */
export const pause = (ms: number, signal: AbortSignal): Promise<void> =>
  setTimeout(Math.min(ms, LONGEST_TIMER_MS), undefined, { signal }).catch(() => {});
