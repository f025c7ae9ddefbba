import { cx } from '../look/cx.ts';
import { toneFill, type Tone } from '../look/tone.ts';

export interface CornerState {
  /** Read aloud, and shown under the pointer. */
  text: string;
  tone: Tone;
  /** Something is going on right now. */
  live?: boolean;
}

/** A state in the upper corner of a button that leads to it. The button is `relative`. */
export const CornerDot = ({ text, tone, live = false }: CornerState) => (
  <span
    title={text}
    className={cx(
      'absolute top-1 right-1 size-1.5 rounded-full',
      toneFill[tone],
      live && 'animate-live',
    )}
  >
    <span className="sr-only">{text}</span>
  </span>
);
