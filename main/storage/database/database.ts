import { accountOf } from '#bridge/rules/account.ts';
import type { BackupContents } from '#bridge/storage.ts';
import { signal } from '../../platform/signal.ts';
import { errorMessage } from '../../support/error-message.ts';
import { removeUnfinished, writeFileAtomicSync } from '../../support/files/atomic-file.ts';
import { backupsDir, ownFile, dataDir } from '../../support/files/data-dir.ts';
import { logger } from '../../support/logger.ts';
import { onSignIn } from '../session/account.ts';
import { loadSession } from '../session/session.ts';
import { ownTables } from '../tables/index.ts';
import { holdUnsent, listCopies } from '../tables/list-copies.ts';
import type { Table } from '../tables/table.ts';
import { warnUser } from '../warn-user.ts';
import type { DatabaseAdapter, SqlInput } from './adapter.ts';
import { handOver, memoryPutAway, otherAccounts, serveAccount } from './accounts/accounts.ts';
import { createTables } from './create-tables.ts';
import { prepareEngine, type Engine } from './engine.ts';
import { fileKeeper, forgetLeft, openFile, readLeft } from './file/keeper.ts';
import { DatabaseFile } from './file/database-file.ts';
import { imageSaver, type ImageSaver } from './file/image-saver.ts';
import { knownRows } from './known-rows.ts';
import { db, setDb } from './link.ts';
import { rescue } from './rescue/rescue.ts';
import { merge } from './merge.ts';
import { countOwn, isNothing, lastUse, replaceOwn } from './replace-own.ts';

export type { DatabaseAdapter } from './adapter.ts';

const tables = new Set<Table>(ownTables);

interface Open {
  engine: Engine;
  saver: ImageSaver;
  account: string | null;
  file: DatabaseFile;
}
let open: Open | undefined;

function current(): Open {
  if (!open) throw new Error('数据库未初始化');
  return open;
}

/** The one handle: whoever holds it works on what a restore brings too. */
const handle: DatabaseAdapter = {
  get account() {
    return current().account;
  },
  pragma: (stmt) => current().engine.exec(`PRAGMA ${stmt}`),
  exec(sql) {
    const { engine, saver } = current();
    try {
      engine.exec(sql);
    } finally {
      // Of several statements the first may have worked.
      saver.scheduleSave();
    }
  },
  prepare: <Row>(sql: string) => ({
    all: (...params: SqlInput[]) => current().engine.rows(sql, params) as Row[],
    get: (...params: SqlInput[]) => current().engine.rows(sql, params, 1)[0] as Row | undefined,
    run(...params: SqlInput[]) {
      const { engine, saver } = current();
      const changes = engine.run(sql, params);
      saver.scheduleSave();
      return { changes };
    },
  }),
  serialize: () => current().engine.image(),
  close: closeDatabase,
};

const exchanged = signal();
/** Has a listener called when the handle leads to other data than before. What was read earlier no longer holds. */
export const onExchange = exchanged.listen;

export const getDb = (): DatabaseAdapter | null => db;

/** Not as long as another program holds the file that most of it lies in. */
export function isComplete(): boolean {
  try {
    return open?.file.isStrange() === false;
  } catch {
    return false;
  }
}

/** Another one after any change to tables or rows. */
const stateOf = (engine: Engine): string =>
  JSON.stringify(
    engine.rows('SELECT schema_version, total_changes() FROM pragma_schema_version', []),
  );

/** Gives a component its own table, now and in whatever is opened later. Never fails. */
export function addTable(table: Table): void {
  tables.add(table);
  if (!open) return;
  const before = stateOf(open.engine);
  createTables(open.engine, [table]);
  if (stateOf(open.engine) !== before) open.saver.scheduleSave();
}

/** Puts this run's work and what was found elsewhere into one database. False, and nothing changed, if it can't be. */
function join(found: Engine): boolean {
  const { engine, account } = current();
  try {
    createTables(found, tables);
    const served = serveAccount(found, tables, account);
    const [into, from] = found.size() < engine.size() ? [engine, found] : [found, engine];
    merge(into, from, tables);
    open = { ...current(), engine: into, account: serveAccount(into, tables, served) };
    from.close();
  } catch (error) {
    logger.error('Database', 'What was found cannot be added:', String(error));
    found.close();
    return false;
  }
  exchanged.emit();
  return true;
}

const rescueRows = (damaged: Buffer): Promise<Engine | undefined> => rescue(damaged, tables);

