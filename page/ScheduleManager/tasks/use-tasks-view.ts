import { useState } from 'react';
import { useKept, useKeptForm } from '#page/session/kept.ts';
import { EMPTY_TASK } from './task-draft.ts';

export type TaskPane = 'history' | 'memory';

/** What is open, typed and selected on the tab of the recurring tasks. */
export function useTasksView() {
  const [presetsOpen, setPresetsOpen] = useState(false);
  const [formOpen, setFormOpen] = useKept('schedules/writing', false);
  const [selected, setSelected] = useState<{ id: string; pane: TaskPane }>();
  const form = useKeptForm('schedules/new', EMPTY_TASK);
  return { presetsOpen, setPresetsOpen, formOpen, setFormOpen, selected, setSelected, form };
}
export type TasksView = ReturnType<typeof useTasksView>;
