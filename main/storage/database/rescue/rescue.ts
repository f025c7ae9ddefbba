import type { Table } from '../../tables/table.ts';
import { accounts } from '../accounts/accounts.ts';
import { createTables } from '../create-tables.ts';
import { openEngine, openEngineNow, type Engine } from '../engine.ts';
import { knownRows } from '../known-rows.ts';
import { mendTrees, pageSizeOf } from './mend-trees.ts';

const PAGES_AT = 28;

/** What is cut off counts as lost pages: with fewer than it names the file isn't opened at all. */
function completed(image: Buffer): Buffer {
  const size = image.readUInt32BE(PAGES_AT) * pageSizeOf(image);
  // A damaged number may name any size.
  return size > image.length && size < image.length * 100
    ? Buffer.concat([image, Buffer.alloc(size - image.length)])
    : image;
}

/** The first page says where each table begins. In files of this version that is where a new one has it. */
function withNewFirstPage(image: Buffer, tables: Table[]): Buffer {
  const fresh = openEngineNow();
  createTables(fresh, tables);
  const first = Buffer.from(fresh.image());
  fresh.close();
  const size = pageSizeOf(first);
  const whole = Buffer.concat([first.subarray(0, size), image.subarray(size)]);
  whole.writeUInt32BE(Math.floor(whole.length / size), PAGES_AT);
  return whole;
}

function rootsOf(engine: Engine): number[] {
  const rows = engine.rows(`SELECT rootpage FROM sqlite_master WHERE type = 'table'`, []);
  return rows.map((row) => Number(row['rootpage']));
}

/** In a file of another version a table's name might lead to another's rows: their indexes tell. */
const soundIn =
  (engine: Engine) =>
  ({ name }: Table): boolean => {
    try {
      return engine.rows(`PRAGMA integrity_check(${name})`, [], 1)[0]?.['integrity_check'] === 'ok';
    } catch {
      return false;
    }
  };

const openDamaged = (image: Buffer): Promise<Engine> => openEngine(image, { damaged: true });

/** With its lost branches put together again. Throws when its first page doesn't say which tables there are. */
async function openMended(damaged: Buffer): Promise<Engine> {
  const image = completed(damaged);
  const engine = await openDamaged(image);
  try {
    mendTrees(image, rootsOf(engine));
  } finally {
    engine.close();
  }
  return openDamaged(image);
}

/** What can still be read of a damaged database, in a new one. Undefined when that is nothing. */
export async function rescue(
  damaged: Buffer,
  tables: Iterable<Table>,
): Promise<Engine | undefined> {
  const known = [...tables];
  const mended = await openMended(damaged).catch(() => undefined);
  let engine = mended;
  try {
    engine ??= await openDamaged(withNewFirstPage(damaged, [...known, accounts]));
    return knownRows(engine, known, mended ? undefined : soundIn(engine));
  } catch {
    return undefined;
  } finally {
    engine?.close();
  }
}
