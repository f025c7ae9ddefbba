import { ChevronRight } from 'lucide-react';
import type { ReactNode } from 'react';
import { cx } from '../look/cx.ts';
import { toneText, type Hue } from '../look/tone.ts';
import { Emoji } from './Emoji.tsx';

interface StatTileProps {
  label: string;
  value: ReactNode;
  /** Follows the value in small type, such as a unit. */
  suffix?: string;
  emoji?: string;
  /** A line icon, in place of an emoji. */
  icon?: ReactNode;
  /** Colours the value, when it calls for attention. */
  tone?: Hue;
  /** A quiet line below the value. */
  note?: ReactNode;
  /** Makes the tile a button that leads to what it counts. */
  onOpen?: () => void;
  /** Whether such a button shows its arrow. */
  arrow?: boolean;
}

export function StatTile({ label, value, suffix, emoji, icon, note, ...props }: StatTileProps) {
  const { tone = 'neutral', onOpen, arrow = true } = props;
  const Tile = onOpen ? 'button' : 'div';
  return (
    <Tile
      {...(onOpen && { type: 'button', onClick: onOpen })}
      className={cx(
        'flex flex-1 basis-30 flex-col bg-surface px-4 py-3 text-left',
        // An amount is never cut: its tile grows.
        typeof value === 'string' && value.includes('¥') ? 'min-w-min' : 'min-w-0',
        onOpen && 'transition hover:bg-raised focus-visible:-outline-offset-2',
      )}
    >
      <div className="flex items-center gap-1.5 text-caption text-muted">
        {emoji ? <Emoji>{emoji}</Emoji> : icon}
        <span className="truncate">{label}</span>
        {onOpen && arrow && <ChevronRight aria-hidden className="ml-auto text-faint" />}
      </div>
      <div
        title={typeof value === 'string' ? value : undefined}
        className={`truncate text-figure font-strong tabular-nums ${tone === 'neutral' ? 'text-fg' : toneText[tone]}`}
      >
        {value}
        {suffix && <span className="ml-0.5 text-caption font-normal text-muted">{suffix}</span>}
      </div>
      {note && <div className="text-caption text-faint">{note}</div>}
    </Tile>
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
