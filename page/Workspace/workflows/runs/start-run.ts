import { askBackEnd } from '#page/service/bridge.ts';
import { failureText } from '#page/service/errors.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { executeScenario } from './execute-scenario.ts';
import { executeWorkflow } from './execute-workflow.ts';
import { newClientRunId } from './service/fields.ts';
import type { WorkflowStepResult } from './records.ts';
import type { ActiveRun, Choice, RunState } from './state.ts';
import { changeRun, changeRunner, runnerOf, useRunners } from './store.ts';
import {
  makeTraceEvent,
  mergeTraceEvents,
  subscribeRunEvents,
  type RunTraceEvent,
} from './trace.ts';

const EVENTS_KEPT = 50;

const withEvent = (events: RunTraceEvent[], event: RunTraceEvent) =>
  mergeTraceEvents(events, [event]).slice(-EVENTS_KEPT);

async function execute(run: ActiveRun, { workflow, scenario }: Choice): Promise<void> {
  try {
    await (workflow ? executeWorkflow(run, workflow) : executeScenario(run, scenario));
  } catch (error) {
    const errorText = failureText(error, '执行失败');
    run.update(() => ({ errorText }));
    run.recordTraceEvent({
      type: 'run.failed',
      label: '执行异常',
      detail: errorText,
      workflowId: workflow?.id,
      scenarioId: scenario?.id,
      durationMs: run.elapsedMs(),
      metadata: { solutionId: run.solution.id },
    });
  }
  run.update(() => ({ view: 'done' }));
}

function newRun(choice: Choice, query: string, earlier: WorkflowStepResult[]): RunState {
  const known = <Value>(value: (step: WorkflowStepResult) => Value) =>
    Object.fromEntries(earlier.map((step) => [step.stepId, value(step)]));
  return {
    choice,
    query,
    view: 'running',
    seen: false,
    cancel: new AbortController(),
    runId: newClientRunId(),
    runStartMs: Date.now(),
    stepStatuses: known(({ status }) => status),
    stepTexts: known(({ answer = '' }) => answer),
    localEvents: [],
    serviceEvents: [],
  };
}

/** Shows the new run in place of the solution's last one, which ends. `earlier` steps aren't asked for again. */
export function startRun(
  solution: SolutionDefinition,
  choice: Choice,
  query: string,
  earlier: WorkflowStepResult[] = [],
): void {
  runnerOf(useRunners.getState(), solution.id).run?.cancel.abort();
  const run = newRun(choice, query, earlier);
  const { runId, runStartMs, cancel } = run;
  const { signal } = cancel;
  changeRunner(solution.id, { view: 'run', run });

  const elapsedMs = () => Date.now() - runStartMs;
  const update: ActiveRun['update'] = (change) => changeRun(solution.id, cancel, change);

  let sequence = 0;
  const reported = new Map<string | undefined, number>();
  let last = 0;
  const recordTraceEvent: ActiveRun['recordTraceEvent'] = (fields) => {
    sequence += 1;
    // An event that is reported again happened when it was reported first. Those of one millisecond would be sorted by
    // their ids, and a run's end not come last.
    const time = reported.get(fields.id) ?? Math.max(Date.now(), last + 1);
    last = Math.max(last, time);
    const timestamp = new Date(time).toISOString();
    const event = makeTraceEvent({ ...fields, runId, sequence, timestamp });
    reported.set(event.id, time);
    update(({ localEvents }) => ({ localEvents: withEvent(localEvents, event) }));
  };

  const recordEfficiency = (taskName: string) => {
    if (signal.aborted) return;
    const times = { assistedMs: elapsedMs(), manualMs: null, timestamp: new Date().toISOString() };
    void askBackEnd(({ miner }) =>
      miner.recordEfficiency({ solutionId: solution.id, taskName, ...times }),
    );
  };

  subscribeRunEvents(
    runId,
    (event) => update(({ serviceEvents }) => ({ serviceEvents: withEvent(serviceEvents, event) })),
    { signal },
  );
  void execute(
    {
      solution,
      query,
      earlier,
      runId,
      signal,
      elapsedMs,
      update,
      recordTraceEvent,
      recordEfficiency,
    },
    choice,
  );
}
