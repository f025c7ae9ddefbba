/*
 * Finds the display under the pointer and cuts it down to what the window manager leaves free.
 * Pointer, desktop and areas are read over one X11 connection, which is closed before the display
 * is looked up.
 */
import type { Bounds } from '#main/platform/platform.ts';
import { openDisplay } from '../../os/linux/display.ts';
import { displays } from './displays.ts';

/** The part of a display that no panel covers, as far as the window manager says. */
export function free(display: Bounds, [x, y, width, height]: number[]): Bounds {
  // With no answer from the window manager the list is empty, and the whole display counts as
  // free.
  if (x === undefined || y === undefined || !width || !height) return display;
  const left = Math.max(display.x, x);
  const top = Math.max(display.y, y);
  return {
    x: left,
    y: top,
    width: Math.min(display.x + display.width, x + width) - left,
    height: Math.min(display.y + display.height, y + height) - top,
  };
}

export function workAreaOnLinux(): Bounds {
  const x11 = openDisplay();
  if (!x11) throw new Error('没有图形界面');
  const { call, handle, root, numbers, close } = x11;
  const [x, y, none] = [[0], [0], [0]];
  call.XQueryPointer(handle, root, [0], [0], x, y, none, [0], [0]);
  const desktop = numbers(root, '_NET_CURRENT_DESKTOP')[0] ?? 0;
  // Four numbers for each desktop in turn: those of desktop 2 are at 8 to 11.
  const areas = numbers(root, '_NET_WORKAREA');
  close();
  const display = displays().fromPoint(x[0] ?? 0, y[0] ?? 0) ?? displays().all()[0];
  if (!display) throw new Error('没有找到显示器');
  const whole = {
    x: display.x(),
    y: display.y(),
    width: display.width(),
    height: display.height(),
  };
  return free(whole, areas.slice(desktop * 4, desktop * 4 + 4));
}
