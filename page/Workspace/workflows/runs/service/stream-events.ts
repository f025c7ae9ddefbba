/*
 * Turns the events of a workflow's stream into changes of the run's step records.
 * `applyStreamEvent` finds the step through `matchStreamStep`, changes its record in place and
 * notifies the listener. Once the stream is over, `markUnfinishedSteps` gives the steps left open
 * an error.
 */
import { flag, number, optional, record, text, type Infer } from '#page/service/requests/schema.ts';
import type { WorkflowStep } from '#page/solutions/records.ts';
import { runError } from '../errors.ts';
import { expertOf, isDone, type Run } from '../records.ts';
import { errorToldIn } from './failures.ts';

const words = optional(text);

export const workflowStreamEvent = record({
  type: text,
  step_id: words,
  step: number,
  agent: words,
  expert: words,
  success: optional(flag),
  status: words,
  answer: words,
  text: words,
  content: words,
  elapsed_ms: optional(number),
  duration_ms: optional(number),
  error: words,
  message: words,
  merged_answer: text,
});

type WorkflowStreamEvent = Infer<typeof workflowStreamEvent>;

/** The position of the step that an event is about, or -1. The service counts steps from 1. */
function matchStreamStep(steps: WorkflowStep[], event: WorkflowStreamEvent): number {
  // The id goes first, then the position, then the expert. With three steps, 1 gives index 0,
  // while 0 and 4 match nothing and fall through.
  const byId = event.step_id ? steps.findIndex(({ id }) => id === event.step_id) : -1;
  if (byId >= 0) return byId;
  if (steps[event.step - 1]) return event.step - 1;
  const expert = expertOf(event);
  // An expert named by two steps is ambiguous, and no match is better than the wrong step.
  const [only, another] = expert ? steps.filter((step) => expertOf(step) === expert) : [];
  return only && !another ? steps.indexOf(only) : -1;
}

export function applyStreamEvent(run: Run, event: WorkflowStreamEvent): void {
  const step = run.records[matchStreamStep(run.workflow.steps, event)];
  if (!step) return;
  const { type } = event;
  const ended = type === 'step_complete' || type === 'step_done';
  if (type === 'step_start') {
    step.status = 'running';
  } else if (type === 'step_token' && event.content) {
    // Not every service announces a step.
    if (!isDone(step)) step.status = 'running';
    step.answer = (step.answer ?? '') + event.content;
  } else if (type === 'step_error' || (ended && event.success === false)) {
    step.status = 'error';
    // The `message` is taken as the reason for a `step_error` but not for an ended step.
    step.error = errorToldIn(event.error ?? (ended ? undefined : event.message), '步骤执行失败');
  } else if (ended) {
    step.status = event.status === 'awaiting_approval' ? 'waiting' : 'done';
    step.error = undefined;
    // Without a final text, what the tokens have gathered stays.
    step.answer = event.answer ?? event.text ?? step.answer;
    step.durationMs = event.elapsed_ms ?? event.duration_ms;
    step.expert = expertOf(event);
  } else return;
  run.notify(step);
}

export function markUnfinishedSteps({ records, notify }: Run): void {
  for (const step of records) {
    // An error told by the stream is more exact than the general ones below.
    if (isDone(step) || step.status === 'error') continue;
    step.error =
      step.status === 'running'
        ? runError('timeout', '步骤超时或网络中断，未完成')
        : runError('notRun', '未执行（前置步骤失败或连接中断）');
    step.status = 'error';
    notify(step);
  }
}
