import { accessibilityRows } from '#bridge/automation/accessibility.ts';
import { registerChannels } from '../../platform/register.ts';
import { APP_PROCESS_MAP, WRITE_ALLOWED_APPS } from './apps.ts';
import { readChatMessages } from './read-chat.ts';
import { page, stopping } from './state.ts';
import { startWatching, stopAllWatching, stopWatching } from './watchers.ts';

const actions = () => import('./actions.ts');

export const setAccessibilityMainWindow = page.set;

export function destroyAccessibilityBridge(): void {
  stopAllWatching();
  stopping.abort();
}

export const setupAccessibilityBridgeIPC = () =>
  registerChannels(accessibilityRows, {
    'accessibility:readChat': readChatMessages,
    'accessibility:watchChat': startWatching,
    'accessibility:stopWatch': stopWatching,
    'accessibility:stopAll': stopAllWatching,
    'accessibility:supportedApps': () => Object.keys(APP_PROCESS_MAP),
    'accessibility:action': async (appKey, action) =>
      (await actions()).executeUiAction(appKey, action),
    'accessibility:batchActions': async (appKey, list) =>
      (await actions()).executeBatchActions(appKey, list),
    'accessibility:writeAllowedApps': () => Object.keys(WRITE_ALLOWED_APPS),
  });
