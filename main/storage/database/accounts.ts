import type { Table } from '../tables/table.ts';
import type { SqlValue } from './adapter.ts';
import type { Engine } from './engine.ts';

// Several people may sign in on one machine, and none reads what another has stored. Versions of the program that know
// no accounts open the same file: they see all conversations, and the memory of who signed in last.

type Rows = Record<string, SqlValue>[];

/** Whose memory stands in its tables; of the others it is put away here. */
const ACCOUNTS = 'CREATE TABLE IF NOT EXISTS accounts (account TEXT PRIMARY KEY, put_away TEXT)';

const current = (engine: Engine): string | undefined => {
  const [row] = engine.rows('SELECT account FROM accounts WHERE put_away IS NULL', [], 1);
  return row && String(row['account']);
};

const names = (tables: Iterable<Table>, owned: Table['owned']): string[] =>
  [...tables].filter((table) => table.owned === owned).map(({ name }) => name);

/** Gives the tables of an earlier version the column that says whose a row is. */
export function addAccountColumn(engine: Engine, { name, owned }: Table): void {
  if (owned !== 'by row') return;
  const columns = engine.rows(`SELECT name FROM pragma_table_info(?)`, [name]);
  if (!columns.some((column) => column['name'] === 'account'))
    engine.exec(`ALTER TABLE ${name} ADD COLUMN account TEXT`);
}

function exchangeMemory(engine: Engine, memory: string[], from: string | undefined, to: string) {
  if (from !== undefined) {
    const held = memory.map((name) => [name, engine.rows(`SELECT * FROM ${name}`, [])]);
    engine.run('UPDATE accounts SET put_away = ? WHERE account = ?', [
      JSON.stringify(Object.fromEntries(held)),
      from,
    ]);
    for (const name of memory) engine.exec(`DELETE FROM ${name}`);
  }
  const [kept] = engine.rows('SELECT put_away FROM accounts WHERE account = ?', [to], 1);
  const stored = JSON.parse(String(kept?.['put_away'] ?? '{}')) as Record<string, Rows>;
  for (const name of memory) {
    for (const row of stored[name] ?? []) {
      const columns = Object.keys(row);
      engine.run(
        `INSERT INTO ${name} (${columns.join()}) VALUES (${columns.map(() => '?').join()})`,
        Object.values(row),
      );
    }
  }
  engine.run('INSERT OR REPLACE INTO accounts (account) VALUES (?)', [to]);
}

/**
 * Has the database serve an account, or without one whoever it served last. What was stored before anybody had signed
 * in, or by a version without accounts, is this account's from now on. Answers whom it serves.
 */
export function serveAccount(
  engine: Engine,
  tables: Iterable<Table>,
  wanted: string | undefined,
): string | null {
  engine.exec('BEGIN');
  try {
    if (wanted !== undefined) engine.exec(ACCOUNTS);
    const known = engine.rows(`SELECT 1 FROM sqlite_master WHERE name = 'accounts'`, [], 1);
    const before = known.length > 0 ? current(engine) : undefined;
    const account = wanted ?? before;
    if (account !== undefined) {
      if (account !== before) exchangeMemory(engine, names(tables, 'as a whole'), before, account);
      for (const name of names(tables, 'by row'))
        engine.run(`UPDATE ${name} SET account = ? WHERE account IS NULL`, [account]);
    }
    engine.exec('COMMIT');
    return account ?? null;
  } catch (error) {
    engine.exec('ROLLBACK');
    throw error;
  }
}
