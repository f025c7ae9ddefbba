import type { ForegroundWindow, Point } from '#main/platform/platform.ts';
import { foregroundOnMac, windowAtOnMac } from './mac.ts';
import { foregroundOnWindows, noteForegroundOnWindows, windowAtOnWindows } from './windows.ts';

export async function foreground(): Promise<ForegroundWindow | undefined> {
  try {
    if (process.platform === 'win32') return foregroundOnWindows();
    return process.platform === 'darwin' ? await foregroundOnMac() : undefined;
  } catch {
    // Asked every few seconds; a locked screen or a right not given is no news.
    return undefined;
  }
}

export async function windowAt(point?: Point): Promise<ForegroundWindow | undefined> {
  if (process.platform === 'win32') return windowAtOnWindows(point);
  return process.platform === 'darwin' ? windowAtOnMac(point).catch(() => undefined) : undefined;
}

/** Windows activates a closed dialog's owner; the other systems go back to the window before. */
export const noteForeground = (): (() => Promise<boolean>) =>
  process.platform === 'win32' ? noteForegroundOnWindows() : () => Promise.resolve(true);
