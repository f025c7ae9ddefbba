import { Trash2 } from 'lucide-react';
import { cx } from '../look/cx.ts';
import { IconButton } from './IconButton.tsx';

interface RecordRowProps {
  title: string;
  /** At the end of the line, such as a time. On hover the button to remove takes its place. */
  aside?: string;
  current?: boolean;
  /** Something is being done to it: it can't be pressed. */
  busy?: boolean;
  onOpen: () => void;
  removeLabel: string;
  onRemove: () => void;
}

/** A saved thing in a narrow list: a press opens it. */
export function RecordRow(props: RecordRowProps) {
  const { title, aside, current = false, busy = false, onOpen, removeLabel, onRemove } = props;
  return (
    <li
      className={cx(
        'group relative rounded-control transition',
        current ? 'bg-selected' : 'hover:bg-hover',
        busy && 'pointer-events-none opacity-45',
      )}
    >
      <button
        type="button"
        title={title}
        disabled={busy}
        aria-current={current || undefined}
        onClick={onOpen}
        className="flex h-8 w-full items-center gap-2 rounded-control px-2 text-left"
      >
        <span className="min-w-0 flex-1 truncate">{title}</span>
        <span className="text-caption text-muted tabular-nums group-focus-within:opacity-0 group-hover:opacity-0">
          {aside}
        </span>
      </button>
      <div className="absolute top-0.5 right-0.5 opacity-0 group-focus-within:opacity-100 group-hover:opacity-100">
        <IconButton
          size="small"
          icon={Trash2}
          label={removeLabel}
          disabled={busy}
          onClick={onRemove}
        />
      </div>
    </li>
  );
}
