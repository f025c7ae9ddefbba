import { consoleText } from '../../platform/system/os/windows/console-text.ts';
import { readKey, type ReadKey } from '../../platform/system/os/windows/registry.ts';
import { systemProgram } from '../../support/programs/powershell.ts';
import { ProgramError, runProgram } from '../../support/programs/run-program.ts';
import { onSearchPath } from '../../support/programs/search-path.ts';
import { stopping } from './state.ts';

/** Where tools are looked for and installed. */
export interface Machine {
  system: NodeJS.Platform;
  readKey: ReadKey;
  /** The full path of a program by its bare name. */
  onSearchPath: (name: string) => string | undefined;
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
  readKey,
  onSearchPath,
  async run(program, args, timeout) {
    try {
      const { output } = await runProgram(program, args, { timeout, signal: stopping.signal });
      return { ok: true, output: decode(program, output) };
    } catch (error) {
      const output = error instanceof ProgramError ? decode(program, error.output) : '';
      return { ok: false, output };
    }
  },
};
