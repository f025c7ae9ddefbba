/*
 * Registers system-wide shortcuts with user32 and polls the thread's message queue for their
 * presses. Grabs share one timer, which runs from the first successful grab until the last one is
 * given back. Registering and reading must happen on the same thread.
 */
import { native } from '../../os/native.ts';
import { letOthersComeForward } from '../../os/windows/foreground.ts';
import { bits, type Grab } from './keys.ts';

const modifierBits = { alt: 1, control: 2, shift: 4, meta: 8 };
const ONCE_PER_PRESS = 0x4000;
const HOTKEY = 0x0312;
const REMOVE = 1;

const runs = new Map<number, () => void>();
let timer: NodeJS.Timeout | undefined;
let count = 0;

function library() {
  const user32 = native().load('user32.dll');
  return {
    register: user32.func(
      'bool __stdcall RegisterHotKey(void *window, int id, uint modifiers, uint key)',
    ),
    unregister: user32.func('bool __stdcall UnregisterHotKey(void *window, int id)'),
    peek: user32.func(
      'bool __stdcall PeekMessageW(_Out_ void *message, void *window, uint from, uint to, uint remove)',
    ),
  };
}
let user32: ReturnType<typeof library> | undefined;

/** The system puts a pressed shortcut into the queue of the thread that asked for it. */
function read(): void {
  // Room for one message on 64-bit Windows; the shortcut's number stands in it at byte 16.
  const message = Buffer.alloc(48);
  // The range from HOTKEY to HOTKEY leaves other messages in the queue.
  const next = (): boolean => user32?.peek(message, null, HOTKEY, HOTKEY, REMOVE) ?? false;
  while (next()) {
    // Whoever gets the key may come to the front; our windows belong to the browser.
    letOthersComeForward();
    runs.get(Number(message.readBigUInt64LE(16)))?.();
  }
}

export const grabInWindows: Grab = (keys, run) => {
  user32 ??= library();
  const { register, unregister } = user32;
  // Letters and digits have their capital ASCII code as key code: "a" becomes "A", 0x41.
  const code = keys.key === 'space' ? 0x20 : keys.key.toUpperCase().charCodeAt(0);
  count += 1;
  const id = count;
  if (!register(null, id, bits(keys, modifierBits) | ONCE_PER_PRESS, code)) return undefined;
  runs.set(id, run);
  // Unreferenced, so waiting for shortcuts doesn't keep the process alive.
  timer ??= setInterval(read, 50).unref();
  return () => {
    unregister(null, id);
    runs.delete(id);
    if (runs.size > 0) return;
    clearInterval(timer);
    timer = undefined;
  };
};
