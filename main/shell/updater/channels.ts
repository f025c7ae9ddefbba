/*
 * Connects the page's update channels to the updater and passes on the updater's setup functions,
 * so that other code can import all of it from here. The page's answer on quitting goes to
 * may-quit, which holds the open question, and must be a boolean.
 */
import { shellRows } from '#bridge/shell.ts';
import { noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import { isBoolean } from '../../support/values/checked.ts';
import { answerMayQuit } from './may-quit.ts';
import { checkForUpdates, downloadUpdate } from './updater.ts';

export { cleanupAutoUpdater, setupAutoUpdater, setUpdaterMainWindow } from './updater.ts';

export const setupUpdaterIPC = () =>
  registerChannels(shellRows.updater, {
    'update:check': noArgs(checkForUpdates),
    'update:download': noArgs(downloadUpdate),
    'update:answerMayQuit': withArgs([isBoolean], answerMayQuit),
  });
