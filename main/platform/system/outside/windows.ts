import { statSync } from 'node:fs';
import { isAbsolute, join } from 'node:path';
import { ask } from '../os/windows/helper.ts';
import { setClass } from '../os/windows/registry.ts';
import type { Opener } from './index.ts';

/** One argument as Windows programs read their command line. */
export const quoted = (part: string): string =>
  `"${part.replaceAll(/(\\*)"/g, '$1$1\\"').replace(/(\\+)$/, '$1$1')}"`;

/** Without the closing separator, Windows may start a program that lies beside a folder and has its name. */
const unambiguous = (target: string): string =>
  isAbsolute(target) && statSync(target, { throwIfNoEntry: false })?.isDirectory()
    ? join(target, '\\')
    : target;

export const windows: Opener = {
  open: (target) => ask('open', unambiguous(target)),
  showInFolder: (path) => ask('showInFolder', path),
  registerSchemes: async (schemes, { name, command, icon }) => {
    for (const scheme of schemes) {
      setClass(scheme, '', `URL:${name}`);
      setClass(scheme, 'URL Protocol', '');
      if (icon) setClass(`${scheme}\\DefaultIcon`, '', icon);
      setClass(`${scheme}\\shell\\open\\command`, '', `${command.map(quoted).join(' ')} "%1"`);
    }
  },
};
