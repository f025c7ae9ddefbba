import { readKey, type ReadKey } from '../../platform/system/os/windows/registry.ts';

const APP_PATHS = String.raw`SOFTWARE\Microsoft\Windows\CurrentVersion\App Paths`;

/** Where Windows starts a program of this name from. Few office programs are on the search path. */
export const registeredPath = (program: string, read: ReadKey = readKey): string | undefined =>
  ['HKCU', 'HKLM']
    .map((root) => read(`${root}\\${APP_PATHS}\\${program}.exe`)?.value ?? '')
    .find((path) => /^[a-z]:\\/i.test(path));
