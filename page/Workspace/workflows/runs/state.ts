import type { Scenario, SolutionDefinition, WorkflowDefinition } from '#page/solutions/records.ts';
import type { SelectedStock } from '#page/Workspace/shared/navigation/nav-store.ts';
import type { RunError } from './errors.ts';
import {
  outcomeOf,
  type Outcome,
  type WorkflowRunResult,
  type WorkflowStepResult,
} from './records.ts';
import type { RunTraceEvent, TraceFields } from './trace.ts';

/** What the user has picked from the list. */
export type Choice =
  | { workflow: WorkflowDefinition; scenario?: undefined }
  | { scenario: Scenario; workflow?: undefined };

/** All that is known of one run. */
export interface RunState {
  choice: Choice;
  query: string;
  /** The one that the request is about, whichever is looked at later. */
  stock: SelectedStock | undefined;
  view: 'running' | 'done';
  /** The user has seen what came of it. */
  seen: boolean;
  cancel: AbortController;
  runId: string;
  /** The first of the runs that continue each other: their work is kept, and counted, as one. */
  firstRunId: string;
  runStartMs: number;
  /** What the runs that this one continues have taken. */
  earlierMs: number;
  /** One for each of the workflow's; none for a scenario. */
  steps: WorkflowStepResult[];
  runResult?: WorkflowRunResult;
  scenarioAnswer?: string;
  /** The scenario's own endpoint gave that answer, and no expert. */
  fromOwnEndpoint?: true | undefined;
  error?: RunError | undefined;
  events: RunTraceEvent[];
}

export const outcomeOfRun = ({ runResult, scenarioAnswer }: RunState): Outcome =>
  runResult ? outcomeOf(runResult) : scenarioAnswer ? 'done' : 'failed';

/** A run under way, for the code that drives it. Once it is cancelled, none of this has an effect. */
export interface ActiveRun {
  solution: SolutionDefinition;
  query: string;
  /** As far as an earlier run has got. */
  earlier: WorkflowStepResult[];
  runId: string;
  signal: AbortSignal;
  elapsedMs: () => number;
  update: (change: (run: RunState) => Partial<RunState>) => void;
  recordTraceEvent: (fields: TraceFields) => void;
  /** Saves what there is of it. After each step, so that quitting costs only what is under way. */
  keep: () => void;
}
