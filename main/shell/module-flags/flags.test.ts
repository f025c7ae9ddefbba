/*
 * Starts the flag store afresh on a given file and watches it through its channels, its listeners
 * and the file itself. Every start needs new modules, since the store keeps its state in module
 * variables; the platform below them, and with it the folder on disk, can be carried from one
 * start to the next.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { beforeEach, expect, test, vi } from 'vitest';
import { usePlatform } from '../../platform/index.ts';
import { memoryPlatform } from '../../platform/memory.ts';
import { dataDir, ownFile } from '../../support/files/data-dir.ts';

const OFF = { behaviorObserver: false, patternRecognizer: false, copilot: false };

/** A start of the program on what the file holds. */
async function start(stored?: string) {
  const desktop = memoryPlatform();
  // The flags are read once in a run, so each start gets modules of its own.
  vi.resetModules();
  // After the reset there are two platform modules: the new one, which the freshly imported store
  // uses, and the one imported above, which dataDir and ownFile use here. Both must be given the
  // same desktop, or the test would write its file where the store doesn't look.
  const { usePlatform: use } = await import('../../platform/index.ts');
  use(desktop.platform);
  usePlatform(desktop.platform);
  if (stored !== undefined) {
    mkdirSync(dataDir(), { recursive: true });
    writeFileSync(ownFile('moduleFlags'), stored);
  }
  const { setupModuleFlagsIPC } = await import('./channels.ts');
  setupModuleFlagsIPC();
  return desktop;
}
const onDisk = (): unknown => JSON.parse(readFileSync(ownFile('moduleFlags'), 'utf8'));
beforeEach(() => vi.restoreAllMocks());

test.each([
  ['no file', undefined, OFF],
  ['a damaged file', '{"copilot": tr', OFF],
  ['a partial file', '{"copilot": true}', { ...OFF, copilot: true }],
])('%s gives the defaults for what it lacks', async (_name, stored, flags) => {
  const desktop = await start(stored);
  expect(await desktop.call('moduleFlags:getAll')).toEqual(flags);
});

test('a change is kept as true or false, beside what else the file holds', async () => {
  const desktop = await start('{"later": "x"}');
  const changed = { ...OFF, later: 'x', copilot: true };
  // The 1 is stored as true. Further down, 'later' is no known flag, so setting it to 'y' leaves
  // the 'x' from the file.
  expect(await desktop.call('moduleFlags:set', 'copilot', 1)).toEqual(changed);
  expect(onDisk()).toEqual(changed);
  expect(await desktop.call('moduleFlags:set', 'later', 'y')).toEqual(changed);
  expect(await desktop.call('moduleFlags:get', 'copilot')).toBe(true);
});

test('what one user has agreed to holds for nobody else, and rests while they are signed out', async () => {
  // `tell` is declared further down, which works only because `user` isn't called before that line
  // has run.
  const user = (email?: string) =>
    tell(email ? { auth_user: { email } } : { auth_user: undefined });
  const desktop = await start('{"copilot": true}');
  const { updateSession: tell } = await import('../../storage/session/session.ts');
  const { getFlag, onOtherConsents } = await import('./flags.ts');
  // Reads the flag inside the listener, so the results show what holds at the very moment of each
  // change.
  const heard = vi.fn(() => getFlag('copilot'));
  onOtherConsents(heard);
  // The first user takes over the stored consent (true), the second starts from the defaults
  // (false), and signing out gives false. The capital A still means the first account, so its
  // consent returns (true) until the last sign-out.
  for (const email of ['a@kiv.example', 'b@kiv.example', undefined, 'A@kiv.example', undefined])
    user(email);
  expect(heard.mock.results.map(({ value }) => value)).toEqual([true, false, false, true, false]);

  // Also for whoever is signed in at the next start.
  user('b@kiv.example');
  // The file still names the first user with copilot on, while the session names the second. The
  // next start has to notice the difference and swap the flags as it loads.
  vi.resetModules();
  const { usePlatform: use } = await import('../../platform/index.ts');
  use(desktop.platform);
  const next = await import('./flags.ts');
  expect(next.getFlag('copilot')).toBe(false);
});

test('a change that cannot be written holds for this run', async () => {
  const desktop = await start();
  // A plain file where the data folder should be makes every write below it fail. The place is
  // free because a start without stored text creates no folder here.
  writeFileSync(dataDir(), 'a file in the way');
  const complaint = vi.spyOn(console, 'error').mockReturnValue();
  await desktop.call('moduleFlags:set', 'copilot', true);
  expect(await desktop.call('moduleFlags:get', 'copilot')).toBe(true);
  expect(complaint.mock.calls.join()).toContain('[ModuleFlags] 持久化失败:');
});
