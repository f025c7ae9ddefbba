/*
 * Shows notices through the notifier of the platform, with the Linux one for all but Windows and
 * macOS. `show` returns at once and puts the notice in line behind `turn`; each notice then lives
 * on by itself until it is clicked, closed, given up or the program quits.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { errorMessage } from '../../../support/error-message.ts';
import { logger } from '../../../support/logger.ts';
import type { Notice, Notices } from '../../platform.ts';
import type { Program } from '../outside/opener.ts';
import { linux } from './linux.ts';
import { mac } from './mac.ts';
import { windows } from './windows.ts';
import type { Notifier } from './notifier.ts';

const notifiers: Record<string, Notifier> = { win32: windows, darwin: mac };

/** Each is a process of its own, so they come one after another, this far apart. */
const APART_MS = 1000;
/** So many wait for a click; older ones stay on the screen as mere texts. */
const MOST_WAITING = 10;

export function notices(program: Program, quitting: AbortSignal): Notices {
  const notifier = notifiers[process.platform] ?? linux;
  const waiting = new Set<AbortController>();
  let turn: Promise<unknown> = Promise.resolve();

  const show = async (notice: Notice): Promise<void> => {
    const [oldest] = waiting;
    // A set keeps the order of adding, so the first entry is the oldest. Its own `finally` takes
    // it out later.
    if (waiting.size === MOST_WAITING) oldest?.abort();
    const own = new AbortController();
    waiting.add(own);
    const signal = AbortSignal.any([quitting, own.signal]);
    try {
      if (await notifier.show(notice, program, signal)) notice.onClick?.();
    } catch (error) {
      // Giving up a notice or quitting is no failure, so `onFailed` stays silent.
      if (signal.aborted) return;
      logger.warn('Notices', 'A notice was not shown', errorMessage(error));
      notice.onFailed?.();
    } finally {
      waiting.delete(own);
    }
  };
  return {
    get supported() {
      return notifier.supported();
    },
    show: (notice) => {
      turn = turn.then(() => {
        if (quitting.aborted) return undefined;
        // The line moves on after a second or once the notice is done, whichever is first.
        return Promise.race([show(notice), wait(APART_MS, undefined, { ref: false })]);
      });
    },
  };
}
