import { native } from '../os/native.ts';

/** Windows lets every program of the user read this memory. */
function wipeWindowsCommandLine(): void {
  const koffi = native();
  const commandLine = koffi.load('kernel32.dll').func('void *__stdcall GetCommandLineW()')();
  const length = koffi.decode.string16(commandLine).length;
  new Uint16Array(koffi.view(commandLine, length * 2)).fill(0);
}

/**
 * What the program was started with. It may be a sign-in link with its tokens, and the system shows a program's
 * arguments to others for as long as it runs: from now on they are gone from there.
 */
export function takeArguments(title: string): string[] {
  const given = process.argv.splice(2);
  if (given.length === 0) return given;
  // On Linux and macOS a new title takes the place of the whole command line.
  process.title = title;
  if (process.platform === 'win32') wipeWindowsCommandLine();
  return given;
}
