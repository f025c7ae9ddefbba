import { randomUUID } from 'node:crypto';
import type { FactCategory, MemoryFact, NewFact } from '#bridge/records/memory.ts';
import type { MemoryFactRow } from '../../storage/tables/memory-facts.ts';
import { db, orNothing } from './state.ts';

const rowToFact = (row: MemoryFactRow): MemoryFact => ({
  id: row.id,
  category: row.category,
  key: row.key,
  value: row.value,
  source: row.source,
  solutionId: row.solution_id,
  confidence: row.confidence ?? 0,
  usageCount: row.usage_count ?? 0,
  createdAt: row.created_at,
  updatedAt: row.updated_at,
});

/** One fact for each category and key. Said again it takes the new value and never becomes less certain. */
export function upsertFact(fact: NewFact): MemoryFact {
  if (!db) throw new Error('数据库未初始化');
  const now = new Date().toISOString();
  db.prepare(
    `INSERT INTO memory_facts
       (id, category, key, value, source, solution_id, confidence, usage_count, created_at, updated_at)
     VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, 0, ?8, ?8)
     ON CONFLICT (category, key) DO UPDATE SET
       value = excluded.value,
       source = excluded.source,
       solution_id = coalesce(excluded.solution_id, solution_id),
       confidence = max(coalesce(confidence, 0), excluded.confidence),
       updated_at = excluded.updated_at`,
  ).run(
    randomUUID(),
    fact.category,
    fact.key,
    fact.value,
    fact.source,
    fact.solutionId || null,
    fact.confidence,
    now,
  );
  const stored = db
    .prepare<MemoryFactRow>('SELECT * FROM memory_facts WHERE category = ? AND key = ?')
    .get(fact.category, fact.key);
  if (!stored) throw new Error('记忆未能保存');
  return rowToFact(stored);
}

/** Those of a solution and those that hold for all, the most used first. */
export const getFacts = (
  solutionId?: string,
  category?: FactCategory,
  limit?: number,
): MemoryFact[] =>
  orNothing(() =>
    (
      db
        ?.prepare<MemoryFactRow>(
          `SELECT * FROM memory_facts
           WHERE (?1 IS NULL OR solution_id IS NULL OR solution_id = ?1)
             AND (?2 IS NULL OR category = ?2)
           ORDER BY usage_count DESC, updated_at DESC LIMIT ?3`,
        )
        .all(solutionId || null, category || null, limit ?? 50) ?? []
    ).map(rowToFact),
  );

export const deleteFact = (id: string): boolean =>
  (db?.prepare('DELETE FROM memory_facts WHERE id = ?').run(id).changes ?? 0) > 0;

export function incrementFactUsage(ids: readonly string[]): void {
  if (ids.length === 0) return;
  db?.prepare(
    `UPDATE memory_facts SET usage_count = usage_count + 1, updated_at = datetime('now')
     WHERE id IN (${ids.map(() => '?').join(', ')})`,
  ).run(...ids);
}
