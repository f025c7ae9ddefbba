import type { ExpertOfKind, WorkflowStep } from '#page/solutions/records.ts';
import { runError } from '../errors.ts';
import { expertOf, isDone, needsPerson, type Run, type WorkflowStepResult } from '../records.ts';
import { askStepExpert } from './ask-step.ts';
import { errorOf } from './failures.ts';

async function runStep(
  run: Run,
  step: WorkflowStep & ExpertOfKind,
  record: WorkflowStepResult,
  earlier?: string,
) {
  const began = Date.now();
  record.status = 'running';
  record.error = undefined;
  run.notify(record);
  const query = earlier ? `${run.query}\n\n[上一步分析结果]\n${earlier}` : run.query;
  try {
    record.answer = await askStepExpert(run, step, query);
    record.expert = expertOf(step);
    record.error = needsPerson(step) ? runError('person') : undefined;
    record.status = record.error ? 'waiting' : 'done';
  } catch (error) {
    run.signal?.throwIfAborted();
    record.error = errorOf(error);
    record.status = 'error';
  }
  record.durationMs = Date.now() - began;
  run.notify(record);
}

/** No expert may answer in a person's place, and what follows must wait for that person. */
function stopForPerson(run: Run, record: WorkflowStepResult): void {
  record.status = 'error';
  record.error = runError('person');
  run.notify(record);
  for (const later of run.records.slice(run.records.indexOf(record) + 1)) {
    if (isDone(later)) continue;
    later.status = 'pending';
    later.error = undefined;
    run.notify(later);
  }
}

/** A person's yes holds for what they saw: behind a new answer they are asked again, and then all that follows. */
function withdrawApproval({ records, notify }: Run, answered: number): void {
  const from = records.findIndex(({ approved }, index) => approved && index > answered);
  if (from < 0) return;
  for (const [index, { stepId }] of records.entries()) {
    if (index < from) continue;
    records[index] = { stepId, status: 'pending' };
    notify(records[index]);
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
    if (!step.agent) {
      stopForPerson(run, record);
      return;
    }
    await runStep(run, step, record, source(run.records.slice(0, index))?.answer);
    if (isDone(record)) withdrawApproval(run, index);
  }
}

/** Without a stream: each step is given the answer of the one just before it. */
export const runWorkflowStepByStep = (run: Run): Promise<void> =>
  askOpenSteps(run, (before) => before.at(-1));

/** After a stream or a run that ended early: each step is given the nearest answer that there is. */
export const resumeWorkflowSteps = (run: Run): Promise<void> =>
  askOpenSteps(run, (before) => before.findLast(({ answer }) => answer));
