/*
 * Tells which window is in front or under a point, with its title, program name and process, and
 * can bring a noted window back to the front. Both questions end in describe, which asks for the
 * title and passes the process number to processName. The system's functions are loaded at the
 * first need and shared through one variable.
 */
import { win32 } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import type { ForegroundWindow, Point } from '#main/platform/platform.ts';
import { native } from '../../os/native.ts';
import { processOf, windowInFront, type WindowHandle } from '../../os/windows/find-window.ts';
import { letOthersComeForward } from '../../os/windows/foreground.ts';

/** Enough to learn the name of a process, also of one that runs as administrator. */
const QUERY_LIMITED_INFORMATION = 0x1000;
/**
 * Counted in UTF-16 units with the closing zero, so a title is cut after 255. Buffers need twice
 * as many bytes.
 */
const TITLE_LENGTH = 256;
const PATH_LENGTH = 1024;
const OUTERMOST = 2;
/** This thread then counts pixels as a script that moves the mouse does. */
const SYSTEM_DPI_AWARE = -2;

function library() {
  const user32 = native().load('user32.dll');
  const kernel32 = native().load('kernel32.dll');
  const point = native().struct({ x: 'int32', y: 'int32' });
  return {
    measure: user32.func('intptr __stdcall SetThreadDpiAwarenessContext(intptr how)'),
    pointer: user32.func('__stdcall', 'GetCursorPos', 'int', [
      native().out(native().pointer(point)),
    ]),
    at: user32.func('__stdcall', 'WindowFromPoint', 'void *', [point]),
    ancestor: user32.func('void * __stdcall GetAncestor(void *window, uint32 which)'),
    raise: user32.func('int __stdcall SetForegroundWindow(void *window)'),
    title: user32.func('int __stdcall GetWindowTextW(void *window, _Out_ void *text, int most)'),
    open: kernel32.func('void * __stdcall OpenProcess(uint32 access, int inherit, uint32 process)'),
    path: kernel32.func(
      'int __stdcall QueryFullProcessImageNameW(void *process, uint32 flags, _Out_ void *path, _Inout_ uint32 *length)',
    ),
    close: kernel32.func('int __stdcall CloseHandle(void *handle)'),
  };
}

let loaded: ReturnType<typeof library> | undefined;

/** Empty when the process has gone or is protected. */
function processName(pid: number, system: ReturnType<typeof library>): string {
  const handle: unknown = system.open(QUERY_LIMITED_INFORMATION, 0, pid);
  if (!handle) return '';
  try {
    const path = Buffer.alloc(PATH_LENGTH * 2);
    // Goes in as the room there is and comes back as the units written, without the closing zero.
    // For C:\Apps\editor.exe that is 18, so 36 bytes are decoded and the name is "editor".
    const length: [number] = [PATH_LENGTH];
    if (!system.path(handle, 0, path, length)) return '';
    return win32.parse(path.toString('utf16le', 0, length[0] * 2)).name;
  } finally {
    // Runs on the early return and on errors too; each handle opened here would otherwise stay
    // open as long as this process.
    system.close(handle);
  }
}

function describe(window: WindowHandle): ForegroundWindow {
  loaded ??= library();
  const title = Buffer.alloc(TITLE_LENGTH * 2);
  const length = loaded.title(window, title, TITLE_LENGTH) as number;
  const pid = processOf(window);
  return { title: title.toString('utf16le', 0, length * 2), app: processName(pid, loaded), pid };
}

export function foregroundOnWindows(): ForegroundWindow | undefined {
  const front = windowInFront();
  return front && describe(front.window);
}

export function windowAtOnWindows(point?: Point): ForegroundWindow | undefined {
  const { measure, pointer, at, ancestor } = (loaded ??= library());
  // Has to come before the pointer is read and the window looked up, since both count in the
  // thread's pixels. The former setting is put back at the end, because it would also hold for
  // whatever runs on this thread later.
  const before = measure(SYSTEM_DPI_AWARE);
  try {
    // The system's point takes whole numbers: 10.7 becomes 10. Without a point these zeros are
    // only room for the pointer's place.
    const place = { x: Math.trunc(point?.x ?? 0), y: Math.trunc(point?.y ?? 0) };
    if (!point && !pointer(place)) return undefined;
    // What lies at the point may be a button or another child window; its outermost ancestor is
    // the one with the program's title.
    const window = ancestor(at(place), OUTERMOST) as WindowHandle | null;
    return window ? describe(window) : undefined;
  } finally {
    measure(before);
  }
}

/**
 * The window is noted now, not when the returned function is called. That function resolves to
 * whether its process came to the front.
 */
export function noteForegroundOnWindows(): () => Promise<boolean> {
  const noted = windowInFront();
  return async () => {
    if (!noted) return false;
    letOthersComeForward();
    (loaded ??= library()).raise(noted.window);
    // The other program takes the front in its own time, perhaps with a dialog of its own.
    for (let looks = 0; looks < 20; looks += 1) {
      // Compares processes, not windows, so that a dialog of the same program counts as well.
      // Twenty looks with 50 ms between them make about a second before it gives up.
      if (windowInFront()?.process === noted.process) return true;
      await wait(50);
    }
    return false;
  };
}
