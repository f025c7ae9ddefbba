import type { Table } from './table.ts';

export interface MemoryFactRow {
  id: string;
  category: 'contact' | 'business' | 'preference' | 'parameter' | 'context' | 'custom';
  key: string;
  value: string;
  source: string | null;
  solution_id: string | null;
  confidence: number;
  usage_count: number;
  created_at: string;
  updated_at: string;
}

export const memoryFacts: Table = {
  name: 'memory_facts',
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
