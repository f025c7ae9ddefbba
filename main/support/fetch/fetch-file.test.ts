/*
 * Runs fetchFile against a local server that can cut, shorten or change what it sends. Most tests
 * leave a partial file and its note behind, fetch again, and then check both the ranges that were
 * asked for and the bytes on disk. Folder and server are new for each test, so no note carries
 * over.
 */
import { randomBytes } from 'node:crypto';
import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { fetchFile, landPartial, type FileRequest } from './fetch-file.ts';
import { noteOf, writeNote } from './note.ts';
import { serveFile, type ServedFile } from './testing/file-server.ts';

/**
 * Far below the checkpoint of 8 MiB, so the note is written only at the start and at the end of a
 * run.
 */
const SIZE = 300_000;
const CUT = 100_000;
const [old, changed] = [randomBytes(SIZE), randomBytes(SIZE)];

let folder: string;
let partial: string;
let server: Awaited<ReturnType<typeof serveFile>>;

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'kiv-fetch-'));
  partial = join(folder, 'report.bin.part');
  server = await serveFile(old);
});
afterEach(() => {
  server.close();
  rmSync(folder, { recursive: true });
});

const get = (more: Partial<FileRequest> = {}): Promise<void> =>
  fetchFile({ url: server.url, partial, checked: false, onProgress: () => {}, ...more });
const ranges = () => server.requests.map(({ range }) => range);
const same = (bytes: Uint8Array): boolean => readFileSync(partial).equals(bytes);

/**
 * Leaves 100,000 bytes and a note that calls them safe, because fetchFile writes the note even
 * when it fails. The limit is then lifted for the next request.
 */
async function getCutOff(): Promise<void> {
  server.file.cutAfter = CUT;
  await expect(get()).rejects.toThrow('网络连接中断');
  server.file.cutAfter = undefined;
}

test('goes on where the connection was cut, and leaves only the file', async () => {
  await getCutOff();
  const progress: number[][] = [];
  await get({ onProgress: (...figures) => progress.push(figures) });
  expect(ranges()).toEqual([undefined, `bytes=${CUT}-`]);
  // The first figures come before the server has answered, so the total is still 0. The second
  // come once the answer has told it.
  expect(progress.slice(0, 2)).toEqual([
    [CUT, 0],
    [CUT, SIZE],
  ]);
  const target = join(folder, 'report.bin');
  await landPartial(partial, target);
  expect(readFileSync(target).equals(old)).toBe(true);
  expect([partial, noteOf(partial)].some(existsSync)).toBe(false);
});

describe('what changed meanwhile is never mixed with what was there', () => {
  test.each<[name: string, Partial<ServedFile>, Partial<FileRequest>?]>([
    ['a server that looks at the mark', { tag: '"2"' }],
    ['one that does not', { tag: '"2"', ranges: 'blind' }],
    ['one without ranges', { tag: '"2"', ranges: 'no' }],
    ['another address', { tag: '"1"' }, { url: '/other.bin' }],
  ])('%s', async (_name, now, request = {}) => {
    await getCutOff();
    Object.assign(server.file, { body: changed }, now);
    // Without an address of its own the case resolves to the server's usual one.
    const url = new URL(request.url ?? '', server.url).href;
    await get({ url });
    expect(same(changed)).toBe(true);
  });

  test('a server without marks, unless a digest will tell', async () => {
    server.file.tag = '';
    await getCutOff();
    // Without a validator in the note resumeAt goes on only when `checked` is set. The plain get()
    // below therefore starts at 0 and takes the changed file whole.
    await get({ checked: true });
    expect(ranges().at(-1)).toBe(`bytes=${CUT}-`);
    expect(same(old)).toBe(true);

    // The note stays behind, but without a partial file the size is 0 and the fetch starts from
    // the beginning.
    rmSync(partial);
    await getCutOff();
    server.file.body = changed;
    await get();
    expect(same(changed)).toBe(true);
  });
});

test('a gap that a power cut left at the end is fetched again', async () => {
  await writeNote(partial, { url: server.url, validator: '"1"', total: SIZE, safe: 5000 });
  // The file has 95,000 bytes, of which the note vouches for 5,000. The smaller number wins, and
  // the zeros behind it are cut off before writing.
  writeFileSync(partial, Buffer.concat([old.subarray(0, 5000), Buffer.alloc(90_000)]));
  await get();
  expect(ranges()).toEqual(['bytes=5000-']);
  expect(same(old)).toBe(true);
});

test('a whole file whose run ended too early is confirmed, not refused', async () => {
  await get();
  await get();
  // Asking from byte 300,000 would lie beyond the end, so the last byte is fetched once more.
  expect(ranges()).toEqual([undefined, `bytes=${SIZE - 1}-`]);
  expect(same(old)).toBe(true);
});

test('a file without a note goes on; one that fits no more fails once and then begins anew', async () => {
  writeFileSync(partial, old.subarray(0, 1000));
  await get();
  expect(ranges()).toEqual(['bytes=1000-']);
  expect(same(old)).toBe(true);

  rmSync(noteOf(partial));
  // One byte longer than the server's file and without a note, so the request starts past the end.
  // The 416 leaves the file alone but writes a note with nothing safe, which sends the next run
  // back to 0.
  writeFileSync(partial, Buffer.alloc(SIZE + 1));
  await expect(get()).rejects.toThrow('HTTP 416');
  expect(readFileSync(partial)).toHaveLength(SIZE + 1);
  await get();
  expect(same(old)).toBe(true);
});

test('a range that the server sends only in part is not the whole file', async () => {
  await getCutOff();
  server.file.most = 50_000;
  await expect(get()).rejects.toThrow('没有下载完整');
  server.file.most = undefined;
  await get();
  // The short answer brought the file to 150,000 of 300,000 bytes. They are kept although the run
  // failed, and the next one goes on from there.
  expect(ranges().at(-1)).toBe(`bytes=${CUT + 50_000}-`);
  expect(same(old)).toBe(true);
});
