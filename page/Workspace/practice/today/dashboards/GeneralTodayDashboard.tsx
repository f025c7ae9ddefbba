/*
 * Builds a home page from what the solution itself holds: its open tasks, workflows and tools,
 * each of the latter two left out when empty. OpenTasks shares useTasks and the row component with
 * the task tab, so moving a task on or deleting it works the same in both places. Its rows are
 * ordered by days left and then by priority, with undated tasks counted as 9999 days away. A cap
 * limits how many tasks and workflows appear, and a button leads to the full tab.
 */
import { CircleCheck, Plus } from 'lucide-react';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { TileButton, TileGrid } from '#page/ui/actions/TileButton.tsx';
import { daysUntil } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import { toTab, toTool } from '#page/Workspace/shared/navigation/targets.ts';
import { OfflineListView } from '#page/Workspace/shared/offline-list/OfflineListView.tsx';
import {
  loadAccountTasks,
  releaseAccountTasks,
  type AccountTask,
} from '../../tasks/account-tasks.ts';
import { AccountTaskItem } from '../../tasks/AccountTaskItem.tsx';
import { priorityStyle } from '../../tasks/styles.ts';
import { useTasks } from '../../tasks/use-tasks.ts';
import { QuickStartGuide } from '../guide/QuickStartGuide.tsx';
import { CalculatorChip } from '../parts/CalculatorChip.tsx';
import { PurposeBanner } from '../parts/PurposeBanner.tsx';
import { greeting, TODAY_TEXTS } from '../texts.ts';

/**
 * Shared by the workflow tiles and the task rows. Tools are not capped.
 */
const MOST_SHOWN = 6;

/**
 * A plain function returning an element, so callers can put it behind a condition; a false
 * condition renders nothing.
 */
const showAll = (onClick: () => void) => (
  <Button size="small" look="quiet" onClick={onClick}>
    查看全部
  </Button>
);

/** The home page of every solution that has none of its own: its tasks, workflows and tools. */
export function GeneralTodayDashboard({ solution }: { solution: SolutionDefinition }) {
  const { workflows, tools } = solution;
  // The workflow button appears just when something is cut off: six workflows show six tiles and
  // no button, seven show six tiles and the button. Tiles read the navigation store through
  // getState at the moment of the click, so this page does not subscribe to it or render again
  // when it changes.
  return (
    <Panel>
      <PageHeader title={greeting()} note="以下是今天的待办任务和常用流程" />
      <OpenTasks solutionId={solution.id} />
      {workflows.length > 0 && (
        <Section
          title={TODAY_TEXTS.simplified.quickStart}
          aside={workflows.length > MOST_SHOWN && showAll(toTab('workflows'))}
        >
          <TileGrid columns={3}>
            {workflows.slice(0, MOST_SHOWN).map(({ id, icon, name, description }) => (
              <TileButton
                key={id}
                sign={icon}
                label={name}
                note={description}
                noteLines={2}
                arrow
                onClick={() => WorkspaceNavStore.getState().navigateToWorkflow(id)}
              />
            ))}
          </TileGrid>
        </Section>
      )}
      {tools.length > 0 && (
        <Section title="🧮 常用工具">
          <div className="flex flex-wrap gap-2">
            {tools.map(({ id, name, icon }) => (
              <CalculatorChip key={id} label={name} icon={icon} onClick={toTool(id)} />
            ))}
          </div>
        </Section>
      )}
      <QuickStartGuide solution={solution} />
      <PurposeBanner solution={solution} />
    </Panel>
  );
}

/** What is due first, then what matters most. */
const byUrgency = (a: AccountTask, b: AccountTask): number =>
  (daysUntil(a.dueDate ?? '') ?? 9999) - (daysUntil(b.dueDate ?? '') ?? 9999) ||
  priorityStyle(a.priority).rank - priorityStyle(b.priority).rank;

/**
 * Hands the whole task array to OfflineListView, finished ones included, and draws just the open
 * ones inside it. The button for the full list shows as soon as one task is open, whatever the
 * cap.
 */
function OpenTasks({ solutionId }: { solutionId: string }) {
  const { tasks, cycle, remove } = useTasks(solutionId);
  // Sorting comes before the cut to MOST_SHOWN, so the most urgent rows survive it. A low task due
  // in 2 days beats an undated high one (2 - 9999 is negative). Two undated tasks differ by 0, and
  // the rank then decides. Cycling a task to 'done' takes it out of this list at once, since
  // useTasks already reports the new status.
  const open = tasks.filter(({ status }) => status !== 'done').toSorted(byUrgency);
  const toTasks = toTab('tasks');
  return (
    <Section title="📋 待办任务" aside={open.length > 0 && showAll(toTasks)}>
      <OfflineListView
        noun="任务"
        solutionId={solutionId}
        load={loadAccountTasks}
        release={releaseAccountTasks}
        items={tasks}
      >
        {open.length > 0 ? (
          <Card flush>
            <ul aria-label="待办任务" className="divide-y divide-line">
              {open.slice(0, MOST_SHOWN).map((task) => (
                <AccountTaskItem key={task.id} task={task} onCycle={cycle} onDelete={remove} />
              ))}
            </ul>
          </Card>
        ) : (
          <EmptyState
            icon={CircleCheck}
            title="没有待办任务"
            text="记下要做的事和截止日，到期的排在最前面"
          >
            <Button icon={Plus} onClick={toTasks}>
              新建任务
            </Button>
          </EmptyState>
        )}
      </OfflineListView>
    </Section>
  );
}
