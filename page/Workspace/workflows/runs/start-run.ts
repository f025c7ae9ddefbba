/*
 * Starts a run of a workflow or scenario for one solution and drives it to its end, with its state
 * in the runners store instead of a component. `startRun` aborts the solution's previous run,
 * stores a fresh state and gives `execute` a set of callbacks that write back through `changeRun`,
 * which drops changes once this run's signal is aborted. When the execution settles, the run goes
 * into history, its efficiency is recorded and its answered text may leave the box, in that order.
 */
import { whileUnderWay } from '#page/service/under-way.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import { executeScenario } from './execute-scenario.ts';
import { executeWorkflow } from './execute-workflow.ts';
import { keepInHistory, nameOf, recordEfficiency } from './keep.ts';
import { stepKey, type WorkflowStepResult } from './records.ts';
import { errorOf } from './service/failures.ts';
import { newClientRunId } from './service/fields.ts';
import type { ActiveRun, Choice, RunState } from './state.ts';
import {
  changeRun,
  changeRunner,
  clearAnswered,
  finishedSteps,
  runnerOf,
  useRunners,
} from './store.ts';
import {
  makeTraceEvent,
  mergeTraceEvents,
  subscribeRunEvents,
  type RunTraceEvent,
} from './trace.ts';

const EVENTS_KEPT = 50;

async function execute(run: ActiveRun, { workflow, scenario }: Choice): Promise<void> {
  try {
    await (workflow ? executeWorkflow(run, workflow) : executeScenario(run, scenario));
  } catch (error) {
    const failure = errorOf(error);
    run.update(() => ({ error: failure }));
    run.recordTraceEvent({
      type: 'run.failed',
      label: '执行异常',
      detail: failure.text,
      workflowId: workflow?.id,
      scenarioId: scenario?.id,
      durationMs: run.elapsedMs(),
      metadata: { solutionId: run.solution.id },
    });
  }
  // Reached after a failure as well, so an error can't leave the run at 'running'. `clearAnswered`
  // does nothing before the view is 'done', so this has to come before the follow-up in
  // `startRun`.
  run.update(() => ({ view: 'done' }));
}

/** A stock chosen elsewhere is this run's only when the request names it, or leaves the choice to it. */
function stockOf({ scenario }: Choice, query: string) {
  const stock = WorkspaceNavStore.getState().selectedStock;
  const text = query.trim();
  // A plain, case-sensitive substring test. An empty ticker or name is skipped first, since any
  // text includes the empty string.
  const isNamed = [stock?.ticker, stock?.name].some((name) => name && text.includes(name));
  return stock && (text ? isNamed : scenario?.apiEndpoint) ? stock : undefined;
}

/**
 * A continued run takes over its predecessor's stock and `firstRunId`, and adds up the time: 2000
 * ms in `earlierMs` and 3000 ms in the last result give 5000.
 */
function newRun(choice: Choice, query: string, continued: RunState | undefined): RunState {
  const runId = newClientRunId();
  const finished = finishedSteps(continued, choice, query) ?? [];
  return {
    choice,
    query,
    stock: continued ? continued.stock : stockOf(choice, query),
    view: 'running',
    seen: false,
    cancel: new AbortController(),
    runId,
    firstRunId: continued?.firstRunId ?? runId,
    runStartMs: Date.now(),
    earlierMs: continued ? continued.earlierMs + (continued.runResult?.totalDurationMs ?? 0) : 0,
    steps: (choice.workflow?.steps ?? []).map((step, index): WorkflowStepResult => {
      // Matched by key, not by position: the finished steps come without the unfinished ones, so
      // their indexes can differ from the workflow's.
      const stepId = stepKey(step, index);
      return finished.find((one) => one.stepId === stepId) ?? { stepId, status: 'pending' };
    }),
    events: [],
  };
}

/**
 * Shows the new run in place of the solution's last one, which ends. What a `continued` one has finished isn't asked
 * for again.
 */
export function startRun(
  solution: SolutionDefinition,
  choice: Choice,
  query: string,
  continued?: RunState,
): void {
  // `changeRun` writes to whatever run the solution currently has and checks only the caller's
  // signal. Without this abort, late updates of the old run would land in the new one.
  runnerOf(useRunners.getState(), solution.id).run?.cancel.abort();
  const run = newRun(choice, query, continued);
  const { runId, runStartMs, cancel } = run;
  const { signal } = cancel;
  changeRunner(solution.id, { view: 'run', run });

  const elapsedMs = () => Date.now() - runStartMs;
  const update: ActiveRun['update'] = (change) => changeRun(solution.id, cancel, change);

  // The merged list is sorted oldest first, so the slice drops the oldest: the 51st event pushes
  // out the first.
  const addEvent = (event: RunTraceEvent) =>
    update(({ events }) => ({ events: mergeTraceEvents(events, [event]).slice(-EVENTS_KEPT) }));

  let sequence = 0;
  // The newest event by step. Events without a step share the `undefined` key.
  const newest = new Map<string | undefined, RunTraceEvent>();
  // The last time given out. Two new events at millisecond 1000 get 1000 and 1001.
  let last = 0;
  const recordTraceEvent: ActiveRun['recordTraceEvent'] = (fields) => {
    sequence += 1;
    const before = newest.get(fields.stepId);
    // A step that says more of its newest event doesn't move it.
    let timestamp = before && before.id === fields.id ? before.timestamp : undefined;
    if (!timestamp) {
      // Events of one millisecond would be sorted by their ids, and a run's end not come last.
      last = Math.max(Date.now(), last + 1);
      timestamp = new Date(last).toISOString();
    }
    // `sequence` becomes part of the generated id, so events that bring no id of their own don't
    // replace each other.
    const event = makeTraceEvent({ ...fields, runId, sequence, timestamp });
    newest.set(event.stepId, event);
    addEvent(event);
  };

  const keep = (): RunState | undefined => {
    // Read afresh from the store: each update replaces the run with a copy, and the `run` made
    // above stays as it was at the start.
    const { run: now } = runnerOf(useRunners.getState(), solution.id);
    if (!now || signal.aborted) return undefined;
    keepInHistory(solution, now);
    return now;
  };

  subscribeRunEvents(runId, addEvent, { signal });
  const active = { solution, query, runId, signal, elapsedMs, update, recordTraceEvent, keep };
  const executing = execute({ ...active, earlier: run.steps }, choice);
  void whileUnderWay(`工作流「${nameOf(run)}」`, executing, signal).then(() => {
    // Undefined for an aborted run, which therefore records no efficiency and leaves the boxes
    // alone.
    const ended = keep();
    if (!ended) return;
    recordEfficiency(solution, ended);
    clearAnswered(solution.id);
  });
}
