import type { LucideIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { cx } from '../look/cx.ts';
import { toneText, type Hue } from '../look/tone.ts';

/** Columns side by side, for things that move from state to state. Of `narrow` ones, four fit the smallest window. */
export function Board({ narrow = false, children }: { narrow?: boolean; children: ReactNode }) {
  return (
    <div
      className={cx(
        'grid items-start',
        narrow
          ? 'grid-cols-[repeat(auto-fit,minmax(10rem,1fr))] gap-3'
          : 'grid-cols-[repeat(auto-fit,minmax(13rem,1fr))] gap-4',
      )}
    >
      {children}
    </div>
  );
}

interface BoardColumnProps {
  title: string;
  count: number;
  /** Follows the count. */
  unit?: string;
  icon?: LucideIcon;
  tone?: Hue;
  /** Stands in an empty column. */
  empty?: string;
  /** `BoardCard`s. */
  children?: ReactNode;
}

export function BoardColumn({ title, count, unit, icon: Icon, ...props }: BoardColumnProps) {
  const { tone, empty, children } = props;
  return (
    <section aria-label={title} className="min-w-0">
      <h3 className="mb-2 flex h-7 items-center gap-2 border-b border-line">
        {Icon && <Icon aria-hidden className={toneText[tone ?? 'neutral']} />}
        <span className="truncate font-strong">{title}</span>
        <span className="ml-auto text-caption text-muted tabular-nums">
          {count}
          {unit}
        </span>
      </h3>
      {count === 0 && empty ? (
        <p className="py-6 text-center text-caption text-faint">{empty}</p>
      ) : (
        <ul className="space-y-2">{children}</ul>
      )}
    </section>
  );
}

interface BoardCardProps {
  title: string;
  /** What else matters at a glance: amounts, dates, people. */
  children?: ReactNode;
  /** At the end of the title's line. */
  aside?: ReactNode;
  /** The one that is being worked on. */
  current?: boolean;
  /** What a press does: it lies over the card's foot under the pointer and with the focus. */
  hint?: ReactNode;
  onOpen?: () => void;
}

export function BoardCard({ title, children, aside, current, hint, onOpen }: BoardCardProps) {
  return (
    <li
      aria-current={current || undefined}
      className={cx(
        'group/card relative rounded-control border bg-surface p-3',
        current ? 'border-accent' : 'border-line has-[button]:hover:border-edge',
      )}
    >
      <div className="flex items-start justify-between gap-2">
        {onOpen ? (
          <button
            type="button"
            onClick={onOpen}
            className="min-w-0 text-left outline-none after:absolute after:inset-0 after:rounded-control focus-visible:after:outline-2 focus-visible:after:outline-(--focus)"
          >
            {title}
          </button>
        ) : (
          <p className="min-w-0">{title}</p>
        )}
        {aside}
      </div>
      {children && <div className="mt-1 text-caption text-muted">{children}</div>}
      {hint && (
        <div className="pointer-events-none absolute inset-x-0 bottom-0 flex h-7 items-center justify-center gap-1 rounded-b-control bg-raised text-caption text-accent opacity-0 transition group-focus-within/card:opacity-100 group-hover/card:opacity-100">
          {hint}
        </div>
      )}
    </li>
  );
}
