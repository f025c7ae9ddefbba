import { ChevronDown, ChevronUp } from 'lucide-react';
import { cx } from '../look/cx.ts';

interface SortHeadProps {
  text: string;
  figure: boolean;
  /** The way the table is sorted by this column, if it is. */
  sorted: 'ascending' | 'descending' | undefined;
  /** Left out for columns that can't be sorted. */
  onSort: (() => void) | undefined;
}

export function SortHead({ text, figure, sorted, onSort }: SortHeadProps) {
  const Arrow = sorted === 'descending' ? ChevronDown : ChevronUp;
  return (
    <th
      scope="col"
      aria-sort={sorted}
      className={cx(
        'h-8 border-b border-line px-3 font-normal whitespace-nowrap',
        figure ? 'text-right' : 'text-left',
      )}
    >
      {onSort ? (
        <button type="button" onClick={onSort} className={cx('hover:text-fg', sorted && 'text-fg')}>
          {sorted && figure && <Arrow aria-hidden className="mr-1 inline size-3.5" />}
          {text}
          {sorted && !figure && <Arrow aria-hidden className="ml-1 inline size-3.5" />}
        </button>
      ) : (
        text
      )}
    </th>
  );
}
