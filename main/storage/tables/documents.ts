/*
 * Keeps where the file of a solution lies, not its content; size and MIME type may be null.
 */
import type { Table } from './table.ts';

export const documents: Table = {
  name: 'documents',
  create: [
    `CREATE TABLE IF NOT EXISTS documents (
      id TEXT PRIMARY KEY,
      solution_id TEXT NOT NULL,
      file_name TEXT NOT NULL,
      file_path TEXT NOT NULL,
      file_size INTEGER,
      mime_type TEXT,
      created_at TEXT DEFAULT (datetime('now'))
    )`,
    'CREATE INDEX IF NOT EXISTS idx_documents_solution ON documents(solution_id)',
  ],
};
