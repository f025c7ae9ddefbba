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

/** The keys of 32-bit programs lie apart. */
export const queryKey = async (key: string): Promise<string | undefined> =>
  (await probe('reg', ['query', key, '/ve'])) ?? probe('reg', ['query', key, '/ve', '/reg:32']);

/** Where Windows starts a program of this name from. Few office programs are on the search path. */
export async function registeredPath(program: string): Promise<string | undefined> {
  for (const root of ['HKCU', 'HKLM']) {
    const printed = await queryKey(`${root}\\${APP_PATHS}\\${program}.exe`);
    const value = /REG_(?:EXPAND_)?SZ +"?([^"\r\n]+)/.exec(printed ?? '')?.[1] ?? '';
    const path = value
      .trim()
      .replaceAll(/%([^%]+)%/g, (whole, name: string) => process.env[name] ?? whole);
    // A value that isn't set prints as a translated placeholder.
    if (/^[a-z]:\\/i.test(path)) return path;
  }
  return undefined;
}
