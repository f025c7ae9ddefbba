import type { LucideIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { toneText, type Hue } from '../tone.ts';

/** Columns side by side, for things that move from state to state. */
export function Board({ children }: { children: ReactNode }) {
  return (
    <div className="grid grid-cols-[repeat(auto-fit,minmax(13rem,1fr))] items-start gap-4">
      {children}
    </div>
  );
}

interface BoardColumnProps {
  title: string;
  count: number;
  icon?: LucideIcon;
  tone?: Hue;
  /** Stands in an empty column. */
  empty?: string;
  /** `BoardCard`s. */
  children?: ReactNode;
}

export function BoardColumn({ title, count, icon: Icon, tone, empty, children }: BoardColumnProps) {
  return (
    <section aria-label={title} className="min-w-0">
      <h3 className="mb-2 flex h-7 items-center gap-2 border-b border-line">
        {Icon && <Icon aria-hidden className={toneText[tone ?? 'neutral']} />}
        <span className="truncate font-strong">{title}</span>
        <span className="ml-auto text-caption text-muted tabular-nums">{count}</span>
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
  onOpen?: () => void;
}

export function BoardCard({ title, children, onOpen }: BoardCardProps) {
  return (
    <li className="relative rounded-control border border-line bg-surface p-3 has-[button]:hover:border-edge">
      {onOpen ? (
        <button
          type="button"
          onClick={onOpen}
          className="text-left outline-none after:absolute after:inset-0 after:rounded-control focus-visible:after:outline-2 focus-visible:after:outline-(--focus)"
        >
          {title}
        </button>
      ) : (
        <p>{title}</p>
      )}
      {children && <div className="mt-1 text-caption text-muted">{children}</div>}
    </li>
  );
}
