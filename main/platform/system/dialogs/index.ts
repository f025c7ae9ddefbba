import { existsSync } from 'node:fs';
import { basename, dirname, isAbsolute, join } from 'node:path';
import type { AppWindow, DialogOptions, Dialogs, Folders } from '../../platform.ts';
import type { WindowMark } from '../window-mark.ts';
import { withEnding } from './ending.ts';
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

/** So long nobody has read a box: a press that comes sooner was meant for what stood there before. */
const UNREAD_MS = 1000;
const TOO_EARLY = '刚才按得太快，没有生效。请看清后再选择。';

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

  const message: Dialogs['message'] = async ({ parent, ...options }) => {
    const buttons = options.buttons ?? ['确定'];
    const { kind = 'info', detail = '', cancel = buttons.length - 1 } = options;
    const question = { ...options, kind, detail, buttons, cancel };
    for (;;) {
      const { button = cancel, afterMs } = await asker.message(question, to(parent));
      // Only where one can say no do the others agree to something.
      if (options.cancel === undefined || button === cancel || afterMs >= UNREAD_MS) return button;
      question.detail = [detail, TOO_EARLY].filter(Boolean).join('\n\n');
    }
  };

  /** The system has asked before overwriting, but only about the name as it was typed. */
  const saveFile: Dialogs['saveFile'] = async (options) => {
    const [chosen] = await files('save', options);
    const path = chosen && withEnding(chosen, options);
    if (!path || path === chosen || !existsSync(path)) return path;
    const pressed = await message({
      kind: 'question',
      title: options.title ?? '',
      message: `「${basename(path)}」已存在，要替换它吗？`,
      buttons: ['取消', '替换'],
      cancel: 0,
      parent: options.parent,
    });
    return pressed === 1 ? path : saveFile({ ...options, defaultPath: path });
  };

  return {
    openFiles: ({ several, ...options }) => files(several ? 'several' : 'open', options),
    saveFile,
    chooseFolder: async (options) => (await files('folder', options))[0],
    message,
  };
}
