/*
 * Keeps JSON texts by key for the signed-in user. The rows carry no account: the table holds one
 * user's memory at a time, so the queries ask for the key alone. The text is neither parsed nor
 * checked here.
 */
import type { DatabaseAdapter } from '../database/adapter.ts';
import type { Table } from './table.ts';

interface UserMemoryRow {
  key: string;
  data_json: string;
  updated_at: string;
}

export const userMemory: Table = {
  name: 'user_memory',
  memory: ['key'],
  create: [
    `CREATE TABLE IF NOT EXISTS user_memory (
      key TEXT PRIMARY KEY,
      data_json TEXT NOT NULL,
      updated_at TEXT DEFAULT (datetime('now'))
    )`,
  ],
};

export const readMemoryRow = (db: DatabaseAdapter, key: string): string | undefined =>
  db.prepare<UserMemoryRow>('SELECT * FROM user_memory WHERE key = ?').get(key)?.data_json;

/**
 * Replaces the whole row, so updated_at is set anew even if the text is the same.
 */
export function upsertMemoryRow(db: DatabaseAdapter, key: string, json: string): void {
  db.prepare(
    `INSERT OR REPLACE INTO user_memory (key, data_json, updated_at) VALUES (?, ?, datetime('now'))`,
  ).run(key, json);
}

export const clearMemoryRows = (db: DatabaseAdapter): void => db.exec('DELETE FROM user_memory');
