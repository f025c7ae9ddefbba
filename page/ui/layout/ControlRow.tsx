import type { ReactNode } from 'react';
import { cx } from '../look/cx.ts';

interface ControlRowProps {
  title: string;
  current: boolean;
  onOpen: () => void;
  /** A control in front of the title, such as a switch. */
  lead?: ReactNode;
  /** Directly behind the title, such as a badge. */
  mark?: ReactNode;
  /** Small icon buttons at the end of the title's line. */
  actions: ReactNode;
  children: ReactNode;
}

/** An entry of a list with controls of its own, always in view. A press anywhere else opens it. */
export function ControlRow(props: ControlRowProps) {
  const { title, current, onOpen, lead, mark, actions, children } = props;
  return (
    <li
      className={cx(
        'relative flex gap-3 py-2 pr-2 pl-3 transition',
        current ? 'bg-selected' : 'hover:bg-hover',
      )}
    >
      {lead && <div className="z-1 flex h-7 items-center">{lead}</div>}
      <div className="min-w-0 flex-1 space-y-1 pb-1">
        <div className="flex items-center gap-2">
          <button
            type="button"
            title={title}
            aria-current={current || undefined}
            onClick={onOpen}
            className="truncate text-left font-strong outline-none after:absolute after:inset-0 after:rounded-panel after:-outline-offset-2 after:outline-(--focus) focus-visible:after:outline-2"
          >
            {title}
          </button>
          {mark}
          <div className="z-1 ml-auto flex">{actions}</div>
        </div>
        {children}
      </div>
    </li>
  );
}
