/*
 * Registers key combinations with the running system and remembers for each the function that
 * gives it back.
 */
import type { Shortcuts } from '#main/platform/platform.ts';
import { logger } from '#main/support/logger.ts';
import { parseKeys, type Grab } from './keys.ts';
import { grabInMac } from './mac.ts';
import { grabInWindows } from './windows.ts';
import { grabInX11 } from './x11.ts';

const systems: Record<string, Grab> = {
  win32: grabInWindows,
  darwin: grabInMac,
  linux: grabInX11,
};

export function shortcuts(): Shortcuts {
  const taken = new Map<string, () => void>();
  const unregister = (keys: string): void => {
    taken.get(keys)?.();
    taken.delete(keys);
  };
  return {
    register: (keys, run) => {
      // A second registration under the same text is refused and the first keeps its function.
      if (taken.has(keys)) return false;
      try {
        // Stays undefined on a system not listed or when the combination is taken; nothing is
        // noted then, and the answer is false.
        const giveBack = systems[process.platform]?.(parseKeys(keys), run);
        if (giveBack) taken.set(keys, giveBack);
      } catch (error) {
        logger.warn('Shortcuts', `${keys} can't be had`, String(error));
      }
      return taken.has(keys);
    },
    unregister,
    unregisterAll: () => {
      // A Map can lose the entry being visited without the loop skipping others.
      for (const keys of taken.keys()) unregister(keys);
    },
  };
}
