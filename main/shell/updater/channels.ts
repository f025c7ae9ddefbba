import { shellRows } from '#bridge/shell.ts';
import { noArgs, registerChannels } from '../../platform/register.ts';
import { checkForUpdates, downloadUpdate } from './updater.ts';

export { cleanupAutoUpdater, setupAutoUpdater, setUpdaterMainWindow } from './updater.ts';

export const setupUpdaterIPC = () =>
  registerChannels(shellRows.updater, {
    'update:check': noArgs(checkForUpdates),
    'update:download': noArgs(downloadUpdate),
  });
