import { spawn } from 'node:child_process';
import { LONGEST_TIMER_MS } from '../timers.ts';

export interface ProgramRun {
  /** Milliseconds until it is ended; `Infinity` for never. */
  timeout?: number;
  /** Codes that mean success; only 0 when not given. */
  expect?: number[];
  input?: string | Uint8Array;
  cwd?: string;
  env?: Record<string, string>;
  signal?: AbortSignal;
  /** Bytes of output after which it is ended. */
  most?: number;
}

export interface ProgramResult {
  code: number;
  output: Buffer;
  text: string;
  errors: string;
}

/** A program that ran and failed, with all that it printed: as bytes, since not every program writes UTF-8. */
export class ProgramError extends Error {
  constructor(
    message: string,
    readonly code: number | null,
    readonly output: Buffer,
    readonly errors: Buffer,
    readonly timedOut: boolean,
  ) {
    super(message);
    this.name = 'ProgramError';
  }
}

/** The one door for child processes: arguments as a list, never through a command interpreter. */
export function runProgram(
  program: string,
  args: string[],
  { timeout = 15_000, expect = [0], input, cwd, env, signal, most = 64 << 20 }: ProgramRun = {},
): Promise<ProgramResult> {
  return new Promise((resolve, reject) => {
    const child = spawn(program, args, {
      cwd,
      env: env ? { ...process.env, ...env } : process.env,
      signal,
      shell: false,
      windowsHide: true,
      stdio: ['pipe', 'pipe', 'pipe'],
    });
    const output: Buffer[] = [];
    const errors: Buffer[] = [];
    let size = 0;
    let reason: string | undefined;
    let timedOut = false;
    const end = (why?: string): void => {
      reason ??= why;
      child.kill('SIGKILL');
      // What it started itself may hold on to them for ever.
      child.stdout.destroy();
      child.stderr.destroy();
    };
    const timer = setTimeout(
      () => {
        timedOut = child.exitCode === null;
        end(timedOut ? `${program} 在 ${timeout / 1000} 秒内没有完成` : undefined);
      },
      Math.min(timeout, LONGEST_TIMER_MS),
    );
    const collect = (into: Buffer[]) => (part: Buffer) => {
      size += part.length;
      into.push(part);
      if (size > most) end(`${program} 的输出过大`);
    };
    child.stdout.on('data', collect(output));
    child.stderr.on('data', collect(errors));
    child.stdin.on('error', () => {});
    child.on('error', (error) => {
      clearTimeout(timer);
      reject(error);
    });
    child.on('close', (code) => {
      clearTimeout(timer);
      const bytes = Buffer.concat(output);
      const said = Buffer.concat(errors).toString();
      const fail = (message: string): void =>
        reject(new ProgramError(message, code, bytes, Buffer.concat(errors), timedOut));
      if (reason !== undefined) fail(reason);
      else if (code === null || !expect.includes(code)) {
        fail(said.trim().slice(0, 500) || `${program} 以代码 ${code} 结束`);
      } else resolve({ code, output: bytes, text: bytes.toString(), errors: said });
    });
    child.stdin.end(input);
  });
}
