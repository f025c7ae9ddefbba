import { automationRows } from './automation/index.ts';
import { calcRows } from './calc.ts';
import type { EventsOf, PageSide } from './contract.ts';
import { intelligenceRows } from './intelligence.ts';
import { localAppRows } from './local-app.ts';
import { readerRows } from './readers.ts';
import { shellRows } from './shell.ts';
import { storageRows } from './storage.ts';

/** Every call and event between page and back end: one line each, in the table of its component's folder. */
export const bridgeRows = {
  ...shellRows,
  ...storageRows,
  ...calcRows,
  ...localAppRows,
  ...readerRows,
  ...intelligenceRows,
  ...automationRows,
};

/** The page's only way to the back end, installed before the page's own scripts run. */
export type ZideverBridge = PageSide<typeof bridgeRows> & {
  readonly platform: 'win32' | 'darwin' | 'linux';
};

export type BridgeEvents = EventsOf<typeof bridgeRows>;
