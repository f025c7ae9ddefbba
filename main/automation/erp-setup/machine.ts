import { consoleText } from '../../platform/system/os/windows/console-text.ts';
import { systemProgram } from '../../support/programs/powershell.ts';
import { ProgramError, runProgram } from '../../support/programs/run-program.ts';
import { stopping } from './state.ts';

/** Where tools are looked for and installed. */
export interface Machine {
  system: NodeJS.Platform;
  /** Never fails: what can't start, or takes too long, is not `ok`. */
  run: (
    program: string,
    args: string[],
    timeout: number,
  ) => Promise<{ ok: boolean; output: string }>;
}

/** The system's old tools write in its code page, the package manager in UTF-8. */
const decode = (program: string, bytes: Buffer): string =>
  program.startsWith(systemProgram('')) ? consoleText(bytes) : bytes.toString();

export const thisMachine: Machine = {
  system: process.platform,
  async run(program, args, timeout) {
    try {
      // `where` searches the working folder first, and anybody may have put a file into ours.
      const options = { timeout, cwd: systemProgram(''), signal: stopping.signal };
      const { output } = await runProgram(program, args, options);
      return { ok: true, output: decode(program, output) };
    } catch (error) {
      const output = error instanceof ProgramError ? decode(program, error.output) : '';
      return { ok: false, output };
    }
  },
};

/** The first program of this name on the search path. */
export async function onSearchPath(name: string, { run }: Machine): Promise<string | undefined> {
  const { ok, output } = await run(systemProgram('where.exe'), [name], 3000);
  return (ok && output.trim().split('\n')[0]?.trim()) || undefined;
}
