import { powershell, systemProgram } from '../../support/programs/powershell.ts';
import { runProgram } from '../../support/programs/run-program.ts';
import { platform } from '../index.ts';

const checkSignature = [
  "$ErrorActionPreference = 'Stop'",
  // By its path: another PowerShell's modules may come first.
  "Import-Module ($PSHOME + '\\Modules\\Microsoft.PowerShell.Security')",
  '$signature = Get-AuthenticodeSignature -LiteralPath $env:KIV_PACKAGE',
  "if ($signature.Status -eq 'Valid' -and $signature.SignerCertificate.Subject -ceq $env:KIV_PUBLISHER) { 'genuine' }",
].join('; ');

/** Whether Windows trusts the package's signature and it is the publisher's. Other systems know no such thing. */
export async function isPublishedBy(publisher: string | undefined, file: string): Promise<boolean> {
  if (process.platform !== 'win32') return true;
  if (!publisher) return false;
  const { text } = await runProgram(
    powershell(),
    ['-NoProfile', '-NonInteractive', '-Command', checkSignature],
    { timeout: 60_000, env: { KIV_PACKAGE: file, KIV_PUBLISHER: publisher } },
  );
  return text.trim() === 'genuine';
}

/** Holds no quotes: all that varies comes in the environment, where nothing is read as code. */
const INSTALL = [
  'Wait-Process -Id $env:KIV_PID -ErrorAction SilentlyContinue',
  'try { Start-Process -Wait -FilePath $env:KIV_INSTALLER -ArgumentList $env:KIV_INSTALLER_ARGS } catch {}',
  'Start-Process -WindowStyle Hidden -FilePath $env:KIV_NEXT -ArgumentList $env:KIV_NEXT_ARGS',
].join('; ');

/**
 * A detached PowerShell has no console and runs nothing (nodejs/node issue 51018); an attached one is ended with this
 * program. So an attached one starts a second, which has a hidden console of its own and outlives both.
 */
const HAND_OVER = [
  "$ErrorActionPreference = 'Stop'",
  `Start-Process -WindowStyle Hidden -FilePath $env:KIV_POWERSHELL -ArgumentList '-NoProfile -NonInteractive -Command ${INSTALL}'`,
].join('; ');

/** No path on Windows holds a double quote. */
const quoted = (path: string): string => `"${path}"`;

export function windowsInstallVariables(
  pid: number,
  file: string,
  [program = '', ...args]: string[],
): Record<string, string> {
  const msi = /\.msi$/i.test(file);
  return {
    KIV_POWERSHELL: powershell(),
    KIV_PID: `${pid}`,
    KIV_INSTALLER: msi ? systemProgram('msiexec.exe') : file,
    KIV_INSTALLER_ARGS: msi ? `/passive /norestart /i ${quoted(file)}` : '/S',
    KIV_NEXT: program,
    KIV_NEXT_ARGS: args.map(quoted).join(' '),
  };
}

const SHELL_SCRIPT = `
while kill -0 "$1" 2> /dev/null; do sleep 0.1; done
chmod +x "$2"
"$2" /S
shift 2
exec "$@"`;

/**
 * Leaves behind a process that waits for `pid` to end, runs a silent installer and then starts `next`, whatever became
 * of the installation. It is one of the system's: the installer may have to replace all that is ours.
 */
export async function installAfter(pid: number, file: string, next: string[]): Promise<void> {
  if (process.platform !== 'win32') {
    platform.outside.startDetached('/bin/sh', [
      '-c',
      SHELL_SCRIPT,
      'install',
      `${pid}`,
      file,
      ...next,
    ]);
    return;
  }
  await runProgram(powershell(), ['-NoProfile', '-NonInteractive', '-Command', HAND_OVER], {
    timeout: 60_000,
    env: windowsInstallVariables(pid, file, next),
  });
}
