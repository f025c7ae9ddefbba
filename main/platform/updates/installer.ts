import { powershell } from '../../support/powershell.ts';
import { runProgram } from '../../support/run-program.ts';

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

/** PowerShell takes typographic quotes for plain ones. */
const quoted = (text: string): string => `'${text.replaceAll(/['‘’‚‛]/g, '$&$&')}'`;

const onWindows = (process: number, file: string, [program = '', ...args]: string[]): string =>
  [
    `Wait-Process -Id ${process} -ErrorAction SilentlyContinue`,
    `Start-Process -Wait -FilePath ${quoted(file)} -ArgumentList '/S'`,
    `Start-Process -WindowStyle Hidden -FilePath ${quoted(program)} -ArgumentList ${quoted(args.map((arg) => `"${arg}"`).join(' '))}`,
  ].join('; ');

const elsewhere = `
while kill -0 "$1" 2> /dev/null; do sleep 0.1; done
chmod +x "$2"
"$2" /S
shift 2
exec "$@"`;

/**
 * The command that waits for a process to end, runs a silent installer and then starts a program, whatever became of
 * the installation. It belongs to the system: the installer may have to replace all that is ours.
 */
export const installAfter = (
  process: { pid: number; platform: string },
  file: string,
  next: string[],
): [program: string, args: string[]] =>
  process.platform === 'win32'
    ? [
        powershell(),
        ['-NoProfile', '-NonInteractive', '-WindowStyle', 'Hidden', '-Command'].concat(
          onWindows(process.pid, file, next),
        ),
      ]
    : ['/bin/sh', ['-c', elsewhere, 'install', `${process.pid}`, file, ...next]];
