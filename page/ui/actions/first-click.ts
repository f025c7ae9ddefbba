import type { MouseEvent, MouseEventHandler } from 'react';

/** Who presses twice within this time and distance means one press. */
const PAIR_MS = 500;
const PAIR_PX = 10;

interface Press {
  time: number;
  x: number;
  y: number;
  on: EventTarget | null;
}

const none: Press = { time: -PAIR_MS, x: 0, y: 0, on: null };
let [last, before] = [none, none];

globalThis.addEventListener?.(
  'pointerdown',
  ({ timeStamp, clientX, clientY, target }) => {
    [last, before] = [{ time: timeStamp, x: clientX, y: clientY, on: target }, last];
  },
  { capture: true },
);

/** A key that is held down goes on clicking, but was pressed once. */
let keyHeld = false;

globalThis.addEventListener?.(
  'keydown',
  ({ repeat }) => {
    keyHeld = repeat;
    // Whoever has typed in between means both clicks.
    last = none;
  },
  { capture: true },
);
// It may be let go in another window.
for (const end of ['keyup', 'blur'])
  globalThis.addEventListener?.(end, () => void (keyHeld = false), { capture: true });

/** Whether the pointer's latest press belongs to the one before. */
export const pressedTwice = (): boolean =>
  last !== none &&
  last.time - before.time < PAIR_MS &&
  Math.hypot(last.x - before.x, last.y - before.y) < PAIR_PX;

/** Keys and scripts press without a pointer, and may do so as fast as they like. */
const isSecondOfPair = ({ detail }: MouseEvent): boolean =>
  detail === 0 ? keyHeld : detail > 1 || pressedTwice();

/**
 * Ignores the second click of a pair, whatever the first has put under the pointer meanwhile: the next row of a
 * list, or a button that publishes. Where `repeats` is set, both count if both are on the control itself.
 */
export const firstClick =
  <Target extends Element>(act: MouseEventHandler<Target> | undefined, repeats = false) =>
  (event: MouseEvent<Target>): void => {
    const isOnSame = () =>
      event.detail === 0 || event.currentTarget.contains(before.on as Node | null);
    const counts = !isSecondOfPair(event) || (repeats && isOnSame());
    if (counts) act?.(event);
    else event.preventDefault();
  };
