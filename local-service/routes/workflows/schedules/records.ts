export type Outcome = 'completed' | 'self_healed' | 'failed';

export interface Execution {
  status: Outcome;
  triggered_at: string;
  result_summary?: string;
}

export interface Task {
  schedule_id: string;
  name: string;
  status: 'active' | 'paused';
  total_runs: number;
  self_healed_runs: number;
  last_run_at?: string;
  /** Latest first. */
  history: Execution[];
}
