import { readNumber } from './registry.ts';

const POLICIES = [
  [/edge/i, 'Microsoft\\Edge'],
  [/chrome/i, 'Google\\Chrome'],
  [/chromium/i, 'Chromium'],
] as const;

/** Whether the firm's rules keep programs from controlling this browser. It then opens a window, and stays silent. */
export const isControlForbidden = (program: string): boolean =>
  process.platform === 'win32' &&
  POLICIES.filter(([name]) => name.test(program)).some(([, key]) =>
    ['HKLM', 'HKCU'].some(
      (root) => readNumber(`${root}\\SOFTWARE\\Policies\\${key}`, 'RemoteDebuggingAllowed') === 0,
    ),
  );
