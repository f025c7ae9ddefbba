import type { ReactNode } from 'react';
import { toneText, toneTint, type Hue } from '../look/tone.ts';

/** A word or two about a thing: its state, its kind, its version. */
export function Badge({ tone = 'neutral', children }: { tone?: Hue; children: ReactNode }) {
  return (
    <span
      className={`inline-flex h-5 max-w-full shrink-0 items-center gap-1 rounded-small px-1.5 text-caption font-normal whitespace-nowrap ${toneText[tone]} ${toneTint[tone]}`}
    >
      {children}
    </span>
  );
}
