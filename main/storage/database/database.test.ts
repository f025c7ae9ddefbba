/*
 * Runs the database through whole life cycles: start, write, close, then start again on the same
 * file or on one that was damaged, removed or replaced in between. Most checks look at rows
 * through the handle, others at the bytes and names in the data folder or at the notices recorded
 * by the platform. The database module keeps its open database and its set of tables between
 * tests, so each test closes what it opened, while added tables stay known to the tests after it.
 */
import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { usePlatform } from '../../platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '../../platform/memory.ts';
import { dataDir, ownFile } from '../../support/files/data-dir.ts';
import { ownTables } from '../tables/index.ts';
import { addTable, closeDatabase, getDb, initDatabase, type DatabaseAdapter } from './database.ts';
import { openEngine } from './engine.ts';

let desktop: MemoryPlatform;
// A fresh platform each time also starts with no recorded notices, which the tests that expect
// exactly one rely on.
beforeEach(() => {
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
});
afterEach(closeDatabase);

/**
 * `initDatabase` never rejects; a failure shows only as a null handle, which is turned into an
 * error here.
 */
async function start(): Promise<DatabaseAdapter> {
  await initDatabase();
  const db = getDb();
  if (!db) throw new Error('no database');
  return db;
}
const titles = (db: DatabaseAdapter): unknown[] =>
  db
    .prepare<{ title: string }>('SELECT title FROM conversations ORDER BY rowid')
    .all()
    .map(({ title }) => title);
/**
 * The title serves as the id too, so adding the same title twice breaks the key.
 */
const add = (db: DatabaseAdapter, title: string): unknown =>
  db
    .prepare('INSERT INTO conversations (id, solution_id, title) VALUES (?, ?, ?)')
    .run(title, 's', title);
const asideFiles = (): string[] =>
  readdirSync(dataDir()).filter((name) => name.startsWith('kiv-zidever.db.corrupt.'));

// Has to run before any test that calls `addTable`, because added tables would be created here too
// and the counts below cover only `ownTables`.
test('the first start writes a file with all tables and indexes, the next one leaves it alone', async () => {
  await start();
  closeDatabase();
  const first = readFileSync(ownFile('database'));
  // The engine writes into the Buffer it is given, so it gets a copy and `first` stays fit for the
  // comparison at the end.
  const engine = await openEngine(Buffer.from(first));
  const objects = engine.rows(
    `SELECT type, count(*) AS count FROM sqlite_master WHERE name NOT LIKE 'sqlite%' GROUP BY type`,
    [],
  );
  // Each table has one statement for itself and the rest for indexes: 3 tables with 5 statements
  // would make 2 indexes.
  const statements = ownTables.flatMap(({ create }) => create);
  expect(objects).toEqual([
    { type: 'index', count: statements.length - ownTables.length },
    { type: 'table', count: ownTables.length },
  ]);
  await start();
  closeDatabase();
  // Every image is stamped with a random `user_version`, so equal bytes show that the second run
  // saved nothing.
  expect(readFileSync(ownFile('database')).equals(first)).toBe(true);
});

test('what was written is there at the next start', async () => {
  add(await start(), '一');
  closeDatabase();
  expect(getDb()).toBeNull();
  expect(titles(await start())).toEqual(['一']);
});

describe('the handle', () => {
  test('answers rows, counts changes and passes on what the database refuses', async () => {
    const db = await start();
    add(db, '一');
    const one = db.prepare('SELECT title, agent_role FROM conversations WHERE id = ?');
    expect([one.get('一'), one.get('二'), one.all('二')]).toEqual([
      { title: '一', agent_role: null },
      undefined,
      [],
    ]);
    expect(db.prepare('DELETE FROM conversations WHERE id = ?').run('二')).toEqual({ changes: 0 });
    expect(() => add(db, '一')).toThrow('UNIQUE');
    // `prepare` on the handle only remembers the text; the syntax error comes with `run`.
    expect(() => db.prepare('nonsense').run()).toThrow('syntax');
    expect(titles(db)).toEqual(['一']);
  });

  test('keeps foreign keys and its statements after a save', async () => {
    const db = await start();
    add(db, '一');
    db.serialize();
    // SQLite's foreign key setting belongs to the connection, not to the file, so it has to be in
    // force after an image was taken as well.
    const orphan =
      "INSERT INTO messages (id, conversation_id, role, content) VALUES ('m', ?, ?, ?)";
    expect(() => db.prepare(orphan).run('nowhere', 'user', 'x')).toThrow('FOREIGN KEY');
    expect(titles(db)).toEqual(['一']);
  });

  // 300 texts pass through a keeper of 200. After the call with n = 299 the texts 100 to 299 are
  // kept, so n = 300 asks for text 0, already freed, and pushes out text 100 before n = 400 needs
  // it. All 200 repeats must therefore be compiled anew.
  test('serves more different statements than it keeps', async () => {
    const db = await start();
    const answers = Array.from(
      { length: 500 },
      (_, n) => db.prepare<{ n: number }>(`SELECT ${n % 300} AS n`).get()?.n,
    );
    expect(answers).toEqual(Array.from({ length: 500 }, (_, n) => n % 300));
  });
});

