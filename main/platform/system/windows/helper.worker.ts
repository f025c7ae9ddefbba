import { readFileSync } from 'node:fs';
import type { WindowMark } from '../index.ts';
import { native } from '../native.ts';
import { startCom } from './com.ts';
import { askForFiles, type FileQuestion } from './files.ts';
import { findWindow, frontWindow } from './find-window.ts';
import { askWithButtons, type MessageQuestion } from './message.ts';
import { open, showInFolder } from './open.ts';

/**
 * A process of its own for what Windows does with parts of other programs: dialogs and opening things load whatever
 * sync and preview extensions are installed. They may take their time or crash here without harm.
 */
const tasks = {
  files: (question: FileQuestion, owner: bigint | null) => askForFiles(question, owner),
  message: (question: MessageQuestion, owner: bigint | null) => askWithButtons(question, owner),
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

function answer(order: Order): unknown {
  native().load('user32.dll').func('bool __stdcall SetProcessDPIAware()')();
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
