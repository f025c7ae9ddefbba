// @module-tag linux
import { spawn } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { serveFile } from '../../support/fetch/testing/file-server.ts';
import { usePlatform, type UpdateProgress } from '../index.ts';
import { memoryPlatform, type MemoryPlatform } from '../memory.ts';
import { updateClient } from './client.ts';
import { isNewer } from './feed.ts';
import { installAfter, windowsInstallVariables } from './installer.ts';
import { publisher } from './testing/release.ts';

/**
 * The package is 100,000 random bytes, so it can't be squeezed, and no part of it looks like
 * another.
 */
const SIZE = 100_000;
/**
 * Where the server breaks off the first download. The download that goes on from there has to ask
 * for the range that starts at byte 40,000.
 */
const CUT = 40_000;
const content = randomBytes(SIZE);
/**
 * As long as the real content, with only its last byte overwritten, so a comparison of sizes can't
 * tell the two apart.
 */
const changed = Buffer.from(content).fill(0, SIZE - 1);

let desktop: MemoryPlatform;
let vendor: ReturnType<typeof publisher>;
let server: Awaited<ReturnType<typeof serveFile>>;
// The desktop comes first: the publisher's folder lies under its root, and the client works on the
// platform that is in use. Each test has its own root, key and server.
beforeEach(async () => {
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
  vendor = publisher(join(desktop.root, 'vendor'));
  server = await serveFile(content);
});
afterEach(() => server.close());

const folder = (): string => join(desktop.platform.folders.userData, 'updates');

/**
 * Signs a release of the real content and puts it in the feed, in place of any earlier one. What
 * the server then hands out as the package can be changed apart from this.
 */
async function offer(version: string, by = vendor): Promise<string> {
  const text = await by.release(version, '安装 包.run', content);
  server.texts.set('/feed.txt', text);
  return text;
}

/** The client with what it tells. */
function start() {
  // The client is given the vendor's key, also where a test has somebody else sign the feed.
  const client = updateClient({ feed: new URL('/feed.txt', server.url).href, key: vendor.key });
  const told = {
    available: [] as string[],
    none: 0,
    progress: [] as UpdateProgress[],
    downloaded: [] as { version: string; file: string }[],
    errors: [] as string[],
  };
  // The listeners are set before any check or download, so that nothing told is missed.
  client.onAvailable((version) => told.available.push(version));
  client.onNone(() => (told.none += 1));
  client.onProgress((progress) => told.progress.push(progress));
  client.onDownloaded((update) => told.downloaded.push(update));
  client.onError((message) => told.errors.push(message));
  return { client, told };
}

test('an update is found, fetched in spite of a cut, and handed to its installer', async () => {
  await offer('1.10.0');
  const { client, told } = start();
  // Nothing can be downloaded before a check has found a release, although the feed already offers
  // one.
  await expect(client.download()).rejects.toThrow('没有可下载的更新');
  await client.check();
  expect(told.available).toEqual(['1.10.0']);

  server.file.cutAfter = CUT;
  await expect(client.download()).rejects.toThrow('网络连接中断');
  server.file.cutAfter = undefined;
  // A second press joins the first.
  await Promise.all([client.download(), client.download()]);
  // Three calls of download after the check make two requests: the first for the whole package
  // until the cut, the second for the rest. Had the two joint calls each fetched, there would be a
  // third.
  expect(server.requests.map(({ range }) => range)).toEqual([undefined, `bytes=${CUT}-`]);
  expect(told.progress.at(-1)).toMatchObject({ percent: 100, transferred: SIZE, total: SIZE });
  // The local name comes from the version, and only the ending from the offered one: 安装 包.run
  // becomes Kiv-Zidever-1.10.0.run.
  expect(told.downloaded).toEqual([
    { version: '1.10.0', file: join(folder(), 'Kiv-Zidever-1.10.0.run') },
  ]);
  expect(readFileSync(told.downloaded[0]!.file).equals(content)).toBe(true);

  client.quitAndInstall();
  // quitAndInstall gives back nothing to wait for, so its effect is polled.
  await vi.waitFor(() => expect(desktop.recorded.quits).toBe(1));
  expect(desktop.recorded.started[0]?.args).toContain(told.downloaded[0]!.file);
});

test('a package that is there already is not fetched again, one that changed never runs', async () => {
  await offer('2.0.0');
  const first = start();
  await first.client.check();
  await first.client.download();
  // A second client knows nothing of the first one's download, so it can only find the package in
  // the folder.
  const { client, told } = start();
  await client.check();
  await client.download();
  expect(server.requests).toHaveLength(1);

  // The package is altered after its download was accepted. It must therefore be examined once
  // more right before it is run, and the failure comes through onError, as quitAndInstall returns
  // no promise.
  writeFileSync(told.downloaded[0]!.file, changed);
  client.quitAndInstall();
  await vi.waitFor(() => expect(told.errors).toEqual(['安装包安全校验失败']));
  expect(desktop.recorded).toMatchObject({ quits: 0, started: [] });
});

