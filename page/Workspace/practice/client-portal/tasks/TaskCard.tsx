/*
 * Draws one task as a card with its priority, assignee and due date, and the buttons that move it
 * on. A button sends just the new status; the card keeps no status of its own and changes once the
 * channel's tasks have reloaded.
 */
import { useMutation } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import { BoardCard } from '#page/ui/layout/Board.tsx';
import { tasksQuery, updateTask } from '../data/api.ts';
import type { ClientTask } from '../data/records.ts';

/**
 * Keyed by the task's `priority`, which is read without a fallback, so a new priority needs an
 * entry here.
 */
const CLIENT_TASK_PRIORITIES = {
  high: { label: '高', tone: 'bad' },
  medium: { label: '中', tone: 'warn' },
  low: { label: '低', tone: 'neutral' },
} as const;

export function TaskCard({ channel, task }: { channel: string; task: ClientTask }) {
  const { label, tone } = CLIENT_TASK_PRIORITIES[task.priority];
  // One mutation serves all the card's buttons, so a change under way disables every one of them
  // and two changes can't overlap.
  const update = useMutation({
    mutationFn: (status: string) => updateTask(task.task_id, status),
    reloads: [tasksQuery(channel).queryKey],
  });
  // A plain function, not a component, so it can use `update` directly.
  const button = (text: string, status: string) => (
    <Button
      size="small"
      look={status === 'cancelled' ? 'quiet' : 'plain'}
      disabled={update.isPending}
      onClick={() => update.mutate(status)}
    >
      {text}
    </Button>
  );
  return (
    <BoardCard title={task.title || '未命名任务'}>
      <p className="flex flex-wrap gap-x-3 gap-y-1 wrap-anywhere">
        <Status tone={tone}>{label}</Status>
        {task.assignee_name && (
          <span>
            <Emoji>👤</Emoji> {task.assignee_name}
          </span>
        )}
        {task.due_date && (
          <span>
            <Emoji>📅</Emoji> {task.due_date}
          </span>
        )}
      </p>
      {task.status !== 'done' && (
        <div className="mt-2 flex flex-wrap gap-1">
          {task.status === 'todo' ? button('开始', 'in_progress') : button('完成', 'done')}
          {button('取消', 'cancelled')}
        </div>
      )}
    </BoardCard>
  );
}
