import type { MemoryFact, NewFact } from '#bridge/records/memory.ts';
import { listFacts, saveFact, type MemoryFactRow } from '../../storage/tables/memory-facts.ts';
import type { Received } from '../../support/values/checked.ts';
import { db, listOrEmpty } from './state.ts';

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

export function upsertFact(fact: Received<NewFact>): MemoryFact {
  if (!db) throw new Error('数据库未初始化');
  const stored = saveFact(db, fact);
  if (!stored) throw new Error('记忆未能保存');
  return rowToFact(stored);
}

export const getFacts = (solutionId?: string, category?: string, limit?: number): MemoryFact[] =>
  listOrEmpty((from) => listFacts(from, solutionId, category, limit ?? 50)).map(rowToFact);
