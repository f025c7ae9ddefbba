import { call, event, later } from '../contract.ts';

export const accessibilityRows = {
  accessibility: {
    readChat: later(call('accessibility:readChat')<(appKey: string) => unknown>()),
    watchChat: later(
      call('accessibility:watchChat')<(appKey: string, intervalMs?: number) => unknown>(),
    ),
    stopWatch: later(call('accessibility:stopWatch')<(appKey: string) => unknown>()),
    stopAll: later(call('accessibility:stopAll')<() => unknown>()),
    supportedApps: later(call('accessibility:supportedApps')<() => unknown>()),
    onNewMessages: event('accessibility:newMessages')<unknown>(),
    action: later(call('accessibility:action')<(appKey: string, action: unknown) => unknown>()),
    batchActions: later(
      call('accessibility:batchActions')<(appKey: string, actions: unknown) => unknown>(),
    ),
    writeAllowedApps: later(call('accessibility:writeAllowedApps')<() => unknown>()),
  },
};
