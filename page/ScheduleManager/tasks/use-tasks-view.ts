import { useState } from 'react';
import { useForm } from '#page/ui/fields/use-form.ts';
import { EMPTY_TASK } from './task-draft.ts';

export type TaskPane = 'history' | 'memory';

/** What is open, typed and selected on the tab of the recurring tasks. */
export function useTasksView() {
  const [presetsOpen, setPresetsOpen] = useState(false);
  const [formOpen, setFormOpen] = useState(false);
  const [selected, setSelected] = useState<{ id: string; pane: TaskPane }>();
  const form = useForm(EMPTY_TASK);
  return { presetsOpen, setPresetsOpen, formOpen, setFormOpen, selected, setSelected, form };
}
export type TasksView = ReturnType<typeof useTasksView>;
