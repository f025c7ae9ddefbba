/*
 * Sends notices to a real `dunst` on a private session and reads what it prints to learn what was
 * shown. `shown` only grows over the whole run, so each notice needs a text of its own. The last
 * test aborts `quit`, after which `desk` shows nothing more.
 */
import { afterAll, beforeAll, describe, expect, test, vi } from 'vitest';
import { runProgram } from '#main/support/programs/run-program.ts';
import type { Notices } from '../../platform.ts';
import { missing, startSession } from '../testing/session.ts';
import { notices } from './index.ts';

// Real programs take their time on a busy machine.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });

const absent = missing('Xvfb', 'openbox', 'dbus-daemon', 'dunst', 'notify-send');
describe.skipIf(absent)(`notices on a desktop ${absent ? `(no ${absent})` : ''}`, () => {
  let session: Awaited<ReturnType<typeof startSession>>;
  let desk: Notices;
  let shown = '';
  const quit = new AbortController();
  const seen = (text: string) => vi.waitFor(() => expect(shown).toContain(text), 20_000);

  beforeAll(async () => {
    session = await startSession();
    const daemon = session.start('dunst', '-print');
    // Listening starts before the first notice, so none of the printed text is missed.
    daemon.stdout!.on('data', (part: Buffer) => (shown += part));
    // Another one, which the bus would start, prints nothing.
    await vi.waitFor(
      async () =>
        expect(
          await session.askBus('NameHasOwner', 'string:org.freedesktop.Notifications'),
        ).toContain('true'),
      { timeout: 20_000, interval: 200 },
    );
    desk = notices({ name: 'Kiv Zidever', command: [] }, quit.signal);
  });
  afterAll(() => session.stop());

  test('shows the text as it is and hears of a click', async () => {
    const onClick = vi.fn();
    desk.show({ title: '-- A & <b>B</b>', body: 'C:\\new <i>x</i>', onClick });
    // The leading dashes would pass for an option without the `--` in front of the title.
    await seen(`summary: '-- A & <b>B</b>'`);
    // Only the body is escaped, as only there markup counts. The doubled backslash that was sent
    // has become a single one again, and `\n` no line break.
    await seen(`body: 'C:\\new &lt;i&gt;x&lt;/i&gt;'`);
    // Being shown alone must not count as a click.
    expect(onClick).not.toHaveBeenCalled();
    await runProgram('dunstctl', ['action', '0']);
    await vi.waitFor(() => expect(onClick).toHaveBeenCalledOnce(), 20_000);
  });

  test('one that is closed was not clicked, and quitting waits for none', async () => {
    const onClick = vi.fn();
    desk.show({ title: 'closed', body: '', onClick });
    await seen(`summary: 'closed'`);
    await runProgram('dunstctl', ['close-all']);
    desk.show({ title: 'left open', body: '', onClick });
    await seen(`summary: 'left open'`);
    quit.abort();
    // An action after the abort must no longer reach `onClick`.
    await runProgram('dunstctl', ['action', '0']);
    expect(onClick).not.toHaveBeenCalled();
  });
});
