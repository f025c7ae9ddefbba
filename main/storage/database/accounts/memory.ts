/*
 * Moves what is known about a user between the database and plain objects, and joins two such
 * memories into one. The tables hold one user's memory at a time, so currentMemory takes out all
 * rows and fillMemory replaces them all. Only tables with a memory entry take part; joinMemories
 * uses the columns listed there to find rows about the same thing.
 */
import type { Table } from '../../tables/table.ts';
import type { SqlValue } from '../adapter.ts';
import type { Engine } from '../engine.ts';

type Row = Record<string, SqlValue>;
/** What is known about one user, by table. */
export type Memory = Record<string, Row[]>;

const memoryTables = (tables: Iterable<Table>): { name: string; about: readonly string[] }[] =>
  [...tables].flatMap(({ name, memory }) => (memory ? [{ name, about: memory }] : []));

export const currentMemory = (engine: Engine, tables: Iterable<Table>): Memory =>
  Object.fromEntries(
    memoryTables(tables).map(({ name }) => [name, engine.rows(`SELECT * FROM ${name}`, [])]),
  );

export const parseMemory = (stored: SqlValue | undefined): Memory =>
  JSON.parse(String(stored ?? '{}')) as Memory;

export function fillMemory(engine: Engine, tables: Iterable<Table>, memory: Memory): void {
  for (const { name } of memoryTables(tables)) {
    // Opens no transaction itself. serveAccount wraps it in one, so a failing insert also takes
    // back this delete.
    engine.exec(`DELETE FROM ${name}`);
    const known = engine.rows('SELECT name FROM pragma_table_info(?)', [name]);
    for (const row of memory[name] ?? []) {
      // Fields without a column in the table are dropped, and columns that the row lacks get their
      // default.
      const columns = known.map((column) => String(column['name'])).filter((one) => one in row);
      engine.run(
        `INSERT INTO ${name} (${columns.join()}) VALUES (${columns.map(() => '?').join()})`,
        columns.map((column) => row[column]),
      );
    }
  }
}

/** In either form that the tables have: with a blank it is the database's own, in UTC. */
function changedAt(row: Row): number {
  const time = String(row['updated_at'] ?? row['last_used_at'] ?? row['last_seen_at'] ?? '');
  return Date.parse(time.includes(' ') ? `${time.replace(' ', 'T')}Z` : time) || 0;
}

/** The newer of two rows about the same thing. A record such as the profile keeps what only the older one has. */
function newer(one: Row, other: Row): Row {
  // At equal times the second counts as later. A time that can't be read counts as 0.
  const [older, later] = changedAt(one) > changedAt(other) ? [other, one] : [one, other];
  if (typeof later['data_json'] !== 'string') return later;
  const fields = [older, later].map(
    (row) => JSON.parse(String(row['data_json'])) as Record<string, unknown>,
  );
  // Older {a: 1, b: 2} and later {a: 3} give {a: 3, b: 2}.
  return { ...later, data_json: JSON.stringify(Object.assign({}, ...fields)) };
}

export function joinMemories(tables: Iterable<Table>, one: Memory, other: Memory): Memory {
  const joined = memoryTables(tables).map(({ name, about }): [string, Row[]] => {
    const rows = new Map<string, Row>();
    for (const row of [...(one[name] ?? []), ...(other[name] ?? [])]) {
      // As JSON, 'a', 'bc' and 'ab', 'c' stay two different keys.
      const key = JSON.stringify(about.map((column) => row[column]));
      const known = rows.get(key);
      rows.set(key, known ? newer(known, row) : row);
    }
    return [name, [...rows.values()]];
  });
  return Object.fromEntries(joined);
}
