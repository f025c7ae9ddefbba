import type { Engine } from './engine.ts';

interface Column {
  name: string;
  type: string;
  /** Its place in the primary key, from 1. */
  pk: number;
}

const columnsOf = (engine: Engine, table: string, schema: 'main' | 'other'): Column[] =>
  engine.rows('SELECT name, type, pk FROM pragma_table_info(?, ?)', [
    table,
    schema,
  ]) as unknown as Column[];

/** What both the open database and the one beside it have of a table. */
export function sharedColumns(engine: Engine, table: string): Column[] {
  const theirs = new Set(columnsOf(engine, table, 'other').map(({ name }) => name));
  return columnsOf(engine, table, 'main').filter(({ name }) => theirs.has(name));
}

/** Numbers that each database gives out by itself say nothing: the rest of the row has to. */
export const isNumbered = (columns: Column[]): boolean => {
  const key = columns.filter(({ pk }) => pk > 0);
  return key.length === 1 && key[0]?.type === 'INTEGER';
};
