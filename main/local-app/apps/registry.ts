import { pathIn, queryKey } from '../../platform/system/os/windows/registry.ts';
import { execCommand } from '../commands/run.ts';

const APP_PATHS = String.raw`SOFTWARE\Microsoft\Windows\CurrentVersion\App Paths`;

/** What a lookup printed, trimmed; nothing when it failed. */
export async function probe(
  program: string,
  args: string[],
  timeout = 5000,
): Promise<string | undefined> {
  const { success, stdout = '' } = await execCommand(program, args, 0, timeout);
  return success ? stdout.trim() : undefined;
}

export const reg = (args: string[]) => probe('reg', args);

/** Where Windows starts a program of this name from. Few office programs are on the search path. */
export async function registeredPath(program: string): Promise<string | undefined> {
  for (const root of ['HKCU', 'HKLM']) {
    const path = pathIn(await queryKey(`${root}\\${APP_PATHS}\\${program}.exe`, reg));
    if (path && /^[a-z]:\\/i.test(path)) return path;
  }
  return undefined;
}
