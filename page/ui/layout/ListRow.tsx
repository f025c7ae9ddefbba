import type { ReactNode } from 'react';
import { cx } from '../look/cx.ts';

interface ListRowProps {
  current?: boolean;
  onOpen: () => void;
  /** A small icon button at the upper right. It shows under the pointer, with the focus, and in the current row. */
  action?: ReactNode;
  /** Its lines, as spans. */
  children: ReactNode;
}

/** An entry of several lines in a list: a press opens it. */
export function ListRow({ current = false, onOpen, action, children }: ListRowProps) {
  return (
    <li
      className={cx(
        'group relative rounded-control transition',
        current ? 'bg-selected' : 'hover:bg-hover',
      )}
    >
      <button
        type="button"
        aria-current={current || undefined}
        onClick={onOpen}
        className={cx(
          'block w-full space-y-0.5 rounded-control p-2 text-left focus-visible:-outline-offset-2',
          action !== undefined && 'pr-8',
        )}
      >
        {children}
      </button>
      {action && (
        <div
          className={cx(
            'absolute top-1 right-0.5',
            !current && 'opacity-0 group-focus-within:opacity-100 group-hover:opacity-100',
          )}
        >
          {action}
        </div>
      )}
    </li>
  );
}
