import type { KeyboardEvent } from 'react';

/** While an input method is at work, Enter and Escape belong to it. Some report it only by this code. */
export const isForInputMethod = ({ isComposing, keyCode }: globalThis.KeyboardEvent): boolean =>
  isComposing || keyCode === 229;

/** For a field of several lines: Enter acts, and with Shift begins a line. */
export function actOnEnter(event: KeyboardEvent, act: () => void): void {
  if (event.key !== 'Enter' || event.shiftKey || isForInputMethod(event.nativeEvent)) return;
  event.preventDefault();
  act();
}
