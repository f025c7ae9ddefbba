import { ChevronRight, type LucideIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { Emoji } from '../data/Emoji.tsx';
import { firstClick } from './first-click.ts';

interface TileButtonProps {
  /** An emoji. */
  sign?: string | undefined;
  /** A line icon, in place of an emoji. */
  icon?: LucideIcon;
  label: string;
  /** Below the label: what comes of it. */
  note?: ReactNode;
  /** After how many lines the note is cut. */
  noteLines?: 1 | 2;
  /** At the end, such as a badge. */
  aside?: ReactNode;
  arrow?: boolean;
  onClick: () => void;
}

/** One of several things to begin with; they stand side by side in a grid. */
export function TileButton({ sign, icon: Icon, label, note, ...props }: TileButtonProps) {
  const { noteLines = 1, aside, arrow = false, onClick } = props;
  return (
    <button
      type="button"
      onClick={firstClick(onClick)}
      className="flex min-w-0 items-start gap-3 rounded-control border border-line bg-surface px-3 py-2.5 text-left transition hover:border-edge hover:bg-hover"
    >
      {sign && <Emoji>{sign}</Emoji>}
      {Icon && <Icon aria-hidden className="mt-0.5 text-accent" />}
      <span className="min-w-0 flex-1">
        <span className="block truncate">{label}</span>
        {note && (
          <span
            className={`text-caption text-muted ${noteLines === 1 ? 'block truncate' : 'line-clamp-2'}`}
          >
            {note}
          </span>
        )}
      </span>
      {aside}
      {arrow && <ChevronRight aria-hidden className="mt-0.5 text-faint" />}
    </button>
  );
}

const grids = {
  1: 'grid-cols-1',
  2: 'grid-cols-[repeat(auto-fill,minmax(max(min(18rem,100%),40%),1fr))]',
  3: 'grid-cols-[repeat(auto-fill,minmax(max(14rem,30%),1fr))]',
};

/** So many tiles side by side; fewer where the panel is narrow. */
export function TileGrid(props: { columns: keyof typeof grids; children: ReactNode }) {
  return <div className={`grid gap-2 ${grids[props.columns]}`}>{props.children}</div>;
}
