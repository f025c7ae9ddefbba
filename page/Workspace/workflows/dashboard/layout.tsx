import type { ReactNode } from 'react';
import { cx } from '#page/ui/look/cx.ts';

/** Two sections share a line where there is room; one alone takes all of it. */
export function SideBySide({ children }: { children: ReactNode }) {
  return (
    <div className="grid grid-cols-[repeat(auto-fit,minmax(min(28rem,100%),1fr))] gap-6 *:min-w-0 empty:hidden">
      {children}
    </div>
  );
}

interface RowProps {
  /** An icon in front. */
  mark?: ReactNode;
  title: string;
  /** Badges behind the title. */
  tags?: ReactNode;
  note?: string | undefined;
  /** The note is cut after one line, not after two. */
  short?: boolean;
  /** Figures and buttons at the end of the line. */
  children?: ReactNode;
}

export function Row({ mark, title, tags, note, short, children }: RowProps) {
  return (
    <li className="flex min-h-9 items-center gap-3 px-3 py-2">
      {mark && <span className="flex text-muted">{mark}</span>}
      <div className="min-w-0 flex-1">
        <div className="flex items-center gap-2">
          <span title={title} className="truncate">
            {title}
          </span>
          {tags}
        </div>
        {note && (
          <p
            title={note}
            className={cx(
              'text-caption text-muted',
              short ? 'truncate' : 'line-clamp-2 wrap-anywhere',
            )}
          >
            {note}
          </p>
        )}
      </div>
      {children && (
        <div className="flex shrink-0 items-center gap-2 text-caption text-muted tabular-nums">
          {children}
        </div>
      )}
    </li>
  );
}
