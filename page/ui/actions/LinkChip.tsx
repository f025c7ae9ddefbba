import { ArrowUpRight, type LucideIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { Tooltip } from '../overlays/Tooltip.tsx';
import { firstClick } from './first-click.ts';

interface LinkChipProps {
  icon: LucideIcon;
  /** Where it leads. */
  tip: string;
  onClick: () => void;
  children: ReactNode;
}

/** A link within a text that leads to another place in the program. */
export function LinkChip({ icon: Icon, tip, onClick, children }: LinkChipProps) {
  return (
    <Tooltip text={tip}>
      <button
        type="button"
        onClick={firstClick(onClick)}
        className="mx-0.5 inline-flex max-w-full items-center gap-1 rounded-small bg-selected px-1.5 align-bottom text-fg transition hover:brightness-125"
      >
        <Icon aria-hidden className="size-3.5 text-accent" />
        <span className="truncate">{children}</span>
        <ArrowUpRight aria-hidden className="size-3 text-muted" />
      </button>
    </Tooltip>
  );
}
