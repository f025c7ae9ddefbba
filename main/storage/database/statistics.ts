/*
 * Counts the rows of each table and adds the size of the database file, so that one table that
 * can't be counted doesn't cost the answer for the others.
 */
import { stat } from 'node:fs/promises';
import type { DbStats } from '#bridge/storage.ts';
import { ownFile } from '../../support/files/data-dir.ts';
import { getDb, type DatabaseAdapter } from './database.ts';

/** In the order of their creation, without the engine's own. */
export const tableNames = (db: DatabaseAdapter): string[] =>
  db
    .prepare<{ name: string }>(
      `SELECT name FROM sqlite_master
       WHERE type = 'table' AND name NOT LIKE 'sqlite\\_%' ESCAPE '\\' ORDER BY rowid`,
    )
    .all()
    .map(({ name }) => name);

function countRows(db: DatabaseAdapter, table: string): number {
  try {
    // A table's name can't be bound as a parameter, so it is quoted, with inner quotes doubled:
    // a"b becomes "a""b".
    const quoted = `"${table.replaceAll('"', '""')}"`;
    const row = db.prepare<{ count: number }>(`SELECT count(*) AS count FROM ${quoted}`).get();
    return row?.count ?? -1;
  } catch {
    // Tells a table that can't be read from an empty one, which has 0.
    return -1;
  }
}

export async function databaseStats(): Promise<DbStats | null> {
  const db = getDb();
  if (!db) return null;
  const tables = Object.fromEntries(tableNames(db).map((name) => [name, countRows(db, name)]));
  const file = await stat(ownFile('database')).catch(() => undefined);
  return { tables, dbSizeBytes: file?.size ?? 0 };
}
