/*
 * Shows one solution's tasks as three count tiles, a filtered list of open tasks and a folded list
 * of finished ones, with a form for writing a new task. Tasks come from useTasks, whose cycle and
 * remove handlers go to the rows of both lists. The filter and sort run on each render over that
 * one array, so tiles and lists agree after a change. Creating goes straight to createAccountTask,
 * while OfflineListView gets the load and release functions for the same stored list.
 */
import { CircleCheck, ListFilter, Plus } from 'lucide-react';
import { useState } from 'react';
import { useKept } from '#page/session/kept.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Chips } from '#page/ui/actions/Chips.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { useGrowingList } from '#page/ui/data/use-growing-list.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { toneText } from '#page/ui/look/tone.ts';
import { OfflineListView } from '../../shared/offline-list/OfflineListView.tsx';
import type { TabPanelProps } from '../../shared/panel-props.ts';
import {
  createAccountTask,
  loadAccountTasks,
  releaseAccountTasks,
  type AccountTask,
  type NewTask,
} from './account-tasks.ts';
import { AccountTaskItem } from './AccountTaskItem.tsx';
import { NewTaskForm } from './NewTaskForm.tsx';
import { priorityStyle, TASK_STATUS_STYLES } from './styles.ts';
import { useTasks } from './use-tasks.ts';

/**
 * The values other than 'all' are compared directly with a task's status, so they must stay
 * spelled like the status strings. 'all' is handled apart and stands for everything unfinished.
 */
const FILTERS = [
  { value: 'all', label: '全部' },
  { value: 'todo', label: '待办' },
  { value: 'doing', label: '进行中' },
];

/**
 * Caps the rows, not the count on the button: with 35 finished tasks the button reads 35 and the
 * opened list holds the first 20.
 */
const DONE_SHOWN = 20;

function TaskCountTile({
  status,
  tasks,
}: {
  status: 'todo' | 'doing' | 'done';
  tasks: AccountTask[];
}) {
  const { label, icon: Icon, tone } = TASK_STATUS_STYLES[status];
  const count = tasks.filter((task) => task.status === status).length;
  return (
    <StatTile label={label} value={count} icon={<Icon aria-hidden className={toneText[tone]} />} />
  );
}

/**
 * Tells two empty cases apart: tasks exist but none pass the filter, or there are none at all.
 * Just the second offers the create button.
 */
function TasksEmptyState({ hasAny, onNew }: { hasAny: boolean; onNew: () => void }) {
  if (hasAny)
    return (
      <EmptyState
        icon={CircleCheck}
        title="当前筛选条件下没有任务"
        text="尝试切换筛选条件查看其他任务"
      />
    );
  return (
    <EmptyState
      icon={CircleCheck}
      title="还没有任务"
      text="创建任务来跟踪业务待办事项，如合同审查、报税提醒、客户跟进等"
    >
      <Button icon={Plus} onClick={onNew}>
        新建任务
      </Button>
    </EmptyState>
  );
}

/** The account's to-do list in one solution. */
export function TasksTab({ solution }: TabPanelProps) {
  const { tasks, cycle, remove } = useTasks(solution.id);
  const [filter, setFilter] = useState('all');
  // Held through useKept under a named key, whereas the filter and the folded state are plain
  // component state and start afresh on a remount.
  const [writing, setWriting] = useKept('tasks/writing', false);
  const [doneOpen, setDoneOpen] = useState(false);

  // Taken from the full array, so the finished section stays the same whichever chip is chosen.
  const done = tasks.filter(({ status }) => status === 'done');
  // Lower rank comes first, so 'high' (0) precedes 'medium' (1) and 'low' (2). The sort is stable,
  // so equal priorities keep the order they have in tasks, and toSorted leaves its input
  // untouched.
  const { shown, moreRef } = useGrowingList(
    tasks
      .filter(({ status }) => (filter === 'all' ? status !== 'done' : status === filter))
      .toSorted((a, b) => priorityStyle(a.priority).rank - priorityStyle(b.priority).rank),
  );

  // The form closes after the creation has resolved. If it rejects, setWriting is not reached, the
  // form stays open and the rejection passes on to NewTaskForm.
  async function add(task: NewTask) {
    await createAccountTask(solution.id, task);
    setWriting(false);
  }

  const listOf = (label: string, listed: AccountTask[]) => (
    <Card flush>
      <ul aria-label={label} className="divide-y divide-line">
        {listed.map((task) => (
          <AccountTaskItem key={task.id} task={task} onCycle={cycle} onDelete={remove} />
        ))}
      </ul>
    </Card>
  );

  return (
    <Panel>
      <StatRow>
        <TaskCountTile status="todo" tasks={tasks} />
        <TaskCountTile status="doing" tasks={tasks} />
        <TaskCountTile status="done" tasks={tasks} />
      </StatRow>
      <div className="flex items-center justify-between gap-3">
        <div className="flex items-center gap-2">
          <ListFilter aria-hidden className="text-faint" />
          <Chips label="任务状态" options={FILTERS} value={filter} onChange={setFilter} />
        </div>
        <Button
          look={writing ? 'plain' : 'primary'}
          icon={Plus}
          aria-expanded={writing}
          onClick={() => setWriting(!writing)}
        >
          新建任务
        </Button>
      </div>
      {writing && <NewTaskForm onAdd={add} onCancel={() => setWriting(false)} />}
      <OfflineListView
        noun="任务"
        solutionId={solution.id}
        load={loadAccountTasks}
        release={releaseAccountTasks}
        items={tasks}
      >
        {shown.length > 0 ? (
          listOf('未完成的任务', shown)
        ) : (
          <TasksEmptyState hasAny={tasks.length > 0} onNew={() => setWriting(true)} />
        )}
        {moreRef && <div ref={moreRef} className="h-px" />}
        {done.length > 0 && (
          <div className="space-y-2">
            <Button
              look="quiet"
              size="small"
              aria-expanded={doneOpen}
              onClick={() => setDoneOpen(!doneOpen)}
            >
              <span aria-hidden>{doneOpen ? '▾' : '▸'}</span>已完成 ({done.length})
            </Button>
            {doneOpen && listOf('已完成的任务', done.slice(0, DONE_SHOWN))}
          </div>
        )}
      </OfflineListView>
    </Panel>
  );
}
