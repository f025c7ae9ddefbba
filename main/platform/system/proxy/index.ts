import type { Platform } from '../../platform.ts';
import { fromVariables } from './variables.ts';
import { fromWindows } from './windows.ts';

/** The system's own choice for an address. macOS and Linux tell programs through variables. */
export const proxyFor: Platform['proxyFor'] = (url) =>
  process.platform === 'win32' ? fromWindows(url) : Promise.resolve(fromVariables(url));
