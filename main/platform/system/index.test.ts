/*
 * Tries the desktop services against real programs in an X11 session started for the tests.
 * `session` and `desk` are shared by the tests, which run in the order written. That order counts:
 * the clipboard test expects to find nothing copied yet, and the last test ends the screen that
 * the others need.
 */
import { execFileSync } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import { setTimeout as wait } from 'node:timers/promises';
import { afterAll, beforeAll, describe, expect, test, vi } from 'vitest';
import { runProgram } from '../../support/programs/run-program.ts';
import { makeFloating, systemServices, type SystemServices } from './index.ts';
import { singleInstance } from './start/instance.ts';
import { openDisplay } from './os/linux/display.ts';
import { findWindow } from './os/linux/find-window.ts';
import { missing, startSession } from './testing/session.ts';

// Real programs take their time on a busy machine.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });

/**
 * The first byte of a PNG is no letter, so the name is read from byte 1. Width and height are
 * big-endian numbers at bytes 16 and 20, at the start of the header chunk.
 */
const pngSize = (png: Uint8Array): number[] => {
  const bytes = Buffer.from(png);
  expect(bytes.toString('latin1', 1, 4)).toBe('PNG');
  return [bytes.readUInt32BE(16), bytes.readUInt32BE(20)];
};

const press = (keys: string) => runProgram('xdotool', ['key', keys]);

