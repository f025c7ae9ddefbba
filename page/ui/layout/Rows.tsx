import type { ReactNode } from 'react';
import { cx } from '../look/cx.ts';
import { Card } from './Card.tsx';

interface RowsProps {
  label?: string;
  /** For rows of plain text, which have no margins of their own. */
  padded?: boolean;
  /** `li`s. */
  children: ReactNode;
}

/** A card whose rows are parted by lines. */
export function Rows({ label, padded, children }: RowsProps) {
  return (
    <Card flush>
      <ul
        aria-label={label}
        className={cx('divide-y divide-line', padded && 'wrap-anywhere *:px-4 *:py-2.5')}
      >
        {children}
      </ul>
    </Card>
  );
}
