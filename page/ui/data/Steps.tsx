import { Check, LoaderCircle, X } from 'lucide-react';
import type { ReactNode } from 'react';
import { cx } from '../look/cx.ts';

export interface Step {
  id: string;
  name: ReactNode;
  state: 'todo' | 'now' | 'done' | 'failed';
  /** Stands at the end of the line, such as the time it took. */
  aside?: ReactNode;
  /** Below the name: what the step does, or what came of it. */
  detail?: ReactNode;
}

const signs = {
  todo: 'border-edge text-muted',
  now: 'border-accent text-accent',
  done: 'border-transparent bg-good/12 text-good',
  failed: 'border-transparent bg-bad/12 text-bad',
};
const words = { todo: '未开始', now: '进行中', done: '已完成', failed: '失败' };

/** Where a run of several steps stands. */
export function Steps({ label, steps }: { label: string; steps: readonly Step[] }) {
  return (
    <ol aria-label={label}>
      {steps.map(({ id, name, state, aside, detail }, index) => (
        <li
          key={id}
          aria-current={state === 'now' ? 'step' : undefined}
          className="relative flex gap-3 pb-3 not-last:before:absolute not-last:before:top-7 not-last:before:bottom-0 not-last:before:left-3 not-last:before:w-px not-last:before:bg-edge last:pb-0"
        >
          <span
            className={`grid size-6 shrink-0 place-items-center rounded-full border text-caption tabular-nums ${signs[state]}`}
          >
            {state === 'todo' && index + 1}
            {state === 'now' && <LoaderCircle aria-hidden className="size-3.5 animate-spin" />}
            {state === 'done' && <Check aria-hidden className="size-3.5" />}
            {state === 'failed' && <X aria-hidden className="size-3.5" />}
          </span>
          <div className="min-w-0 flex-1 py-0.5">
            <div className="flex items-baseline gap-3">
              <span className={cx('min-w-0 flex-1', state === 'todo' && 'text-muted')}>{name}</span>
              <span className="sr-only">{words[state]}</span>
              {aside && <span className="text-caption text-muted">{aside}</span>}
            </div>
            {detail && <div className="mt-0.5 text-caption text-muted">{detail}</div>}
          </div>
        </li>
      ))}
    </ol>
  );
}
