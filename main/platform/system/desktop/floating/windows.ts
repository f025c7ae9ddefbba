import type { WindowMark } from '../../window-mark.ts';
import { native } from '../../os/native.ts';
import { findWindow } from '../../os/windows/find-window.ts';
import type { Floating, FloatingLook } from './floating.ts';

const EXTENDED_STYLE = -20;
const TOOL = 0x80n;
const IN_TASK_BAR = 0x40000n;
const [ABOVE, NOT_ABOVE] = [-1, -2];
const ONLY_ORDER = 0x1 | 0x2 | 0x10 | 0x4000;
const [HIDE, SHOW, SHOW_QUIETLY] = [0, 5, 4];
const FAR = 32_767;
/** This thread then measures as the browser does, whatever the display's scale. */
const IN_REAL_PIXELS = -4;

function library() {
  const { load } = native();
  const user32 = load('user32.dll');
  return {
    style: user32.func('int64 __stdcall GetWindowLongPtrW(void *window, int what)'),
    setStyle: user32.func('int64 __stdcall SetWindowLongPtrW(void *window, int what, int64 value)'),
    place: user32.func(
      'bool __stdcall SetWindowPos(void *window, intptr after, int x, int y, int width, int height, uint flags)',
    ),
    show: user32.func('bool __stdcall ShowWindowAsync(void *window, int how)'),
    clip: user32.func('int __stdcall SetWindowRgn(void *window, void *region, bool redraw)'),
    measure: user32.func('intptr __stdcall SetThreadDpiAwarenessContext(intptr how)'),
    area: load('gdi32.dll').func(
      'void * __stdcall CreateRectRgn(int left, int top, int right, int bottom)',
    ),
  };
}

export function floatOnWindows(
  mark: WindowMark,
  { titleBar = 0 }: FloatingLook,
): Floating | undefined {
  const window = findWindow(mark);
  if (!window) return undefined;
  const { style, setStyle, place, show, clip, area, measure } = library();
  // The browser draws its title bar itself, so a window without a frame would still have one. The system frees the area.
  const cut = (): void => {
    if (titleBar === 0) return;
    const before = measure(IN_REAL_PIXELS);
    clip(window, area(0, titleBar, FAR, FAR), true);
    measure(before);
  };
  const setOnTop = (on: boolean): void =>
    void place(window, on ? ABOVE : NOT_ABOVE, 0, 0, 0, 0, ONLY_ORDER);

  // The task bar looks at a window only when it appears.
  show(window, HIDE);
  const before = BigInt(style(window, EXTENDED_STYLE) as number);
  setStyle(window, EXTENDED_STYLE, (before | TOOL) & ~IN_TASK_BAR);
  cut();
  show(window, SHOW_QUIETLY);
  setOnTop(true);
  return {
    setOnTop,
    hide: () => void show(window, HIDE),
    show: () => {
      show(window, SHOW);
      cut();
    },
    release: () => {},
  };
}
