import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { platform } from '#main/platform/index.ts';
import { ProgramError, runProgram, type ProgramRun } from '#main/support/programs/run-program.ts';
import { shippedFile } from '#main/support/source-file.ts';
import { known, stopping } from '../state.ts';

export const getRpaScriptsDir = (): string => join(platform.folders.userData, 'rpa-scripts');

interface PythonRun extends Pick<ProgramRun, 'timeout' | 'input' | 'signal'> {
  command?: string;
}

/** Answers what it printed. A run that fails throws its error output, which may be empty. */
export async function runPython(args: string[], run: PythonRun): Promise<string> {
  const { command = known.pythonPath, signal = stopping.signal, timeout, input } = run;
  // Windows looks for the interpreter, and Python for modules, in the working folder first: it is one of ours.
  const cwd = getRpaScriptsDir();
  await mkdir(cwd, { recursive: true });
  signal.throwIfAborted();
  try {
    const env = { PYTHONIOENCODING: 'utf-8' };
    return (await runProgram(command, args, { cwd, env, signal, timeout, input })).text;
  } catch (error) {
    if (!(error instanceof ProgramError)) throw error;
    throw new Error(error.errors.toString().trim(), { cause: error });
  }
}

type Order = { task: 'about' | 'libraries' } | { task: 'act'; action: object };
type Answer = { success?: boolean; error?: string };

/** Hands an order to `action.py`, as data. Throws unless that reports success. */
export async function runScript<Result>(order: Order, run: PythonRun): Promise<Result> {
  const script = shippedFile('automation/rpa/python/action.py');
  const output = await runPython([script], { ...run, input: JSON.stringify(order) });
  let answer: Answer | null;
  try {
    answer = JSON.parse(output.trim().split('\n').at(-1) ?? '') as Answer | null;
  } catch {
    answer = null;
  }
  if (!answer?.success) throw new Error(answer?.error ?? '输出解析失败');
  return answer as Result;
}
