/*
 * Keeps recurring work patterns in one table and turns rows into `DetectedPattern` records and
 * back. `storePattern` takes a pattern by its id: an unknown id becomes a new row, a known one
 * gets fresh measurements. `setPatternStatus` moves a row between states, and that state decides
 * what the other two do: `listPatterns` leaves out dismissed rows unless asked for them, and
 * `storePattern` no longer measures them. A dismissed row therefore stays in the table, so that
 * the same id is not taken for new again.
 */
import type { DetectedPattern, PatternStatus } from '#bridge/records/behavior.ts';
import type { DatabaseAdapter } from '../database/adapter.ts';
import { insertRow } from './insert.ts';
import type { Table } from './table.ts';

export const detectedPatterns: Table = {
  name: 'detected_patterns',
  memory: ['id'],
  create: [
    `CREATE TABLE IF NOT EXISTS detected_patterns (
      id TEXT PRIMARY KEY,
      type TEXT NOT NULL,
      label TEXT NOT NULL,
      description TEXT NOT NULL DEFAULT '',
      apps_json TEXT NOT NULL DEFAULT '[]',
      frequency INTEGER DEFAULT 0,
      avg_duration_ms INTEGER DEFAULT 0,
      confidence REAL DEFAULT 0,
      suggested_solution TEXT,
      suggested_workflow TEXT,
      estimated_manual_min INTEGER DEFAULT 0,
      estimated_ai_min INTEGER DEFAULT 0,
      status TEXT NOT NULL DEFAULT 'new',
      first_seen_at TEXT NOT NULL,
      last_seen_at TEXT NOT NULL
    )`,
    'CREATE INDEX IF NOT EXISTS idx_patterns_status ON detected_patterns(status)',
    'CREATE INDEX IF NOT EXISTS idx_patterns_solution ON detected_patterns(suggested_solution)',
  ],
};

/**
 * The measurement columns have defaults but no NOT NULL, so a row may hold null in them;
 * `patternOf` settles that for the callers.
 */
interface PatternRow extends Pick<DetectedPattern, 'id' | 'type' | 'label' | 'description'> {
  apps_json: string;
  frequency: number | null;
  avg_duration_ms: number | null;
  confidence: number | null;
  suggested_solution: string | null;
  suggested_workflow: string | null;
  estimated_manual_min: number | null;
  estimated_ai_min: number | null;
  status: PatternStatus | '';
  first_seen_at: string;
  last_seen_at: string;
}

/**
 * Null numbers become 0 and a blank status becomes 'new'. A suggestion that is null or blank is
 * left out of the record altogether, so callers test for the member and not for null.
 */
const patternOf = (row: PatternRow): DetectedPattern => ({
  id: row.id,
  type: row.type,
  label: row.label,
  description: row.description,
  apps: JSON.parse(row.apps_json || '[]') as string[],
  frequency: row.frequency ?? 0,
  avgDurationMs: row.avg_duration_ms ?? 0,
  confidence: row.confidence ?? 0,
  ...(row.suggested_solution && { suggestedSolution: row.suggested_solution }),
  ...(row.suggested_workflow && { suggestedWorkflow: row.suggested_workflow }),
  estimatedManualMinutes: row.estimated_manual_min ?? 0,
  estimatedAiMinutes: row.estimated_ai_min ?? 0,
  status: row.status || 'new',
  firstSeenAt: row.first_seen_at,
  lastSeenAt: row.last_seen_at,
});

/** Without a status, all that are not dismissed. */
export const listPatterns = (db: DatabaseAdapter, status?: string): DetectedPattern[] =>
  db
    .prepare<PatternRow>(
      `SELECT * FROM detected_patterns WHERE status ${status ? '=' : '!='} ?
       ORDER BY confidence DESC, frequency DESC`,
    )
    .all(status || 'dismissed')
    .map(patternOf);

/** True for a new one. Of a known one only the measurements change, and of a dismissed one nothing. */
export function storePattern(db: DatabaseAdapter, pattern: DetectedPattern): boolean {
  // These three are taken out because `insertRow` derives the column from the member name:
  // `estimatedManualMinutes` would become `estimated_manual_minutes`, which the table lacks.
  const { apps, estimatedManualMinutes, estimatedAiMinutes, ...others } = pattern;
  const { id, frequency, avgDurationMs, confidence, lastSeenAt } = pattern;
  // Asked separately, since an UPDATE that changes no row may also mean a dismissed pattern, and
  // inserting that one would break the primary key.
  if (db.prepare('SELECT 1 FROM detected_patterns WHERE id = ?').get(id)) {
    db.prepare(
      `UPDATE detected_patterns
       SET frequency = ?, avg_duration_ms = ?, confidence = ?, last_seen_at = ?
       WHERE id = ? AND status != 'dismissed'`,
    ).run(frequency, avgDurationMs, confidence, lastSeenAt, id);
    return false;
  }
  insertRow(db, detectedPatterns, {
    ...others,
    appsJson: JSON.stringify(apps),
    estimatedManualMin: estimatedManualMinutes,
    estimatedAiMin: estimatedAiMinutes,
  });
  return true;
}

/**
 * An unknown id changes nothing. Any other status given to a dismissed pattern lets `storePattern`
 * measure it again.
 */
export function setPatternStatus(db: DatabaseAdapter, id: string, status: PatternStatus): void {
  db.prepare('UPDATE detected_patterns SET status = ? WHERE id = ?').run(status, id);
}
