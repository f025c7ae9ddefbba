/*
 * Grabs shortcuts on the root window of an X11 display and runs their callbacks when a matching
 * press arrives. The grabs share one display connection, opened for the first and closed with the
 * last. Callbacks are found by key code and modifiers, with the lock keys masked out.
 */
import { openDisplay, type Display } from '../../os/linux/display.ts';
import { bits, type Grab } from './keys.ts';

const modifierBits = { shift: 1, control: 4, alt: 8, meta: 64 };
/** Caps Lock and Num Lock, each on or off: they are modifiers too, and must make no difference. */
const locks = [0, 2, 16, 18];
const MODIFIERS = 1 | 4 | 8 | 64;
const PRESSED = 2;
const RELEASED = 3;

interface Held {
  display: Display;
  runs: Map<string, () => void>;
}
let held: Held | undefined;

function open(): Held | undefined {
  const display = openDisplay();
  if (!display) return undefined;
  const runs = new Map<string, () => void>();
  // The last release seen, as key code and time; a press equal to it is a repeat and is ignored.
  let released = '';
  display.watch((event) => {
    const type = event.readInt32LE(0);
    const [state, code] = [event.readUInt32LE(80), event.readUInt32LE(84)];
    // A held key repeats as a release and a press of the same instant.
    const instant = `${code} ${event.readBigUInt64LE(56)}`;
    if (type === RELEASED) released = instant;
    if (type === PRESSED && released !== instant) runs.get(`${code} ${state & MODIFIERS}`)?.();
  });
  return { display, runs };
}

export const grabInX11: Grab = (keys, run) => {
  // A display that couldn't be opened is tried again at the next grab.
  held ??= open();
  if (!held) return undefined;
  const { display, runs } = held;
  const { call, handle, root, allows } = display;
  const code = call.XKeysymToKeycode(handle, call.XStringToKeysym(keys.key));
  const modifiers = bits(keys, modifierBits);
  // Also clears up after a failed grab, where some lock combinations may already be taken.
  const giveBack = (): void => {
    runs.delete(`${code} ${modifiers}`);
    allows(() => {
      for (const lock of locks) call.XUngrabKey(handle, code, modifiers | lock, root);
    });
    if (runs.size > 0) return;
    display.close();
    held = undefined;
  };
  // Key code 0 means "any key" to X11, so it must not reach XGrabKey.
  const free =
    code !== 0 &&
    allows(() => {
      // Control alone (4) is grabbed as 4, 6, 20 and 22.
      for (const lock of locks) call.XGrabKey(handle, code, modifiers | lock, root, 0, 1, 1);
    });
  if (free) runs.set(`${code} ${modifiers}`, run);
  else giveBack();
  return free ? giveBack : undefined;
};
