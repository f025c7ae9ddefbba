import { isAbsolute, win32 } from 'node:path';
import type { CommandRunResult, SecurityLevel } from '#bridge/records/local-app.ts';
import { consoleText } from '../../platform/system/os/windows/console-text.ts';
import { logger } from '../../support/logger.ts';
import { ProgramError, runProgram } from '../../support/programs/run-program.ts';
import { onSearchPath } from '../../support/programs/search-path.ts';

/** Long enough for a download or an installation. */
const DEFAULT_TIMEOUT = 300_000;
/** These write in the system's code page; the others write UTF-8. */
const SYSTEM_TOOL = /^(reg|where|tasklist|taskkill|sc|certutil|choco)\.exe$/i;

const quitting = new AbortController();
export const stopCommands = (): void => quitting.abort();

export const notInstalled = (program: string) =>
  ({ success: false, error: `未找到程序: ${program}` }) as const;

/**
 * Runs a program and never throws. It asks nobody: the caller has done so at `level`. A program without a time limit
 * (`Infinity`) is one that the user works in, and is not ended when we quit.
 */
export async function execCommand(
  program: string,
  args: string[],
  level: SecurityLevel,
  timeout = DEFAULT_TIMEOUT,
  workingDir?: string,
): Promise<CommandRunResult> {
  const path = isAbsolute(program) ? program : onSearchPath(program);
  if (!path) return notInstalled(program);
  // Not the arguments: they may hold a secret.
  if (level > 0) logger.info('LocalApp', `Running ${path} at level ${level}`);
  const decode = SYSTEM_TOOL.test(win32.basename(path)) ? consoleText : String;
  try {
    const { code, output, errors } = await runProgram(path, args, {
      timeout,
      cwd: workingDir,
      env: { PYTHONIOENCODING: 'utf-8' },
      signal: timeout === Infinity ? undefined : quitting.signal,
    });
    return { success: true, stdout: decode(output), stderr: errors, exitCode: code };
  } catch (error) {
    if (!(error instanceof ProgramError))
      return { success: false, error: `无法运行程序: ${program}` };
    const { code, output, errors, timedOut } = error;
    const ending = code === null ? '程序已中止' : `程序执行失败（退出码 ${code}）`;
    return {
      success: false,
      error: timedOut ? `程序执行超时（${timeout / 1000} 秒）` : ending,
      stdout: decode(output),
      stderr: decode(errors),
      exitCode: code ?? undefined,
    };
  }
}