/** Opens the database, or starts an empty one. Never fails: without a database `getDb` answers null. */
export async function initDatabase(): Promise<void> {
  closeDatabase();
  const file = new DatabaseFile(ownFile('database'));
  try {
    const tidied = [dataDir(), backupsDir()].map(removeUnfinished);
    const opened = openFile(file, rescueRows);
    prepareEngine();
    const [found, left, session] = await Promise.all([
      opened,
      readLeft(),
      loadSession(),
      ...tidied,
    ]);
    // What was deleted while the file couldn't be written must not come back from it.
    const { parent } = left ?? {};
    const isNewer = parent !== undefined && [undefined, parent].includes(file.parent);
    const engine = isNewer && left ? left.engine : found.engine;
    if (isNewer) {
      found.engine.close();
      file.accept({ head: parent });
    }
    const before = stateOf(engine);
    createTables(engine, tables);
    const account = serveAccount(engine, tables, accountOf(session['auth_user']));
    const { save, saveNow } = fileKeeper(file, () => current().engine, join, rescueRows);
    let joined = isNewer;
    const saver = imageSaver(async () => {
      await save();
      if (joined) await forgetLeft();
      joined = false;
    }, saveNow);
    open = { engine, saver, account, file };
    setDb(handle);
    if (left && !isNewer) joined = join(left.engine);
    if (joined || !found.isSaved || stateOf(engine) !== before) {
      saver.scheduleSave();
      await saver.flushSave();
    }
    logger.info('Database', 'Initialized at', file.path);
  } catch (error) {
    logger.error('Database', 'Failed to initialize:', String(error));
    warnUser(
      '本地数据库无法打开',
      `本次运行不会保存对话和记录；原文件未被改动。原因：${errorMessage(error)}`,
    );
  }
}

onSignIn((account) => {
  if (!open || open.account === account) return;
  open.account = serveAccount(open.engine, tables, account);
  open.saver.scheduleSave();
  exchanged.emit();
});

/** What the account has here, by table; null for one that has never been served. */
export function holdings(account: string): Record<string, number> | null {
  if (!open) return null;
  const { engine, account: served } = open;
  if (account === served) return countOwn(engine, account);
  if (!otherAccounts(engine, served).includes(account)) return null;
  const { memory_facts: facts = [] } = memoryPutAway(engine, account);
  return { ...countOwn(engine, account), memory_facts: facts.length };
}

/**
 * The rows of another database, and what the signed-in account would get of them for what it has. To whoever made it,
 * and so has its password, it opens under a new account too.
 */
export function lookInto(
  found: Engine,
  byMaker: boolean,
): { rows: Engine; contents: BackupContents } {
  const rows = knownRows(found, tables);
  found.close();
  const { engine, account } = current();
  // What no version had given an owner yet is the maker's.
  const maker = serveAccount(rows, tables);
  // Before anybody has signed in, nothing of a known user is shown.
  const count = () =>
    serveAccount(rows, tables, account) === account ? countOwn(rows, account) : {};
  let held = count();
  const isOther = account !== null && maker !== null && maker !== account;
  const isNewAccount = byMaker && isOther && isNothing(held);
  if (isNewAccount) {
    serveAccount(rows, tables, maker);
    handOver(rows, tables, maker, account);
    held = count();
  }
  const contents = {
    account,
    now: countOwn(engine, account),
    held,
    maker: isNewAccount ? maker : undefined,
    lastUse: lastUse(rows, account),
    unsent: tables.has(listCopies) ? holdUnsent(rows, account, engine) : [],
    others: otherAccounts(rows, account),
  };
  return { rows, contents };
}

/**
 * Puts the account's part of them in the place of what it has, and answers where the former data is kept. What fails
 * changes nothing.
 */
export async function restoreOwn(rows: Engine): Promise<string> {
  const { file, saver } = current();
  const kept = `${file.path}.pre-restore.${Date.now()}`;
  try {
    // The copy has to hold what lies in the file too, should it have come back only now.
    if (file.isStrange()) {
      saver.scheduleSave();
      await saver.flushSave();
    }
    // Nothing else runs from the copy to the exchange, so no write falls in between.
    const { engine, account } = current();
    writeFileAtomicSync(kept, engine.image());
    replaceOwn(engine, rows, tables, account);
  } finally {
    rows.close();
  }
  exchanged.emit();
  try {
    file.writeNow(current().engine.image());
  } catch {
    saver.scheduleSave();
  }
  return kept;
}

/** Saves what is not yet saved and closes. */
export function closeDatabase(): void {
  if (!open) return;
  open.saver.finish();
  // Not the one from before: the last save may have found another.
  const { engine } = open;
  open = undefined;
  setDb(null);
  engine.close();
}