const absent = missing('Xvfb', 'openbox', 'dbus-daemon', 'xdotool', 'xclip', 'zenity');
describe.skipIf(absent)(`on a desktop ${absent ? `(no ${absent})` : ''}`, () => {
  let session: Awaited<ReturnType<typeof startSession>>;
  let desk: SystemServices;

  beforeAll(async () => {
    session = await startSession();
    // The folder is given as a function because `desk` has no value yet while its own options are
    // being built.
    desk = systemServices({
      app: { name: 'Kiv Zidever', version: '1.0.0', packaged: false },
      instance: singleInstance(() => desk.folders.userData),
    });
  });
  afterAll(async () => {
    // The services go first, while the session they talk to may still be there.
    await desk.stop();
    await session.stop();
  });

  test('the clipboard, with another program at its other end', async () => {
    const { clipboard } = desk;
    expect([await clipboard.readText(), await clipboard.readImage()]).toEqual(['', undefined]);
    expect(await clipboard.isEmpty()).toBe(true);
    await clipboard.writeText('回答\n<b>1</b>');
    expect((await runProgram('xclip', ['-o', '-selection', 'clipboard'])).text).toBe(
      '回答\n<b>1</b>',
    );
    // xclip stays to serve the selection, so nobody may wait for its output.
    execFileSync('xclip', ['-selection', 'clipboard', '-t', 'text/html'], {
      input: '<i>表格</i>',
      stdio: ['pipe', 'ignore', 'ignore'],
    });
    // `execFileSync` returns without telling when the new owner has the selection, so the reading
    // is repeated until the text is there.
    await vi.waitFor(async () => expect(await clipboard.readHtml()).toBe('<i>表格</i>'), 20_000);
    expect(await clipboard.isEmpty()).toBe(false);

    // Larger than one piece, in both directions.
    const picture = randomBytes(3_000_000);
    await clipboard.writeImage(picture);
    const { output } = await runProgram('xclip', [
      '-o',
      '-selection',
      'clipboard',
      '-t',
      'image/png',
    ]);
    expect(output.equals(picture)).toBe(true);
    const theirs = randomBytes(3_000_000);
    execFileSync('xclip', ['-selection', 'clipboard', '-t', 'image/png'], {
      input: theirs,
      stdio: ['pipe', 'ignore', 'ignore'],
    });
    await vi.waitFor(async () => {
      // While there is no image yet, `equals` throws on undefined, and `waitFor` takes that as a
      // reason to try again.
      expect(theirs.equals((await clipboard.readImage())!)).toBe(true);
    }, 20_000);
  });

  test('the screen and its free part', async () => {
    expect(pngSize(await desk.screen.capture())).toEqual([1280, 800]);
    // Nothing in this session reserves an edge of the screen, so the free part is all of it.
    expect(await desk.screen.workArea()).toEqual({ x: 0, y: 0, width: 1280, height: 800 });
  });

  test('a shortcut works whatever the locks say, until it is given back', async () => {
    const { shortcuts } = desk;
    const run = vi.fn();
    expect(shortcuts.register('CommandOrControl+Shift+M', run)).toBe(true);
    await press('ctrl+shift+m');
    // X11 counts Num Lock as a modifier, and a key grab matches only its exact modifiers. The next
    // press therefore arrives with different ones than the first.
    await press('Num_Lock');
    await press('ctrl+shift+m');
    await press('ctrl+m');
    // The two presses with Shift count, one before and one after Num Lock; `ctrl+m` doesn't.
    await vi.waitFor(() => expect(run).toHaveBeenCalledTimes(2), 20_000);

    shortcuts.unregisterAll();
    // This one must not count any more: the total of 3 below is the 2 from before and one for the
    // space key.
    await press('ctrl+shift+m');
    expect(shortcuts.register('CommandOrControl+Shift+Space', run)).toBe(true);
    await press('ctrl+shift+space');
    await vi.waitFor(() => expect(run).toHaveBeenCalledTimes(3), 20_000);
    shortcuts.unregister('CommandOrControl+Shift+Space');
  });

  test('a shortcut that another program has is refused', () => {
    const other = openDisplay()!;
    const { call, handle, root } = other;
    const code = call.XKeysymToKeycode(handle, call.XStringToKeysym('s'));
    // 4 is Control and 1 is Shift, the same keys as asked for below. `allows` waits for the
    // server, so the grab stands before `register` tries its own.
    other.allows(() => call.XGrabKey(handle, code, 4 | 1, root, 0, 1, 1));
    const run = vi.fn();
    expect(desk.shortcuts.register('Control+Shift+S', run)).toBe(false);
    // The server drops a connection's grabs when it closes, so the same shortcut is free at once.
    other.close();
    expect(desk.shortcuts.register('Control+Shift+S', run)).toBe(true);
  });

  test('a floating window: no frame, on top, out of the task bar, there and away', async () => {
    session.start('zenity', '--info', '--title=助手', '--text=…');
    const window = (await makeFloating({ title: '助手' }))!;
    // A connection of the test's own, so that it reads what the server holds.
    const display = openDisplay()!;
    const id = findWindow(display, { title: '助手' })!;
    const names = ['ABOVE', 'SKIP_TASKBAR', 'SKIP_PAGER'].map((name) =>
      display.atom(`_NET_WM_STATE_${name}`),
    );
    const state = () => display.numbers(id, '_NET_WM_STATE');
    const floats = () =>
      vi.waitFor(() => {
        // Other states may stand beside these three, and in any order.
        expect(state()).toEqual(expect.arrayContaining(names));
        // The window manager reports the width of the frame on each of the four sides; all zero
        // means no frame.
        expect(display.numbers(id, '_NET_FRAME_EXTENTS')).toEqual([0, 0, 0, 0]);
      }, 20_000);
    await floats();
    window.hide();
    // `findWindow` goes by the window manager's list of windows, which a withdrawn window leaves.
    await vi.waitFor(() => expect(findWindow(display, { title: '助手' })).toBeUndefined(), 20_000);
    window.show();
    // The same number shows that the old window came back and no new one was made.
    await vi.waitFor(() => expect(findWindow(display, { title: '助手' })).toBe(id), 20_000);
    await floats();
    window.setOnTop(false);
    await vi.waitFor(() => expect(state()).not.toContain(names[0]), 20_000);
    window.release();
    display.close();
  });

  test('the program outlives its desktop', async () => {
    // Registered before the screen goes, so that a shortcut is still held when the connection
    // breaks.
    expect(desk.shortcuts.register('Control+Shift+K', () => {})).toBe(true);
    await session.endScreen();
    await wait(100);
    // A lost connection must show as a plain refusal; Xlib by itself would end the process.
    expect(desk.shortcuts.register('Control+Shift+L', () => {})).toBe(false);
    desk.shortcuts.unregisterAll();
    await expect(desk.screen.capture()).rejects.toThrow();
  });
});
