import { randomInt } from 'node:crypto';
import initSqlJs, { type Database, type SqlJsStatic, type Statement } from 'sql.js';
import { logger } from '../../support/logger.ts';
import type { SqlInput, SqlValue } from './adapter.ts';

/** An open database in memory. Only this file knows which library keeps it. */
export interface Engine {
  exec(sql: string): void;
  rows(sql: string, params: SqlInput[], most?: number): Record<string, SqlValue>[];
  run(sql: string, params: SqlInput[]): number;
  /** Each has a mark of its own, so that a file can be told from all others by its first bytes. */
  image(): Uint8Array;
  /** In bytes; also of the database beside this one. */
  size(schema?: 'other'): number;
  /** Another database's tables are called `other.` and their name meanwhile. */
  beside(other: Engine, work: () => void): void;
  /** As the library calls it. */
  readonly file: string;
  close(): void;
}

const STATEMENTS_KEPT = 200;

/** Big pages make a large image quicker to copy; files from earlier days keep the size they have. */
const SETTINGS = 'PRAGMA page_size = 16384; PRAGMA journal_mode = MEMORY; PRAGMA foreign_keys = ON';

function bindable(value: SqlInput): SqlValue {
  if (typeof value === 'boolean') return Number(value);
  // The library would take any object with a length for that many bytes.
  if (typeof value === 'object' && value !== null && !(value instanceof Uint8Array)) {
    throw new TypeError('无法保存这种类型的值');
  }
  return value ?? null;
}

/** Compiled once for each text and kept; the longest unused goes first. */
function statementKeeper(db: Database) {
  const kept = new Map<string, Statement>();
  return (sql: string): Statement => {
    const statement = kept.get(sql) ?? db.prepare(sql);
    kept.delete(sql);
    kept.set(sql, statement);
    const [oldest] = kept;
    if (kept.size > STATEMENTS_KEPT && oldest) {
      oldest[1].free();
      kept.delete(oldest[0]);
    }
    return statement;
  };
}

function* results(statement: Statement): Generator<Record<string, SqlValue>> {
  let columns: string[] | undefined;
  while (statement.step()) {
    columns ??= statement.getColumnNames();
    const values = statement.get();
    yield Object.fromEntries(columns.map((column, at) => [column, values[at] ?? null]));
  }
}

let library: SqlJsStatic | undefined;

/** Has the library loaded while something else goes on. A failure shows when a database is opened. */
export const prepareEngine = (): void => void initSqlJs().catch(() => {});

interface OpenOptions {
  /** Takes a database with damaged pages, whose rows must be read with care. */
  damaged?: boolean;
}

/** Throws when the bytes are no sound database. A Buffer is not copied but written into: it is the engine's from now on. */
export async function openEngine(image?: Uint8Array, options?: OpenOptions): Promise<Engine> {
  library ??= await initSqlJs();
  return openEngineNow(image, options);
}

/** The same at once, after any other has been opened. */
export function openEngineNow(image?: Uint8Array, { damaged = false }: OpenOptions = {}): Engine {
  // SQLite takes no bytes for a new database; ours is never saved without its tables.
  if (image?.length === 0) throw new Error('the image is empty');
  if (!library) throw new Error('the library is not loaded');
  const db = new library.Database(image);
  const prepared = statementKeeper(db);
  const using = <Result>(text: string, params: SqlInput[], work: (on: Statement) => Result) => {
    const statement = prepared(text);
    try {
      statement.bind(params.map(bindable));
      return work(statement);
    } finally {
      statement.reset();
    }
  };
  const engine: Engine = {
    exec: (text) => void db.exec(text),
    rows: (text, params, most = Infinity) =>
      using(text, params, (statement) => {
        const found: Record<string, SqlValue>[] = [];
        for (const row of results(statement)) if (found.push(row) >= most) break;
        return found;
      }),
    run: (text, params) =>
      using(text, params, (statement) => {
        while (statement.step());
        return db.getRowsModified();
      }),
    image: () => {
      db.exec(`PRAGMA user_version = ${randomInt(1, 2 ** 31)}`);
      return db.export();
    },
    size: (schema) => {
      const [row] = engine.rows(
        `SELECT page_count * page_size AS size
         FROM pragma_page_count('${schema ?? 'main'}'), pragma_page_size('${schema ?? 'main'}')`,
        [],
      );
      return Number(row?.['size']);
    },
    beside: (other, work) => {
      db.exec(`ATTACH '${other.file}' AS other`);
      try {
        work();
      } finally {
        db.exec('DETACH other');
      }
    },
    file: (db as Database & { filename: string }).filename,
    close: () => db.close(),
  };
  try {
    engine.exec(SETTINGS);
    if (image && !damaged) check(engine);
  } catch (error) {
    engine.close();
    throw error;
  }
  return engine;
}

function check(engine: Engine): void {
  const [first] = engine.rows('PRAGMA integrity_check', [], 1);
  const finding = first?.['integrity_check'];
  if (finding === 'ok') return;
  logger.warn('Database', 'Integrity check failed:', finding);
  throw new Error(`integrity_check: ${String(finding)}`);
}
