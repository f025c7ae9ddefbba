import { useId, type ReactNode } from 'react';
import { firstClick } from './first-click.ts';

interface CardButtonProps {
  label: string;
  /** A line icon, or what else stands in front. */
  icon: ReactNode;
  /** At the end of the label's line, such as a badge. */
  aside?: ReactNode;
  onClick: () => void;
  /** Lines below the label; nothing in them can be pressed. */
  children?: ReactNode;
}

/** A thing to open that needs more than a line to introduce itself. All of the card is one button. */
export function CardButton({ label, icon, aside, onClick, children }: CardButtonProps) {
  const id = useId();
  return (
    <button
      type="button"
      aria-label={label}
      aria-describedby={children ? id : undefined}
      onClick={firstClick(onClick)}
      className="flex w-full min-w-0 items-start gap-3 rounded-panel border border-line bg-surface px-4 py-3 text-left transition hover:border-edge hover:bg-hover"
    >
      <span className="flex h-5 shrink-0 items-center gap-3 text-accent">{icon}</span>
      <span className="min-w-0 flex-1">
        <span className="flex items-start justify-between gap-3">
          <span className={children ? 'font-strong' : undefined}>{label}</span>
          {aside}
        </span>
        {children && (
          <span id={id} className="mt-0.5 grid gap-2">
            {children}
          </span>
        )}
      </span>
    </button>
  );
}
