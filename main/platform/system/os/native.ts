import { createRequire } from 'node:module';
import type Koffi from 'koffi';

const load = createRequire(import.meta.url);

/** Calls into the system's own libraries. Loaded at first use: the start of the program doesn't pay for it. */
export const native = (): typeof Koffi => load('koffi') as typeof Koffi;
