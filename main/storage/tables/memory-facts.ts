/*
 * Remembers facts under a category and a key, at most one for each pair. `saveFact` looks the pair
 * up with `findFact`, updates or inserts, and returns the row as stored. `listFacts` puts what has
 * the source `ASKED` before what was learnt, and `incrementFactUsage` moves only learnt facts up
 * in it, since the count is ignored for the others.
 */
import { randomUUID } from 'node:crypto';
import type { FactCategory, NewFact } from '#bridge/records/memory.ts';
import type { DatabaseAdapter } from '../database/adapter.ts';
import type { Received } from '../../support/values/checked.ts';
import { insertRow } from './insert.ts';
import type { Table } from './table.ts';

export interface MemoryFactRow {
  id: string;
  category: FactCategory;
  key: string;
  value: string;
  source: string | null;
  solution_id: string | null;
  confidence: number;
  usage_count: number;
  created_at: string;
  updated_at: string;
}

/**
 * The unique index on category and key upholds the one row per pair that `findFact` and `saveFact`
 * count on. Another category has to be added to the CHECK, or its insert fails.
 */
export const memoryFacts: Table = {
  name: 'memory_facts',
  memory: ['category', 'key'],
  create: [
    `CREATE TABLE IF NOT EXISTS memory_facts (
      id TEXT PRIMARY KEY,
      category TEXT NOT NULL CHECK (
        category IN ('contact', 'business', 'preference', 'parameter', 'context', 'custom')
      ),
      key TEXT NOT NULL,
      value TEXT NOT NULL,
      source TEXT,
      solution_id TEXT,
      confidence REAL DEFAULT 0.5,
      usage_count INTEGER DEFAULT 0,
      created_at TEXT DEFAULT (datetime('now')),
      updated_at TEXT DEFAULT (datetime('now'))
    )`,
    'CREATE UNIQUE INDEX IF NOT EXISTS idx_memory_facts_cat_key ON memory_facts(category, key)',
    'CREATE INDEX IF NOT EXISTS idx_memory_facts_solution ON memory_facts(solution_id)',
    'CREATE INDEX IF NOT EXISTS idx_memory_facts_confidence ON memory_facts(confidence DESC)',
  ],
};

/** The source of what the user asked to remember. */
export const ASKED = 'agent_action';

export const findFact = (
  db: DatabaseAdapter,
  category: string,
  key: string,
): MemoryFactRow | undefined =>
  db
    .prepare<MemoryFactRow>('SELECT * FROM memory_facts WHERE category = ? AND key = ?')
    .get(category, key);

/** Saved again a fact takes the new value and never becomes less certain. What was asked for holds in every solution. */
export function saveFact(db: DatabaseAdapter, fact: Received<NewFact>): MemoryFactRow | undefined {
  // A blank id becomes null, which `listFacts` reads as holding for every solution.
  const solutionId = fact.solutionId || null;
  const now = new Date().toISOString();
  const before = findFact(db, fact.category, fact.key);
  if (before) {
    // With a stored confidence of 0.9, saving with 0.6 leaves 0.9. The `coalesce` is needed
    // because SQLite's `max` of several values is null as soon as one of them is. Id, usage count
    // and creation time are kept.
    db.prepare(
      `UPDATE memory_facts SET value = ?, source = ?, solution_id = ?,
         confidence = max(coalesce(confidence, 0), ?), updated_at = ?
       WHERE id = ?`,
    ).run(
      fact.value,
      fact.source,
      solutionId ?? (fact.source === ASKED ? null : before.solution_id),
      fact.confidence,
      now,
      before.id,
    );
  } else {
    // Both times are the same at first. Id, solution and times come after the spread, so they win
    // over members of the same name in the fact.
    const times = { createdAt: now, updatedAt: now };
    insertRow(db, memoryFacts, { ...fact, id: randomUUID(), solutionId, ...times });
  }
  // Read again so that the caller gets the generated id, the column defaults and the confidence
  // that prevailed.
  return findFact(db, fact.category, fact.key);
}

/**
 * Those of a solution and those that hold for all: first what the user asked to remember, the newest first, then what
 * was learnt, the most used first.
 */
export const listFacts = (
  db: DatabaseAdapter,
  solutionId: string | undefined,
  category: string | undefined,
  limit: number,
): MemoryFactRow[] =>
  db
    .prepare<MemoryFactRow>(
      `SELECT * FROM memory_facts
       WHERE (?1 IS NULL OR solution_id IS NULL OR solution_id = ?1)
         AND (?2 IS NULL OR category = ?2)
       ORDER BY source IS ?4 DESC, iif(source IS ?4, 0, usage_count) DESC,
         julianday(updated_at) DESC, rowid DESC
       LIMIT ?3`,
    )
    .all(solutionId || null, category || null, limit, ASKED);

/** Their time stays that of the last change. */
export function incrementFactUsage(db: DatabaseAdapter, ids: readonly string[]): void {
  // The ids travel as one JSON array, so the statement has one placeholder for any number of them.
  // An id that appears twice is still counted once, because `IN` matches its row once.
  if (ids.length === 0) return;
  db.prepare(
    `UPDATE memory_facts SET usage_count = usage_count + 1
     WHERE id IN (SELECT value FROM json_each(?))`,
  ).run(JSON.stringify(ids));
}

export const readFact = (db: DatabaseAdapter, id: string): MemoryFactRow | undefined =>
  db.prepare<MemoryFactRow>('SELECT * FROM memory_facts WHERE id = ?').get(id);

/**
 * False when there was no fact with this id.
 */
export const deleteFact = (db: DatabaseAdapter, id: string): boolean =>
  db.prepare('DELETE FROM memory_facts WHERE id = ?').run(id).changes > 0;

export const clearFacts = (db: DatabaseAdapter): void => db.exec('DELETE FROM memory_facts');
