import { statSync } from 'node:fs';
import { isAbsolute, join } from 'node:path';
import { writeFileAtomic } from '../../../support/files/atomic-file.ts';
import { systemProgram } from '../../../support/programs/powershell.ts';
import { ask } from '../os/windows/helper.ts';
import { readNumber, setClass } from '../os/windows/registry.ts';
import { systemFolders } from '../start/folders.ts';
import type { Opener } from './opener.ts';

/** One argument as Windows programs read their command line. */
export const quoted = (part: string): string =>
  `"${part.replaceAll(/(\\*)"/g, '$1$1\\"').replace(/(\\+)$/, '$1$1')}"`;

/** The script host reads files in the system's code page, so all that isn't ASCII is written as its number. */
const literal = (text: string): string =>
  JSON.stringify(text).replaceAll(
    /[^ -~]/g,
    (sign) => `\\u${sign.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );

/**
 * A script that starts the program with the link it is given, hidden. Started by the system itself, the program would
 * get a console window, and end when that is closed.
 */
export const hiddenStarter = ([program = '', ...args]: string[]): string =>
  `var link = WScript.Arguments(0).replace(/[\\\\"]/g, escape);
var shell = new ActiveXObject("Shell.Application");
shell.ShellExecute(${literal(program)}, ${literal(`${args.map(quoted).join(' ')} `)} + '"' + link + '"', "", "open", 0);
`;

/** Some firms switch the script host off. A console window is then better than no sign-in. */
const hasScriptHost = (): boolean =>
  ['HKLM', 'HKCU'].every(
    (root) =>
      readNumber(`${root}\\SOFTWARE\\Microsoft\\Windows Script Host\\Settings`, 'Enabled') !== 0,
  );

async function linkCommand(name: string, command: string[]): Promise<string[]> {
  if (!hasScriptHost()) return command;
  const script = join(systemFolders(name).userData, 'open-link.js');
  await writeFileAtomic(script, hiddenStarter(command));
  // Developers give `.js` files to other programs.
  return [systemProgram('wscript.exe'), '//B', '//Nologo', '//E:JScript', script];
}

/** Without the closing separator, Windows may start a program that lies beside a folder and has its name. */
const unambiguous = (target: string): string =>
  isAbsolute(target) && statSync(target, { throwIfNoEntry: false })?.isDirectory()
    ? join(target, '\\')
    : target;

export const windows: Opener = {
  open: (target) => ask('open', unambiguous(target)),
  showInFolder: (path) => ask('showInFolder', path),
  registerSchemes: async (schemes, { name, command, icon }) => {
    const starter = (await linkCommand(name, command)).map(quoted).join(' ');
    for (const scheme of schemes) {
      setClass(scheme, '', `URL:${name}`);
      setClass(scheme, 'URL Protocol', '');
      if (icon) setClass(`${scheme}\\DefaultIcon`, '', icon);
      setClass(`${scheme}\\shell\\open\\command`, '', `${starter} "%1"`);
    }
  },
};
