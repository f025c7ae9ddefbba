import type { ReactNode } from 'react';
import { toneText, type Tone } from '../tone.ts';
import { Emoji } from './Emoji.tsx';

interface StatTileProps {
  label: string;
  value: ReactNode;
  /** Follows the value in small type, such as a unit. */
  suffix?: string;
  /** A quiet line below the value. */
  note?: string;
  emoji?: string;
  /** Colours the value, when it calls for attention. */
  tone?: Tone;
}

export function StatTile({ label, value, suffix, note, emoji, tone = 'neutral' }: StatTileProps) {
  return (
    <div className="min-w-0 flex-1 basis-30 bg-surface px-4 py-3">
      <div className="flex items-center gap-1.5 text-caption text-muted">
        {emoji && <Emoji>{emoji}</Emoji>}
        <span className="truncate">{label}</span>
      </div>
      <div
        className={`truncate text-figure font-strong tabular-nums ${tone === 'neutral' ? 'text-fg' : toneText[tone]}`}
      >
        {value}
        {suffix && <span className="ml-0.5 text-caption font-normal text-muted">{suffix}</span>}
      </div>
      {note && <div className="truncate text-caption text-faint">{note}</div>}
    </div>
  );
}

/** Tiles side by side in one frame, parted by hairlines. */
export function StatRow({ children }: { children: ReactNode }) {
  return (
    <div className="flex flex-wrap gap-px overflow-hidden rounded-panel border border-line bg-line bg-clip-padding">
      {children}
    </div>
  );
}
