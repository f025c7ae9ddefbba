/*
 * Shows one recurring task as a row with its status, timing, run counts and controls. It keeps no
 * state of its own: the task comes in as a record, and the store tells which actions are busy. The
 * switch and the run button call the store directly, while opening and deleting go back to the
 * parent, which holds the selection.
 */
import { CircleAlert, CircleCheck, Clock, Pause, Play, type LucideIcon } from 'lucide-react';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Switch } from '#page/ui/fields/Switch.tsx';
import { formatRunTime, lookUp } from '#page/ui/format/index.ts';
import { ControlRow } from '#page/ui/layout/ControlRow.tsx';
import type { Tone } from '#page/ui/look/tone.ts';
import type { WorkflowSchedule } from '../client/records.ts';
import type { ScheduleStore } from '../client/stores.ts';
import { DeleteButton } from '../shared/DeleteButton.tsx';
import { Footnotes } from '../shared/layout.tsx';
import { describeSchedule } from './timing.ts';

/**
 * The `Record` over four names makes the compiler demand a look for each of them. `disabled` and
 * `error` share an icon, so label and tone tell them apart.
 */
const scheduleStatusMeta: Record<
  'active' | 'paused' | 'disabled' | 'error',
  { label: string; tone: Tone; Icon: LucideIcon }
> = {
  active: { label: '运行中', tone: 'good', Icon: CircleCheck },
  paused: { label: '已暂停', tone: 'warn', Icon: Pause },
  disabled: { label: '已禁用', tone: 'neutral', Icon: CircleAlert },
  error: { label: '异常', tone: 'bad', Icon: CircleAlert },
};

interface TaskRowProps {
  task: WorkflowSchedule;
  store: ScheduleStore;
  current: boolean;
  onOpen: () => void;
  onDelete: () => void;
}

export function TaskRow({ task, store, current, onOpen, onDelete }: TaskRowProps) {
  const { schedule_id: id, self_healed_runs: healed } = task;
  // The switch uses this name in its label too, so the fallback keeps that label meaningful for a
  // task without a name.
  const name = task.name || '未命名任务';
  // A status that the table lacks gets the look of `error`, so the row still renders.
  const { label, tone, Icon } = lookUp(scheduleStatusMeta, task.status) ?? scheduleStatusMeta.error;
  // The switch is on for `active` alone: a paused, disabled or failing task shows it off, and
  // turning it on asks the store to resume. The busy keys contain the task's ID, so running one
  // task doesn't mark the buttons of the other rows as busy.
  return (
    <ControlRow
      title={name}
      current={current}
      onOpen={onOpen}
      lead={
        <Switch
          label={`启用${name}`}
          on={task.status === 'active'}
          onChange={(on) => void (on ? store.resumeSchedule(id) : store.pauseSchedule(id))}
        />
      }
      mark={
        <Badge tone={tone}>
          <Icon aria-hidden className="size-3" />
          {label}
        </Badge>
      }
      actions={
        <>
          <IconButton
            size="small"
            icon={Play}
            label="立即执行"
            busy={store.isBusy(`run ${id}`)}
            onClick={() => void store.triggerExecution(id)}
          />
          <DeleteButton busy={store.isBusy(`delete ${id}`)} onDelete={onDelete} />
        </>
      }
    >
      <p className="truncate text-muted">{task.description || task.prompt}</p>
      <Footnotes>
        <span className="inline-flex items-center gap-1">
          <Clock aria-hidden className="size-3" />
          {describeSchedule(task)}
        </span>
        <span>{task.total_runs} 次执行</span>
        {healed > 0 && <span className="text-info">{healed} 次自修复</span>}
        <span>上次: {formatRunTime(task.last_run_at)}</span>
      </Footnotes>
    </ControlRow>
  );
}
