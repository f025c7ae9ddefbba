import type { ReactNode } from 'react';
import { cx } from '../look/cx.ts';
import { toneFill, type Tone } from '../look/tone.ts';

interface StatusProps {
  tone: Tone;
  /** Something is going on right now. */
  live?: boolean;
  /** Always say the state in words: colour alone isn't read by everybody. */
  children: ReactNode;
}

/** A state as a dot with its word. */
export function Status({ tone, live = false, children }: StatusProps) {
  return (
    <span className="inline-flex items-center gap-1.5 text-caption whitespace-nowrap text-muted">
      <span
        className={cx('size-1.5 shrink-0 rounded-full', toneFill[tone], live && 'animate-live')}
      />
      {children}
    </span>
  );
}
