/*
 * Counts how often a value was entered for a parameter of a tool, so that the most used ones can
 * be offered first. `countParamUse` keeps one row per tool, key and value, and `listTopParams`
 * ranks the rows by their count, for one tool or for all.
 */
import { randomUUID } from 'node:crypto';
import type { DatabaseAdapter } from '../database/adapter.ts';
import { insertRow } from './insert.ts';
import type { Table } from './table.ts';

/**
 * Members are named as the columns, since `listTopParams` returns the rows of `SELECT *`
 * unconverted.
 */
interface FrequentParamRow {
  id: string;
  tool_id: string;
  param_key: string;
  param_value: string;
  usage_count: number;
  last_used_at: string;
}

export const frequentParams: Table = {
  name: 'frequent_params',
  memory: ['tool_id', 'param_key', 'param_value'],
  create: [
    `CREATE TABLE IF NOT EXISTS frequent_params (
      id TEXT PRIMARY KEY,
      tool_id TEXT NOT NULL,
      param_key TEXT NOT NULL,
      param_value TEXT NOT NULL,
      usage_count INTEGER DEFAULT 1,
      last_used_at TEXT DEFAULT (datetime('now'))
    )`,
    'CREATE INDEX IF NOT EXISTS idx_frequent_params_tool ON frequent_params(tool_id)',
    'CREATE INDEX IF NOT EXISTS idx_frequent_params_usage ON frequent_params(usage_count DESC)',
  ],
};

/**
 * The update has to come first: its number of changes tells whether the combination is known. An
 * insert each time would spread the count over several rows.
 */
export function countParamUse(
  db: DatabaseAdapter,
  toolId: string,
  key: string,
  value: string,
): void {
  const now = new Date().toISOString();
  const { changes } = db
    .prepare(
      `UPDATE frequent_params SET usage_count = usage_count + 1, last_used_at = ?
       WHERE tool_id = ? AND param_key = ? AND param_value = ?`,
    )
    .run(now, toolId, key, value);
  if (changes > 0) return;
  // The count is not given, so the column default of 1 stands for this first use.
  insertRow(db, frequentParams, {
    id: randomUUID(),
    toolId,
    paramKey: key,
    paramValue: value,
    lastUsedAt: now,
  });
}

/**
 * A missing or blank tool id is bound as null, which switches the filter off.
 */
export const listTopParams = (
  db: DatabaseAdapter,
  toolId: string | undefined,
  limit: number,
): FrequentParamRow[] =>
  db
    .prepare<FrequentParamRow>(
      `SELECT * FROM frequent_params WHERE ?1 IS NULL OR tool_id = ?1
       ORDER BY usage_count DESC LIMIT ?2`,
    )
    .all(toolId || null, limit);

export const clearParams = (db: DatabaseAdapter): void => db.exec('DELETE FROM frequent_params');
