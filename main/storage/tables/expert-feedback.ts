/*
 * Collects reactions to the agents of a solution, sums them up and hands them over for syncing.
 * `addFeedback` writes the rows; `feedbackStats` and `exportFeedback` read those of one solution
 * within the current account. An export comes oldest first with the row ids, and
 * `dropSyncedFeedback` deletes by such ids.
 */
import type { ExpertFeedbackRow, FeedbackInput, FeedbackStats } from '#bridge/storage.ts';
import type { Received } from '../../support/values/checked.ts';
import type { DatabaseAdapter } from '../database/adapter.ts';
import { insertRow } from './insert.ts';
import type { Table } from './table.ts';

/**
 * A type outside the four in the CHECK makes the insert fail. A new type needs a change there, and
 * in `feedbackStats` if it is to have its own count.
 */
export const expertFeedback: Table = {
  name: 'expert_feedback',
  owned: true,
  create: [
    `CREATE TABLE IF NOT EXISTS expert_feedback (
      id INTEGER PRIMARY KEY AUTOINCREMENT,
      solution_id TEXT NOT NULL,
      agent_role TEXT NOT NULL,
      feedback_type TEXT NOT NULL
        CHECK (feedback_type IN ('positive', 'negative', 'switch', 'timeout')),
      query_text TEXT,
      from_agent TEXT,
      to_agent TEXT,
      response_time_ms INTEGER,
      created_at TEXT DEFAULT (datetime('now'))
    )`,
    'CREATE INDEX IF NOT EXISTS idx_expert_feedback_solution ON expert_feedback(solution_id)',
  ],
};

/**
 * In milliseconds, as it is subtracted from `Date.now()` when an export names no start.
 */
const WEEK = 7 * 86_400_000;

export const addFeedback = (db: DatabaseAdapter, data: Received<FeedbackInput>): void =>
  insertRow(db, expertFeedback, data);

/**
 * A comparison yields 0 or 1 in SQLite, so its sum is a count. Timeouts have no column of their
 * own: two positives and one timeout give positive 2, negative 0, total 3. The average skips rows
 * without a response time and is null if no row has one. Of the switches the ten most frequent
 * pairs are returned.
 */
export const feedbackStats = (db: DatabaseAdapter, solutionId: string): FeedbackStats => ({
  perAgent: db
    .prepare<FeedbackStats['perAgent'][number]>(
      `SELECT agent_role,
         sum(feedback_type = 'positive') AS positive,
         sum(feedback_type = 'negative') AS negative,
         sum(feedback_type = 'switch') AS switches,
         avg(response_time_ms) AS avg_response_ms,
         count(*) AS total
       FROM expert_feedback WHERE solution_id = ? AND account IS ? GROUP BY agent_role`,
    )
    .all(solutionId, db.account),
  switchPairs: db
    .prepare<FeedbackStats['switchPairs'][number]>(
      `SELECT from_agent, to_agent, count(*) AS count
       FROM expert_feedback WHERE solution_id = ? AND account IS ? AND feedback_type = 'switch'
       GROUP BY from_agent, to_agent ORDER BY count DESC LIMIT 10`,
    )
    .all(solutionId, db.account),
});

/** What came after the given time, or in the last week. */
export const exportFeedback = (
  db: DatabaseAdapter,
  solutionId: string,
  sinceTs?: string,
): ExpertFeedbackRow[] =>
  db
    .prepare<ExpertFeedbackRow>(
      `SELECT id, solution_id, agent_role, feedback_type, query_text, from_agent, to_agent,
         response_time_ms, created_at
       FROM expert_feedback
       WHERE solution_id = ? AND account IS ? AND julianday(created_at) > julianday(?)
       ORDER BY created_at, id`,
    )
    .all(solutionId, db.account, sinceTs || new Date(Date.now() - WEEK).toISOString());

/** What the service has is not kept here. */
export const dropSyncedFeedback = (db: DatabaseAdapter, ids: number[]): number =>
  ids.length === 0
    ? 0
    : db
        .prepare('DELETE FROM expert_feedback WHERE id IN (SELECT value FROM json_each(?))')
        .run(JSON.stringify(ids)).changes;
