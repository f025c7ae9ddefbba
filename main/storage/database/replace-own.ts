/*
 * Counts, dates and replaces what one account has in a database. A replacement first renames ids
 * in the source that collide with other accounts' rows, then deletes the account's own rows,
 * copies the source's in, and last fills in its memory. Deleting and copying are one transaction,
 * but the renaming comes before it and changes the source itself, so the source is no longer as it
 * was found, even after a failure.
 */
import { calcHistory } from '../tables/calc-history.ts';
import { conversations } from '../tables/conversations.ts';
import { memoryFacts } from '../tables/memory-facts.ts';
import { pauseJobs, scheduledJobs } from '../tables/scheduled-jobs.ts';
import type { Table } from '../tables/table.ts';
import { tasks } from '../tables/tasks.ts';
import { usageEvents } from '../tables/usage-events.ts';
import { currentMemory, fillMemory } from './accounts/memory.ts';
import { isNumbered, sharedColumns } from './columns.ts';
import type { Engine } from './engine.ts';

/** What the user of the account would look for, by table. The database has to serve it. */
export function countOwn(engine: Engine, account: string | null): Record<string, number> {
  // The account is compared with IS, as = would never match null, the account of rows that belong
  // to nobody.
  const count = (name: string, where = '', ...params: (string | null)[]): [string, number] => {
    const [row] = engine.rows(`SELECT count(*) AS count FROM ${name} ${where}`, params);
    return [name, Number(row?.['count'])];
  };
  return Object.fromEntries([
    ...[conversations, calcHistory, tasks].map(({ name }) =>
      count(name, 'WHERE account IS ?', account),
    ),
    count(scheduledJobs.name, `WHERE account IS ? AND status IN ('active', 'paused')`, account),
    count(memoryFacts.name),
  ]);
}

export const isNothing = (counts: Record<string, number>): boolean =>
  Object.values(counts).every((count) => count === 0);

/** When the account last did something there, in UTC. */
export function lastUse(engine: Engine, account: string | null): string | undefined {
  const times = [
    `SELECT max(updated_at) AS time FROM ${conversations.name} WHERE account IS ?1`,
    `SELECT max(created_at) FROM ${usageEvents.name} WHERE account IS ?1`,
  ];
  // datetime() brings all times into one form, so that the greatest text is also the latest.
  // 2030-01-02 03:04:05 becomes 2030-01-02T03:04:05Z; without any rows the maximum is null and the
  // answer undefined.
  const [row] = engine.rows(
    `SELECT max(datetime(time)) AS time FROM (${times.join(' UNION ALL ')})`,
    [account],
  );
  return row?.['time'] ? `${String(row['time']).replace(' ', 'T')}Z` : undefined;
}

/** A backup from before there were accounts may hold what another one has taken over: then this one gets copies. */
function renameTaken(engine: Engine, tables: Table[], account: string | null): void {
  const suffix = `-${Date.now()}`;
  const rename = (table: string, column: string, taken: string): unknown =>
    engine.run(
      `UPDATE other.${table} SET ${column} = ${column} || ? WHERE ${column} IN (${taken})`,
      [suffix, account],
    );
  // IS NOT also finds rows without an account when one is given, so those are protected as well.
  const others = (table: string): string => `SELECT id FROM main.${table} WHERE account IS NOT ?`;
  // Ids change before the columns that point to them, which enforced keys could refuse. SQLite
  // ignores this switch inside a transaction, so it has to come before BEGIN.
  engine.exec('PRAGMA foreign_keys = OFF');
  for (const { name, owned, partOf } of tables) {
    if (partOf) {
      const { table, by } = partOf;
      rename(name, 'id', `SELECT id FROM main.${name} WHERE ${by} IN (${others(table)})`);
      // The same suffix under the same condition as for the parent's id, so the parts still point
      // to their renamed row.
      rename(name, by, others(table));
    } else if (owned && !isNumbered(sharedColumns(engine, name))) rename(name, 'id', others(name));
  }
  engine.exec('PRAGMA foreign_keys = ON');
}

/** The account gets its part of another database in the place of what it has; nobody else's rows are touched. */
export function replaceOwn(
  engine: Engine,
  from: Engine,
  tables: Iterable<Table>,
  account: string | null,
): void {
  const all = [...tables];
  // Done on the source before anything is copied, so that the jobs arrive already changed.
  pauseJobs(from);
  engine.beside(from, () => {
    renameTaken(engine, all, account);
    engine.exec('BEGIN');
    try {
      const copy = (name: string, where: string): void => {
        const columns = sharedColumns(engine, name);
        // Numbers stay behind and are given anew, in the old order; other keys are copied as they
        // are.
        const list = columns
          .filter(({ pk }) => pk === 0 || !isNumbered(columns))
          .map((column) => column.name)
          .join();
        engine.run(
          `INSERT OR IGNORE INTO main.${name} (${list})
           SELECT ${list} FROM other.${name} WHERE ${where} ORDER BY rowid`,
          [account],
        );
      };
      const owned = all.filter((table) => table.owned);
      // What is part of a row goes with it.
      for (const { name, synced } of owned)
        if (!synced) engine.run(`DELETE FROM main.${name} WHERE account IS ?`, [account]);
      for (const { name } of owned) copy(name, 'account IS ?');
      // Parts come after the owned rows, because the condition looks up their parents in main.
      for (const { name, partOf } of all) {
        if (partOf)
          copy(name, `${partOf.by} IN (SELECT id FROM main.${partOf.table} WHERE account IS ?)`);
      }
      fillMemory(engine, all, currentMemory(from, all));
      engine.exec('COMMIT');
    } catch (error) {
      engine.exec('ROLLBACK');
      throw error;
    }
  });
}
