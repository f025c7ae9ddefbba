import { failureText } from '#page/service/errors.ts';
import type { ExpertOfKind } from '#page/solutions/records.ts';
import { NEEDS_PERSON_TEXT, NOT_RUN_TEXT } from '../errors.ts';
import { expertOf, isDone, type Run, type WorkflowStepResult } from '../records.ts';
import { askStepExpert } from './ask-step.ts';

async function runStep(run: Run, step: ExpertOfKind, record: WorkflowStepResult, earlier?: string) {
  const began = Date.now();
  record.status = 'running';
  record.error = undefined;
  run.notify(record.stepId, 'running');
  const query = earlier ? `${run.query}\n\n[上一步分析结果]\n${earlier}` : run.query;
  try {
    record.answer = await askStepExpert(run, step, query);
    record.expert = expertOf(step);
    record.status = 'done';
  } catch (error) {
    run.signal?.throwIfAborted();
    record.error = failureText(error, '请求失败');
    record.status = 'error';
  }
  record.durationMs = Date.now() - began;
  run.notify(record.stepId, record.status, record.error ?? record.answer);
}

/** No expert may answer in a person's place, and what follows must wait for that person. */
function stopForPerson(run: Run, record: WorkflowStepResult): void {
  record.status = 'error';
  record.error = NEEDS_PERSON_TEXT;
  run.notify(record.stepId, 'error', NEEDS_PERSON_TEXT);
  for (const later of run.records.slice(run.records.indexOf(record) + 1)) {
    if (later.status !== 'running' && later.error !== NOT_RUN_TEXT) continue;
    later.status = 'pending';
    later.error = undefined;
    run.notify(later.stepId, 'pending');
  }
}

/** Asks for every step that isn't done, one after the other, whatever the workflow's mode. */
async function askOpenSteps(
  run: Run,
  source: (before: WorkflowStepResult[]) => WorkflowStepResult | undefined,
): Promise<void> {
  for (const [index, step] of run.workflow.steps.entries()) {
    const record = run.records[index]!;
    if (isDone(record)) continue;
    if (!step.agent || step.mode) {
      stopForPerson(run, record);
      return;
    }
    await runStep(run, step, record, source(run.records.slice(0, index))?.answer);
  }
}

/** Without a stream: each step is given the answer of the one just before it. */
export const runWorkflowStepByStep = (run: Run): Promise<void> =>
  askOpenSteps(run, (before) => before.at(-1));

/** After a stream that ended early: each step is given the nearest answer that there is. */
export const resumeWorkflowSteps = (run: Run): Promise<void> =>
  askOpenSteps(run, (before) => before.findLast(({ answer }) => answer));
