import { ChevronDown } from 'lucide-react';
import { useId, useState, type ReactNode } from 'react';
import { cx } from '../look/cx.ts';

interface DisclosureProps {
  title: ReactNode;
  /** A second, quiet line. */
  note?: ReactNode;
  /** An icon or emoji in front. */
  mark?: ReactNode;
  /** Badges and figures at the end of the line. */
  aside?: ReactNode;
  /** Given together where only one row of a list may be open; else the row looks after itself. */
  open?: boolean;
  onToggle?: () => void;
  /** There is nothing to open yet. */
  disabled?: boolean;
  children: ReactNode;
}

/** A line that opens what belongs to it. In a list they stand below each other, parted by `divide-y divide-line`. */
export function Disclosure({ title, note, mark, aside, children, ...props }: DisclosureProps) {
  const [own, setOwn] = useState(false);
  const { open = own, onToggle = () => setOwn(!own), disabled } = props;
  const id = useId();
  return (
    <div>
      <button
        type="button"
        aria-expanded={open}
        aria-controls={open ? id : undefined}
        disabled={disabled}
        onClick={onToggle}
        className="flex min-h-9 w-full items-center gap-3 px-3 py-2 text-left enabled:hover:bg-hover focus-visible:-outline-offset-2"
      >
        {mark}
        <span className="min-w-0 flex-1">
          <span className="block truncate">{title}</span>
          {note && <span className="block truncate text-caption text-faint">{note}</span>}
        </span>
        {aside}
        <ChevronDown
          aria-hidden
          className={cx('text-muted transition', open && 'rotate-180', disabled && 'invisible')}
        />
      </button>
      {open && (
        <div id={id} className="px-3 pt-1 pb-3">
          {children}
        </div>
      )}
    </div>
  );
}
