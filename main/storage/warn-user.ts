import { platform } from '../platform/index.ts';
import { logger } from '../support/logger.ts';

/** For what the user has to know about the data: a notice is easily missed, and a dialog ends with the program. */
export function warnUser(title: string, body: string): void {
  const { notices, dialogs } = platform;
  if (notices.supported) notices.show({ title, body });
  dialogs
    .message({ kind: 'warning', title, message: title, detail: body, buttons: ['知道了'] })
    .catch((error: unknown) => logger.error('Database', 'The user was not told', String(error)));
}
