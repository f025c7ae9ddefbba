import { ChevronRight } from 'lucide-react';
import type { ReactNode } from 'react';
import { firstClick } from './first-click.ts';

interface OpenRowProps {
  /** An icon or a sign. */
  icon?: ReactNode;
  label: string;
  note?: string;
  onClick: () => void;
}

/** A line of a list that leads to a screen of its own; the lines stand in a flush card. */
export function OpenRow({ icon, label, note, onClick }: OpenRowProps) {
  return (
    <button
      type="button"
      onClick={firstClick(onClick)}
      className="flex min-h-9 w-full items-center gap-3 px-4 py-2 text-left transition hover:bg-hover focus-visible:-outline-offset-2"
    >
      {icon}
      <span className="min-w-0 flex-1 truncate">{label}</span>
      {note && <span className="truncate text-caption text-muted">{note}</span>}
      <ChevronRight aria-hidden className="text-faint" />
    </button>
  );
}
