/*
 * Loads the native screenshot module when asked, not when imported.
 */
import { createRequire } from 'node:module';
import type * as Native from 'node-screenshots';

const load = createRequire(import.meta.url);
export const displays = (): typeof Native.Monitor =>
  (load('node-screenshots') as typeof Native).Monitor;
