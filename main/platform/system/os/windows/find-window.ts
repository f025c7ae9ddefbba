import type { WindowMark } from '../../window-mark.ts';
import { native } from '../native.ts';

export type WindowHandle = bigint;

function load() {
  const user32 = native().load('user32.dll');
  return {
    next: user32.func(
      'void * __stdcall FindWindowExW(intptr parent, void *after, const char16_t *kind, const char16_t *title)',
    ),
    ownerOf: user32.func(
      'uint32 __stdcall GetWindowThreadProcessId(void *window, _Out_ uint32 *process)',
    ),
    front: user32.func('void * __stdcall GetForegroundWindow()'),
  };
}

let loaded: ReturnType<typeof load> | undefined;
const library = () => (loaded ??= load());

export const processOf = (window: WindowHandle): number => {
  const process = [0];
  library().ownerOf(window, process);
  return process[0] ?? 0;
};

const [ON_SCREEN, FOR_MESSAGES] = [0, -3];

/** The process of a window that is never shown and only takes messages. */
export function processOfMessageWindow(kind: string, title: string): number | undefined {
  const window = library().next(FOR_MESSAGES, null, kind, title) as WindowHandle | null;
  return window ? processOf(window) : undefined;
}

/** The window with this title, of the given process when one is named. */
export function findWindow({ title, process }: WindowMark): WindowHandle | undefined {
  const user32 = library();
  const after = (window: WindowHandle | null) =>
    user32.next(ON_SCREEN, window, null, title) as WindowHandle | null;
  for (let window = after(null); window; window = after(window)) {
    if (process === undefined || processOf(window) === process) return window;
  }
  return undefined;
}

/** The window that the user works in, with its process. */
export function windowInFront(): { window: WindowHandle; process: number } | undefined {
  const user32 = library();
  const window = user32.front() as WindowHandle | null;
  return window ? { window, process: processOf(window) } : undefined;
}

/** The window in front when it belongs to the given process. */
export function frontWindow(process: number): WindowHandle | undefined {
  const front = windowInFront();
  return front?.process === process ? front.window : undefined;
}
