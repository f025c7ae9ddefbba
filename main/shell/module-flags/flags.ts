/*
 * Keeps the flags of the present account in memory and on disk. The file is read once, at first
 * use, and laid over the defaults; after that memory leads, and a save writes the whole state
 * back. Another account signing in swaps the flags, while signing out only marks them as resting.
 * Listeners are called after the state has changed, so what they read is already the new answer.
 */
import { readFileSync } from 'node:fs';
import { accountOf } from '#bridge/rules/account.ts';
import type { ModuleFlag, ModuleFlags } from '#bridge/shell.ts';
import { signal } from '../../platform/signal.ts';
import { onSignIn, onSignOut } from '../../storage/session/account.ts';
import { readSession } from '../../storage/session/session.ts';
import { writeFileAtomicSync } from '../../support/files/atomic-file.ts';
import { ownFile } from '../../support/files/data-dir.ts';
import { whenFreeSync } from '../../support/files/locks.ts';
import { logger } from '../../support/logger.ts';
import { isRecord } from '../../support/values/checked.ts';
import { rowOf } from '../../support/values/row-of.ts';

const DEFAULTS: Readonly<Record<ModuleFlag, boolean>> = {
  behaviorObserver: false,
  patternRecognizer: false,
  copilot: false,
};

/** What one user has agreed to, nobody else has. */
interface Consents {
  /**
   * May hold keys that are no known flags: whatever else the file had is kept and written back.
   */
  flags: ModuleFlags;
  /** Whose they are; undefined until somebody has signed in. */
  account?: string | undefined;
  /**
   * Flags by account. The present account has no entry here, since its flags are in `flags`.
   */
  others: Record<string, unknown>;
  /** Whoever signs out takes their consent along. */
  isAway: boolean;
}
let consents: Consents | undefined;

/**
 * Account and others come after the spread, so a flag of that name can't replace them.
 * JSON.stringify leaves out undefined, so before the first sign-in the file holds bare flags. A
 * failed write is only logged, and the change lives on in memory.
 */
function save({ flags, account, others }: Consents): void {
  const record = { ...flags, account, others: account === undefined ? undefined : others };
  try {
    writeFileAtomicSync(ownFile('moduleFlags'), JSON.stringify(record, null, 2));
  } catch (error) {
    logger.error('ModuleFlags', '持久化失败:', `${error}`);
  }
}

/**
 * A missing file, damaged JSON and a value that isn't a record all count as an empty file.
 */
function readStored(): Record<string, unknown> {
  try {
    const stored: unknown = JSON.parse(
      whenFreeSync(() => readFileSync(ownFile('moduleFlags'), 'utf8')),
    );
    return isRecord(stored) ? stored : {};
  } catch {
    return {};
  }
}

/**
 * Makes the consents those of the account. If A has copilot on and B signs in, A's flags move to
 * `others` and B gets the defaults; when A returns, the two trade places again. The swap itself
 * isn't saved: load repeats it from the stored account and the session.
 */
function serve(now: Consents, account: string): void {
  const before = now.account;
  now.isAway = false;
  now.account = account;
  if (before === undefined) {
    // Otherwise the next user might be taken for the one who agreed.
    if (Object.values(now.flags).includes(true)) save(now);
  } else if (before !== account) {
    now.others[before] = now.flags;
    now.flags = { ...DEFAULTS, ...(rowOf(now.others, account) as object | undefined) };
    delete now.others[account];
  }
}

function load(): Consents {
  // Taken out here so that the bookkeeping doesn't turn up among the flags.
  const { account, others, ...flags } = readStored();
  const loaded: Consents = {
    flags: { ...DEFAULTS, ...flags },
    account: typeof account === 'string' ? account : undefined,
    others: isRecord(others) ? others : {},
    isAway: typeof account === 'string',
  };
  // A stored account starts as away. If the session names the same one, serve merely ends that; if
  // it names another, the flags are swapped as in a sign-in during the run.
  const user = accountOf(readSession()['auth_user']);
  if (user !== undefined) serve(loaded, user);
  return loaded;
}

const current = (): Consents => (consents ??= load());

const changed = signal();
/** Has a listener called after every sign-in and sign-out: other consents may hold than before. */
export const onOtherConsents = changed.listen;

onSignIn((account) => {
  serve(current(), account);
  changed.emit();
});
onSignOut(() => {
  current().isAway = true;
  changed.emit();
});

/**
 * Looks at own keys only, so inherited names such as "constructor" are no flags.
 */
export const isFlag = (key: string): key is ModuleFlag => Object.hasOwn(DEFAULTS, key);

/** The value as stored: only `true` means on. */
export const getFlag = (key: ModuleFlag): unknown =>
  !current().isAway && rowOf(current().flags, key);

/**
 * A copy, so callers can't change the kept state past setFlag.
 */
export const getAllFlags = (): ModuleFlags => ({ ...current().flags });

/**
 * Memory changes before the write, so the new value holds for this run even when saving fails.
 * Every truthy value, such as 1, turns the flag on.
 */
export function setFlag(key: ModuleFlag, value: unknown): void {
  current().flags[key] = Boolean(value);
  save(current());
}
