import type { Platform } from './platform.ts';

export type * from './platform.ts';

/** The desktop this process runs on, set once before anything else (in tests: before each). */
export let platform: Platform;

export const usePlatform = (chosen: Platform): void => {
  platform = chosen;
};
