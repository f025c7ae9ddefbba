import { create } from 'zustand';
import { onUserChange } from '#page/session/fresh-start.ts';
import { outliveReload } from '#page/session/outlive-reload.ts';
import { mergeDoneAnswers } from './service/answers.ts';
import { isDone, stepKey, waitsForPerson, type WorkflowStepResult } from './records.ts';
import type { Choice, RunState } from './state.ts';

/** What the runner of one solution shows, and its last run. Both outlive the panel. */
interface Runner {
  view: 'list' | 'input' | 'run';
  /** What the input view is for. */
  choice?: Choice | undefined;
  inputText: string;
  /** Under way, or with its report until the next start. */
  run?: RunState | undefined;
}

const untouched: Runner = { view: 'list', inputText: '' };

/** By solution id. */
export const useRunners = create<Record<string, Runner>>()(() => ({}));

onUserChange(() => {
  for (const { run } of Object.values(useRunners.getState())) run?.cancel.abort();
  useRunners.setState({}, true);
});
outliveReload('runners', useRunners, (runners) =>
  Object.fromEntries(
    Object.entries(runners).map(([solutionId, { view, choice, inputText }]) => [
      solutionId,
      view === 'input' ? { view, choice, inputText } : { view: 'list', inputText },
    ]),
  ),
);

export const runnerOf = (runners: Record<string, Runner>, solutionId: string): Runner =>
  runners[solutionId] ?? untouched;

export const changeRunner = (solutionId: string, change: Partial<Runner>): void =>
  useRunners.setState((runners) => ({
    [solutionId]: { ...runnerOf(runners, solutionId), ...change },
  }));

/** A cancelled run has no effect any more, also where its engine doesn't know that yet. */
export const changeRun = (
  solutionId: string,
  { signal }: AbortController,
  change: (run: RunState) => Partial<RunState>,
): void => {
  const { run } = runnerOf(useRunners.getState(), solutionId);
  if (run && !signal.aborted) changeRunner(solutionId, { run: { ...run, ...change(run) } });
};

/** The steps of a run that ended early and can go on: another start need not ask, and pay, for them again. */
export function finishedSteps(
  run: RunState | undefined,
  choice: Choice | undefined,
  query: string,
): WorkflowStepResult[] | undefined {
  const result = run?.runResult;
  if (!result || result.success || waitsForPerson(result)) return undefined;
  const same =
    run.choice.workflow?.id === choice?.workflow?.id && run.query.trim() === query.trim();
  const finished = result.steps.filter(isDone);
  return same && finished.length > 0 ? finished : undefined;
}

function resultSoFar({ choice, stepStatuses, stepTexts, runStartMs }: RunState) {
  const { workflow } = choice;
  if (!workflow) return undefined;
  const steps = workflow.steps.map((step, index): WorkflowStepResult => {
    const stepId = stepKey(step, index);
    const status = stepStatuses[stepId] ?? 'pending';
    return isDone({ status })
      ? { stepId, status, answer: stepTexts[stepId] ?? '' }
      : { stepId, status: 'pending' };
  });
  if (!steps.some(isDone)) return undefined;
  return {
    success: false,
    workflowId: workflow.id,
    mode: workflow.mode ?? 'sequential',
    steps,
    mergedAnswer: mergeDoneAnswers(steps),
    error: '执行已取消，已完成步骤的结果仍然保留。',
    totalDurationMs: Date.now() - runStartMs,
  };
}

/** Leads back to the request. What the run has finished stays; without that it leaves no trace. */
export function cancelRun(solutionId: string): void {
  const { run } = runnerOf(useRunners.getState(), solutionId);
  if (!run) return;
  run.cancel.abort();
  const runResult = resultSoFar(run);
  const steps = runResult?.steps.map(({ stepId, status }) => [stepId, status]);
  changeRunner(solutionId, {
    view: 'input',
    choice: run.choice,
    inputText: run.query,
    run: runResult && {
      ...run,
      view: 'done',
      seen: true,
      runResult,
      stepStatuses: Object.fromEntries(steps ?? []),
    },
  });
}
