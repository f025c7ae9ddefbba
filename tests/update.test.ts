/*
 * Takes the program through a whole update: a package that fails its check, a download cut off by
 * a kill, the resumed download, the installation and the new start. The feed and the package come
 * from a local file server, whose body the test swaps along the way. All starts share one home, so
 * what was downloaded before the kill is there for the next start.
 */
import { randomBytes } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import '#bridge/page-global.ts';
import { startService, type RunningService } from '#local-service/server.ts';
import { publisher } from '#main/platform/updates/testing/release.ts';
import { serveFile } from '#main/support/fetch/testing/file-server.ts';
import { discard, newHome, startProgram, startScreen, until, type Program } from './window.ts';

const MB = 1 << 20;
const home = newHome();
/** Where the package writes how it was started, and whether the program had ended by then. */
const installed = join(home, 'installed.txt');
/**
 * The script's `exit` keeps the shell from running into the random bytes, which only give the
 * download its length. The result is written under another name and then moved, so `installed` is
 * whole as soon as it exists.
 */
const content = Buffer.concat([
  Buffer.from(`#!/bin/sh
    grep -o 'Cleanup done' "${home}/output.txt" > "${installed}.new"
    echo "$1" >> "${installed}.new"; mv "${installed}.new" "${installed}"; exit\n`),
  randomBytes(40 * MB),
]);

let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let server: Awaited<ReturnType<typeof serveFile>>;
let program: Program;
let env: Record<string, string>;

beforeAll(async () => {
  [screen, service, server] = await Promise.all([
    startScreen(),
    startService(),
    serveFile(content),
  ]);
  const vendor = publisher(join(home, 'vendor'));
  server.texts.set('/feed.txt', await vendor.release('2.0.0', 'setup.run', content));
  env = {
    KIV_UPDATE_FEED: new URL('/feed.txt', server.url).href,
    KIV_UPDATE_KEY: vendor.key,
  };
});
afterAll(async () => {
  await program?.quit();
  server?.close();
  await service?.close();
  screen?.stop();
  discard(home);
});

const start = async (): Promise<void> => {
  // `program` is replaced at each start, so `afterAll` quits the latest one.
  program = await startProgram({ display: screen.display, service, home, env });
  await program.page.waitForSelector('#root > *');
};
const look = (): Promise<void> =>
  program.page.evaluate(() => globalThis.zideverBridge!.updater.check());
const install = (): Promise<void> => program.page.getByRole('button', { name: '立即安装' }).click();
const says = (text: string | RegExp): Promise<void> => program.page.getByText(text).waitFor();

test('an update comes in spite of a changed package and a crash; the program makes way for it and comes back', async () => {
  await start();
  // The program looks by itself after ten seconds. Its offer could otherwise take the place of a button just pressed.
  await says('新版本 v2.0.0 可用');
  // `Buffer.from` copies, so `content` stays as it was. The length is the same too, and only the
  // bytes after the first MB differ.
  server.file.body = Buffer.from(content).fill(0, MB);
  await install();
  await says('更新失败: 安装包安全校验失败');
  expect(existsSync(installed)).toBe(false);

  Object.assign(server.file, { body: content, pace: 30 });
  await program.page.getByRole('button', { name: '重试' }).click();
  await install();
  // From 30% on, at least 12 of the 40 MB have come when the kill strikes.
  await says(/^正在下载 v2\.0\.0\.\.\. [3-9]\d%/);
  program.process.kill('SIGKILL');
  // The old process must be gone before another starts in the same home.
  await once(program.process, 'exit');

  await start();
  await look();
  await install();
  await says('正在安装 v2.0.0，即将重启...');
  // "bytes=12582912-" gives 12582912. Without a range the result is NaN, which fails the
  // comparison, so a download from the start can't pass.
  const from = Number(/^bytes=(\d+)-$/.exec(server.requests.at(-1)?.range ?? '')?.[1]);
  expect(from).toBeGreaterThan(5 * MB);

  await until('end', () => program.process.exitCode !== null);
  expect(program.process.exitCode).toBe(0);
  const page = await until('new start', () => program.reconnect(), 40);
  // The first line shows that the old program had finished its cleanup before the package ran, the
  // second is the argument it was given.
  expect(readFileSync(installed, 'utf8')).toBe('Cleanup done\n/S\n');
  await page.waitForSelector('#root > *');
  await page.evaluate(() => globalThis.zideverBridge!.close());
  // Only then may `afterAll` delete the home under it.
  await until('its end', () => !existsSync(join(home, '.config/Kiv Zidever/instance')));
});
