import { useEffect, useEffectEvent, useState } from 'react';
import type { Scenario, SolutionDefinition, WorkflowDefinition } from '#page/solutions/records.ts';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { preloadMarkdown } from '#page/ui/markdown/index.tsx';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import type { TabPanelProps } from '#page/Workspace/shared/panel-props.ts';
import { RunInput } from './input/RunInput.tsx';
import type { Choice } from '../runs/state.ts';
import { useRun } from '../runs/use-run.ts';
import { RunnerList } from './RunnerList.tsx';
import { RunView } from './view/RunView.tsx';

function Runner({ solution }: { solution: SolutionDefinition }) {
  const [choice, setChoice] = useState<Choice>();
  const [inputText, setInputText] = useState('');
  const { run, startRun, resetRun } = useRun(solution);

  function open(next: Choice | undefined): void {
    setChoice(next);
    resetRun();
    if (next) preloadMarkdown();
  }
  const backToList = () => open(undefined);
  const runAgain = () => open(choice);

  function openWorkflow(workflow: WorkflowDefinition): void {
    open({ workflow });
    const { consumePendingWorkflowContext, selectedStock: stock } = WorkspaceNavStore.getState();
    const text =
      consumePendingWorkflowContext() || (stock && `请分析 ${stock.ticker} ${stock.name}`);
    if (text) setInputText(text);
  }

  function openScenario(scenario: Scenario): void {
    open({ scenario });
    setInputText('');
  }

  const followIntents = useEffectEvent(() => {
    const nav = WorkspaceNavStore.getState();
    const workflowId = nav.consumePendingWorkflowId();
    const workflow = solution.workflows.find(({ id }) => id === workflowId);
    if (workflow) openWorkflow(workflow);
    // What came with a link that leads nowhere must not turn up in another workflow.
    else if (workflowId) nav.consumePendingWorkflowContext();
    const scenarioId = nav.consumePendingScenarioId();
    const scenario = solution.scenarios?.find(({ id }) => id === scenarioId);
    if (scenario) openScenario(scenario);
  });
  useEffect(() => {
    // oxlint-disable-next-line react/set-state-in-effect -- an intent is taken once, so never while rendering
    followIntents();
    return WorkspaceNavStore.subscribe(() => followIntents());
  }, []);

  // The keys have each view begin at its top.
  if (!choice) {
    return (
      <Panel key="list">
        <RunnerList solution={solution} onWorkflow={openWorkflow} onScenario={openScenario} />
      </Panel>
    );
  }
  const shared = { solution, choice, inputText, onBack: backToList };
  return run ? (
    <Panel key={run.runId}>
      <RunView {...shared} run={run} onRunAgain={runAgain} onScenario={openScenario} />
    </Panel>
  ) : (
    <Panel key={(choice.workflow ?? choice.scenario).id}>
      <RunInput {...shared} onInput={setInputText} onStart={() => startRun(choice, inputText)} />
    </Panel>
  );
}

/** Picks a workflow or a scenario, runs it and shows what came of it. Nothing outlives the panel or its solution. */
export function WorkflowRunnerPanel({ solution }: TabPanelProps) {
  return <Runner key={solution.id} solution={solution} />;
}