describe('refused', () => {
  test.each([
    ['changed', changed],
    ['too short', content.subarray(0, -1)],
    ['too long', Buffer.concat([content, content])],
  ])('a package that is %s', async (_name, body) => {
    await offer('2.0.0');
    // The signed feed still describes the real content while the server hands out another body:
    // one of equal size, one of 99,999 bytes and one of 200,000.
    server.file.body = body;
    const { client, told } = start();
    await client.check();
    await expect(client.download()).rejects.toThrow('安装包安全校验失败');
    expect(told.downloaded).toEqual([]);
    // A refused package is removed, so no later download can go on from it or take it for a
    // finished one.
    expect(readdirSync(folder())).toEqual([]);
  });

  test('a feed that somebody else signed, or changed', async () => {
    const { client, told } = start();
    // The stranger has a folder of his own, as a publisher writes its key file there and would
    // replace the vendor's. His signature is valid, but not under the vendor's key.
    await offer('2.0.0', publisher(join(desktop.root, 'stranger')));
    await expect(client.check()).rejects.toThrow('签名无效');
    const text = await offer('2.0.0');
    // The signature covers the exact text of the release, so changing the version alone breaks it.
    server.texts.set('/feed.txt', text.replace('2.0.0', '3.0.0'));
    await expect(client.check()).rejects.toThrow('签名无效');
    server.texts.clear();
    server.file.status = 503;
    await expect(client.check()).rejects.toThrow('HTTP 503');
    server.close();
    await expect(client.check()).rejects.toThrow('网络连接中断');
    expect(told.available).toEqual([]);
  });
});

test('an up-to-date program is offered nothing and keeps no packages', async () => {
  mkdirSync(folder());
  // A package left from the version that is offered. The check alone has to clear it away, without
  // a download.
  writeFileSync(join(folder(), 'Kiv-Zidever-1.0.0.msi'), '');
  await offer('1.0.0');
  const { client, told } = start();
  await client.check();
  expect(told).toMatchObject({ available: [], none: 1 });
  expect(readdirSync(folder())).toEqual([]);
});

// The first place that differs decides, by number: 1.10.0 beats 1.9.9 because 10 > 9, though as
// text it would come first. In 1.9.9 against 2.0.0 the later nines don't count, and equal versions
// have no such place.
test.each([
  ['1.0.1', '1.0.0', true],
  ['1.10.0', '1.9.9', true],
  ['2.0.0', '1.9.9', true],
  ['1.0.0', '1.0.0', false],
  ['1.9.9', '1.10.0', false],
  ['1.9.9', '2.0.0', false],
])('%s is newer than %s: %s', (version, than, newer) => {
  expect(isNewer(version, than)).toBe(newer);
});

test.skipIf(process.platform === 'win32')(
  'the installer runs once the program has ended, and then the program starts again',
  async () => {
    const said = join(desktop.root, 'said');
    const installer = join(desktop.root, "in'stall er.run");
    // The installer fails with status 1 on purpose: the program must start again all the same. The
    // quote and the space in its path show that the path reaches the shell whole.
    writeFileSync(installer, `#!/bin/sh\necho "installed $1" >> '${said}'; exit 1\n`);
    // Stands for the running program. It writes its line only after 0.4 seconds, so an installer
    // that didn't wait would write first.
    const old = spawn('sh', ['-c', `sleep 0.4; echo ended >> '${said}'`]);
    const next = ['sh', '-c', `echo "started $1" >> '${said}'`, 'sh', 'my page'];
    await installAfter(old.pid!, installer, next);
    // The platform in memory only records what should be started, so the recorded command is run
    // here.
    const { program, args } = desktop.recorded.started[0]!;
    spawn(program, args);
    await vi.waitFor(() =>
      expect(readFileSync(said, 'utf8')).toBe('ended\ninstalled /S\nstarted my page\n'),
    );
  },
);

test.each([
  ["C:\\O'Neil\\a b.exe", "C:\\O'Neil\\a b.exe", '/S'],
  ['C:\\a b.MSI', 'C:\\Windows\\System32\\msiexec.exe', '/passive /norestart /i "C:\\a b.MSI"'],
])('on Windows %s is installed by %s', (file, installer, args) => {
  // An ending in capitals counts as .msi too, and that package goes to msiexec as an argument,
  // while an .exe is run itself. The first entry of the command is the program, so only the second
  // appears among the quoted arguments.
  expect(windowsInstallVariables(7, file, ['C:\\node.exe', 'D:\\my files\\i.js'])).toMatchObject({
    KIV_INSTALLER: installer,
    KIV_INSTALLER_ARGS: args,
    KIV_NEXT_ARGS: '"D:\\my files\\i.js"',
  });
});
