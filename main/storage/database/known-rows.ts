import type { Table } from '../tables/table.ts';
import { accounts } from './accounts/accounts.ts';
import { createTables } from './create-tables.ts';
import { openEngineNow, type Engine } from './engine.ts';
import { sharedColumns } from './columns.ts';

/** Rows copied in one step, at first, from a table that can't be read in one go. */
const STEP = 1024;

/** Undefined when the database is damaged at that place. */
function attempt<Result>(work: () => Result): Result | undefined {
  try {
    return work();
  } catch {
    return undefined;
  }
}

/** Copies what can be read, around damaged pages: rows are found by their number, in steps that narrow down at damage. */
function copyAround(engine: Engine, table: string, copy: (from: number, to: number) => boolean) {
  const row = `SELECT 1 FROM other.${table} WHERE rowid = ?`;
  const isReadable = (id: number) => attempt(() => engine.rows(row, [id], 1)) !== undefined;
  const newest = attempt(() => engine.rows(`SELECT max(rowid) AS id FROM other.${table}`, []));
  // No row takes less than some bytes.
  const greatest = Number(newest?.[0]?.['id'] ?? (newest ? 0 : engine.size('other') / 8));
  const end = Math.min(greatest, Number.MAX_SAFE_INTEGER);
  const next = `SELECT min(rowid) AS id FROM other.${table} WHERE rowid >= ?`;
  let step = STEP;
  for (let from = 1; from <= end;) {
    // A damaged number may stand far behind all others.
    const rest = attempt(() => engine.rows(next, [from]));
    if (rest) from = Number(rest[0]?.['id'] ?? Infinity);
    if (from > end) return;
    if (copy(from, Math.min(from + step - 1, end))) {
      from += step;
      step = Math.min(step * 2, STEP * 64);
    } else if (step > 1) step = Math.floor(step / 8) || 1;
    else {
      let reach = 1;
      while (from + reach <= end && !isReadable(from + reach)) reach *= 2;
      let [lost, found] = [from + Math.floor(reach / 2), from + reach];
      while (found - lost > 1) {
        const middle = Math.floor((lost + found) / 2);
        if (isReadable(middle)) found = middle;
        else lost = middle;
      }
      from = found;
    }
  }
}

function copyTable(engine: Engine, name: string): void {
  const real = `SELECT 1 FROM other.sqlite_master
    WHERE name = ? AND type = 'table' AND sql LIKE 'CREATE TABLE %'`;
  if (engine.rows(real, [name], 1).length === 0) return;
  const columns = sharedColumns(engine, name).map((column) => column.name);
  if (columns.length === 0) return;
  const insert = `INSERT OR IGNORE INTO main.${name} (${columns.join()})
    SELECT ${columns.join()} FROM other.${name} WHERE rowid BETWEEN ? AND ? ORDER BY rowid`;
  const copy = (from: number, to: number): boolean =>
    attempt(() => engine.run(insert, [from, to])) !== undefined;
  if (!copy(-Number.MAX_SAFE_INTEGER, Number.MAX_SAFE_INTEGER)) copyAround(engine, name, copy);
}

/**
 * A new database with those rows of another that stand in known tables and can be read. Its triggers, views and whatever
 * else somebody may have put there stay behind.
 */
export function knownRows(
  found: Engine,
  tables: Iterable<Table>,
  isSound: (table: Table) => boolean = () => true,
): Engine {
  const engine = openEngineNow();
  const all = [...tables, accounts];
  createTables(engine, all);
  engine.exec('PRAGMA foreign_keys = OFF');
  engine.beside(found, () => {
    for (const table of all) if (isSound(table)) copyTable(engine, table.name);
  });
  for (const { name, partOf } of all) {
    if (partOf)
      engine.exec(`DELETE FROM ${name} WHERE ${partOf.by} NOT IN (SELECT id FROM ${partOf.table})`);
  }
  engine.exec('PRAGMA foreign_keys = ON');
  return engine;
}
