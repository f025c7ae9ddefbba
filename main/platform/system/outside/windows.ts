import { ask } from '../windows/helper.ts';
import { setClass } from '../windows/registry.ts';
import type { Opener } from './index.ts';

/** One argument as Windows programs read their command line. */
export const quoted = (part: string): string =>
  `"${part.replaceAll(/(\\*)"/g, '$1$1\\"').replace(/(\\+)$/, '$1$1')}"`;

export const windows: Opener = {
  open: (target) => ask('open', target),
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
