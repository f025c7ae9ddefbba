/*
 * Checks what the program does when its browser leaves, crashes or hangs. The tests share one home
 * and run in order: the second ends the program that `beforeAll` started, and the third starts
 * another. Message boxes go to a script in place of zenity, which notes its arguments in `boxes`
 * and replies as `answer` says.
 */
import { readFileSync, readlinkSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startService, type RunningService } from '#local-service/server.ts';
import { findBrowser } from '#main/platform/system/start/find-browser.ts';
import { standIn } from './stand-in.ts';
import { discard, newHome, startProgram, startScreen, until, type Program } from './window.ts';

const home = newHome();
const boxes = join(home, 'boxes.txt');
const answer = join(home, 'answer.txt');

let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let program: Program;

async function start(): Promise<void> {
  program = await startProgram({
    display: screen.display,
    service,
    home,
    env: {
      ...standIn(
        home,
        'zenity',
        `echo "$@" >> "${boxes}"; [ $(cat "${answer}") = 0 ] && exit; sleep 1.1; echo 退出程序; exit 1`,
      ),
      // As when it puts an update in place: it leaves, and another one out of our reach has the profile.
      ...standIn(
        home,
        'updating',
        `[ -e "$HOME/updated" ] && exec "$HOME/browser.sh" "$@"
        touch "$HOME/updated"; shift; "${findBrowser()}" "$@" 3<&- 4>&- & sleep 1`,
      ),
      KIV_BROWSER: join(home, 'bin/updating'),
    },
  });
}
beforeAll(async () => {
  [screen, service] = await Promise.all([startScreen(), startService()]);
  writeFileSync(answer, '0');
  await start();
});
afterAll(async () => {
  await program?.quit();
  await service?.close();
  screen?.stop();
  discard(home);
});

const killBrowser = (): void => {
  // Chromium's lock is a link whose target is the host's name, a dash and the process id:
  // `box-4321` gives 4321.
  const lock = readlinkSync(join(home, '.config/Kiv Zidever/browser/SingletonLock'));
  process.kill(Number(/\d+$/.exec(lock)?.[0]), 'SIGKILL');
};

test('a browser that leaves before its first answer is started once more', async () => {
  await program.page.waitForSelector('#root > *');
});

test('after a crash of the browser the user gets the window back, or ends the program', async () => {
  killBrowser();
  const page = await until('window', () => program.reconnect());
  await page.waitForSelector('#root > *');
  expect(await page.evaluate(() => globalThis.zideverBridge!.getAppInfo())).toMatchObject({
    name: 'Kiv Zidever',
  });
  // From here on the box is answered with quitting, in the next test too.
  writeFileSync(answer, '1');
  killBrowser();
  await until('end', () => program.process.exitCode !== null);
  expect(program.process.exitCode).toBe(0);
  expect(program.output()).toContain('[Quit] Cleanup done');
  // One box for each of the two kills; the script appends, so both are still there.
  expect(readFileSync(boxes, 'utf8').match(/意外关闭/g)).toHaveLength(2);
});

test('a page that hangs keeps nobody from quitting', async () => {
  await start();
  await program.page.waitForSelector('#root > *');
  // Not awaited, as the loop has no end. The call fails once the browser is gone, and the catch
  // keeps that from failing the test.
  void program.page.evaluate('for (;;);').catch(() => {});
  await until('the question', () => readFileSync(boxes, 'utf8').includes('没有响应'), 50);
  await until('end', () => program.process.exitCode !== null);
  expect(program.process.exitCode).toBe(0);
});
