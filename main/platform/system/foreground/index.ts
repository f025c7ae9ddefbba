import type { ForegroundWindow } from '../../platform.ts';
import { foregroundOnMac } from './mac.ts';
import { foregroundOnWindows } from './windows.ts';

export async function foreground(): Promise<ForegroundWindow | undefined> {
  try {
    if (process.platform === 'win32') return foregroundOnWindows();
    return process.platform === 'darwin' ? await foregroundOnMac() : undefined;
  } catch {
    // Asked every few seconds; a locked screen or a right not given is no news.
    return undefined;
  }
}
