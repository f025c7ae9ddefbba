/*
 * Runs the data side of the main process inside the test's own process and builds a bridge whose
 * calls go straight to its channels. The bridge comes from the same table of rows that describes
 * the real one, and arguments and answers pass through JSON on the way. The platform is set first,
 * then the database is opened and the channels are set up once; a restart exchanges only the
 * database beneath them.
 */
import { isRow, type Rows } from '#bridge/contract.ts';
import { bridgeRows, type ZideverBridge } from '#bridge/index.ts';
import { setInferenceDb } from '#main/intelligence/offline/knowledge/store.ts';
import { setupLocalInferenceIPC } from '#main/intelligence/offline/channels.ts';
import { setMemoryDb, setupUserMemoryIPC } from '#main/intelligence/user-memory/channels.ts';
import { usePlatform } from '#main/platform/index.ts';
import { memoryPlatform } from '#main/platform/memory.ts';
import { setupDatabaseIPC } from '#main/storage/database/channels.ts';
import { closeDatabase, getDb, initDatabase } from '#main/storage/database/database.ts';
import { setupSessionIPC } from '#main/storage/session/channels.ts';

/** Only plain data crosses between the two sides. */
const plain = <Value>(value: Value): Value =>
  value === undefined ? value : (JSON.parse(JSON.stringify(value)) as Value);

type Invoke = (channel: string, ...args: unknown[]) => Promise<unknown>;

const members = (rows: Rows, invoke: Invoke): object =>
  Object.fromEntries(
    Object.entries(rows).map(([member, row]) => {
      // Anything that isn't a row is a group, and becomes a nested object. An event gets a
      // subscription that never fires, with an unsubscribe that does nothing.
      if (!isRow(row)) return [member, members(row, invoke)];
      if (row.kind === 'event') return [member, () => () => {}];
      // Without a `pack` the arguments go as they are. Through JSON an `undefined` among them
      // arrives as null, and a Date as a string.
      const { channel, pack = (...args: unknown[]) => args } = row;
      return [
        member,
        async (...args: unknown[]) => plain(await invoke(channel, ...plain(pack(...args)))),
      ];
    }),
  );

/** The back end's data side without a window, and the bridge to it: what is stored lies in a real database. */
export async function startBackEnd() {
  const desktop = memoryPlatform();
  usePlatform(desktop.platform);
  // Both stores are handed the database, so each opening has to hand them the new one; otherwise
  // they would be left with the one just closed.
  const open = async (): Promise<void> => {
    await initDatabase();
    setMemoryDb(getDb());
    setInferenceDb(getDb());
  };
  await open();
  setupDatabaseIPC();
  setupSessionIPC();
  setupUserMemoryIPC();
  setupLocalInferenceIPC();
  return {
    bridge: members(bridgeRows, (channel, ...args) =>
      desktop.call(channel, ...args),
    ) as ZideverBridge,
    /** Closes the database and reads it again from its file. */
    restart: async (): Promise<void> => {
      closeDatabase();
      await open();
    },
    rows: <Row extends object>(sql: string): Row[] => getDb()?.prepare<Row>(sql).all() ?? [],
    stop: closeDatabase,
  };
}
