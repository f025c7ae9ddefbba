/*
 * Creates a task in a channel from a title, a priority and an assignee. The values and the
 * mutation are kept under a key made from the channel, so each channel has its own draft. Once a
 * task is created, the title is emptied, the parent is told through `onCreated`, and the channel's
 * tasks reload.
 */
import { useKeptForm, useKeptMutation } from '#page/session/kept.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { createTask, tasksQuery, type NewTask } from '../data/api.ts';
import type { ChannelMember } from '../data/records.ts';

const PRIORITIES = [
  { value: 'high', label: '高优' },
  { value: 'medium', label: '中' },
  { value: 'low', label: '低' },
] as const;

interface NewTaskFormProps {
  channel: string;
  members: ChannelMember[];
  /** While closed it keeps priority and assignee for the next task. */
  open: boolean;
  onCreated: () => void;
}

export function NewTaskForm({ channel, members, open, onCreated }: NewTaskFormProps) {
  const { values, field } = useKeptForm(`channels/${channel}/task`, {
    title: '',
    priority: 'medium' as NewTask['priority'],
    assignee: '',
  });
  // Clients are left out, so a task can be assigned to the professional team alone.
  const team = members.filter(({ role }) => role !== 'client');
  const creating = useKeptMutation(`channels/${channel}/task`, {
    mutationFn: (task: NewTask) => createTask(channel, task),
    // Runs on success only, so a failed attempt leaves the title in place and the form open.
    onSuccess: () => {
      field('title').onChange('');
      onCreated();
    },
    reloads: [tasksQuery(channel).queryKey],
  });
  // Has to come after the hooks above: React needs the same hooks on every render, whether the
  // form is open or not.
  if (!open) return null;

  const title = values.title.trim();
  const create = () => {
    // Enter in the title field calls this directly, past the button's disabled and busy states, so
    // both conditions are checked again here. Without that, a second Enter could create the task
    // twice.
    if (!title || creating.isPending) return;
    // Looked up anew at sending, since the kept id may belong to someone who has since left the
    // team. No match sends '' for both id and name, the same as choosing no assignee.
    const assignee = team.find(({ user_id }) => user_id === values.assignee);
    creating.mutate({
      title,
      priority: values.priority,
      assignee_id: assignee?.user_id ?? '',
      assignee_name: assignee?.display_name ?? '',
    });
  };
  // The empty value comes first and matches the form's initial `assignee`, so a fresh form starts
  // unassigned.
  const assignees = [
    { value: '', label: '未指派' },
    ...team.map(({ user_id, display_name }) => ({ value: user_id, label: display_name })),
  ];
  return (
    <div className="mb-4 grid grid-cols-[1fr_5rem_7rem_auto] gap-2">
      <TextField
        label="任务标题"
        labelHidden
        placeholder="任务标题"
        autoFocus
        onEnter={create}
        {...field('title')}
      />
      <SelectField label="优先级" labelHidden options={PRIORITIES} {...field('priority')} />
      <SelectField label="负责人" labelHidden options={assignees} {...field('assignee')} />
      <Button look="primary" busy={creating.isPending} disabled={!title} onClick={create}>
        创建
      </Button>
    </div>
  );
}
