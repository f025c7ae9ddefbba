import type { DatabaseAdapter } from '../database/adapter.ts';
import { insertRow } from './insert.ts';
import type { Table } from './table.ts';

/** Lists of the service as the page last knew them, with what was written while it was away. */
export const listCopies: Table = {
  name: 'list_copies',
  owned: true,
  synced: true,
  create: [
    `CREATE TABLE IF NOT EXISTS list_copies (
      id TEXT PRIMARY KEY,
      name TEXT NOT NULL,
      items_json TEXT NOT NULL,
      updated_at TEXT DEFAULT (datetime('now'))
    )`,
  ],
};

export const readListCopy = (
  db: DatabaseAdapter,
  name: string,
  account = db.account,
): string | null =>
  db
    .prepare<{ items_json: string }>(
      'SELECT items_json FROM list_copies WHERE name = ? AND account IS ?',
    )
    .get(name, account)?.items_json ?? null;

export function writeListCopy(
  db: DatabaseAdapter,
  name: string,
  json: string,
  account = db.account,
): void {
  db.prepare('DELETE FROM list_copies WHERE name = ? AND account IS ?').run(name, account);
  const row = { id: `${account ?? ''}/${name}`, name, itemsJson: json, account };
  insertRow(db, listCopies, row, 'REPLACE');
}
