/**
 * Shapes of a recurring task and its executions: the task carries the timing fields that the clock
 * reads, and the history and counters that execute updates together.
 */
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
  frequency?: string;
  cron_expr?: string;
  /** 0 is Monday. */
  weekdays?: readonly number[];
  monthdays?: readonly number[];
  preferred_hour: number;
  preferred_minute: number;
  total_runs: number;
  self_healed_runs: number;
  last_run_at?: string;
  /** Latest first. */
  history: Execution[];
}
