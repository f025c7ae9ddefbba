/*
 * Tells which window the user has in front: its title, its process number and the name of the
 * program behind it. The window is found first, and its process number then leads through a
 * briefly opened handle to the path of the executable. The bound system functions are kept in
 * `loaded`, so only the first call with a window in front binds them.
 */
import { win32 } from 'node:path';
import type { ForegroundWindow } from '../../platform.ts';
import { native } from '../native.ts';
import { windowInFront } from '../windows/find-window.ts';

/** Enough to learn the name of a process, also of one that runs as administrator. */
const QUERY_LIMITED_INFORMATION = 0x1000;
const TITLE_LENGTH = 256;
const PATH_LENGTH = 1024;

function library() {
  const user32 = native().load('user32.dll');
  const kernel32 = native().load('kernel32.dll');
  return {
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
    // Goes in as room in characters and comes back as characters written, without the closing
    // zero. `C:\a\b.exe` gives 10, so 20 bytes of UTF-16 are read and the name is `b`.
    const length: [number] = [PATH_LENGTH];
    if (!system.path(handle, 0, path, length)) return '';
    return win32.parse(path.toString('utf16le', 0, length[0] * 2)).name;
  } finally {
    // Runs on the early return too, so no handle is left open.
    system.close(handle);
  }
}

export function foregroundOnWindows(): ForegroundWindow | undefined {
  const front = windowInFront();
  if (!front) return undefined;
  loaded ??= library();
  const title = Buffer.alloc(TITLE_LENGTH * 2);
  const length = loaded.title(front.window, title, TITLE_LENGTH) as number;
  return {
    title: title.toString('utf16le', 0, length * 2),
    app: processName(front.process, loaded),
    pid: front.process,
  };
}
