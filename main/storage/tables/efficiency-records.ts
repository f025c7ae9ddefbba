/*
 * Records how long a task takes by hand and with assistance, and sums both for reports.
 * `setEfficiency` writes the rows, and the two queries group them by task or by day over the same
 * `SUMS` and `SINCE` fragments. All three work within `db.account`, compared with `IS` so that a
 * null account finds its own rows.
 */
import type { EfficiencyHistoryDay, EfficiencyRecord } from '#bridge/records/efficiency.ts';
import type { DatabaseAdapter } from '../database/adapter.ts';
import { insertRow } from './insert.ts';
import type { Table } from './table.ts';

export const efficiencyRecords: Table = {
  name: 'efficiency_records',
  owned: true,
  create: [
    `CREATE TABLE IF NOT EXISTS efficiency_records (
      id INTEGER PRIMARY KEY AUTOINCREMENT,
      solution_id TEXT NOT NULL,
      task_name TEXT NOT NULL,
      manual_ms INTEGER NOT NULL DEFAULT 0,
      assisted_ms INTEGER NOT NULL DEFAULT 0,
      recorded_at TEXT NOT NULL DEFAULT (datetime('now'))
    )`,
    'CREATE INDEX IF NOT EXISTS idx_eff_sol_date ON efficiency_records(solution_id, recorded_at)',
  ],
  later: ['run_id TEXT'],
};

/**
 * Without a `runId` nothing ties a row to a run, so each such call adds another row.
 */
interface NewEfficiencyRow extends Pick<
  EfficiencyRecord,
  'solutionId' | 'taskName' | 'assistedMs'
> {
  manualMs: number;
  runId?: string | null;
}

/** Each run has one row. */
export function setEfficiency(db: DatabaseAdapter, row: NewEfficiencyRow): void {
  // Task name and `recorded_at` stay as first stored: a run measured again after midnight still
  // counts for its first day.
  const known = db.prepare(
    `UPDATE efficiency_records SET manual_ms = ?, assisted_ms = ?
     WHERE run_id = ? AND account IS ?`,
  );
  // Zero changes means that this account has no row for the run yet, and the insert below follows.
  if (row.runId && known.run(row.manualMs, row.assistedMs, row.runId, db.account).changes > 0)
    return;
  insertRow(db, efficiencyRecords, { ...row });
}

const SUMS = 'sum(manual_ms) AS manual_ms, sum(assisted_ms) AS assisted_ms, count(*) AS count';

// The column has a blank where ISO text has a "T": compared as they are, the first day would be lost.
const SINCE = 'recorded_at >= datetime(?)';

type TaskSums = Omit<EfficiencyHistoryDay, 'day'> & { name: string };

/**
 * The start is inclusive. A solution without rows in that time gives an empty list, not a row of
 * nulls, because of the GROUP BY.
 */
export const efficiencyByTask = (db: DatabaseAdapter, solutionId: string, since: Date) =>
  db
    .prepare<TaskSums>(
      `SELECT task_name AS name, ${SUMS} FROM efficiency_records
       WHERE account IS ? AND solution_id = ? AND ${SINCE} GROUP BY task_name ORDER BY task_name`,
    )
    .all(db.account, solutionId, since.toISOString());

/** Without a solution, of all of them. */
export const efficiencyByDay = (db: DatabaseAdapter, solutionId: string | undefined, since: Date) =>
  db
    .prepare<EfficiencyHistoryDay>(
      `SELECT date(recorded_at) AS day, ${SUMS} FROM efficiency_records
       WHERE account IS ? AND ${SINCE} ${solutionId ? 'AND solution_id = ?' : ''} GROUP BY day ORDER BY day`,
    )
    .all(db.account, since.toISOString(), ...(solutionId ? [solutionId] : []));
