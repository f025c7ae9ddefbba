export interface PipelineStep {
  /** `read`, `read_dir`, `ai_process`, `ai_each`, `transform`, `generate` or `open`; any other fails the run. */
  type: string;
  label: string;
  params?: Record<string, unknown>;
}

/** What a `read_dir` step reads, unless its `files` name it. */
export interface PipelineFolder {
  dirPath: string;
  fileTypes?: string[] | undefined;
  maxFiles?: number | undefined;
}

export interface PipelineTemplate {
  name: string;
  description: string;
  steps: PipelineStep[];
}

export interface PipelineConfig {
  name: string;
  description?: string;
  steps: PipelineStep[];
  /** For AI steps that name none: an agent's `baseUrl`. The back end adds the user's sign-in. */
  agentBaseUrl?: string;
  /** Sent with every call of an agent, but for those of sign-in, cookies and device. */
  agentHeaders?: Record<string, string>;
}

export interface PipelineOverrides extends Partial<PipelineConfig> {
  /** For the first `read_dir` step that names no folder. */
  firstDirPath?: string;
}

export interface PipelineStepResult {
  /** Counted from 0. */
  stepIndex: number;
  type: string;
  label: string;
  status: 'running' | 'done' | 'error';
  /** A short summary of what the step handed on. */
  output?: unknown;
  durationMs?: number;
  error?: string;
  itemProgress?: { current: number; total: number };
}

export interface PipelineResult {
  success: boolean;
  name: string;
  totalSteps: number;
  completedSteps: number;
  stepResults: PipelineStepResult[];
  /** Also after a failure: nothing is rolled back. */
  outputFiles: string[];
  totalDurationMs: number;
  /** What was cut, left out or could not be read, in words for the user. */
  warnings?: string[];
  /** Of the files that were to be opened, some could not be. */
  opened?: false;
  error?: string;
}
