/*
 * Joins a second database into an open one, in a single transaction that takes all of it or
 * nothing. Ordinary tables are merged row by row in SQL, with the second database reachable as
 * "other"; tables marked as memory are skipped there and joined as whole memories afterwards.
 */
import type { Table } from '../tables/table.ts';
import { servedAccount } from './accounts/accounts.ts';
import { isNumbered, sharedColumns } from './columns.ts';
import type { Engine } from './engine.ts';
import { currentMemory, fillMemory, joinMemories, parseMemory } from './accounts/memory.ts';

/** A row that both have stays single; where it differs, the one that was changed later counts. */
function addRows(engine: Engine, { name: table, grows }: Table): void {
  const columns = sharedColumns(engine, table);
  const key = columns.filter(({ pk }) => pk > 0);
  const numbered = isNumbered(columns);
  // Each database counts its numbered rows by itself, so one number may stand for different rows.
  // It is left out, and the target gives a new one.
  const names = columns.filter(({ pk }) => !numbered || pk === 0).map(({ name }) => name);
  const list = names.join();
  if (numbered) {
    // Rows alike in everything but the number are added once at most, so merging the same file
    // twice doubles nothing.
    engine.exec(`INSERT INTO main.${table} (${list})
      SELECT ${list} FROM other.${table} EXCEPT SELECT ${list} FROM main.${table}`);
    return;
  }
  const change = names.map((name) => `${name} = excluded.${name}`).join();
  /** The higher, the newer. */
  const stage = (row: string): string | undefined => {
    if (names.includes('updated_at')) return `julianday(${row}.updated_at)`;
    return grows && `length(${row}.${grows})`;
  };
  // With a growing text of 4 characters against 1, the longer one replaces the row. On a tie, or
  // when either value is null, the comparison isn't true and the present row stays.
  const onConflict = stage(table)
    ? `(${key.map(({ name }) => name).join()}) DO UPDATE SET ${change}
       WHERE ${stage('excluded')} > ${stage(table)}`
    : 'DO NOTHING';
  // SQLite needs the WHERE here: without it, ON CONFLICT after a SELECT would be read as a join's
  // ON.
  engine.exec(`INSERT INTO main.${table} (${list})
    SELECT ${list} FROM other.${table} WHERE true ORDER BY rowid ON CONFLICT ${onConflict}`);
}

function addMemories(into: Engine, from: Engine, tables: Iterable<Table>): void {
  const join = (one: ReturnType<typeof currentMemory>, other: ReturnType<typeof currentMemory>) =>
    joinMemories(tables, one, other);
  fillMemory(into, tables, join(currentMemory(into, tables), currentMemory(from, tables)));
  if (servedAccount(from) === undefined) return;
  for (const row of from.rows('SELECT * FROM accounts WHERE put_away IS NOT NULL', [])) {
    const [known] = into.rows('SELECT put_away FROM accounts WHERE account = ?', [row['account']]);
    const memory = join(parseMemory(known?.['put_away']), parseMemory(row['put_away']));
    into.run('INSERT OR REPLACE INTO accounts VALUES (?, ?)', [
      row['account'],
      JSON.stringify(memory),
    ]);
  }
}

/** Adds what another database holds beside this one. Both have their tables, and serve the same account or none. */
export function merge(into: Engine, from: Engine, tables: Iterable<Table>): void {
  into.beside(from, () => {
    into.exec('BEGIN');
    try {
      for (const table of tables) if (!table.memory) addRows(into, table);
      addMemories(into, from, tables);
      into.exec('COMMIT');
    } catch (error) {
      into.exec('ROLLBACK');
      throw error;
    }
  });
}
