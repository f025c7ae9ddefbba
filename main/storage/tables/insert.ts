import type { DatabaseAdapter, SqlInput } from '../database/adapter.ts';
import type { Table } from './table.ts';

/** What a record calls `dueDate` stands in the column `due_date`. */
function columnOf(member: string): string {
  if (!/^\w+$/.test(member)) throw new Error(`不能保存的字段：${member}`);
  return member.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);
}

/**
 * Stores a record with all its members: the database refuses one that has no column, so none is lost in silence. Whose
 * it is says the database alone; what happens to a row that is there already, `otherwise` with its values.
 */
export function insertRow(
  db: DatabaseAdapter,
  { name, owned }: Table,
  record: Record<string, SqlInput>,
  otherwise: 'REPLACE' | `ON CONFLICT ${string}` | '' = '',
  ...values: SqlInput[]
): void {
  const row = owned ? { ...record, account: db.account } : record;
  const columns = Object.keys(row).map(columnOf);
  const isReplaced = otherwise === 'REPLACE';
  db.prepare(
    `INSERT ${isReplaced ? 'OR REPLACE' : ''} INTO ${name} (${columns.join()})
     VALUES (${columns.map(() => '?').join()}) ${isReplaced ? '' : otherwise}`,
  ).run(...Object.values(row), ...values);
}
