import type { Table } from './table.ts';

export interface UserMemoryRow {
  key: string;
  data_json: string;
  updated_at: string;
}

export const userMemory: Table = {
  name: 'user_memory',
  create: [
    `CREATE TABLE IF NOT EXISTS user_memory (
      key TEXT PRIMARY KEY,
      data_json TEXT NOT NULL,
      updated_at TEXT DEFAULT (datetime('now'))
    )`,
  ],
};
