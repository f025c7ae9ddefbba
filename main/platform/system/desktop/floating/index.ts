import { setTimeout as wait } from 'node:timers/promises';
import type { WindowMark } from '../../window-mark.ts';
import { floatOnX11 } from './linux.ts';
import { floatOnWindows } from './windows.ts';
import type { Floating, FloatingLook } from './floating.ts';

/** macOS lets nobody restyle another program's window. */
const systems: Record<string, (mark: WindowMark, look: FloatingLook) => Floating | undefined> = {
  win32: floatOnWindows,
  linux: floatOnX11,
};

/** Makes a window of the browser float, as soon as it is there. Undefined where the system doesn't allow it. */
export async function makeFloating(
  mark: WindowMark,
  look: FloatingLook = {},
): Promise<Floating | undefined> {
  const float = systems[process.platform];
  if (!float) return undefined;
  // It is found by its title, which its page sets: on a slow machine after seconds.
  for (let tries = 0; tries < 500; tries += 1) {
    const floating = float(mark, look);
    if (floating) return floating;
    await wait(30);
  }
  return undefined;
}
