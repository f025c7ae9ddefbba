import type { ReactNode } from 'react';
import { cx } from '../look/cx.ts';

interface UnreadRowProps {
  read: boolean;
  onRead: () => void;
  /** Side by side, as spans. */
  children: ReactNode;
}

/** An entry in a list of notifications: it stands out until a press marks it as read. */
export function UnreadRow({ read, onRead, children }: UnreadRowProps) {
  return (
    <li>
      <button
        type="button"
        onClick={read ? undefined : onRead}
        className={cx(
          'flex w-full gap-2.5 px-4 py-2.5 text-left hover:bg-hover',
          !read && 'bg-selected/40',
        )}
      >
        {children}
      </button>
    </li>
  );
}
