/*
 * Checks sealing and unsealing with a store in memory, and then the real store against a real
 * keyring daemon in a session of its own. Each call of `secrets` on the same file stands for a new
 * run of the program: it has no keys in memory and must find them in the file or the store. Every
 * test gets a fresh folder.
 */
import { mkdtempSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { Secrets } from '../../platform.ts';
import type { KeyStore } from './key-store.ts';
import { systemStore } from './store.ts';
import { secrets } from './index.ts';
import { missing, startSession } from '../testing/session.ts';

// Real programs take their time on a busy machine.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });

/**
 * The characters beyond ASCII show that the text survives the way through bytes.
 */
const TOKEN = 'eyJhbGciOi.令牌';
let folder: string;
/**
 * A function, because `folder` has no value until `beforeEach` has run.
 */
const file = (): string => join(folder, 'keys.json');

/** A store that can be away, as after a login without password. */
function fakeStore() {
  const keys = new Map<string, Uint8Array>();
  const state = { away: false };
  const there = (): void => {
    if (state.away) throw new Error('locked');
  };
  const store: KeyStore = {
    // The comma runs the check first, so a store that is away throws before it touches a key.
    read: (id) => (there(), keys.get(id)),
    write: (id, key) => (there(), void keys.set(id, key)),
  };
  return { keys, state, store };
}

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'kiv-secrets-'));
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  vi.restoreAllMocks();
  rmSync(folder, { recursive: true });
});

test('a sealed text is opened by the next run, is never the same twice and cannot be changed', () => {
  const { store, keys } = fakeStore();
  const run = secrets(file, store);
  const sealed = run.seal(TOKEN);
  expect(run.seal(TOKEN)).not.toBe(sealed);
  expect(secrets(file, store).unseal(sealed)).toBe(TOKEN);
  // The key is in the store and nowhere else.
  expect(keys.size).toBe(1);
  // An empty `keys` is written as `"keys":{}`; a quote after the brace would mean that a key lies
  // in the file.
  expect(readFileSync(file(), 'utf8')).not.toContain('"keys":{"');

  const changed = Buffer.from(sealed, 'base64');
  // The last byte belongs to the encrypted text, so flipping one bit of it must make the check of
  // the tag fail.
  changed[changed.length - 1]! ^= 1;
  expect(() => run.unseal(changed.toString('base64'))).toThrow();
  expect(() => run.unseal('plain text')).toThrow('不是由本程序加密');
  // The other store has never seen the key, as on another computer.
  expect(() => secrets(file, fakeStore().store).unseal(sealed)).toThrow('其他电脑');
});

test(
  'without a store the key lies in a file that only this user can read, and says so',
  { tags: 'linux' },
  () => {
    const { store, state } = fakeStore();
    state.away = true;
    const sealed = secrets(file, store).seal(TOKEN);
    expect(statSync(file()).mode & 0o777).toBe(0o600);
    expect(console.warn).toHaveBeenCalledWith(expect.stringContaining('file of this user'));
    // The file goes on serving, also when a store turns up.
    state.away = false;
    // The key is found in the file before any store is asked, so it remains the current one.
    const next = secrets(file, store);
    expect(next.unseal(sealed)).toBe(TOKEN);
    expect(secrets(file, store).unseal(next.seal('new'))).toBe('new');
  },
);

test('a store that is away for a while loses nothing', () => {
  const { store, state, keys } = fakeStore();
  const before = secrets(file, store).seal(TOKEN);

  state.away = true;
  // A new run is needed here: the first one still has the key in memory and would open the text
  // without the store.
  const meanwhile = secrets(file, store);
  expect(() => meanwhile.unseal(before)).toThrow('暂时无法访问');
  const sealed = meanwhile.seal('meanwhile');
  expect(secrets(file, store).unseal(sealed)).toBe('meanwhile');

  state.away = false;
  const after = secrets(file, store);
  // The file still names the first key as current, so `after` seals with that one again, while the
  // key made meanwhile stays in the file for its own text.
  expect([before, sealed, after.seal('after')].map((text) => after.unseal(text))).toEqual([
    TOKEN,
    'meanwhile',
    'after',
  ]);
  // The key made while the store was away hasn't been moved into it.
  expect(keys.size).toBe(1);
});

test('a damaged key file is kept, and sealing goes on', () => {
  const { store } = fakeStore();
  const sealed = secrets(file, store).seal(TOKEN);
  // JSON that breaks off, as after a write that was cut short.
  writeFileSync(file(), '{"current":');
  const run: Secrets = secrets(file, store);
  expect(run.unseal(run.seal('new'))).toBe('new');
  // The old text names its key, and the store still has it, so losing the file costs nothing here.
  expect(run.unseal(sealed)).toBe(TOKEN);
  expect(readFileSync(`${file()}.damaged`, 'utf8')).toBe('{"current":');
});

const absent = missing('Xvfb', 'openbox', 'dbus-daemon', 'gnome-keyring-daemon');
describe.skipIf(absent)(`with the desktop's own store ${absent ? `(no ${absent})` : ''}`, () => {
  test('keeps the key there once it is open, and never waits for a password', async () => {
    const session = await startSession();
    try {
      // The store that the bus starts is locked and without a keyring: it would ask the user.
      const name = 'string:org.freedesktop.secrets';
      await session.askBus('StartServiceByName', name, 'uint32:0');
      const store = systemStore('Kiv Zidever test');
      // The check for a locked store must throw at once instead of showing a dialog.
      expect(() => store.write('00', Buffer.alloc(32))).toThrow();

      const daemon = session.start('gnome-keyring-daemon', '--replace', '--unlock', '--foreground');
      // The daemon reads the password from its input; closing it marks the end.
      daemon.stdin!.end('password\n');
      // Between the two the bus would start a third one, locked as well.
      await vi.waitFor(
        async () =>
          expect(await session.askBus('GetConnectionUnixProcessID', name)).toContain(
            `uint32 ${daemon.pid}\n`,
          ),
        { timeout: 20_000, interval: 200 },
      );
      // Owning the name doesn't yet mean that the keyring is open, so the write is tried until it
      // succeeds.
      await vi.waitFor(() => store.write('00', Buffer.alloc(32, 7)), {
        timeout: 20_000,
        interval: 200,
      });
      expect(store.read('00')).toEqual(new Uint8Array(32).fill(7));
      expect(store.read('01')).toBeUndefined();
    } finally {
      await session.stop();
    }
  });
});