describe('a component’s own table', () => {
  const notes = { name: 'notes', create: ['CREATE TABLE IF NOT EXISTS notes (text TEXT)'] };

  test('stands at once and in every later database', async () => {
    const db = await start();
    addTable(notes);
    db.prepare('INSERT INTO notes VALUES (?)').run('x');
    // Closing saves, so the file can only be removed afterwards. The next database has the table
    // because the set of tables outlives it, but not the row.
    closeDatabase();
    rmSync(ownFile('database'));
    expect((await start()).prepare('SELECT * FROM notes').all()).toEqual([]);
  });

  test('gets the columns that came later, in old and new databases, before what is indexed by them', async () => {
    const [table = ''] = notes.create;
    const index = 'CREATE INDEX IF NOT EXISTS by_day ON notes(day)';
    // The index needs `day`, which the first statement doesn't create; it works only because
    // missing columns are added between the table and its indexes.
    const next = {
      name: 'notes',
      create: [table, index],
      later: ['day TEXT', 'rank REAL DEFAULT 0.5'],
    };
    const db = await start();
    addTable(notes);
    db.prepare('INSERT INTO notes VALUES (?)').run('x');
    addTable(next);
    expect(db.prepare('SELECT * FROM notes').all()).toEqual([{ text: 'x', day: null, rank: 0.5 }]);
    expect(db.prepare("SELECT 1 FROM sqlite_master WHERE name = 'by_day'").all()).toHaveLength(1);
    closeDatabase();
    rmSync(ownFile('database'));
    expect((await start()).prepare('SELECT day, rank FROM notes').all()).toEqual([]);
  });

  test('that cannot be made is missed alone', async () => {
    const db = await start();
    // The first statement is refused and logged, and the second still runs, since each step is
    // caught by itself.
    addTable({ name: 'odd', create: ['CREATE TABLE odd (', 'CREATE TABLE even (n)'] });
    expect(db.prepare('SELECT * FROM even').all()).toEqual([]);
  });
});

test('a table of an earlier layout is told only whose its rows are, and the others are made', async () => {
  const old = await openEngine();
  old.exec("CREATE TABLE tasks (id TEXT PRIMARY KEY); INSERT INTO tasks VALUES ('t')");
  // Not recursive, so this relies on the data folder not existing when a test begins.
  mkdirSync(dataDir());
  writeFileSync(ownFile('database'), old.image());
  const db = await start();
  expect(db.prepare('SELECT * FROM tasks').all()).toMatchObject([{ id: 't', account: null }]);
  expect(titles(db)).toEqual([]);
});

/**
 * Titles have 300 to 900 characters and are stored as ids too, so the rows hold about 294,000
 * characters and the file reaches well past the ranges damaged below.
 */
const sound = async (): Promise<Buffer> => {
  const db = await start();
  for (let n = 0; n < 200; n += 1) add(db, `${n}`.repeat(300));
  closeDatabase();
  return readFileSync(ownFile('database'));
};

describe('a damaged file', () => {
  // The last value is the least number of the 200 titles that must survive. Offsets follow the
  // page size of 16,384: page 2 ends before 32,768. An SQLite tree page has its cell pointers at
  // the front and fills with cells from the end, so clearing its first or last 4,096 bytes loses
  // different things.
  test.each<[string, (image: Buffer) => Buffer, least: number]>([
    ['random bytes', () => Buffer.from('no database at all'.repeat(500)), 0],
    ['cut in the middle', (image) => image.subarray(0, image.length / 2), 0],
    ['no bytes at all', () => Buffer.alloc(0), 0],
    ['cut short', (image) => image.subarray(0, image.length - 1), 200],
    ['zeros in the middle', (image) => Buffer.from(image).fill(0, 40_000, 200_000), 200],
    ['its first page lost', (image) => Buffer.from(image).fill(0, 0, 16_384), 200],
    ['the way to a table’s rows lost', (image) => Buffer.from(image).fill(0, 16_384, 20_480), 200],
    ['half of that way lost', (image) => Buffer.from(image).fill(0, 28_672, 32_768), 200],
    ['its list of tables garbled', (image) => Buffer.from(image).fill(1, 8192, 16_384), 200],
    ['a page of rows lost', (image) => Buffer.from(image).fill(0, image.length - 16_384), 150],
  ])('with %s is set aside, and what can be read of it stays', async (_name, damage, least) => {
    const damaged = damage(await sound());
    writeFileSync(ownFile('database'), damaged);
    const db = await start();
    const found = titles(db);
    expect(found.length).toBeGreaterThanOrEqual(least);
    closeDatabase();
    // The second start must find the rescued rows in a sound file: one file set aside and one
    // notice have to cover both starts.
    expect(titles(await start())).toEqual(found);
    const [aside, ...more] = asideFiles();
    expect(more).toEqual([]);
    expect(readFileSync(`${dataDir()}/${aside}`).equals(damaged)).toBe(true);
    expect(desktop.recorded.notices).toHaveLength(1);
  });
});

test('a file that cannot be read is no damaged one: nothing is opened or moved', async () => {
  // A folder under the file's name makes reading fail although something is there, which must not
  // be taken for damage or for a first start.
  mkdirSync(ownFile('database'), { recursive: true });
  await initDatabase();
  expect(getDb()).toBeNull();
  expect(readdirSync(dataDir())).toEqual(['kiv-zidever.db']);
  expect(desktop.recorded.notices).toHaveLength(1);
});

test('without a data folder the program works, and saves once there can be one', async () => {
  writeFileSync(dataDir(), 'a file in the way');
  add(await start(), '一');
  // The obstacle goes before closing, as that is the last chance to save; the data folder has to
  // be created by the save itself.
  rmSync(dataDir());
  closeDatabase();
  expect(titles(await start())).toEqual(['一']);
});
