/*
 * Downloads a random body from a test server into the folders of a memory platform, and checks the
 * answers, the events sent to the window and the files left on disk. Platform, window and server
 * are new for each test, while the body and its digest are shared. The helper start calls
 * startDownload directly, past the argument checks and the rate limit; desktop.call goes through
 * the channels.
 */
import { createHash, randomBytes } from 'node:crypto';
import {
  existsSync,
  linkSync,
  readdirSync,
  readFileSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { DownloadProgress, DownloadRequest } from '#bridge/shell.ts';
import { usePlatform } from '../../platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '../../platform/memory.ts';
import { MemoryWindow } from '../../platform/memory-window.ts';
import { dataDir } from '../../support/files/data-dir.ts';
import { serveFile } from '../../support/fetch/testing/file-server.ts';
import { setDownloadManagerMainWindow, setupDownloadManagerIPC } from './channels.ts';
import { startDownload } from './downloads.ts';
import { safeFileName } from '#bridge/rules/file-name.ts';
import { extractFileName } from '../../support/files/file-name.ts';

/**
 * Numbers below rest on this size: 20,000 of 50,000 bytes are 40 percent.
 */
const body = randomBytes(50_000);
const sha256 = createHash('sha256').update(body).digest('hex');

let desktop: MemoryPlatform;
let window: MemoryWindow;
let server: Awaited<ReturnType<typeof serveFile>>;
beforeEach(async () => {
  desktop = memoryPlatform();
  // The platform has to be in use before the channels are registered, since the tests reach them
  // through desktop.call.
  usePlatform(desktop.platform);
  setupDownloadManagerIPC();
  window = new MemoryWindow({ path: '/', title: '', width: 1, height: 1, background: '' });
  // Progress goes to the window set here, and events reads it back from there.
  setDownloadManagerMainWindow(window);
  server = await serveFile(body);
});
afterEach(() => server.close());

const events = () => window.sent('download:progress') as DownloadProgress[];
const start = (more: Partial<DownloadRequest> = {}) => startDownload({ url: server.url, ...more });
const inDownloads = (name: string): string => join(desktop.platform.folders.downloads, name);

test('a download reports itself, lands under its name and is checked when asked', async () => {
  // Given in capitals, because the digest must match in either case.
  const done = await start({ expectedHash: sha256.toUpperCase() });
  expect(done).toMatchObject({
    status: 'completed',
    savePath: inDownloads('report.bin'),
    bytesReceived: body.length,
    totalBytes: body.length,
    percent: 100,
    hashMatch: true,
  });
  // A slow one says several times that it is under way.
  const states = new Set(events().map(({ status }) => status));
  // A Set keeps the order of first appearance, so this checks the order of the states as well. One
  // downloading event is certain, as the first progress isn't held back by the interval.
  expect([...states]).toEqual(['downloading', 'verifying', 'completed']);
  expect(readFileSync(done.savePath).equals(body)).toBe(true);
  expect(readdirSync(desktop.platform.folders.downloads)).toEqual(['report.bin']);

  const verify = (...args: (string | null)[]) => desktop.call('download:verify', ...args);
  expect(await verify(done.savePath, sha256, null)).toEqual({ success: true, match: true });
  // A digest of another algorithm is a check that worked and found no match, not an error.
  expect(await verify(done.savePath, sha256, 'sha512')).toEqual({ success: true, match: false });
  expect(await verify(inDownloads('gone'), sha256)).toEqual({
    success: false,
    error: '文件不存在',
  });
  expect(await verify('/etc/hostname', sha256)).toMatchObject({ success: false });
});

test('what does not have the expected digest is thrown away', async () => {
  // The right length for SHA-256 but not the digest of the body, so the transfer succeeds and only
  // the check fails.
  const wrong = await start({ expectedHash: 'f'.repeat(64) });
  expect(wrong).toMatchObject({ status: 'failed', error: '文件 Hash 校验失败', hashMatch: false });
  // The event and the answer differ in wording: executeDownload reports first and then puts
  // another error into the copy it returns.
  expect(events().at(-1)).toMatchObject({ error: '文件校验失败', hashMatch: false });
  expect(readdirSync(desktop.platform.folders.downloads)).toEqual([]);
});

test('a failure keeps what came, and the next start goes on', async () => {
  // The server breaks off after 20,000 bytes. The failed answer keeps that count, but its percent
  // is set to 0.
  server.file.cutAfter = 20_000;
  expect(await start()).toMatchObject({ status: 'failed', bytesReceived: 20_000, percent: 0 });
  expect(events().at(-1)).toMatchObject({ status: 'failed' });
  server.file.cutAfter = undefined;
  server.file.status = 404;
  // A refusal by the server in between must leave the partial file alone, or the last start
  // couldn't ask for the bytes from 20,000 on.
  expect(await start()).toMatchObject({ status: 'failed', error: 'HTTP 404' });
  server.file.status = undefined;
  expect(await start()).toMatchObject({ status: 'completed', bytesReceived: body.length });
  expect(server.requests.at(-1)?.range).toBe('bytes=20000-');
  expect(readFileSync(inDownloads('report.bin')).equals(body)).toBe(true);
});

test.each([symlinkSync, linkSync])(
  'a link in the place of the partial file is not written through',
  async (link) => {
    // The partial file has a name that can be foretold, the target's plus an ending. Were a link
    // at that name followed, the download would overwrite the file behind it.
    const victim = join(desktop.platform.folders.userData, 'victim');
    writeFileSync(victim, 'mine');
    link(victim, inDownloads('report.bin.kiv-download'));
    expect(await start()).toMatchObject({ status: 'completed' });
    expect(readFileSync(victim, 'utf8')).toBe('mine');
    expect(readFileSync(inDownloads('report.bin')).equals(body)).toBe(true);
  },
);

// The requests are functions because the table is built before beforeEach has made a platform, so
// its folders aren't known yet. An empty id in the answer means that no download was registered.
describe('refused without an event', () => {
  test.each<[error: string, request: () => Partial<DownloadRequest>]>([
    ['仅支持 http/https 协议', () => ({ url: 'ftp://127.0.0.1/a' })],
    [
      '目标路径不在允许的写入目录中',
      () => ({ savePath: join(desktop.platform.folders.documents, 'a') }),
    ],
    ['目标路径不在允许的写入目录中', () => ({ savePath: join(dataDir(), 'module-flags.json') })],
    [
      '目标路径不在允许的写入目录中',
      () => ({ savePath: desktop.platform.folders.downloads, overwrite: true }),
    ],
    ['文件已存在，设置 overwrite=true 覆盖', () => ({ fileName: 'there' })],
    ['不支持的校验算法：crc', () => ({ hashAlgorithm: 'crc' })],
  ])('%s', async (error, request) => {
    writeFileSync(inDownloads('there'), 'mine');
    expect(await start(request())).toMatchObject({ id: '', status: 'failed', error });
    expect(events()).toEqual([]);
    expect(readFileSync(inDownloads('there'), 'utf8')).toBe('mine');
  });

  // Only this test starts downloads through the channel, so the five calls are all its own. The
  // ftp address lets each one end at once and still count.
  test('the sixth call within a minute', async () => {
    const call = () => desktop.call('download:start', { url: 'ftp://127.0.0.1/a' });
    for (const _ of Array(5))
      expect(await call()).toMatchObject({ error: '仅支持 http/https 协议' });
    expect(await call()).toMatchObject({ id: '', error: '下载频率超限，请稍后重试' });
  });
});

test('a running download can be seen and cancelled, and nothing of it is left', async () => {
  // With hold the server sends 20,000 bytes and then leaves the answer open, so the download stays
  // under way until it is cancelled.
  server.file.cutAfter = 20_000;
  server.file.hold = true;
  const answer = start();
  const status = async () => (await desktop.call('download:status')) as DownloadProgress[];
  await vi.waitFor(async () => expect((await status())[0]?.bytesReceived).toBe(20_000));
  const [running] = await status();
  expect(running).toMatchObject({ status: 'downloading', percent: 40 });
  // Permission to overwrite doesn't help while another download is writing to the same target.
  expect(await start({ overwrite: true })).toMatchObject({ error: '该文件正在下载' });

  // The cancel answers only after the run has ended, so the folder can be looked at without
  // waiting, and a second cancel no longer finds the id.
  expect(await desktop.call('download:cancel', running!.id)).toEqual({ success: true });
  expect(await answer).toMatchObject({ status: 'failed', error: '用户取消' });
  expect(events().at(-1)).toMatchObject({ status: 'failed', error: '用户取消' });
  expect(readdirSync(desktop.platform.folders.downloads)).toEqual([]);
  const again = await desktop.call('download:cancel', running!.id);
  expect(again).toEqual({ success: false, error: '下载任务不存在' });
});

test('an existing file is replaced when asked, but not one that appeared meanwhile', async () => {
  writeFileSync(inDownloads('report.bin'), 'mine');
  expect(await start({ overwrite: true })).toMatchObject({ status: 'completed' });
  expect(readFileSync(inDownloads('report.bin')).equals(body)).toBe(true);

  // The start runs up to its first wait before the next line, so its own look at the target finds
  // nothing. The file written then is found by the second look, just before landing. Such a
  // failure keeps the partial file, as only a cancel or a wrong digest discards it.
  const late = start({ fileName: 'late' });
  writeFileSync(inDownloads('late'), 'mine');
  expect(await late).toMatchObject({
    status: 'failed',
    error: '文件已存在，设置 overwrite=true 覆盖',
  });
  expect(readFileSync(inDownloads('late'), 'utf8')).toBe('mine');
  expect(existsSync(inDownloads('late.kiv-download'))).toBe(true);
});

// Encoded separators count once they are decoded: from ..%2FDocuments%2Fmodule-flags.json only the
// last piece is left. An address that ends in a slash has no name to give and gets download.
test.each([
  ['https://a.example/files/%E6%8A%A5%E5%91%8A%202026.pdf?x=1', '报告 2026.pdf'],
  ['https://a.example/files/', 'download'],
  ['https://a.example/..%2FDocuments%2Fmodule-flags.json', 'module-flags.json'],
  ['https://a.example/..%5C..%5Crun.exe', 'run.exe'],
  ['https://a.example/a%3Ab%00c.', 'a_b_c'],
  ['https://a.example/CON.txt', '_CON.txt'],
])('%s is saved as %s', (url, name) => {
  expect(extractFileName(url)).toBe(name);
});

test.each([
  ['../..', 'download'],
  ['判决书\u202efdp.exe', '判决书fdp.exe'],
  [`发票.pdf${'\u3000'.repeat(90)}\u3164\u2800.exe`, '发票.pdf .exe'],
  ['合同.bat\u200b. .', '合同.bat'],
  ['com¹ .txt', '_com¹ .txt'],
  [`${'长'.repeat(100)}.pdf`, `${'长'.repeat(73)}.pdf`],
])('the name %j is made %j', (name, safe) => {
  expect(safeFileName(name)).toBe(safe);
});

// The sequence %E6% can't be decoded, so a made-up name with digits takes its place. The second
// name has 1.6 million signs in its middle, where work that grows with the square of the length
// would run far past the time allowed.
test('an unreadable name is replaced, and a very long one is cut at once', () => {
  expect(extractFileName('https://a.example/%E6%')).toMatch(/^download_\d+$/);
  const began = performance.now();
  expect(safeFileName(`甲${'. '.repeat(800_000)}乙.pdf`)).toMatch(/^甲[. ]+\.pdf$/);
  expect(performance.now() - began).toBeLessThan(8000);
});
