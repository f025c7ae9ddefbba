import type { ReactNode } from 'react';
import { Emoji } from '../data/Emoji.tsx';

interface TileButtonProps {
  /** An emoji. */
  sign?: string | undefined;
  label: string;
  /** Below the label: what comes of it. */
  note?: ReactNode;
  onClick: () => void;
}

/** One of several things to begin with; they stand side by side in a grid. */
export function TileButton({ sign, label, note, onClick }: TileButtonProps) {
  return (
    <button
      type="button"
      onClick={onClick}
      className="flex min-w-0 items-start gap-3 rounded-control border border-line bg-surface px-3 py-2.5 text-left transition hover:border-edge hover:bg-hover"
    >
      {sign && <Emoji>{sign}</Emoji>}
      <span className="min-w-0">
        <span className="block truncate">{label}</span>
        {note && <span className="block truncate text-caption text-muted">{note}</span>}
      </span>
    </button>
  );
}
