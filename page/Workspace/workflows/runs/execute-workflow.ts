import type { WorkflowDefinition } from '#page/solutions/records.ts';
import { NEEDS_PERSON_TEXT } from './errors.ts';
import {
  isDone,
  isWaiting,
  stepKey,
  waitsForPerson,
  type StepListener,
  type WorkflowStepResult,
} from './records.ts';
import { runSolutionWorkflow } from './service/run-workflow.ts';
import type { ActiveRun } from './state.ts';
import type { TraceFields } from './trace.ts';

const STEP_EVENTS = {
  running: { type: 'step.started', live: '开始执行：', final: undefined },
  done: { type: 'step.completed', live: '完成步骤：', final: '步骤完成：' },
  waiting: { type: 'step.started', live: '等待人工确认：', final: '等待人工确认：' },
  error: { type: 'step.failed', live: '步骤异常：', final: '步骤失败：' },
} as const;

export async function executeWorkflow(run: ActiveRun, workflow: WorkflowDefinition): Promise<void> {
  const { solution, runId, signal, update, recordTraceEvent } = run;
  const { id: workflowId, name } = workflow;
  const steps = new Map(workflow.steps.map((step, index) => [stepKey(step, index), step]));
  const about = { workflowId, metadata: { solutionId: solution.id } };

  /** A step has one event of each kind, however often it reports. */
  function recordStep(
    result: WorkflowStepResult,
    when: 'live' | 'final',
    more: Partial<TraceFields>,
  ) {
    const { stepId, status, expert } = result;
    if (status === 'pending') return;
    const { type, [when]: words } = STEP_EVENTS[status];
    if (!words) return;
    const step = steps.get(stepId);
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

  const handleStepStatus: StepListener = (stepId, status, text) => {
    update(({ stepStatuses, stepTexts }) => ({
      stepStatuses: { ...stepStatuses, [stepId]: status },
      stepTexts: text ? { ...stepTexts, [stepId]: text } : stepTexts,
    }));
    recordStep({ stepId, status }, 'live', { detail: text });
  };

  recordTraceEvent({
    type: 'run.started',
    label: `启动流程：${name}`,
    detail: `${steps.size} 个步骤 · ${solution.id}`,
    ...about,
  });
  const result = await runSolutionWorkflow({
    solutionId: solution.id,
    workflow,
    query: run.query,
    earlier: run.earlier,
    onStepUpdate: handleStepStatus,
    signal,
    clientRunId: runId,
  });

  update(() => ({
    runResult: result,
    errorText: result.error,
    stepStatuses: Object.fromEntries(result.steps.map(({ stepId, status }) => [stepId, status])),
  }));
  for (const step of result.steps)
    recordStep(step, 'final', { detail: step.error, durationMs: step.durationMs });
  const waiting = result.steps.filter(isWaiting).length;
  const done = result.steps.filter(isDone).length - waiting;
  const ending: TraceFields = result.success
    ? {
        type: 'run.completed',
        label: `流程完成：${name}`,
        detail: `${done}/${steps.size} 步完成${waiting > 0 ? `，${waiting} 步待人工确认` : ''}`,
      }
    : {
        type: 'run.failed',
        label: `流程未完全完成：${name}`,
        detail: result.error ?? (waitsForPerson(result) ? NEEDS_PERSON_TEXT : '部分步骤异常或超时'),
      };
  recordTraceEvent({ ...ending, durationMs: result.totalDurationMs, ...about });
  if (done > 0) run.recordEfficiency(name);
}
