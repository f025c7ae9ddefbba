import type { ZideverBridge } from './index.ts';

declare global {
  /** Installed by the desktop layer before the page's scripts run; absent in an ordinary browser. */
  var zideverBridge: ZideverBridge | undefined;
  /** The online service's address, from the back end. */
  var zideverService: string | undefined;
}
