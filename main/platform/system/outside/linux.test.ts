/*
 * Tries the opening of links, files and folders with the real desktop tools in a session of its
 * own. A small shell script plays the program: it writes down the arguments it was started with,
 * and the tests wait for them to appear. The schemes are registered once for all tests, and the
 * second test also makes the script the default for text, folders and mail. The written text is
 * never cleared, so each expectation needs a text that no earlier step has left there.
 */
import { chmodSync, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, describe, expect, test, vi } from 'vitest';
import { runProgram } from '#main/support/programs/run-program.ts';
import type { Outside } from '../../platform.ts';
import { missing, startSession } from '../testing/session.ts';
import { outside } from './index.ts';

// Real programs take their time on a busy machine.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });

/**
 * A missing tool skips the whole group and is named in its title.
 */
const absent = missing('Xvfb', 'openbox', 'dbus-daemon', 'xdg-open', 'file');
describe.skipIf(absent)(`opening things on a desktop ${absent ? `(no ${absent})` : ''}`, () => {
  let session: Awaited<ReturnType<typeof startSession>>;
  let desk: Outside;
  let said: string;
  // The script may still be starting when the opening call returns, so this asks again until the
  // text is there. Before the first start there is no file, which counts as not yet.
  const opened = (text: string) =>
    vi.waitFor(
      () => expect(existsSync(said) && readFileSync(said, 'utf8')).toContain(text),
      20_000,
    );

  beforeAll(async () => {
    session = await startSession();
    // `xdg-open` can take a browser from this variable. `false` is a command that only fails, so
    // no real browser steps in.
    process.env['BROWSER'] = 'false';
    // A program in a place with every sign that could trip somebody up.
    const folder = join(session.home, 'a "b" $HOME `c` 100% \\d');
    said = join(folder, 'said');
    mkdirSync(folder);
    const program = join(folder, 'program');
    // Each argument ends with `|`, so one that was split at a space or changed by a shell on the
    // way shows up as different text. The notes land beside the script, where `said` points.
    writeFileSync(program, `#!/bin/sh\nprintf '%s|' "$@" >> "$(dirname "$0")/said"\n`);
    chmodSync(program, 0o755);
    // The space and `$USER` must arrive untouched, as a single argument.
    desk = outside({ name: 'Kiv Zidever', command: [program, '--opened by=$USER'] });
    await desk.registerSchemes(['kiv-desktop', 'kiv-zidever', 'https']);
  });
  afterAll(() => session.stop());

  test('links of our schemes start the program with the link', async () => {
    await runProgram('xdg-open', ['kiv-desktop://auth?token=0123456789&name=%E7%8E%8B']);
    await opened('--opened by=$USER|kiv-desktop://auth?token=0123456789&name=%E7%8E%8B|');
    await runProgram('xdg-open', ['kiv-zidever://auth']);
    await opened('kiv-zidever://auth|');
  });

  test('web and mail addresses, files and folders, and nothing else', async () => {
    await desk.openUrl('https://example.com/报告?a=1&b=2');
    await opened('https://example.com/%E6%8A%A5%E5%91%8A?a=1&b=2|');
    await expect(desk.openUrl('file:///etc/passwd')).rejects.toThrow('不是网页地址');

    const types = ['text/plain', 'inode/directory', 'x-scheme-handler/mailto'];
    await runProgram('xdg-mime', ['default', 'kiv-zidever.desktop', ...types]);
    await desk.openUrl('mailto:li@example.com?subject=a%20b');
    await opened('mailto:li@example.com?subject=a%20b|');
    const file = join(session.home, '合同, 终稿.txt');
    writeFileSync(file, 'text');
    await desk.openPath(file);
    await opened(`${file}|`);
    // Without a file manager on the bus the folder has to do.
    await desk.showInFolder(file);
    // The closing `|` matters: the file's own path, noted above, also begins with this folder but
    // goes on with a slash.
    await opened(`${session.home}|`);
  });

  test('says why something was not opened', async () => {
    await expect(desk.openPath(join(session.home, 'gone.txt'))).rejects.toThrow('文件不存在');
    const file = join(session.home, 'data.bin');
    // These bytes don't pass for text, so the default set for `text/plain` doesn't apply and no
    // program is left to open the file.
    writeFileSync(file, Buffer.from([0, 1, 2, 255]));
    await expect(desk.openPath(file)).rejects.toThrow('没有能打开它的程序');
  });
});
