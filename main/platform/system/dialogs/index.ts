import { basename, dirname, isAbsolute, join } from 'node:path';
import type { AppWindow, DialogOptions, Dialogs, Folders } from '../../platform.ts';
import type { WindowMark } from '../window-mark.ts';
import { linux } from './linux.ts';
import { mac } from './mac.ts';
import { windows } from './windows.ts';
import type { Asker, Belongs, FileQuestion } from './asker.ts';

interface DialogSetUp {
  folders: Folders;
  /** Without a window: what dialogs of the program as a whole belong to. */
  markOf: (window?: AppWindow) => Partial<WindowMark> | undefined;
  signal: AbortSignal;
}

const askers: Record<string, Asker> = { win32: windows, darwin: mac };

export function dialogs({ folders, markOf, signal }: DialogSetUp): Dialogs {
  const asker = askers[process.platform] ?? linux;
  const to = (parent?: AppWindow): Belongs => ({ owner: markOf(parent), signal });

  const files = (
    kind: FileQuestion['kind'],
    { title = '', defaultPath = '', filters = [], parent }: DialogOptions,
  ): Promise<string[]> => {
    const path = isAbsolute(defaultPath) ? defaultPath : join(folders.documents, defaultPath);
    const named = kind === 'save' && defaultPath !== '';
    const place = named
      ? { folder: dirname(path), name: basename(path) }
      : { folder: path, name: '' };
    return asker.files({ kind, title, filters, ...place }, to(parent));
  };

  return {
    openFiles: ({ several, ...options }) => files(several ? 'several' : 'open', options),
    saveFile: async (options) => (await files('save', options))[0],
    chooseFolder: async (options) => (await files('folder', options))[0],
    message: async ({ parent, ...options }) => {
      const buttons = options.buttons ?? ['确定'];
      const { kind = 'info', detail = '', cancel = buttons.length - 1 } = options;
      const question = { ...options, kind, detail, buttons, cancel };
      return (await asker.message(question, to(parent))) ?? cancel;
    },
  };
}
