/*
 * Builds a small application bundle that receives links on macOS, and opens or shows files with
 * `open`. Registering compiles the script into a bundle, adds the link schemes to its
 * `Info.plist`, puts `start.sh` beside the compiled script, signs the whole and announces it to
 * the system. The order matters: the settings exist only after compiling, and signing must follow
 * the last change.
 */
import { mkdir, readFile, rm } from 'node:fs/promises';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { writeFileAtomic } from '#main/support/files/atomic-file.ts';
import { runProgram } from '#main/support/programs/run-program.ts';
import type { Opener, Program } from './opener.ts';
import { starter } from './starter.ts';

/**
 * macOS hands links only to application bundles. A small one of ours starts the program with the link, which then
 * reaches the running one. The command lies beside the script, not in it.
 */
const script = `on open location link
  set starter to POSIX path of (path to resource "start.sh")
  do shell script "/bin/sh " & quoted form of starter & " " & quoted form of link & " > /dev/null 2>&1 &"
end open location`;

const lsregister =
  '/System/Library/Frameworks/CoreServices.framework/Frameworks/LaunchServices.framework/Support/lsregister';

async function registerSchemes(schemes: string[], { name, command }: Program): Promise<void> {
  const folder = join(homedir(), 'Library', 'Application Support', name);
  const app = join(folder, 'Links.app');
  const settings = join(app, 'Contents', 'Info.plist');
  const start = join(app, 'Contents', 'Resources', 'start.sh');
  // `start.sh` is written after the settings, so an attempt that broke off before it begins anew
  // at the next start.
  if ((await readFile(start, 'utf8').catch(() => '')) === starter(command)) return;
  // Changes one key in the `Info.plist` that `osacompile` has made, so it can't run before that.
  const set = (key: string, kind: string, value: string) =>
    runProgram('plutil', ['-replace', key, kind, value, settings]);
  await mkdir(folder, { recursive: true });
  await rm(app, { recursive: true, force: true });
  await runProgram('osacompile', ['-o', app, '-e', script]);
  await set('CFBundleIdentifier', '-string', 'com.kiv.zidever.links');
  await set('LSUIElement', '-bool', 'true');
  const types = [{ CFBundleURLName: name, CFBundleURLSchemes: schemes }];
  await set('CFBundleURLTypes', '-json', JSON.stringify(types));
  // The name and the `Resources` folder must fit the `path to resource "start.sh"` in the script.
  await writeFileAtomic(start, starter(command));
  // Both are part of what is signed.
  await runProgram('codesign', ['--force', '--sign', '-', app]);
  await runProgram(lsregister, ['-f', app]);
}

export const mac: Opener = {
  open: (target) => runProgram('open', [target]),
  showInFolder: (path) => runProgram('open', ['-R', path]),
  registerSchemes,
};
