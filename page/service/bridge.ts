import type { ZideverBridge } from '#bridge/index.ts';

declare global {
  /** Installed by the desktop layer before the page's scripts run; absent in an ordinary browser. */
  // oxlint-disable-next-line no-var -- only var declares a global
  var zideverBridge: ZideverBridge | undefined;
}

export const hasZideverBridge = (): boolean => globalThis.zideverBridge !== undefined;
