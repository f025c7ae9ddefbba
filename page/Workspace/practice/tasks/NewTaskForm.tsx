/*
 * Shows the form for a new task and hands the cleaned values to onAdd. The typed values and the
 * running request are both kept under the key tasks/new rather than in plain component state. They
 * are dropped on success or on cancel, so a failed attempt leaves the text in place next to the
 * error.
 */
import { failureText } from '#page/service/errors.ts';
import { makeLocalId } from '#page/service/local-id.ts';
import { useKeptForm, useKeptMutation } from '#page/session/kept.ts';
import { DateField } from '#page/ui/fields/DateField.tsx';
import { Form } from '#page/ui/fields/Form.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import type { NewTask } from './account-tasks.ts';

/**
 * The values go to the service; the labels are only for display.
 */
const PRIORITIES = [
  { value: 'high', label: '紧急' },
  { value: 'medium', label: '普通' },
  { value: 'low', label: '低优先级' },
];

interface NewTaskFormProps {
  onAdd: (task: NewTask) => Promise<void>;
  onCancel: () => void;
}

export function NewTaskForm({ onAdd, onCancel }: NewTaskFormProps) {
  // The id is made together with the blank values, so trying again after a failure sends the same
  // one.
  const { values, field, forget } = useKeptForm('tasks/new', () => ({
    form: makeLocalId(),
    title: '',
    priority: 'medium',
    dueDate: '',
    note: '',
  }));
  const add = useKeptMutation('tasks/new', {
    mutationFn: onAdd,
    onSuccess: forget,
    showsError: true,
  });
  // A title of blanks becomes empty, which disables the button. An empty date or note turns into
  // undefined, meaning not given.
  const task = {
    form: values.form,
    title: values.title.trim(),
    priority: values.priority,
    dueDate: values.dueDate || undefined,
    note: values.note || undefined,
  };
  return (
    <div className="max-w-form">
      <Section title="新建任务">
        <Form
          action={add.isPending ? '创建中...' : '创建'}
          disabled={!task.title}
          busy={add.isPending}
          onSubmit={() => add.mutate(task)}
          onCancel={() => {
            // Without this, the abandoned text would be there when the form is next opened.
            forget();
            onCancel();
          }}
        >
          <TextField label="标题" placeholder="任务标题" autoFocus {...field('title')} />
          <div className="grid grid-cols-2 gap-3">
            <SelectField label="优先级" options={PRIORITIES} {...field('priority')} />
            <DateField label="截止日期（可选）" {...field('dueDate')} />
          </div>
          <TextField label="备注" placeholder="备注（可选）" {...field('note')} />
          {add.error && <Notice tone="bad">{failureText(add.error)}</Notice>}
        </Form>
      </Section>
    </div>
  );
}
