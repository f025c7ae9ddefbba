import type { WindowMark } from '../index.ts';
import { openDisplay } from '../x11/display.ts';
import { findWindow } from '../x11/windows.ts';
import type { Floating } from './index.ts';

const REPLACE = 0;
const ATOM = 'ATOM';

/** The window manager's hint that a window has no frame: five numbers, of which the first says which one counts. */
const frameless = Buffer.alloc(40);
frameless.writeBigUInt64LE(2n, 0);

export function floatOnX11(mark: WindowMark): Floating | undefined {
  const display = openDisplay();
  const window = display && findWindow(display, mark);
  if (!display || window === undefined) {
    display?.close();
    return undefined;
  }
  const { call, handle, atom, ask, allows } = display;
  const hidden = ['_NET_WM_STATE_SKIP_TASKBAR', '_NET_WM_STATE_SKIP_PAGER'] as const;
  let onTop = true;

  const set = (name: string, type: string, values: Buffer): void => {
    const count = values.length / 8;
    allows(() =>
      call.XChangeProperty(handle, window, atom(name), atom(type), 32, REPLACE, values, count),
    );
  };
  const raise = (): void =>
    ask(window, '_NET_WM_STATE', onTop ? 1 : 0, atom('_NET_WM_STATE_ABOVE'), 0, 1);

  set('_MOTIF_WM_HINTS', '_MOTIF_WM_HINTS', frameless);
  ask(window, '_NET_WM_STATE', 1, atom(hidden[0]), atom(hidden[1]), 1);
  raise();

  return {
    setOnTop: (on) => {
      onTop = on;
      raise();
    },
    hide: () => void allows(() => call.XWithdrawWindow(handle, window, 0)),
    show: () => {
      // The window manager forgets a hidden window's state and reads it anew when it comes back.
      const names = [...hidden, ...(onTop ? ['_NET_WM_STATE_ABOVE'] : [])];
      const values = Buffer.alloc(names.length * 8);
      for (const [index, name] of names.entries()) {
        values.writeBigUInt64LE(BigInt(atom(name)), index * 8);
      }
      set('_NET_WM_STATE', ATOM, values);
      allows(() => call.XMapWindow(handle, window));
    },
    release: () => display.close(),
  };
}
