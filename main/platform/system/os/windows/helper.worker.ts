import { readFileSync } from 'node:fs';
import type { MessageQuestion } from '../../dialogs/asker.ts';
import type { WindowMark } from '../../window-mark.ts';
import { native } from '../native.ts';
import { startCom } from './com.ts';
import { askForFiles, type FileQuestion } from './files.ts';
import { findWindow, frontWindow } from './find-window.ts';
import { askWithButtons } from './message.ts';
import { open, showInFolder } from './open.ts';

/**
 * A process of its own for what Windows does with parts of other programs: dialogs and opening things load whatever
 * sync and preview extensions are installed. They may take their time or crash here without harm.
 */
const tasks = {
  files: (question: FileQuestion, owner: bigint | null) => askForFiles(question, owner),
  message: (question: MessageQuestion, owner: bigint | null) => {
    const began = performance.now();
    return { button: askWithButtons(question, owner), afterMs: performance.now() - began };
  },
  open: (target: string) => open(target),
  showInFolder: (path: string) => showInFolder(path),
};

export type Tasks = typeof tasks;

export interface Order {
  task: keyof Tasks;
  input: unknown;
  /** The window a dialog belongs to; with a process alone, the one of its windows that is in front. */
  owner?: Partial<WindowMark>;
}

function ownerOf({ owner }: Order): bigint | null {
  const { title, process } = owner ?? {};
  const window =
    title === undefined ? process && frontWindow(process) : findWindow({ title, process });
  return window || null;
}

const WITHOUT_FRAME = 0x8000_0000;

/**
 * This process is started without a console, and Windows then hides the first window it shows as well. That may be one
 * that nobody misses.
 */
function showNothingFirst(): void {
  const user32 = native().load('user32.dll');
  const make = user32.func(
    'void * __stdcall CreateWindowExW(uint32 more, const char16_t *kind, const char16_t *title, uint32 style, int x, int y, int width, int height, void *parent, void *menu, void *program, void *data)',
  );
  const window = make(0, 'Static', '', WITHOUT_FRAME, 0, 0, 0, 0, null, null, null, null);
  user32.func('bool __stdcall ShowWindow(void *window, int how)')(window, 0);
  user32.func('bool __stdcall DestroyWindow(void *window)')(window);
}

function answer(order: Order): unknown {
  native().load('user32.dll').func('bool __stdcall SetProcessDPIAware()')();
  showNothingFirst();
  startCom();
  const run = tasks[order.task] as (input: unknown, owner: bigint | null) => unknown;
  return run(order.input, ownerOf(order));
}

try {
  const result = answer(JSON.parse(readFileSync(0, 'utf8')) as Order);
  process.stdout.write(JSON.stringify({ result }));
} catch (error) {
  process.stdout.write(JSON.stringify({ error: (error as Error).message }));
}
