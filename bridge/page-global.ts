import type { ZideverBridge } from './index.ts';

declare global {
  /** Installed by the desktop layer before the page's scripts run; absent in an ordinary browser. */
  // oxlint-disable-next-line no-var -- only var declares a global
  var zideverBridge: ZideverBridge | undefined;
  /** The online service's address, from the back end. */
  // oxlint-disable-next-line no-var -- see above
  var zideverService: string | undefined;
}
