import type { PipelineStepResult } from '#bridge/records/pipeline.ts';

/** What the steps of one run share besides the datum. */
export interface Run {
  agentBaseUrl?: string;
  agentHeaders: Record<string, string>;
  signal: AbortSignal;
  /** Tables will be merged, so files are read to their end. */
  needsAllRows: boolean;
  /** The next step does that: nobody reads the files' text. */
  onlyTables?: boolean;
  outputFiles: string[];
  warnings: string[];
  /** Nothing could open one of the files. */
  opened?: false;
  /** An agent has answered: what comes of it must not get lost. */
  hasAnswers?: boolean;
  /** The failed items that a filter took out. */
  filteredFailures: unknown[];
  /** While the datum is table rows: their columns in the files' order. A row can't keep it, `2024` moves to the front. */
  columns?: string[];
}

export interface StepCall {
  params: unknown;
  datum: unknown;
  run: Run;
  record: PipelineStepResult;
  /** Changes the step's record and sends it to the page. */
  report: (changes: Partial<PipelineStepResult>) => void;
}

/** Answers the new datum, or throws why the step failed. */
export type Step = (call: StepCall) => unknown;
