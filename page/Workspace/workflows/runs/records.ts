import type { WorkflowDefinition, WorkflowMode, WorkflowStep } from '#page/solutions/records.ts';
import type { RunError } from './errors.ts';
import type { SharedFields } from './service/fields.ts';

/** A waiting step was handed to a person, and the run went on. */
export type StepStatus = 'pending' | 'running' | 'done' | 'waiting' | 'error';

/** One step in a run. The engine changes it in place; its caller only reads it. */
export interface WorkflowStepResult {
  stepId: string;
  status: StepStatus;
  /** During a stream, the text so far. */
  answer?: string;
  error?: RunError;
  durationMs?: number;
  /** Agent and expert, such as "finance.tax_consultant". */
  expert?: string;
  /** It is done because the user said so, by going on behind it. */
  approved?: true;
}

export interface WorkflowRunResult {
  /** Every step is done, or waits for a person. */
  success: boolean;
  workflowId: string;
  mode: WorkflowMode;
  steps: WorkflowStepResult[];
  mergedAnswer?: string;
  error?: RunError;
  totalDurationMs: number;
}

export interface WorkflowRunOptions {
  signal?: AbortSignal;
  clientRunId?: string;
}

/** Is given the step each time it changes. */
export type StepListener = (step: WorkflowStepResult) => void;

export interface WorkflowRequest extends WorkflowRunOptions {
  solutionId: string;
  workflow: WorkflowDefinition;
  query: string;
  /** For the service, which gets them unchanged. */
  params?: Record<string, unknown>;
  onStepUpdate?: StepListener;
  /** Of an earlier run with the same query: steps that it finished are not asked for again. */
  earlier?: WorkflowStepResult[] | undefined;
}

/** What the phases of one run work on. */
export interface Run extends Omit<WorkflowRequest, 'onStepUpdate' | 'earlier'> {
  params: Record<string, unknown>;
  shared: SharedFields;
  /** One for each of the workflow's steps, in their order. */
  records: WorkflowStepResult[];
  notify: StepListener;
}

/** No expert may do it alone, though one may draft it. */
export const needsPerson = ({ agent, mode }: WorkflowStep): boolean => !agent || mode !== undefined;

export const stepKey = (step: WorkflowStep, index: number): string => step.id ?? `step_${index}`;

export const expertOf = ({ agent, expert }: { agent?: string; expert?: string }) =>
  agent && expert ? `${agent}.${expert}` : undefined;

/** The run has nothing left to do there. */
export const isDone = ({ status }: Pick<WorkflowStepResult, 'status'>): boolean =>
  status === 'done' || status === 'waiting';

export const isWaiting = ({ status }: Pick<WorkflowStepResult, 'status'>): boolean =>
  status === 'waiting';

/** The run went through, and a person has yet to confirm what came of it. */
export const isDraft = (result: WorkflowRunResult | undefined): boolean =>
  result !== undefined && result.success && result.steps.some(isWaiting);

/** The run ended here: no expert may answer. It goes on behind the step once the user says so. */
export const stoppedForPerson = ({ status, error }: WorkflowStepResult): boolean =>
  status === 'error' && error?.kind === 'person';

/** Nothing went wrong: the run only came to a step that a person must confirm. */
export function waitsForPerson({ steps }: WorkflowRunResult): boolean {
  const failed = steps.filter(({ status }) => status === 'error');
  return failed.length > 0 && failed.every(stoppedForPerson);
}

/** As it is shown: a step at which the run stopped for a person has not failed. */
export const shownStatus = (step: WorkflowStepResult): StepStatus =>
  stoppedForPerson(step) ? 'waiting' : step.status;

/** The service has put before a person all that waits for one; else that is left to the user. */
export const isHandedOver = (steps: WorkflowStepResult[]): boolean =>
  steps.every((step) => shownStatus(step) !== 'waiting' || !step.error);

export type Outcome = 'done' | 'waiting' | 'partial' | 'failed';

export function outcomeOf(result: WorkflowRunResult): Outcome {
  if (result.success) return isDraft(result) ? 'waiting' : 'done';
  if (waitsForPerson(result)) return 'waiting';
  return result.steps.some(isDone) ? 'partial' : 'failed';
}
