/*
 * Lays out the scheduling page: a header with tabs, a connection badge and a refresh button, and
 * beneath it the content of the open tab. The task and pipeline stores are created here and handed
 * down, so the refresh button can drive both whichever tab is shown. Which agent they work for
 * follows from the current solution. Only the chosen tab is mounted, so state that has to survive
 * a change of tab is held at this level and passed in as props.
 */
import { ArrowLeft, RefreshCw, Wifi, WifiOff } from 'lucide-react';
import { useState } from 'react';
import { useNavigate } from 'react-router';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { useSolutionTheme } from '#page/session/use-solution-theme.ts';
import { useDispatchStore } from '#page/automation/dispatch-store.ts';
import { reload } from '#page/service/queries/query.ts';
import { getSolution } from '#page/solutions/index.ts';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { Tabs } from '#page/ui/actions/Tabs.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { marketQuery } from './client/api.ts';
import { usePipelineStore, useScheduleStore } from './client/stores.ts';
import { TemplateMarket } from './market/TemplateMarket.tsx';
import { PipelineEditor } from './pipelines/PipelineEditor.tsx';
import { TasksTab } from './tasks/TasksTab.tsx';
import { useTasksView } from './tasks/use-tasks-view.ts';

/**
 * These ids tie the entries of `TABS` to the conditions that mount the content; a new tab needs an
 * addition in all three places.
 */
type TabId = 'schedules' | 'pipelines' | 'market';

const TABS: { id: TabId; label: string }[] = [
  { id: 'schedules', label: '定时任务' },
  { id: 'pipelines', label: 'Pipeline 编排' },
  { id: 'market', label: '模板市场' },
];

function DispatchIndicator() {
  const { connectionStatus } = useDispatchStore();
  // Any status but 'connected' counts as not connected; the badge has no third look for something
  // in between.
  const connected = connectionStatus === 'connected';
  const Icon = connected ? Wifi : WifiOff;
  return (
    <Badge tone={connected ? 'good' : 'neutral'}>
      <Icon aria-hidden className="size-3" />
      {connected ? 'Dispatch 已连接' : 'Dispatch 未连接'}
    </Badge>
  );
}

/** What the service runs by itself for the solution's lead agent: recurring tasks and pipelines. */
export function ScheduleManager() {
  const navigate = useNavigate();
  const solutionId = useSolutionStore((state) => state.solutionId);
  useSolutionTheme();
  // The page works for the first agent of the solution. Where the lookup gives no solution, or one
  // without agents, 'finance' steps in, so that the hooks below get an agent name in any case.
  const agent = getSolution(solutionId ?? '')?.agents[0]?.id ?? 'finance';

  const schedules = useScheduleStore(agent);
  const pipelines = usePipelineStore(agent);
  const [tab, setTab] = useState<TabId>('schedules');
  // Held here, so that a look at another tab loses neither the form nor what is selected.
  const tasksView = useTasksView();
  // Undefined until a pipeline is selected. The editor both reads and sets it through its props.
  const [pipelineId, setPipelineId] = useState<string>();

  return (
    <main id="main-content" className="flex h-dvh flex-col">
      <header className="flex h-12 shrink-0 items-center gap-2 border-b border-line px-4">
        <IconButton icon={ArrowLeft} label="返回" onClick={() => void navigate(-1)} />
        <h1 className="sr-only">调度</h1>
        <div className="flex-1">
          <Tabs
            label="调度"
            look="filled"
            tabs={TABS}
            value={tab}
            onChange={setTab}
            onPressAgain={(id) => id === 'market' && void reload(marketQuery(agent).queryKey)}
          />
        </div>
        <DispatchIndicator />
        <IconButton
          icon={RefreshCw}
          label="刷新"
          busy={schedules.loading || pipelines.loading}
          disabled={false}
          onClick={() => {
            // Each call clears the error message of its store and loads the list and its presets
            // again. The market is not among them: its list is reloaded when its tab is pressed
            // while already open.
            schedules.refresh();
            pipelines.refresh();
          }}
        />
      </header>
      <div className="min-h-0 flex-1">
        {tab === 'schedules' && <TasksTab agent={agent} store={schedules} view={tasksView} />}
        {tab === 'pipelines' && (
          <PipelineEditor
            agent={agent}
            store={pipelines}
            selectedId={pipelineId}
            setSelectedId={setPipelineId}
          />
        )}
        {tab === 'market' && <TemplateMarket agent={agent} />}
      </div>
    </main>
  );
}
