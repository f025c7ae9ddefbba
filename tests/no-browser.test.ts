/*
 * Starts the built program with shell scripts in place of its browser and its message boxes, and
 * reads what the user would have been told when no browser can be used. `startWith` runs the
 * program to its end and returns the text of the boxes, and the tests compare that text and look
 * at what was left on disk. Each case has its own home, while the screen is shared.
 */
import { execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdirSync, readFileSync, statfsSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { encodeCbor } from '#main/platform/browser/pipe/cbor.ts';
import { standIn } from './stand-in.ts';
import { discard, dist, newHome, startScreen } from './window.ts';

let screen: Awaited<ReturnType<typeof startScreen>>;
beforeAll(async () => {
  screen = await startScreen();
});
afterAll(() => screen.stop());

/**
 * What an old browser would reply when asked for its version, encoded as it travels over the pipe.
 */
const oldAnswer = Buffer.concat(encodeCbor({ id: 1, result: { product: 'Chrome/120.0.1.2' } }));
/**
 * Waits for the first byte of the question on descriptor 3, replies on 4 and then stays alive. The
 * program can therefore object only to the version, not to a browser that has left.
 */
const ANSWERS_WHEN_ASKED = 'head -c 1 <&3 >/dev/null; cat "$HOME/answer" >&4; exec sleep 20';

/** Starts the program with a stand-in for its browser; answers what its boxes said until it ended. */
async function startWith(home: string, settings = join(home, '.config')): Promise<string> {
  const boxes = join(home, 'boxes.txt');
  const program = spawn(process.execPath, [join(dist, 'main/launch.js')], {
    stdio: 'ignore',
    env: {
      ...process.env,
      // A box that the program closes by itself tells nobody anything.
      ...standIn(home, 'zenity', `sleep 1; echo "$@" >> "${boxes}"`),
      HOME: home,
      XDG_CONFIG_HOME: settings,
      DISPLAY: screen.display,
      KIV_BROWSER: join(home, 'bin/browser'),
    },
  });
  // The program has to end by itself with code 0 even though it failed to start. Reading the file
  // then throws if no box was ever shown.
  expect(await once(program, 'exit')).toEqual([0, null]);
  return readFileSync(boxes, 'utf8');
}

test.each([
  ['is not there', undefined, '指定的浏览器不存在或无法运行'],
  ['leaves at once', 'exit 1', '浏览器启动后立即退出了'],
  ['leaves when our window is due', 'sleep 2; exit 0', '浏览器启动后立即退出了'],
  ['is too old', ANSWERS_WHEN_ASKED, '浏览器版本过低（Chrome 120.0.1.2）'],
])('a browser that %s: the user hears it once and the program ends', async (_, script, text) => {
  const home = newHome();
  writeFileSync(join(home, 'answer'), oldAnswer);
  // Without a script nothing is written, so `KIV_BROWSER` points to a file that doesn't exist.
  if (script) standIn(home, 'browser', script);
  const said = await startWith(home);
  expect(said).toContain(text);
  expect(said.match(/启动失败/g)).toHaveLength(1);
  expect(existsSync(join(home, '.config/Kiv Zidever/.kiv-running.lock'))).toBe(false);
  discard(home);
});

const isRoot = process.platform === 'linux' && process.getuid?.() === 0;
// `2 << 20` is 2,097,152 bytes, or 2 MiB, so a disk that is nearly full is turned down as well as
// a full one.
test.skipIf(!isRoot).each([0, 2 << 20])(
  'with %i bytes left on the disk no browser starts, which would empty its storage (only root can mount one)',
  async (left) => {
    const home = newHome();
    const disk = join(home, 'disk');
    mkdirSync(disk);
    execFileSync('mount', ['-t', 'tmpfs', '-o', 'size=16m', 'tmpfs', disk]);
    try {
      // The mark goes into the home and not onto the full disk, where a missing file would prove
      // nothing.
      standIn(home, 'browser', 'touch "$HOME/started"; exit 1');
      const { bavail, bsize } = statfsSync(disk);
      // Fills what is free except for `left`. With 16 MiB free and 2 MiB to leave, the filler
      // takes 14 MiB. The small mount of its own keeps this off the real disk.
      writeFileSync(join(disk, 'filler'), Buffer.alloc(bavail * bsize - left));
      expect(await startWith(home, disk)).toContain('磁盘已满，请先清理');
      expect(existsSync(join(home, 'started'))).toBe(false);
    } finally {
      // The disk has to be unmounted before the home around it is deleted, also when the test
      // failed.
      execFileSync('umount', [disk]);
      discard(home);
    }
  },
);
