/*
 * Offers a React hook that holds a single run in component state. `startRun` cancels the run
 * before, shows an empty one and lets `execute` drive the workflow or scenario through callbacks
 * that write into that state. Each callback is bound to its run's id, so what a replaced run still
 * reports is dropped. Events recorded here and events from the service are kept in separate lists,
 * each merged, sorted and cut to the same length.
 */
import { useEffect, useRef, useState } from 'react';
import { askBackEnd } from '#page/service/bridge.ts';
import { failureText } from '#page/service/errors.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { newClientRunId } from './fields.ts';
import { executeScenario } from './execute-scenario.ts';
import { executeWorkflow } from './execute-workflow.ts';
import type { ActiveRun, Choice, RunState } from './state.ts';
import {
  makeTraceEvent,
  mergeTraceEvents,
  subscribeRunEvents,
  type RunTraceEvent,
} from './trace.ts';

const EVENTS_KEPT = 50;

/**
 * An event with a known id replaces the earlier one; beyond 50 the oldest go, as the merged list
 * is sorted oldest first.
 */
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
  // Also reached after a caught error, so a failed run doesn't stay at 'running'.
  run.update(() => ({ view: 'done' }));
}

/** One run at a time. It ends with the component, and a cancelled one leaves no trace. */
export function useRun(solution: SolutionDefinition) {
  const [run, setRun] = useState<RunState>();
  // A ref, because a new controller needs no drawing, and the cleanup at unmount must find the
  // latest one instead of that of the first render.
  const cancel = useRef<AbortController>(undefined);
  useEffect(() => () => cancel.current?.abort(), []);

  // Later updates of the aborted run find no state with their id, so the cleared run doesn't come
  // back.
  function resetRun(): void {
    cancel.current?.abort();
    setRun(undefined);
  }

  function startRun(choice: Choice, query: string): void {
    cancel.current?.abort();
    cancel.current = new AbortController();
    // Taken out of the ref here, so that this run's callbacks keep their own signal when a later
    // start replaces the controller.
    const { signal } = cancel.current;
    const runId = newClientRunId();
    const runStartMs = Date.now();
    let sequence = 0;
    let last = { id: '', time: 0 };
    setRun({
      view: 'running',
      runId,
      runStartMs,
      stepStatuses: {},
      stepTexts: {},
      localEvents: [],
      serviceEvents: [],
    });

    const elapsedMs = () => Date.now() - runStartMs;
    // The updater form sees the state that earlier queued changes have left, so several updates in
    // a row don't overwrite each other.
    const update: ActiveRun['update'] = (change) =>
      setRun((shown) => (shown?.runId === runId ? { ...shown, ...change(shown) } : shown));
    const recordTraceEvent: ActiveRun['recordTraceEvent'] = (fields) => {
      sequence += 1;
      // Events of one millisecond would be sorted by their ids, and a run's end not come last.
      const time = Math.max(Date.now(), fields.id === last.id ? last.time : last.time + 1);
      // After an event at 1000, another in the same millisecond gets 1001, while a repeat of that
      // newest id may stay at 1000. Only the newest id is remembered: a repeat of an older one
      // counts as new and moves to the end.
      const timestamp = new Date(time).toISOString();
      const event = makeTraceEvent({ ...fields, runId, sequence, timestamp });
      last = { id: event.id, time };
      update(({ localEvents }) => ({ localEvents: withEvent(localEvents, event) }));
    };
    const recordEfficiency = (taskName: string) => {
      // A run cancelled on the way would report a time that says nothing about the finished task.
      if (signal.aborted) return;
      const times = {
        assistedMs: elapsedMs(),
        manualMs: null,
        timestamp: new Date().toISOString(),
      };
      void askBackEnd(({ miner }) =>
        miner.recordEfficiency({ solutionId: solution.id, taskName, ...times }),
      );
    };

    subscribeRunEvents(
      runId,
      (event) =>
        update(({ serviceEvents }) => ({ serviceEvents: withEvent(serviceEvents, event) })),
      { signal },
    );
    // Not awaited: errors from the engine are caught inside `execute` and reach the user through
    // the run's state.
    void execute(
      { solution, query, runId, signal, elapsedMs, update, recordTraceEvent, recordEfficiency },
      choice,
    );
  }

  return { run, startRun, resetRun };
}
