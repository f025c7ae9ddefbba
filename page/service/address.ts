import { isLoopback } from '#bridge/rules/loopback.ts';
import '#bridge/page-global.ts';

const LOCAL_SERVICE = 'http://127.0.0.1:8600';

/** Where every request of the page goes: scheme and host, without a path. */
export const API_BASE =
  globalThis.zideverService ?? import.meta.env['VITE_API_ORIGIN'] ?? LOCAL_SERVICE;

/** For links that open pages of the service's web site. */
export const EXTERNAL_SITE_BASE = API_BASE.replace(/\/$/, '');

export const WS_BASE = API_BASE.replace(/^https:/, 'wss:').replace(/^http:/, 'ws:');

/** A service on this machine answers without any network. */
export const SERVICE_IS_HERE = isLoopback(API_BASE.replace(/^\w+:\/\//, '').replace(/\/.*$/, ''));

/** The program's own service takes anybody in; another may run on this machine as well. */
export const SERVICE_IS_OWN = globalThis.zideverOwnService === true;
