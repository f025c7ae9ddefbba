/*
 * Records what the user opens and uses, and counts it per solution for the statistics. trackUsage
 * adds one row for each event, usageStats groups the rows of a recent span, and cleanOldUsage
 * drops those older than KEPT, so a longer span than that can't be counted in full.
 */
import type { UsageEventInput, UsageStats } from '#bridge/storage.ts';
import type { Received } from '../../support/values/checked.ts';
import type { DatabaseAdapter } from '../database/adapter.ts';
import { insertRow } from './insert.ts';
import type { Table } from './table.ts';

export const usageEvents: Table = {
  name: 'usage_events',
  owned: true,
  create: [
    `CREATE TABLE IF NOT EXISTS usage_events (
      id INTEGER PRIMARY KEY AUTOINCREMENT,
      event_type TEXT NOT NULL,
      solution_id TEXT,
      agent_role TEXT,
      tool_id TEXT,
      tab_id TEXT,
      metadata_json TEXT,
      created_at TEXT DEFAULT (datetime('now'))
    )`,
    'CREATE INDEX IF NOT EXISTS idx_usage_events_type ON usage_events(event_type)',
    'CREATE INDEX IF NOT EXISTS idx_usage_events_solution ON usage_events(solution_id)',
  ],
};

const DAY = 86_400_000;
/** Longer than anybody looks back. */
const KEPT = '-90 days';

export function trackUsage(db: DatabaseAdapter, data: Received<UsageEventInput>): void {
  const { metadata, ...others } = data;
  const metadataJson = metadata ? JSON.stringify(metadata) : null;
  insertRow(db, usageEvents, { ...others, metadataJson });
}

/**
 * Age alone decides, whichever account a row belongs to. Without a database nothing happens.
 */
export function cleanOldUsage(db: DatabaseAdapter | null): void {
  // Shared by the probe and the DELETE, so that both mean the same rows.
  const OLD = `FROM usage_events WHERE created_at < datetime('now', ?)`;
  // Even without a row to delete the statement would have the whole database saved.
  if (db?.prepare(`SELECT 1 ${OLD}`).get(KEPT)) db.prepare(`DELETE ${OLD}`).run(KEPT);
}

export function usageStats(db: DatabaseAdapter, solutionId: string, days?: number): UsageStats {
  // With 7 days this is now less 604,800,000 ms. Only a missing number becomes 30: a 0 stays and
  // counts nothing from the past.
  const since = new Date(Date.now() - (days ?? 30) * DAY).toISOString();
  // datetime(?) brings the ISO text into the form of created_at, with a space and without the T.
  // Compared as plain text, the two forms would sort wrongly within the same day. Each query that
  // uses this piece has to bind account, solution and time in this order.
  const counted = `FROM usage_events
    WHERE account IS ? AND solution_id = ? AND created_at > datetime(?)`;
  // Of equals the one that was used first stays first: what is opened once more doesn't shuffle the others.
  const count = <Row>(column: 'agent_role' | 'tool_id' | 'tab_id') =>
    db
      .prepare<Row>(
        `SELECT ${column}, count(*) AS count ${counted} AND ${column} IS NOT NULL
         GROUP BY ${column} ORDER BY count DESC, min(id)`,
      )
      .all(db.account, solutionId, since);
  // The hours come busiest first, five at most, and not in the order of the clock. They are read
  // from created_at, whose default is in UTC.
  return {
    agentStats: count('agent_role'),
    toolStats: count('tool_id'),
    tabStats: count('tab_id'),
    hourStats: db
      .prepare<UsageStats['hourStats'][number]>(
        `SELECT strftime('%H', created_at) AS hour, count(*) AS count ${counted}
         GROUP BY hour ORDER BY count DESC LIMIT 5`,
      )
      .all(db.account, solutionId, since),
  };
}
