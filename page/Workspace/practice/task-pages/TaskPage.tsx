/*
 * Builds the page for one task from its definition, the solution and the selected stock. The
 * solution's id decides whether Hong Kong definitions and traditional texts apply. Quick actions
 * become chat questions, and the solution's own workflows, tools and scenarios follow below the
 * overview.
 */
import type { LucideIcon } from 'lucide-react';
import { useStore } from 'zustand';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { TileButton, TileGrid } from '#page/ui/actions/TileButton.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { toQuestion } from '../../shared/navigation/targets.ts';
import { stockName, WorkspaceNavStore } from '../../shared/navigation/nav-store.ts';
import type { TabPanelProps } from '../../shared/panel-props.ts';
import { isTraditional } from '../../shared/traditional.ts';
import { definitionOf } from './definitions/index.ts';
import { TaskOverview } from './overviews/TaskOverview.tsx';
import { withStock } from './prompts.ts';
import { ResearchTarget } from './ResearchTarget.tsx';
import { SolutionItems } from './SolutionItems.tsx';

/** The research page has a bar of its own for the stock. */
const NAMES_THE_STOCK = new Set(['portfolio', 'macro', 'compliance-pub']);

/**
 * Adapts the tab interface to the page: the tab's id is the task id.
 */
export function TaskTab({ solution, tab }: TabPanelProps) {
  return <TaskPage solution={solution} taskId={tab} />;
}

/** Where one piece of the daily work begins: each control leads to the chat, a workflow or the tools. */
export function TaskPage({ solution, taskId }: { solution: SolutionDefinition; taskId: string }) {
  // Subscribes to the stock alone, so choosing or clearing one redraws the page and rebuilds the
  // prompts with it. The hook must stay above the early return below, as hooks have to run in the
  // same order on each render.
  const stock = useStore(WorkspaceNavStore, (nav) => nav.selectedStock);
  const hongKong = isTraditional(solution.id);
  const task = definitionOf(taskId, hongKong);
  // An id found in neither the Hong Kong nor the general definitions ends here, before anything
  // reads `task`.
  if (!task) return <p className="m-auto text-muted">未知任務類型: {taskId}</p>;
  // The stock badge needs both a selected stock and a task in the set above. Quick actions are
  // keyed by label, so labels must be unique within a task.
  return (
    <Panel>
      <PageHeader title={task.title} note={task.description} icon={<task.icon aria-hidden />} />
      {taskId === 'research' && <ResearchTarget stock={stock} />}
      <Section
        title="我要..."
        mark={
          stock &&
          NAMES_THE_STOCK.has(taskId) && (
            <Badge tone="info">
              <span className="truncate">当前标的：{stockName(stock)}</span>
            </Badge>
          )
        }
      >
        <TileGrid columns={2}>
          {task.quickActions.map(({ icon, label, prompt, isNewMatter }) => (
            <QuickActionButton
              key={label}
              icon={icon}
              label={label}
              onClick={toQuestion(withStock(prompt, taskId, stock), isNewMatter)}
            />
          ))}
        </TileGrid>
      </Section>
      <TaskOverview taskId={taskId} />
      <SolutionItems solution={solution} task={task} locale={hongKong ? 'hk' : undefined} />
    </Panel>
  );
}

function QuickActionButton(props: { icon: LucideIcon; label: string; onClick: () => void }) {
  return <TileButton arrow {...props} />;
}
