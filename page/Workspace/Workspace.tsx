/*
 * Draws the workspace for the chosen solution, or a prompt to pick one when there is none. The
 * open tab lives in the navigation store: a subscription at module level starts fetching a panel's
 * code on each change there, while the screen draws the panel from a deferred copy of the same
 * value. A second subscription, on the solution store, falls back to the opening tab when a newly
 * chosen solution doesn't offer the open one. Both are made as the module loads and stay, whether
 * or not the screen is mounted.
 */
import { FolderOpen } from 'lucide-react';
import { useDeferredValue, useEffect, useState } from 'react';
import { useNavigate } from 'react-router';
import { useStore } from 'zustand';
import { useSolutionStore } from '#page/session/solution-store.ts';
import type { SolutionDefinition } from '#page/solutions/index.ts';
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { AssistantPane } from './frame/AssistantPane.tsx';
import { FirstQuestions } from './frame/FirstQuestions.tsx';
import { WorkspaceHeader } from './frame/header/WorkspaceHeader.tsx';
import { OrchestrationPlanStrip } from './frame/OrchestrationPlanStrip.tsx';
import { PanelErrorBoundary } from './frame/tabs/PanelErrorBoundary.tsx';
import { WorkspaceSidebar } from './frame/sidebar/WorkspaceSidebar.tsx';
import { useStartUp } from './frame/start-up.ts';
import { offersTab, showsAskExpert } from './frame/tabs/tab-lists.ts';
import { WorkspaceTabRouter } from './frame/tabs/WorkspaceTabRouter.tsx';
import { OPENING_TAB, WorkspaceNavStore } from './shared/navigation/nav-store.ts';
import { isTraditional } from './shared/traditional.ts';
import { panelOf } from './tabs.ts';
import { UndoRedoBar } from './shared/undo/UndoRedoBar.tsx';

/** A panel's code comes while the screen around it is drawn. When it fails, the panel itself says so. */
const fetchPanel = (tab: WorkspaceTabId): void =>
  void panelOf(tab)
    .preload?.()
    .catch(() => undefined);

// A subscription reports later changes only, so the tab that is already open at load needs its own
// call.
fetchPanel(WorkspaceNavStore.getState().activeTab);
WorkspaceNavStore.subscribe(({ activeTab }) => fetchPanel(activeTab));

/** Only their code knows what was typed there before a reload. It is named on quitting, also when nobody opens them again. */
const TYPED_INTO: WorkspaceTabId[] = [
  'clients',
  'documents',
  'tools',
  'audit-report',
  'design-engine',
];

/**
 * Browsers keep one navigation entry for each page load. Unless its type is "reload", nothing is
 * fetched ahead, and those panels load when they are opened.
 */
function fetchTypedTexts(): void {
  const [load] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  if (load?.type === 'reload') TYPED_INTO.forEach(fetchPanel);
}

/** The last solution's open tab may be none of the next one's. */
useSolutionStore.subscribe(({ solutionId, currentSolution }, before) => {
  const { activeTab, setActiveTab } = WorkspaceNavStore.getState();
  // The solution store also holds things like the expanded sidebar, so this listener runs for
  // changes that have nothing to do with the solution. An unchanged id gives undefined and ends it
  // here.
  const solution = solutionId === before.solutionId ? undefined : currentSolution();
  if (solution && !offersTab(solution, activeTab)) setActiveTab(OPENING_TAB);
});

/**
 * The address is replaced, not added, so that going back from the picker doesn't land on this
 * empty screen again.
 */
function NoSolution() {
  const navigate = useNavigate();
  return (
    <main id="main-content" className="grid h-dvh place-items-center">
      <EmptyState icon={FolderOpen} title="尚未选择方案" text="请先选择一个行业解决方案">
        <Button look="primary" onClick={() => void navigate('/pick', { replace: true })}>
          选择方案
        </Button>
      </EmptyState>
    </main>
  );
}

/** The panel of the open tab. However much it has to draw, the tab itself answers at once. */
function ActivePanel({ solution }: { solution: SolutionDefinition }) {
  // While a heavy panel is being prepared, this still gives the former tab, and React can drop
  // that work when another tab is pressed. The error boundary is keyed by the same value, so a
  // failure in one panel is gone once another is shown.
  const tab = useDeferredValue(useStore(WorkspaceNavStore, (state) => state.activeTab));
  return (
    <div className="flex min-w-0 flex-1 flex-col">
      {tab !== 'chat' && <OrchestrationPlanStrip solution={solution} />}
      <div data-panel={tab} className="flex min-h-0 flex-1 flex-col">
        <PanelErrorBoundary key={tab} name={tab}>
          <WorkspaceTabRouter tab={tab} />
        </PanelErrorBoundary>
      </div>
    </div>
  );
}

function Screen({ solution }: { solution: SolutionDefinition }) {
  const { sidebarExpanded, toggleSidebar } = useSolutionStore();
  // Read without deferring, so the assistant leaves at once on a tab that doesn't offer it. Its
  // open state is kept meanwhile, and it comes back on the next tab that does.
  const activeTab = useStore(WorkspaceNavStore, (state) => state.activeTab);
  const [assistantOpen, setAssistantOpen] = useState(false);
  // Runs after mounting, not at each change of the solution, for Screen stays mounted then.
  useEffect(fetchTypedTexts, []);
  return (
    <div lang={isTraditional(solution.id) ? 'zh-HK' : undefined} className="relative h-dvh">
      <WorkspaceSidebar />
      {sidebarExpanded && (
        <div
          aria-hidden
          className="absolute inset-0 z-20 bg-window/60 md:hidden"
          onClick={toggleSidebar}
        />
      )}
      <main
        id="main-content"
        aria-label={solution.name}
        className={`flex h-full flex-col ${sidebarExpanded ? 'md:ml-64' : 'ml-16'}`}
      >
        <WorkspaceHeader
          solution={solution}
          assistantOpen={assistantOpen}
          onToggleAssistant={() => setAssistantOpen(!assistantOpen)}
        />
        <div className="flex min-h-0 flex-1">
          <ActivePanel solution={solution} />
          {assistantOpen && showsAskExpert(activeTab) && (
            <AssistantPane onClose={() => setAssistantOpen(false)} />
          )}
        </div>
      </main>
      <UndoRedoBar />
      <FirstQuestions key={solution.id} solution={solution} />
    </div>
  );
}

/** The screen on which a solution's user works: navigation, the open tab's panel, the expert beside it. */
export function Workspace() {
  const solution = useSolutionStore((state) => state.currentSolution());
  // Called before the choice below, with undefined when there is no solution, because hooks must
  // run in the same order at every render.
  useStartUp(solution?.id);
  return solution ? <Screen solution={solution} /> : <NoSolution />;
}
