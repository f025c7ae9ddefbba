import type { DatabaseAdapter } from '../database/adapter.ts';
import type { Engine } from '../database/engine.ts';
import { isRecord } from '../../support/values/checked.ts';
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
  const row = { id: `${account ?? ''}/${name}`, name, itemsJson: json };
  insertRow({ ...db, account }, listCopies, row, 'REPLACE');
}

function entriesIn(json: unknown): Record<string, unknown>[] {
  try {
    const entries: unknown = JSON.parse(String(json));
    return Array.isArray(entries) ? entries.filter(isRecord) : [];
  } catch {
    return [];
  }
}

/**
 * What was written into these lists and never sent would go to the service in the user's name. Out of a backup it waits
 * for their word. Answers its titles, but for the lists that are `known` here: those stay as they are.
 */
export function holdUnsent(rows: Engine, account: string | null, known: Engine): string[] {
  const lists = 'SELECT * FROM list_copies WHERE account IS ?';
  const here = new Set(known.rows(lists, [account]).map(({ name }) => name));
  return rows.rows(lists, [account]).flatMap(({ id, name, items_json: json }) => {
    const entries = entriesIn(json);
    const unsent = entries.filter((entry) => entry['unsent']);
    for (const entry of unsent) entry['waits'] = true;
    if (unsent.length > 0)
      rows.run('UPDATE list_copies SET items_json = ? WHERE id IS ?', [
        JSON.stringify(entries),
        id,
      ]);
    if (here.has(name)) return [];
    return unsent.map(({ title }) => (typeof title === 'string' && title ? title : '未命名'));
  });
}
