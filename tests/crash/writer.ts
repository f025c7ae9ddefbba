/*
 * Opens the database in the folder given by the parent process, reports what is there, then stores
 * numbered messages until it is killed. The parent learns of the state found, of each stored
 * number and of notices through process messages. The platform has to be set before the database
 * opens, and the look around comes before the first write, so that it shows what the previous life
 * left.
 */
import { mkdirSync, readdirSync } from 'node:fs';
import { setTimeout as wait } from 'node:timers/promises';
import { usePlatform } from '#main/platform/index.ts';
import { memoryPlatform } from '#main/platform/memory.ts';
import { dataDir } from '#main/support/files/data-dir.ts';
import { setupDatabaseIPC } from '#main/storage/database/channels.ts';
import { getDb, initDatabase } from '#main/storage/database/database.ts';
import type { Opened, Told } from './crash.ts';

// A back end with nothing but the database. It stores one message after the other until somebody ends it.

const [documents = '', megabytes = '0'] = process.argv.slice(2);
const tell = (told: Told): void => void process.send?.(told);

const desktop = memoryPlatform();
mkdirSync(documents, { recursive: true });
usePlatform({
  ...desktop.platform,
  folders: { ...desktop.platform.folders, documents },
  notices: { ...desktop.platform.notices, show: ({ title }) => tell({ notice: title }) },
});

const begun = performance.now();
await initDatabase();
const openMs = performance.now() - begun;
setupDatabaseIPC();

function lookAround(): Opened {
  const db = getDb();
  const check = db?.prepare<{ integrity_check: string }>('PRAGMA integrity_check').get();
  // Ids are text, where '9' would sort above '10', hence the cast. An empty table gives 0, and the
  // numbering starts at 1.
  const kept = db
    ?.prepare<{ count: number; last: number }>(
      'SELECT count(*) AS count, coalesce(max(CAST(id AS INTEGER)), 0) AS last FROM messages',
    )
    .get();
  const files = readdirSync(dataDir(), { withFileTypes: true }).map(({ name }) => name);
  return {
    openMs,
    sound: check?.integrity_check === 'ok',
    count: kept?.count ?? 0,
    last: kept?.last ?? 0,
    odd: files.filter((name) => name.includes('.corrupt.') || name.endsWith('.tmp')),
  };
}

const opened = lookAround();
tell({ opened });

// The ballast makes the image slower to copy and to write.
getDb()?.exec(`INSERT OR IGNORE INTO conversations (id, solution_id) VALUES ('steady', 'trial');
  INSERT OR IGNORE INTO cache_entries (cache_key, solution_id, content_json)
  VALUES ('ballast', 'trial', hex(zeroblob(${Number(megabytes) * 500_000})))`);
// Goes on after the highest number found, so a restart neither reuses an id nor leaves a gap.
for (let number = opened.last + 1; ; number += 1) {
  await desktop.call('db:messages:add', {
    id: String(number),
    conversationId: 'steady',
    role: 'user',
    content: `第 ${number} 条`.repeat(20),
  });
  // Told after the call has finished, so the parent never counts a message that was still under
  // way.
  tell({ stored: number, at: Date.now() });
  await wait(5);
}
