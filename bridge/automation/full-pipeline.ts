import { call, event } from '../contract.ts';

export interface FullPipelineConfig {
  solutionId: string;
  /** From 1 to 5, run in this order; all five when absent. */
  phases?: number[];
  erpType: string;
  csToolType: string;
  useWebErp: boolean;
  agentBaseUrl?: string;
}

type PhaseStatus = 'success' | 'partial' | 'failed';

export interface PhaseResult {
  phase: number;
  name: string;
  status: PhaseStatus;
  steps: { name: string; status: 'success' | 'failed'; detail: string; error?: string }[];
  durationMs: number;
}

export interface PhaseProgress {
  phase: number;
  name: string;
  step: string;
  status: 'running' | PhaseStatus;
}

export interface FullPipelineResult {
  success: boolean;
  phases: PhaseResult[];
  totalDurationMs: number;
  summary: string;
}

type Started = Required<
  Pick<FullPipelineConfig, 'solutionId' | 'phases' | 'erpType' | 'csToolType'>
>;

export const fullPipelineRows = {
  fullPipeline: {
    execute: call('fullPipeline:execute')<(config: FullPipelineConfig) => FullPipelineResult>(),
    executePhase: call('fullPipeline:executePhase')<
      (phaseNum: number, config: FullPipelineConfig) => FullPipelineResult
    >(),
    onProgress: event('fullPipeline:progress')<PhaseProgress>(),
    onStarted: event('fullPipeline:started')<Started>(),
    onCompleted: event('fullPipeline:completed')<Pick<FullPipelineResult, 'success' | 'summary'>>(),
  },
};
