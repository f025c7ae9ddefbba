/** One task that was done with the program's help. */
export interface EfficiencyRecord {
  solutionId: string;
  taskName: string;
  assistedMs: number;
  /** By hand. When absent, what such a task usually takes. */
  manualMs?: number | null;
  /** How much of the task was done, from 0 to 1. When absent, all. */
  share?: number;
  /** A later record of the same run takes the place of the earlier one. */
  runId?: string;
  /** When it was sent, as ISO text; the row keeps its own time. */
  timestamp?: string;
}

export interface TaskEfficiency {
  name: string;
  count: number;
  avgManualMs: number;
  avgAssistedMs: number;
  /** Negative where help took longer. */
  savedPercent: number;
}

export interface CostBenefitReport {
  solutionId: string;
  /** Such as "最近 30 天". */
  period: string;
  taskCount: number;
  totalManualMs: number;
  totalAssistedMs: number;
  /** Never below 0. */
  savedMs: number;
  savedPercent: number;
  tasks: TaskEfficiency[];
}

export interface EfficiencyHistoryDay {
  /** YYYY-MM-DD in UTC. */
  day: string;
  manual_ms: number;
  assisted_ms: number;
  count: number;
}
