/*
 * Takes a workflow from its start event to its closing event and keeps the run's state and trace
 * up to date meanwhile. While runSolutionWorkflow is at work, handleStep passes each change on to
 * both. Once it returns, its result replaces the steps in the state, each step is recorded again
 * in its final wording, and the outcome picks the closing event.
 */
import type { WorkflowDefinition } from '#page/solutions/records.ts';
import {
  isDone,
  outcomeOf,
  shownStatus,
  stepKey,
  type StepListener,
  type WorkflowStepResult,
} from './records.ts';
import { runSolutionWorkflow } from './service/run-workflow.ts';
import type { ActiveRun } from './state.ts';
import type { TraceFields } from './trace.ts';

/**
 * A step still running when the run ends has no final words, so recordStep adds nothing for it.
 */
const STEP_EVENTS = {
  running: { type: 'step.started', live: '开始执行：', final: undefined },
  done: { type: 'step.completed', live: '完成步骤：', final: '步骤完成：' },
  waiting: { type: 'step.waiting', live: '需人工确认：', final: '需人工确认：' },
  error: { type: 'step.failed', live: '步骤异常：', final: '步骤失败：' },
} as const;

export async function executeWorkflow(run: ActiveRun, workflow: WorkflowDefinition): Promise<void> {
  const { solution, runId, signal, update, recordTraceEvent } = run;
  const { id: workflowId, name } = workflow;
  // Keyed the way stepId is looked up below: a step without an id at index 2 is found under
  // "step_2".
  const steps = new Map(workflow.steps.map((step, index) => [stepKey(step, index), step]));
  const about = { workflowId, metadata: { solutionId: solution.id } };

  /** A step has one event of each kind, however often it reports. */
  function recordStep(
    result: WorkflowStepResult,
    when: 'live' | 'final',
    more: Partial<TraceFields>,
  ) {
    const { stepId, expert } = result;
    const status = shownStatus(result);
    if (status === 'pending') return;
    const { type, [when]: words } = STEP_EVENTS[status];
    if (!words) return;
    const step = steps.get(stepId);
    // The id leaves out whether the report is live or final, so both reports of a completed step
    // carry the same id, while its start has another because the type differs.
    recordTraceEvent({
      id: `${runId}-local-${type}-${workflowId}-${stepId}`,
      type,
      label: words + (step?.label ?? stepId),
      workflowId,
      stepId,
      agentId: step?.agent ?? expert,
      ...more,
    });
  }

  const handleStep: StepListener = (changed) => {
    // The engine goes on writing into its own record.
    const now = { ...changed };
    // Only the step with this id is replaced; the others keep their objects.
    update((state) => ({
      steps: state.steps.map((step) => (step.stepId === now.stepId ? now : step)),
    }));
    recordStep(now, 'live', { detail: now.error?.text ?? now.answer });
    // True for done and for handed over to a person, not for each piece of a streamed answer. A
    // step that stopped the run has status 'error' and doesn't count.
    if (isDone(now)) run.keep();
  };

  recordTraceEvent({
    type: 'run.started',
    label: `启动流程：${name}`,
    detail: `${steps.size} 个步骤 · ${solution.name}`,
    ...about,
  });
  const result = await runSolutionWorkflow({
    solutionId: solution.id,
    workflow,
    query: run.query,
    earlier: run.earlier,
    onStepUpdate: handleStep,
    signal,
    clientRunId: runId,
  });

  const outcome = outcomeOf(result);
  // The run's own error comes first, then that of the first step that has one.
  const reason = result.error ?? result.steps.find(({ error }) => error)?.error;
  // Only a run that failed altogether takes over a step's error. A partial one leaves it with the
  // step.
  update(() => ({
    runResult: result,
    error: outcome === 'failed' ? reason : result.error,
    steps: result.steps,
  }));
  for (const step of result.steps)
    recordStep(step, 'final', { detail: step.error?.text, durationMs: step.durationMs });
  // Counted as shown, so a step at which the run stopped for a person is waiting, not failed. Two
  // steps done and a third stopped give "2/3 步完成，1 步需人工确认".
  const shown = result.steps.map(shownStatus);
  const waiting = shown.filter((status) => status === 'waiting').length;
  const done = shown.filter((status) => status === 'done').length;
  const detail = `${done}/${steps.size} 步完成`;
  // The Record type demands an ending for each outcome, so a new one won't compile without its
  // event.
  const endings: Record<typeof outcome, TraceFields> = {
    done: { type: 'run.completed', label: `流程完成：${name}`, detail },
    waiting: {
      type: 'run.waiting',
      label: `流程需人工确认：${name}`,
      detail: `${detail}，${waiting} 步需人工确认`,
    },
    partial: {
      type: 'run.failed',
      label: `流程未完全完成：${name}`,
      detail: result.error?.text ?? '部分步骤异常或超时',
    },
    failed: { type: 'run.failed', label: `流程执行失败：${name}`, detail: reason?.text },
  };
  recordTraceEvent({ ...endings[outcome], durationMs: result.totalDurationMs, ...about });
}
