import type { Table } from './table.ts';

export interface ScheduledJobRow {
  id: string;
  type: 'cron' | 'watch' | 'once';
  label: string;
  cron_expr: string | null;
  watch_path: string | null;
  watch_file_types: string | null;
  delay_ms: number | null;
  action_json: string;
  solution_id: string | null;
  conversation_id: string | null;
  status: 'active' | 'paused' | 'completed' | 'failed';
  run_count: number;
  last_run_at: string | null;
  created_at: string;
  updated_at: string;
}

export const scheduledJobs: Table = {
  name: 'scheduled_jobs',
  create: [
    `CREATE TABLE IF NOT EXISTS scheduled_jobs (
      id TEXT PRIMARY KEY,
      type TEXT NOT NULL CHECK (type IN ('cron', 'watch', 'once')),
      label TEXT NOT NULL,
      cron_expr TEXT,
      watch_path TEXT,
      watch_file_types TEXT,
      delay_ms INTEGER,
      action_json TEXT NOT NULL,
      solution_id TEXT,
      conversation_id TEXT,
      status TEXT DEFAULT 'active' CHECK (status IN ('active', 'paused', 'completed', 'failed')),
      run_count INTEGER DEFAULT 0,
      last_run_at TEXT,
      created_at TEXT DEFAULT (datetime('now')),
      updated_at TEXT DEFAULT (datetime('now'))
    )`,
    'CREATE INDEX IF NOT EXISTS idx_scheduled_jobs_status ON scheduled_jobs(status)',
    'CREATE INDEX IF NOT EXISTS idx_scheduled_jobs_solution ON scheduled_jobs(solution_id)',
  ],
};
