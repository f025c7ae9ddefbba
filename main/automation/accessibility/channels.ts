import { accessibilityRows } from '#bridge/automation/accessibility.ts';
import { noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import { anything, isText } from '../../support/values/checked.ts';
import { mainPage } from '../../support/page-link.ts';
import { APP_PROCESS_MAP, WRITE_ALLOWED_APPS } from './apps.ts';
import { readChatMessages } from './read-chat.ts';
import { stopping } from './state.ts';
import { DONE, startWatching, stopAllWatching, stopWatching } from './watchers.ts';

const actions = () => import('./actions.ts');

export const setAccessibilityMainWindow = mainPage.set;

export function destroyAccessibilityBridge(): void {
  stopAllWatching();
  stopping.abort();
}

export const setupAccessibilityBridgeIPC = () =>
  registerChannels(accessibilityRows, {
    'accessibility:readChat': withArgs([anything], readChatMessages),
    'accessibility:watchChat': withArgs([isText, anything], startWatching, () => DONE),
    'accessibility:stopWatch': withArgs([isText], stopWatching, () => DONE),
    'accessibility:stopAll': noArgs(stopAllWatching),
    'accessibility:supportedApps': noArgs(() => Object.keys(APP_PROCESS_MAP)),
    'accessibility:action': withArgs([anything, anything], async (appKey, action) =>
      (await actions()).executeUiAction(appKey, action),
    ),
    'accessibility:batchActions': withArgs([anything, anything], async (appKey, list) =>
      (await actions()).executeBatchActions(appKey, list),
    ),
    'accessibility:writeAllowedApps': noArgs(() => Object.keys(WRITE_ALLOWED_APPS)),
  });
