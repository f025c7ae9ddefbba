import type { Scenario, SolutionDefinition, WorkflowDefinition } from '#page/solutions/records.ts';
import type { StepStatus, WorkflowRunResult, WorkflowStepResult } from './records.ts';
import type { RunTraceEvent, TraceFields } from './trace.ts';

/** What the user has picked from the list. */
export type Choice =
  | { workflow: WorkflowDefinition; scenario?: undefined }
  | { scenario: Scenario; workflow?: undefined };

/** All that is known of one run. */
export interface RunState {
  choice: Choice;
  query: string;
  view: 'running' | 'done';
  /** The user has seen what came of it. */
  seen: boolean;
  cancel: AbortController;
  runId: string;
  runStartMs: number;
  /** By step key, as is the latest text that each step reported. */
  stepStatuses: Record<string, StepStatus>;
  stepTexts: Record<string, string>;
  runResult?: WorkflowRunResult;
  scenarioAnswer?: string;
  /** The scenario's own endpoint gave that answer, and no expert. */
  fromOwnEndpoint?: true | undefined;
  errorText?: string;
  localEvents: RunTraceEvent[];
  serviceEvents: RunTraceEvent[];
}

/** A run under way, for the code that drives it. Once it is cancelled, none of this has an effect. */
export interface ActiveRun {
  solution: SolutionDefinition;
  query: string;
  earlier: WorkflowStepResult[] | undefined;
  runId: string;
  signal: AbortSignal;
  elapsedMs: () => number;
  update: (change: (run: RunState) => Partial<RunState>) => void;
  recordTraceEvent: (fields: TraceFields) => void;
  /** Books the time that the run has saved. */
  recordEfficiency: (taskName: string) => void;
}
