/*
 * Shows a channel's tasks in three columns by status, with a form for new ones above them.
 * Cancelled tasks are dropped as the query's data is selected, so the count, the empty state and
 * the columns all work from the same reduced list. The form and the cards change tasks through
 * mutations that reload this channel's tasks, which is how a card moves from one column to
 * another.
 */
import { ListChecks, Plus } from 'lucide-react';
import { useKept } from '#page/session/kept.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { Button } from '#page/ui/actions/Button.tsx';
import { BoardColumn } from '#page/ui/layout/Board.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { tasksQuery } from '../data/api.ts';
import type { ChannelMember } from '../data/records.ts';
import { NewTaskForm } from './NewTaskForm.tsx';
import { TaskCard } from './TaskCard.tsx';

/**
 * The keys are the status values that tasks are matched against, and their order is the order of
 * the columns from left to right.
 */
const CLIENT_TASK_COLUMNS = { todo: '待办', in_progress: '进行中', done: '已完成' };

export function ChannelTasksBoard({
  channel,
  members,
}: {
  channel: string;
  members: ChannelMember[];
}) {
  const query = useQuery({
    ...tasksQuery(channel),
    // Of five tasks with two cancelled, the heading counts 3; if all were cancelled, the empty
    // state shows.
    select: (tasks) => tasks.filter(({ status }) => status !== 'cancelled'),
  });
  // Kept under a key that holds the channel, so an open form in one channel doesn't open it in
  // another.
  const [formOpen, setFormOpen] = useKept(`channels/${channel}/writing`, false);
  // NewTaskForm is rendered even while closed and decides by `open` whether to draw anything, so
  // its hooks stay mounted and a creation under way can still report back.
  return (
    <Panel>
      <Section
        title={query.data ? `${query.data.length} 个任务` : '任务'}
        aside={
          <Button
            look={formOpen ? 'plain' : 'primary'}
            icon={Plus}
            aria-expanded={formOpen}
            onClick={() => setFormOpen(!formOpen)}
          >
            新建任务
          </Button>
        }
      >
        <NewTaskForm
          channel={channel}
          members={members}
          open={formOpen}
          onCreated={() => setFormOpen(false)}
        />
        <QueryView query={query} errorTitle="任务加载失败">
          {(tasks) =>
            tasks.length === 0 ? (
              <EmptyState icon={ListChecks} title="暂无任务" text="从文档行动项或手动创建任务" />
            ) : (
              <div className="grid items-start gap-3 @md:grid-cols-3">
                {Object.entries(CLIENT_TASK_COLUMNS).map(([column, label]) => {
                  // Filtering keeps the order in which the tasks arrived, and a column without
                  // tasks is still drawn, with a count of 0.
                  const own = tasks.filter(({ status }) => status === column);
                  return (
                    <BoardColumn key={column} title={label} count={own.length}>
                      {own.map((task, index) => (
                        <TaskCard key={task.task_id || index} channel={channel} task={task} />
                      ))}
                    </BoardColumn>
                  );
                })}
              </div>
            )
          }
        </QueryView>
      </Section>
    </Panel>
  );
}
