/** Nothing given is stored as NULL, true and false as 1 and 0. */
export type SqlInput = string | number | boolean | Uint8Array | null | undefined;
export type SqlValue = string | number | Uint8Array | null;

interface PreparedStatement<Row> {
  all(...params: SqlInput[]): Row[];
  /** The first row. */
  get(...params: SqlInput[]): Row | undefined;
  /** `changes` counts the rows that the statement inserted, changed or deleted. */
  run(...params: SqlInput[]): { changes: number };
}

/** The one way to the local database. A restore changes what it holds, never the handle itself. */
export interface DatabaseAdapter {
  /** Whose rows the tables' functions read and write: who signed in last, or null as long as nobody has. */
  readonly account: string | null;
  pragma(stmt: string): void;
  /** One or more statements without parameters. */
  exec(sql: string): void;
  /** Nothing is checked before the statement runs. */
  prepare<Row = Record<string, SqlValue>>(sql: string): PreparedStatement<Row>;
  /** The whole image as bytes, unsaved writes included. */
  serialize(): Uint8Array;
  close(): void;
}
