/*
 * Asks through zenity or kdialog, whichever is installed, preferring the one that suits the
 * desktop. For each question the chosen helper builds the arguments, `ask` runs the program, and
 * the same helper reads the result. Exit codes 1 and 2 count as answers, not as failures.
 */
import { runProgram, type ProgramResult } from '#main/support/programs/run-program.ts';
import type { WindowMark } from '../window-mark.ts';
import { installed } from '../os/linux/programs.ts';
import { openDisplay } from '../os/linux/display.ts';
import { findWindow } from '../os/linux/find-window.ts';
import type { Helper } from './helper.ts';
import type { Asker, Belongs } from './asker.ts';
import { kdialog } from './kdialog.ts';
import { zenity } from './zenity.ts';

/** "No" and "cancel". */
const OTHER_ANSWERS = [1, 2];

function helper(): Helper {
  const isKde = /KDE/i.test(process.env['XDG_CURRENT_DESKTOP'] ?? '');
  const found = installed(...(isKde ? ['kdialog', 'zenity'] : ['zenity', 'kdialog']));
  if (!found) {
    throw new Error(
      '系统缺少显示对话框的程序。请安装 zenity（KDE 桌面可安装 kdialog）后重试，例如：sudo apt install zenity',
    );
  }
  return found === 'zenity' ? zenity : kdialog;
}

/**
 * Without a title, or when no display or window is found, the dialog simply belongs to no window.
 */
function attached({ title, process }: Partial<WindowMark> = {}): string[] {
  const display = title === undefined ? undefined : openDisplay();
  const window = display && findWindow(display, { title: title ?? '', process });
  // The connection serves only this one search.
  display?.close();
  return window === undefined ? [] : [`--attach=${window}`];
}

async function ask(
  name: string,
  args: string[],
  { owner, signal }: Belongs,
): Promise<ProgramResult> {
  const result = await runProgram(name, [...attached(owner), ...args], {
    // Users may leave a dialog open over lunch.
    timeout: Infinity,
    expect: [0, ...OTHER_ANSWERS],
    signal,
  });
  // It says "cancelled" as well when it could show nothing.
  if (result.code !== 0 && /(cannot open|could not connect to) display/i.test(result.errors)) {
    throw new Error('无法显示对话框：没有图形界面');
  }
  return result;
}

export const linux: Asker = {
  files: async (question, to) => {
    const { name, files, paths } = helper();
    const { text } = await ask(name, files(question), to);
    // Only the final line break goes, since names may hold some themselves. Cancelling prints
    // nothing, and the filter turns that into an empty list.
    return paths(text.replace(/\n$/, '')).filter(Boolean);
  },
  message: async (question, to) => {
    const { name, message, pressed } = helper();
    // Taken before the program starts, so the time includes its start and is a little longer than
    // the box was visible.
    const began = performance.now();
    const result = await ask(name, message(question), to);
    return { button: pressed(result, question), afterMs: performance.now() - began };
  },
};
