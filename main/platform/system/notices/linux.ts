import { ProgramError, runProgram } from '#main/support/programs/run-program.ts';
import { installed } from '../os/linux/programs.ts';
import type { Notifier } from './notifier.ts';

/** A notice that nobody touches for so long is old news. */
const AN_HOUR = 3_600_000;

/** The text may hold markup, and `notify-send` itself reads `\n` and the like. */
const plain = (text: string): string =>
  text
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;')
    .replaceAll('\\', '\\\\');

export const linux: Notifier = {
  supported: () => installed('notify-send') !== undefined,
  show: async ({ title, body, urgency = 'normal', onClick }, { name, icon }, signal) => {
    const look = [
      `--app-name=${name}`,
      `--urgency=${urgency}`,
      ...(icon ? [`--icon=${icon}`] : []),
    ];
    const send = (...action: string[]) =>
      runProgram('notify-send', [...look, ...action, '--', title, plain(body)], {
        timeout: AN_HOUR,
        signal,
      });
    if (!onClick) {
      await send();
      return false;
    }
    try {
      return (await send('--action=default=打开')).text.trim() === 'default';
    } catch (error) {
      if (error instanceof ProgramError && error.timedOut) return false;
      // Older versions know no actions.
      if (!/option/i.test((error as Error).message)) throw error;
      await send();
      return false;
    }
  },
};
