import { setTimeout as wait } from 'node:timers/promises';
import type { WindowMark } from '../index.ts';

/** A window without frame and task bar entry that can stay above all others. */
export interface Floating {
  show: () => void;
  hide: () => void;
  setOnTop: (on: boolean) => void;
  /** Lets go of the window; it stays as it is. */
  release: () => void;
}

export interface FloatingLook {
  /** Height of the title bar where the browser draws it itself, in the window's pixels: it is cut off. */
  titleBar?: number;
}

type Float = (mark: WindowMark, look: FloatingLook) => Floating | undefined;

async function onThisSystem(): Promise<Float | undefined> {
  if (process.platform === 'win32') return (await import('./windows.ts')).floatOnWindows;
  if (process.platform === 'linux') return (await import('./linux.ts')).floatOnX11;
  // macOS lets nobody restyle another program's window.
  return undefined;
}

/** Makes a window of the browser float, as soon as it is there. Undefined where the system doesn't allow it. */
export async function makeFloating(
  mark: WindowMark,
  look: FloatingLook = {},
): Promise<Floating | undefined> {
  const float = await onThisSystem();
  if (!float) return undefined;
  for (let tries = 0; tries < 100; tries += 1) {
    const floating = float(mark, look);
    if (floating) return floating;
    // oxlint-disable-next-line no-await-in-loop -- one look after the other
    await wait(30);
  }
  return undefined;
}
