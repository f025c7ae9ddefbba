import type { Table } from '../../tables/table.ts';
import type { Engine } from '../engine.ts';
import { currentMemory, fillMemory, parseMemory, type Memory } from './memory.ts';

// Several people may sign in on one machine, and none reads what another has stored. Versions of the program that know
// no accounts open the same file: they see all conversations, and the memory of who signed in last.

/** Whose memory stands in its tables; of the others it is put away here. */
export const accounts: Table = {
  name: 'accounts',
  create: ['CREATE TABLE IF NOT EXISTS accounts (account TEXT PRIMARY KEY, put_away TEXT)'],
};

/** Whom the database serves; nobody as long as nobody has signed in. */
export function servedAccount(engine: Engine): string | undefined {
  const known = engine.rows(`SELECT 1 FROM sqlite_master WHERE name = 'accounts'`, [], 1);
  if (known.length === 0) return undefined;
  const [row] = engine.rows('SELECT account FROM accounts WHERE put_away IS NULL', [], 1);
  return row && String(row['account']);
}

export const otherAccounts = (engine: Engine, account: string | null): string[] =>
  engine
    .rows('SELECT account FROM accounts WHERE account IS NOT ?', [account])
    .map((row) => String(row['account']));

/** What is known about somebody whom the database doesn't serve now. */
export function memoryPutAway(engine: Engine, account: string): Memory {
  const [row] = engine.rows('SELECT put_away FROM accounts WHERE account = ?', [account], 1);
  return parseMemory(row?.['put_away']);
}

/** All that one account has becomes another's, which has nothing there. The database has to serve the first. */
export function handOver(engine: Engine, tables: Iterable<Table>, from: string, to: string): void {
  engine.run('DELETE FROM accounts WHERE account = ?', [to]);
  for (const { name, owned } of [...tables, { ...accounts, owned: true }])
    if (owned) engine.run(`UPDATE ${name} SET account = ? WHERE account = ?`, [to, from]);
}

/**
 * Has the database serve an account, or without one whom it served last. What was stored before anybody had signed in,
 * or by a version without accounts, is this account's from now on. Answers whom it serves.
 */
export function serveAccount(
  engine: Engine,
  tables: Iterable<Table>,
  wanted?: string | null,
): string | null {
  const before = servedAccount(engine);
  const account = wanted ?? before;
  if (account === undefined) return null;
  engine.exec('BEGIN');
  try {
    for (const statement of accounts.create) engine.exec(statement);
    if (account !== before) {
      const kept = memoryPutAway(engine, account);
      if (before !== undefined) {
        const memory = JSON.stringify(currentMemory(engine, tables));
        engine.run('UPDATE accounts SET put_away = ? WHERE account = ?', [memory, before]);
        fillMemory(engine, tables, kept);
      }
      engine.run('INSERT OR REPLACE INTO accounts (account) VALUES (?)', [account]);
    }
    for (const { name, owned } of tables)
      if (owned) engine.run(`UPDATE ${name} SET account = ? WHERE account IS NULL`, [account]);
    engine.exec('COMMIT');
    return account;
  } catch (error) {
    engine.exec('ROLLBACK');
    throw error;
  }
}
