/*
 * Stores scheduled jobs in SQLite and turns them into rows and back. saveJob folds the nested
 * parts of a job into JSON text and jobOfRow unfolds them, so the two have to change together,
 * along with the CREATE statement. listOpenJobRows hands out raw rows and leaves the conversion to
 * its caller, since jobOfRow throws on damaged JSON and would otherwise take the whole list down.
 * Completed and failed jobs stay in the table but are not listed.
 */
import type { ScheduledJob } from '#bridge/records/scheduler.ts';
import type { DatabaseAdapter } from '../database/adapter.ts';
import { insertRow } from './insert.ts';
import type { Table } from './table.ts';

export interface ScheduledJobRow {
  id: string;
  type: 'cron' | 'watch' | 'once';
  label: string;
  cron_expr: string | null;
  watch_path: string | null;
  /**
   * A JSON list of strings, or NULL when the job has none.
   */
  watch_file_types: string | null;
  delay_ms: number | null;
  action_json: string;
  solution_id: string | null;
  conversation_id: string | null;
  /**
   * The same four words stand in the CHECK of the table: a new one here needs a place there too,
   * or SQLite refuses the row.
   */
  status: 'active' | 'paused' | 'completed' | 'failed';
  /**
   * The default of 0 applies only when an insert leaves the column out, so NULL remains possible
   * and jobOfRow reads it as 0.
   */
  run_count: number | null;
  last_run_at: string | null;
  created_at: string;
  updated_at: string;
}

export const scheduledJobs: Table = {
  name: 'scheduled_jobs',
  owned: true,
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

/** Nothing that comes out of a file runs before its user has looked at it. */
export const pauseJobs = (db: Pick<DatabaseAdapter, 'exec'>): void =>
  db.exec("UPDATE scheduled_jobs SET status = 'paused' WHERE status = 'active'");

/** The jobs that outlive a restart. While somebody else is signed in they rest: their texts name clients. */
export const listOpenJobRows = (db: DatabaseAdapter): ScheduledJobRow[] =>
  db
    .prepare<ScheduledJobRow>(
      `SELECT * FROM scheduled_jobs
       WHERE status IN ('active', 'paused') AND account IS ? ORDER BY created_at`,
    )
    .all(db.account);

/** Throws when the row's JSON is damaged. */
export const jobOfRow = (row: ScheduledJobRow): ScheduledJob => ({
  id: row.id,
  type: row.type,
  label: row.label,
  cronExpr: row.cron_expr ?? undefined,
  watchPath: row.watch_path ?? undefined,
  watchFileTypes: row.watch_file_types ? (JSON.parse(row.watch_file_types) as string[]) : undefined,
  delayMs: row.delay_ms ?? undefined,
  action: JSON.parse(row.action_json) as ScheduledJob['action'],
  solutionId: row.solution_id ?? undefined,
  conversationId: row.conversation_id ?? undefined,
  status: row.status,
  runCount: row.run_count ?? 0,
  lastRunAt: row.last_run_at ?? undefined,
  createdAt: row.created_at,
  updatedAt: row.updated_at,
});

export function saveJob(db: DatabaseAdapter, job: ScheduledJob): void {
  // These two are taken out because a column can't hold an object or a list. Everything else
  // passes through under its own name.
  const { action, watchFileTypes, ...others } = job;
  // Without file types the value stays undefined, but an empty list is truthy: it is stored as the
  // text [] and comes back as an empty list.
  const row = {
    ...others,
    actionJson: JSON.stringify(action),
    watchFileTypes: watchFileTypes && JSON.stringify(watchFileTypes),
  };
  // A row with the same id is replaced as a whole, not merged, so the job has to be passed
  // complete, with its run count and dates.
  insertRow(db, scheduledJobs, row, 'REPLACE');
}

export function removeJobFromDb(db: DatabaseAdapter, id: string): void {
  db.prepare('DELETE FROM scheduled_jobs WHERE id = ?').run(id);
}
