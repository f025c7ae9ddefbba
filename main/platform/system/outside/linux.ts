/*
 * Opens targets, shows files and registers link schemes on a Linux desktop by running `xdg-open`,
 * `dbus-send` and `xdg-mime`. Showing a file falls back on `open` with its folder. Registering
 * goes from the inside out: first the start script, then the menu entry whose `Exec` line names
 * that script, and last the choice of that entry for the schemes. Each of these steps first
 * compares what is on the disk with what is wanted.
 */
import { spawn } from 'node:child_process';
import { chmod, readFile } from 'node:fs/promises';
import { homedir } from 'node:os';
import { dirname, join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { writeFileAtomic } from '#main/support/files/atomic-file.ts';
import { runProgram } from '#main/support/programs/run-program.ts';
import type { Opener, Program } from './opener.ts';
import { starter } from './starter.ts';

/**
 * Exit codes with a message of their own. Other failures show the code; an end by signal gives
 * null, which finds nothing under 0 and gets the general message too.
 */
const problems: Record<number, string> = {
  2: '文件不存在',
  3: '没有能打开它的程序',
  4: '没有能打开它的程序',
};

/** Some desktops keep `xdg-open` running as long as the program it opened. */
const TAKEN = 3000;

/**
 * Settles on whichever comes first: a failed start, the exit, or the end of the waiting time. A
 * bad exit code after that time changes nothing, as a promise settles once.
 */
function open(target: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const child = spawn('xdg-open', [target], { detached: true, stdio: 'ignore' });
    // Together with `detached`, this lets our program end while the opened one runs on.
    child.unref();
    const timer = setTimeout(resolve, TAKEN);
    child.on('error', () => reject(new Error('系统缺少 xdg-open，请安装 xdg-utils')));
    child.on('exit', (code) => {
      clearTimeout(timer);
      if (code === 0) resolve();
      else reject(new Error(problems[code ?? 0] ?? `xdg-open 以代码 ${code} 结束`));
    });
  });
}

/** Most file managers mark the file when asked; else its folder has to do. */
async function showInFolder(path: string): Promise<void> {
  // A comma would begin the next address.
  const file = pathToFileURL(path).href.replaceAll(',', '%2C');
  // `--print-reply` makes `dbus-send` wait for the answer, so that a desktop without such a file
  // manager counts as a failure and the folder gets its turn.
  const call = [
    '--session',
    '--print-reply',
    '--dest=org.freedesktop.FileManager1',
    '/org/freedesktop/FileManager1',
    'org.freedesktop.FileManager1.ShowItems',
    `array:string:${file}`,
    'string:',
  ];
  try {
    await runProgram('dbus-send', call);
  } catch {
    await open(dirname(path));
  }
}

const FILE = 'kiv-zidever.desktop';
const inHome = (variable: string, usual: string): string =>
  process.env[variable] || join(homedir(), usual);

/** As menu entries want a path. Simple desktops understand no quotes, so there are none without need. */
const inEntry = (path: string): string =>
  /[\s"'\\><~|&;$*?#()`%]/.test(path)
    ? `"${path.replaceAll(/["`$\\]/g, '\\$&').replaceAll('%', '%%')}"`.replaceAll('\\', '\\\\')
    : path;

/**
 * A file that can't be read counts as empty, so it differs from what is wanted and gets written.
 */
const textOf = (path: string): Promise<string> => readFile(path, 'utf8').catch(() => '');

/** Without a helper program when nothing has changed since the last start. */
async function registerSchemes(schemes: string[], { name, command, icon }: Program): Promise<void> {
  const types = schemes.map((scheme) => `x-scheme-handler/${scheme}`);
  const data = inHome('XDG_DATA_HOME', '.local/share');
  const start = join(data, 'kiv-zidever', 'start');
  const entry = [
    '[Desktop Entry]',
    'Type=Application',
    `Name=${name}`,
    `Exec=${inEntry(start)} %u`,
    ...(icon ? [`Icon=${icon}`] : []),
    'StartupWMClass=kiv-zidever',
    'Categories=Office;',
    `MimeType=${types.join(';')};`,
    '',
  ].join('\n');
  const menu = join(data, 'applications', FILE);
  if ((await textOf(start)) !== starter(command)) {
    await writeFileAtomic(start, starter(command));
    // The menu entry runs the script directly, without naming a shell, so it needs the right to be
    // executed.
    await chmod(start, 0o755);
  }
  if ((await textOf(menu)) !== entry) await writeFileAtomic(menu, entry);
  const choices = await textOf(join(inHome('XDG_CONFIG_HOME', '.config'), 'mimeapps.list'));
  const lines = new Set(choices.split('\n'));
  // Only whole lines count. A line that lists further programs after ours doesn't match, and
  // `xdg-mime` runs again.
  if (types.every((type) => lines.has(`${type}=${FILE}`))) return;
  await runProgram('xdg-mime', ['default', FILE, ...types]);
}

export const linux: Opener = { open, showInFolder, registerSchemes };
