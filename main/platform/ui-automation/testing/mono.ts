import { mkdtempSync, readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { ProgramError, runProgram } from '#main/support/programs/run-program.ts';
import { desktopSource, uiAutomationThrough } from '../index.ts';

export interface StandInElement {
  name?: string;
  id?: string;
  type?: 'item' | 'text';
  pattern?: 'invoke' | 'value' | 'select';
  /** Left, top, width and height; without them it is not on the screen. */
  box?: number[];
  /** It appears only after it was looked for so many times. */
  missedLooks?: number;
  /** Found, but no longer there when it is read. */
  gone?: boolean;
}

export interface StandInProgram {
  process: string;
  title?: string;
  elements?: StandInElement[];
  windowless?: boolean;
  /** It can't be brought to the front. */
  staysBehind?: boolean;
  /** Another window lies on top of it. */
  covered?: boolean;
}

const newFolder = (): string => mkdtempSync(join(tmpdir(), 'kiv-mono-'));

/** Compiles `Desktop.cs` as strictly as Windows PowerShell does, beside the stand-in types. */
export async function compileDesktop(...flags: string[]): Promise<string> {
  const program = join(newFolder(), 'desktop.exe');
  const sources = [desktopSource(), join(import.meta.dirname, 'StandIn.cs')];
  const strict = ['-langversion:5', '-warnaserror', '-r:System.Web.Extensions'];
  try {
    await runProgram('mcs', [...strict, ...flags, `-out:${program}`, ...sources], {
      timeout: 60_000,
    });
  } catch (error) {
    throw error instanceof ProgramError ? new Error(`${error.errors}`, { cause: error }) : error;
  }
  return program;
}

let compiled: Promise<string> | undefined;

/** The real `Desktop.cs` under Mono, facing these programs. `done` tells what it did to them. */
export async function standInDesktop(programs: StandInProgram[]) {
  compiled ??= compileDesktop('-define:STAND_IN');
  const folder = newFolder();
  writeFileSync(join(folder, 'programs.json'), JSON.stringify(programs));
  writeFileSync(join(folder, 'log'), '');
  return {
    uiAutomation: uiAutomationThrough('mono', [await compiled, folder]),
    done: () => readFileSync(join(folder, 'log'), 'utf8').split('\0').slice(0, -1),
  };
}
