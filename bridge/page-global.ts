import type { ZideverBridge } from './index.ts';

declare global {
  /** Installed by the desktop layer before the page's scripts run; absent in an ordinary browser. */
  var zideverBridge: ZideverBridge | undefined;
  /** For the back end, by number: files whose places it is to find, or a field that it is to put files into. */
  var zideverFiles: Record<number, object> | undefined;
  /** The online service's address, from the back end. */
  var zideverService: string | undefined;
  /** The program has started that service itself. */
  var zideverOwnService: boolean | undefined;
}
