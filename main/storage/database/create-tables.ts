import { logger } from '../../support/logger.ts';
import type { Table } from '../tables/table.ts';
import type { Engine } from './engine.ts';

function addMissingColumns(engine: Engine, { name, owned, later = [] }: Table): void {
  const wanted = owned ? [...later, 'account TEXT'] : later;
  if (wanted.length === 0) return;
  const rows = engine.rows('SELECT name FROM pragma_table_info(?)', [name]);
  const present = new Set(rows.map((row) => row['name']));
  for (const column of wanted) {
    if (!present.has(column.split(' ', 1)[0]))
      engine.exec(`ALTER TABLE ${name} ADD COLUMN ${column}`);
  }
}

/** A file of an earlier layout may refuse an index; the other statements run all the same. */
export function createTables(engine: Engine, wanted: Iterable<Table>): void {
  for (const table of wanted) {
    const [first, ...indexes] = table.create.map((sql) => () => engine.exec(sql));
    // The indexes may be on later columns.
    for (const step of [first, () => addMissingColumns(engine, table), ...indexes]) {
      try {
        step?.();
      } catch (error) {
        logger.error('Database', `Table ${table.name} is incomplete`, String(error));
      }
    }
  }
}
