import { powershell } from '../../support/programs/powershell.ts';
import { ProgramError, runProgram } from '../../support/programs/run-program.ts';
import { shippedFile } from '../../support/source-file.ts';
import { consoleText } from '../system/os/windows/console-text.ts';
import type { UiAnswer, UiAutomation } from './order.ts';

/** Starting and compiling included. */
const TIMEOUT_MS = 10_000;

const LAUNCHER = [
  "$ErrorActionPreference = 'Stop'",
  'Add-Type -TypeDefinition ([IO.File]::ReadAllText($env:KIV_SOURCE)) -ReferencedAssemblies UIAutomationClient, UIAutomationTypes, WindowsBase, System.Core, System.Windows.Forms, System.Web.Extensions',
  '[Console]::Out.Write([Desktop]::Run([Console]::In.ReadToEnd()))',
].join('; ');

export const desktopSource = (): string => shippedFile('platform/ui-automation/Desktop.cs');

function readAnswer(output: string): UiAnswer {
  try {
    const answer = JSON.parse(Buffer.from(output.trim(), 'base64').toString()) as UiAnswer;
    if (typeof answer.success === 'boolean') return answer;
  } catch {
    // Told below, in words that mean something to the user.
  }
  throw new Error('界面自动化没有返回可识别的结果');
}

/** Through a program that runs `Desktop.Run`. Both ways it is Base64 of JSON, which no code page can touch. */
export const uiAutomationThrough =
  (program: string, args: string[], env?: Record<string, string>): UiAutomation =>
  async (order, signal) => {
    const input = Buffer.from(JSON.stringify(order)).toString('base64');
    try {
      const { text } = await runProgram(program, args, { input, env, signal, timeout: TIMEOUT_MS });
      return readAnswer(text);
    } catch (error) {
      const said = error instanceof ProgramError && consoleText(error.errors).trim();
      throw said ? new Error(said, { cause: error }) : error;
    }
  };

export const uiAutomationOnWindows = (): UiAutomation =>
  uiAutomationThrough(
    powershell(),
    // Nothing may follow the launcher: further arguments would become code.
    ['-NoProfile', '-NonInteractive', '-ExecutionPolicy', 'Bypass', '-Command', LAUNCHER],
    { KIV_SOURCE: desktopSource() },
  );
