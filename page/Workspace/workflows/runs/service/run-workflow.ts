/*
 * Decides how a workflow is run and gathers the result. `runSolutionWorkflow` makes one record per
 * step, and the stream and the step-by-step run both write into that same array. `runPhases` picks
 * between them by which records are done, and the array then goes back to the caller as the steps.
 */
import { mergeDoneAnswers } from './answers.ts';
import { sharedFields } from './fields.ts';
import {
  isDone,
  stepKey,
  type Run,
  type WorkflowRequest,
  type WorkflowRunResult,
  type WorkflowStepResult,
} from '../records.ts';
import { resumeWorkflowSteps, runWorkflowStepByStep } from './step-by-step.ts';
import { runWorkflowStream, type StreamOutcome } from './stream.ts';

async function runPhases(run: Run): Promise<StreamOutcome> {
  // Steps finished in an earlier run are kept; a stream would run the whole workflow again.
  if (run.records.some(isDone)) {
    await resumeWorkflowSteps(run);
    return {};
  }
  const streamed = await runWorkflowStream(run);
  if (streamed === 'unavailable') await runWorkflowStepByStep(run);
  else if (run.records.every(isDone)) return { mergedAnswer: streamed.mergedAnswer };
  else if (run.records.some(isDone)) await resumeWorkflowSteps(run);
  else return streamed;
  return {};
}

/**
 * Runs a workflow as one stream, and step by step where that fails. Failures come back in the result;
 * only the caller's cancellation may be thrown.
 */
export async function runSolutionWorkflow({
  onStepUpdate: notify = () => undefined,
  params = {},
  earlier = [],
  ...request
}: WorkflowRequest): Promise<WorkflowRunResult> {
  const { workflow } = request;
  const began = Date.now();
  const records = workflow.steps.map((step, index): WorkflowStepResult => {
    const stepId = stepKey(step, index);
    const finished = earlier.find((one) => one.stepId === stepId && isDone(one));
    // Copied, because a run changes its records and the caller's earlier results should keep their
    // fields.
    return finished ? { ...finished } : { stepId, status: 'pending' };
  });
  const shared = sharedFields(request.clientRunId);
  const { mergedAnswer, error } = await runPhases({ ...request, params, shared, records, notify });
  return {
    success: records.every(isDone),
    workflowId: workflow.id,
    mode: workflow.mode ?? 'sequential',
    steps: records,
    mergedAnswer: mergedAnswer ?? mergeDoneAnswers(records),
    error,
    totalDurationMs: Date.now() - began,
  };
}
