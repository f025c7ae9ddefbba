/*
 * Decides which of three views the panel shows: the list, the input for one choice or a run. What
 * it shows comes from the runner store under the solution's id, and the views change that store
 * rather than state of their own. Links from elsewhere arrive through the navigation store; they
 * are taken at mount and at each later change, and open the input view.
 */
import { useEffect, useEffectEvent } from 'react';
import { useStore } from 'zustand';
import type { SolutionDefinition, WorkflowDefinition } from '#page/solutions/records.ts';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { preloadMarkdown } from '#page/ui/markdown/index.tsx';
import { stockName, WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import type { TabPanelProps } from '#page/Workspace/shared/panel-props.ts';
import type { Choice } from '../runs/state.ts';
import { openRequest, runnerOf, showList, textIn, useRunners } from '../runs/store.ts';
import { RunInput } from './input/RunInput.tsx';
import { RunnerList } from './RunnerList.tsx';
import { RunView } from './view/RunView.tsx';

function Runner({ solution }: { solution: SolutionDefinition }) {
  const runner = useRunners((runners) => runnerOf(runners, solution.id));
  const { view, choice, run } = runner;
  const stock = useStore(WorkspaceNavStore, (nav) => nav.selectedStock);

  function open(next: Choice, text: string | undefined): void {
    openRequest(solution.id, next, text);
    preloadMarkdown();
  }
  // An emptied text is passed on as undefined, so the selected stock may be offered again. While
  // the user is typing, an empty field stays empty, as ?? below replaces only a missing text.
  const reopen = (next: Choice) => open(next, textIn(runner, next) || undefined);
  /** Stands in the box until something is typed. */
  const offered =
    choice?.workflow && stock ? `请分析 ${[...new Set([stock.ticker, stock.name])].join(' ')}` : '';
  const backToList = () => showList(solution.id);

  /** A link brings its question along, or means the stock that it comes from. */
  function followLink(workflow: WorkflowDefinition): void {
    const nav = WorkspaceNavStore.getState();
    const context = nav.consumePendingWorkflowContext();
    // With a stock selected and no question, undefined is passed even if an older text exists, so
    // the stock's text takes its place.
    if (context || nav.selectedStock) open({ workflow }, context || undefined);
    else reopen({ workflow });
  }

  // The subscription is made once, yet this still sees the current solution and runner.
  const followIntents = useEffectEvent(() => {
    const nav = WorkspaceNavStore.getState();
    // Taken out as it is read, so a later change of the store doesn't open the same link again.
    const workflowId = nav.consumePendingWorkflowId();
    const workflow = solution.workflows.find(({ id }) => id === workflowId);
    if (workflow) followLink(workflow);
    // What came with a link that leads nowhere must not turn up in another workflow.
    else if (workflowId) nav.consumePendingWorkflowContext();
    const scenarioId = nav.consumePendingScenarioId();
    const scenario = solution.scenarios?.find(({ id }) => id === scenarioId);
    if (scenario) reopen({ scenario });
  });
  // The first call serves a link set before the panel was there; the subscription serves those
  // that come while it is open.
  useEffect(() => {
    followIntents();
    return WorkspaceNavStore.subscribe(() => followIntents());
  }, []);

  // The keys have each view begin at its top.
  if (view === 'run' && run) {
    return (
      <Panel key={run.runId}>
        <RunView
          solution={solution}
          run={run}
          onBack={backToList}
          onRunAgain={() => open(run.choice, run.query)}
          onNext={(scenario) =>
            open({ scenario }, run.query.trim() || (run.stock && stockName(run.stock)))
          }
        />
      </Panel>
    );
  }
  if (view === 'input' && choice) {
    return (
      <Panel key={(choice.workflow ?? choice.scenario).id}>
        <RunInput
          solution={solution}
          choice={choice}
          inputText={textIn(runner, choice) ?? offered}
          lastRun={run}
          onBack={backToList}
        />
      </Panel>
    );
  }
  // Also the way out when the view is 'run' or 'input' but its run or choice is missing.
  return (
    <Panel key="list">
      <RunnerList
        solution={solution}
        lastRun={run}
        onWorkflow={(workflow) => reopen({ workflow })}
        onScenario={(scenario) => reopen({ scenario })}
      />
    </Panel>
  );
}

/** Picks a workflow or a scenario, runs it and shows what came of it. */
export function WorkflowRunnerPanel({ solution }: TabPanelProps) {
  // The key gives each solution a fresh Runner, whose effect then looks for links to that
  // solution's workflows.
  return <Runner key={solution.id} solution={solution} />;
}
