import { create } from 'zustand';
import { onUserChange } from '#page/session/fresh-start.ts';
import { outliveReload } from '#page/session/outlive-reload.ts';
import { runError } from './errors.ts';
import { mergeDoneAnswers } from './service/answers.ts';
import { isDone, stoppedForPerson, type WorkflowStepResult } from './records.ts';
import { outcomeOfRun, type Choice, type RunState } from './state.ts';

/** What the runner of one solution shows, and its last run. Both outlive the panel. */
interface Runner {
  view: 'list' | 'input' | 'run';
  /** What the input view is for. */
  choice?: Choice | undefined;
  /** What stands in the box of each workflow and scenario: one client's text never shows in another's. */
  texts: Record<string, string | undefined>;
  /** Under way, or with its report until the next start. */
  run?: RunState | undefined;
}

const untouched: Runner = { view: 'list', texts: {} };

/** By solution id. */
export const useRunners = create<Record<string, Runner>>()(() => ({}));

onUserChange(() => {
  for (const { run } of Object.values(useRunners.getState())) run?.cancel.abort();
  useRunners.setState({}, true);
});
outliveReload('runners', useRunners, (runners) =>
  Object.fromEntries(
    Object.entries(runners).map(([solutionId, { view, choice, texts }]) => [
      solutionId,
      view === 'input' ? { view, choice, texts } : { view: 'list', texts },
    ]),
  ),
);

export const runnerOf = (runners: Record<string, Runner>, solutionId: string): Runner =>
  runners[solutionId] ?? untouched;

export const changeRunner = (solutionId: string, change: Partial<Runner>): void =>
  useRunners.setState((runners) => ({
    [solutionId]: { ...runnerOf(runners, solutionId), ...change },
  }));

const keyOf = ({ workflow, scenario }: Choice): string =>
  workflow ? `workflow/${workflow.id}` : `scenario/${scenario.id}`;

/** Undefined until something is typed there. */
export const textIn = ({ texts }: Runner, choice: Choice): string | undefined =>
  texts[keyOf(choice)];

export function setText(solutionId: string, choice: Choice, text: string | undefined): void {
  const { texts } = runnerOf(useRunners.getState(), solutionId);
  changeRunner(solutionId, { texts: { ...texts, [keyOf(choice)]: text } });
}

/** What is answered leaves its box, where the next client's request begins; but not under the user's eyes. */
export function clearAnswered(solutionId: string): void {
  const runner = runnerOf(useRunners.getState(), solutionId);
  const { view, choice, run } = runner;
  if (run?.view !== 'done' || !['done', 'waiting'].includes(outcomeOfRun(run))) return;
  if (finishedSteps(run, run.choice, run.query)) return;
  const isOpen = view === 'input' && choice && keyOf(choice) === keyOf(run.choice);
  if (!isOpen && textIn(runner, run.choice) === run.query)
    setText(solutionId, run.choice, undefined);
}

export function showList(solutionId: string): void {
  changeRunner(solutionId, { view: 'list' });
  clearAnswered(solutionId);
}

/** Shows the request for it, with this text in its box. */
export function openRequest(solutionId: string, choice: Choice, text: string | undefined): void {
  setText(solutionId, choice, text);
  changeRunner(solutionId, { view: 'input', choice });
}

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
  if (!result || result.success) return undefined;
  const same =
    run.choice.workflow?.id === choice?.workflow?.id && run.query.trim() === query.trim();
  // Whoever goes on behind a person's step says that it is done.
  const finished = result.steps.flatMap((step) =>
    stoppedForPerson(step)
      ? { stepId: step.stepId, status: 'done' as const, approved: true as const }
      : isDone(step)
        ? step
        : [],
  );
  return same && finished.length > 0 && finished.length < result.steps.length
    ? finished
    : undefined;
}

function resultSoFar({ choice, runStartMs, ...run }: RunState) {
  const { workflow } = choice;
  if (!workflow || !run.steps.some(isDone)) return undefined;
  const steps = run.steps.map((step): WorkflowStepResult =>
    isDone(step) ? step : { stepId: step.stepId, status: 'pending' },
  );
  return {
    success: false,
    workflowId: workflow.id,
    mode: workflow.mode ?? 'sequential',
    steps,
    mergedAnswer: mergeDoneAnswers(steps),
    error: runError('cancelled', '执行已取消，已完成步骤的结果仍然保留。'),
    totalDurationMs: Date.now() - runStartMs,
  };
}

/** Leads back to the request. What the run has finished stays; without that it leaves no trace. */
export function cancelRun(solutionId: string): void {
  const { run } = runnerOf(useRunners.getState(), solutionId);
  if (!run) return;
  run.cancel.abort();
  const runResult = resultSoFar(run);
  openRequest(solutionId, run.choice, run.query);
  changeRunner(solutionId, {
    run: runResult && { ...run, view: 'done', seen: true, runResult, steps: runResult.steps },
  });
}
