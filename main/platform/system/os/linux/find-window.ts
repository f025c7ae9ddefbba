import type { WindowMark } from '../../window-mark.ts';
import type { Display } from './display.ts';

/** The number of the window with this title, of the given process when one is named. */
export function findWindow(display: Display, { title, process }: WindowMark): number | undefined {
  return display
    .numbers(display.root, '_NET_CLIENT_LIST')
    .find(
      (window) =>
        display.text(window, '_NET_WM_NAME') === title &&
        (process === undefined || display.numbers(window, '_NET_WM_PID')[0] === process),
    );
}
