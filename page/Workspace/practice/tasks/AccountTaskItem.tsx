/*
 * Draws one row of the task list and keeps no state. The button on the left asks for the next
 * status and the one on the right for deletion; both hand the whole task to the caller, and the
 * row changes only when a new task comes in. Stored values may be missing or unknown, so title,
 * status and dates each have something to fall back on.
 */
import { CircleAlert, Trash2 } from 'lucide-react';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { cx } from '#page/ui/look/cx.ts';
import { Status } from '#page/ui/data/Status.tsx';
import { daysUntil, formatMonthDay, lookUp } from '#page/ui/format/index.ts';
import { toneFill, toneText } from '#page/ui/look/tone.ts';
import type { AccountTask } from './account-tasks.ts';
import { priorityStyle, TASK_STATUS_STYLES } from './styles.ts';

/** 3月15日; what is no date is shown as it came. */
function monthAndDay(time: string): string {
  // A bare day would be read as UTC midnight.
  const date = new Date(/^\d{4}-\d\d-\d\d$/.test(time) ? `${time}T00:00` : time);
  // 下周, for example, gives an invalid date and is shown unchanged.
  return Number.isNaN(date.getTime()) ? time : formatMonthDay(date);
}

/**
 * The callbacks return nothing to the row, so reporting a failure is left to the caller.
 */
interface AccountTaskItemProps {
  task: AccountTask;
  onCycle: (task: AccountTask) => void;
  onDelete: (task: AccountTask) => void;
}

export function AccountTaskItem({ task, onCycle, onDelete }: AccountTaskItemProps) {
  const { title, dueDate, note, completedAt, unsent } = task;
  const status = lookUp(TASK_STATUS_STYLES, task.status) ?? TASK_STATUS_STYLES.todo;
  const priority = priorityStyle(task.priority);
  // Compares the raw status, so a task with an unknown one counts as open.
  const done = task.status === 'done';
  // Where no number of days results, 0 is used, which is not overdue. A task due today also gives
  // 0, and one due yesterday gives -1 and is marked. Finished tasks never are.
  const overdue = !done && (daysUntil(dueDate ?? '') ?? 0) < 0;
  return (
    <li className="relative flex items-center gap-2 p-2">
      <IconButton
        icon={status.icon}
        tone={status.tone}
        label="切换到下一状态"
        onClick={() => onCycle(task)}
      />
      <div className="min-w-0 flex-1">
        <p className={cx('wrap-anywhere', done && 'text-muted line-through')}>
          {title || '未命名任务'}
        </p>
        <div className="flex items-center gap-3 text-caption whitespace-nowrap text-muted">
          {/* The others have a sign of their own. */}
          <span className={cx(task.status !== 'pending' && 'sr-only')}>{status.label}</span>
          <span className={cx('flex items-center gap-1.5', !done && toneText[priority.tone])}>
            <span
              className={cx('size-1.5 rounded-full', toneFill[done ? 'neutral' : priority.tone])}
            />
            {priority.label}
          </span>
          {dueDate && (
            <span title={dueDate} className={cx('flex items-center gap-1', overdue && 'text-bad')}>
              {overdue && <CircleAlert role="img" aria-label="已逾期" className="size-3" />}
              {monthAndDay(dueDate)}
            </span>
          )}
          {note && (
            <span title={note} className="truncate text-faint">
              {note}
            </span>
          )}
        </div>
      </div>
      {unsent && <Status tone="warn">待同步</Status>}
      {done && completedAt && (
        <span className="text-caption text-good">{monthAndDay(completedAt)}</span>
      )}
      <IconButton icon={Trash2} label="删除" onClick={() => onDelete(task)} />
    </li>
  );
}
