import { logger } from '../../../support/logger.ts';
import type { Notice, Notices } from '../../platform.ts';
import type { Program } from '../outside/opener.ts';
import { linux } from './linux.ts';
import { mac } from './mac.ts';
import { windows } from './windows.ts';
import type { Notifier } from './notifier.ts';

const notifiers: Record<string, Notifier> = { win32: windows, darwin: mac };

export function notices(program: Program, signal: AbortSignal): Notices {
  const notifier = notifiers[process.platform] ?? linux;
  const show = async (notice: Notice): Promise<void> => {
    if (await notifier.show(notice, program, signal)) notice.onClick?.();
  };
  return {
    get supported() {
      return notifier.supported();
    },
    show: (notice) => {
      show(notice).catch((error: Error) => {
        if (!signal.aborted) logger.warn('Notices', 'A notice was not shown', error.message);
      });
    },
  };
}
