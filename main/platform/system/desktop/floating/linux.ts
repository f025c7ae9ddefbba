import type { WindowMark } from '../../window-mark.ts';
import { openDisplay } from '../../os/linux/display.ts';
import { findWindow } from '../../os/linux/find-window.ts';
import type { Floating } from './floating.ts';

const CLIENT_MESSAGE = 33;
const THIRTY_TWO_BITS = 32;
/** Whoever manages the root window's children hears it. */
const TO_MANAGER = 0x180000;
/** Five numbers, of which the first says that the third counts: no frame. */
const FRAMELESS = [2, 0, 0, 0, 0];

export function floatOnX11(mark: WindowMark): Floating | undefined {
  const display = openDisplay();
  const window = display && findWindow(display, mark);
  if (!display || window === undefined) {
    display?.close();
    return undefined;
  }
  const { call, handle, root, atom, allows, send, setNumbers } = display;
  const above = atom('_NET_WM_STATE_ABOVE');
  const away = [atom('_NET_WM_STATE_SKIP_TASKBAR'), atom('_NET_WM_STATE_SKIP_PAGER')];
  let onTop = true;

  /** Asks the window manager, which alone may change a window that is there. */
  const change = (on: boolean, first: number, second = 0): void =>
    send(root, TO_MANAGER, {
      0: CLIENT_MESSAGE,
      32: window,
      40: atom('_NET_WM_STATE'),
      48: THIRTY_TWO_BITS,
      56: on ? 1 : 0,
      64: first,
      72: second,
      80: 1,
    });

  setNumbers(window, '_MOTIF_WM_HINTS', '_MOTIF_WM_HINTS', FRAMELESS);
  change(true, away[0]!, away[1]);
  change(true, above);
  return {
    setOnTop: (on) => {
      onTop = on;
      change(on, above);
    },
    hide: () => void allows(() => call.XWithdrawWindow(handle, window, 0)),
    show: () => {
      // The window manager forgets a hidden window's state and reads it anew when it comes back.
      setNumbers(window, '_NET_WM_STATE', 'ATOM', [...away, ...(onTop ? [above] : [])]);
      allows(() => call.XMapWindow(handle, window));
    },
    release: () => display.close(),
  };
}
