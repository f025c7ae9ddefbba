import { accountOf } from '#bridge/rules/account.ts';
import { dictionary, flag, list, parseJson, record, text, type Infer } from '../requests/schema.ts';
import type { AuthUser } from './auth-user.ts';
import { accountIn } from './token.ts';

const knownAccount = record({
  /** What the service calls it, as told to its password. */
  ids: list(text),
  /** Somebody has signed in here with its password. */
  password: flag,
  /** They have given it once more, so that a sign-in without one may open the data. */
  confirmed: flag,
});

/** Who has signed in on this machine, by their address. */
export type KnownAccounts = Record<string, Infer<typeof knownAccount>>;

const KEY = 'kiv_accounts';

export const knownAccounts = (): KnownAccounts =>
  dictionary(knownAccount)(parseJson(localStorage.getItem(KEY) ?? ''));

/** The address in the form in which the data of its account are found. */
export const addressKey = (email: string): string => accountOf({ email }) ?? '';

export function noteAccount(email: string, news: Partial<KnownAccounts[string]> = {}): void {
  const known = knownAccounts();
  const key = addressKey(email);
  known[key] = { ids: [], password: false, confirmed: false, ...known[key], ...news };
  try {
    localStorage.setItem(KEY, JSON.stringify(known));
  } catch (error) {
    // A full storage keeps nobody from signing in.
    console.warn('[Auth]', KEY, error);
  }
}

/** Only a sign-in with a password tells the service's id. */
export function notePassword({ email, userId }: AuthUser, token: string): void {
  if (!email) return;
  const ids = [userId, accountIn(token).id].map((id) => `${id ?? ''}`);
  // Some services have the address for an id: that contradicts no other.
  noteAccount(email, { password: true, ids: ids.filter((id) => id && !id.includes('@')) });
}
