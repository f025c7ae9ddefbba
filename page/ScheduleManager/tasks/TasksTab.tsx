/*
 * Lays out the recurring tasks: ways to create one, the list, and beside it the history or memory
 * of the selected task. What is open, typed and selected lives in `view`, while the schedules and
 * the changes to them live in `store`, so the component has no state of its own. A change goes to
 * the store first and the view follows once it has settled, which keeps the typed draft when
 * creating doesn't succeed.
 */
import { CalendarClock, History, LayoutTemplate, Plus } from 'lucide-react';
import { reload } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { Button } from '#page/ui/actions/Button.tsx';
import { CardButton } from '#page/ui/actions/CardButton.tsx';
import { Chips } from '#page/ui/actions/Chips.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { RowList } from '#page/ui/data/RowList.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { LoadingLine } from '#page/ui/states/Spinner.tsx';
import { historyQuery, stateQuery } from '../client/api.ts';
import type { ScheduleStore } from '../client/stores.ts';
import { BusinessMemory } from '../memory/BusinessMemoryView.tsx';
import { ChangeFailure, ListAndDetail } from '../shared/layout.tsx';
import { ExecutionHistory } from './ExecutionHistory.tsx';
import { EMPTY_TASK, toScheduleRequest } from './task-draft.ts';
import { TaskForm } from './TaskForm.tsx';
import { frequencyName } from './timing.ts';
import { TaskRow } from './TaskRow.tsx';
import type { TaskPane, TasksView } from './use-tasks-view.ts';

/**
 * Each value has to be a `TaskPane`, since a pressed chip passes it straight to `show`.
 */
const PANES = [
  { value: 'history', label: '执行历史' },
  { value: 'memory', label: '业务记忆' },
] as const;

interface TasksTabProps {
  agent: string;
  store: ScheduleStore;
  view: TasksView;
}

export function TasksTab({ agent, store, view }: TasksTabProps) {
  const { selected, presetsOpen, formOpen, form } = view;
  // One flag covers both ways of creating. It blocks another preset press and marks the form busy,
  // while the preset button looks busy only if the form is closed.
  const creating = store.isBusy('create');

  // Serves both a press on a row, which opens the history, and the chips above the detail. The
  // query follows from the `pane` argument, because `view.selected` still holds the earlier choice
  // during this render. The reload isn't awaited, so the pane changes at once.
  function show(id: string, pane: TaskPane): void {
    view.setSelected({ id, pane });
    // A press on what is shown already loads it again.
    void reload((pane === 'history' ? historyQuery : stateQuery)(agent, id).queryKey);
  }
  // Does nothing while any creation is running, including one from the form. The presets close
  // only when the store reports success, so after a failure they stay open for another try.
  async function createFromPreset(id: string): Promise<void> {
    if (!creating && (await store.createFromPreset(id))) view.setPresetsOpen(false);
  }
  // Without success it stops at the first line, leaving the form open with everything as typed.
  // Otherwise it closes the form and empties the draft. Both steps are needed, because the draft
  // is kept apart from the open flag: closing alone would bring the old texts back at the next
  // opening.
  async function create(): Promise<void> {
    if (!(await store.createSchedule(toScheduleRequest(agent, form.values)))) return;
    view.setFormOpen(false);
    form.setValues(EMPTY_TASK);
  }
  async function remove(id: string): Promise<void> {
    await store.deleteSchedule(id);
    // Asks for the selection as it is now, not as it was before the wait. If A is being deleted
    // and the user opens B meanwhile, B stays selected.
    view.setSelected((now) => (now?.id === id ? undefined : now));
  }

  // The history is keyed by task ID, so choosing another task mounts it afresh and no local state
  // carries over from the previous one.
  const detail = selected ? (
    <>
      <Chips
        label="任务详情"
        options={PANES}
        value={selected.pane}
        onChange={(pane) => show(selected.id, pane)}
      />
      {selected.pane === 'history' ? (
        <ExecutionHistory key={selected.id} agent={agent} id={selected.id} />
      ) : (
        <BusinessMemory agent={agent} id={selected.id} />
      )}
    </>
  ) : (
    <EmptyState icon={History} title="选择左侧任务查看执行历史" />
  );

  return (
    <ListAndDetail detail={detail}>
      <div className="grid grid-cols-2 gap-2">
        <Button
          icon={LayoutTemplate}
          busy={creating && !formOpen}
          aria-expanded={presetsOpen}
          onClick={() => view.setPresetsOpen(!presetsOpen)}
        >
          从模板创建定时任务
        </Button>
        <Button icon={Plus} aria-expanded={formOpen} onClick={() => view.setFormOpen(!formOpen)}>
          自定义高级定时任务
        </Button>
      </div>
      {presetsOpen &&
        store.presets.map(({ id, name, description, frequency }) => (
          <CardButton
            key={id}
            label={name}
            icon={<LayoutTemplate aria-hidden />}
            aside={frequency && <Badge>{frequencyName(frequency)}</Badge>}
            onClick={() => void createFromPreset(id)}
          >
            <span className="text-caption text-muted">{description}</span>
          </CardButton>
        ))}
      {formOpen && (
        <TaskForm
          agent={agent}
          form={form}
          busy={creating}
          onSubmit={() => void create()}
          onClose={() => view.setFormOpen(false)}
        />
      )}
      <ChangeFailure text={store.error} />
      <QueryView
        query={store.schedules}
        errorTitle="定时任务加载失败"
        loading={<LoadingLine>加载中…</LoadingLine>}
      >
        {(tasks) => (
          <RowList
            label="定时任务"
            items={tasks}
            empty={
              <EmptyState
                icon={CalendarClock}
                title="暂无定时任务"
                text="点击上方按钮从模板快速创建"
              />
            }
          >
            {(task) => (
              <TaskRow
                key={task.schedule_id}
                task={task}
                store={store}
                current={task.schedule_id === selected?.id}
                onOpen={() => show(task.schedule_id, 'history')}
                onDelete={() => void remove(task.schedule_id)}
              />
            )}
          </RowList>
        )}
      </QueryView>
    </ListAndDetail>
  );
}
