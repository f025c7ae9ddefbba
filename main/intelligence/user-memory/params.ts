import { randomUUID } from 'node:crypto';
import type { FrequentParam } from '#bridge/records/memory.ts';
import type { FrequentParamRow } from '../../storage/tables/frequent-params.ts';
import { db, orNothing } from './state.ts';

const LONGEST_VALUE = 500;

/** Counts how often each value of a tool's parameters was used. */
export function recordParamUsage(toolId: string, params: Record<string, unknown>): void {
  for (const [key, value] of Object.entries(params ?? {})) {
    if (!db || value === undefined || value === null) continue;
    const text = typeof value === 'string' ? value : JSON.stringify(value);
    if (text.length > LONGEST_VALUE) continue;
    const now = new Date().toISOString();
    const { changes } = db
      .prepare(
        `UPDATE frequent_params SET usage_count = usage_count + 1, last_used_at = ?
         WHERE tool_id = ? AND param_key = ? AND param_value = ?`,
      )
      .run(now, toolId, key, text);
    if (changes > 0) continue;
    db.prepare(
      `INSERT INTO frequent_params (id, tool_id, param_key, param_value, usage_count, last_used_at)
       VALUES (?, ?, ?, ?, 1, ?)`,
    ).run(randomUUID(), toolId, key, text, now);
  }
}

export const getTopParams = (toolId?: string, limit?: number): FrequentParam[] =>
  orNothing(() =>
    (
      db
        ?.prepare<FrequentParamRow>(
          `SELECT * FROM frequent_params WHERE ?1 IS NULL OR tool_id = ?1
           ORDER BY usage_count DESC LIMIT ?2`,
        )
        .all(toolId || null, limit ?? 20) ?? []
    ).map((row) => ({
      toolId: row.tool_id,
      paramKey: row.param_key,
      paramValue: row.param_value,
      usageCount: row.usage_count,
      lastUsedAt: row.last_used_at,
    })),
  );
