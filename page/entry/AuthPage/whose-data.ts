import { addressKey, type KnownAccounts } from '#page/service/sign-in/known-accounts.ts';
import type { TokenAccount } from '#page/service/sign-in/token.ts';

export interface SignInLink {
  /** What the token names. It counts only where the service has accepted the token. */
  token: TokenAccount;
  isChecked: boolean;
  /** The address that the link claims; anybody can write one. */
  email: string;
  /** The button here was pressed within ten minutes, and the link answers no other press. */
  isAwaited: boolean;
  /** It carries the sign of that press. Not every service sends it back. */
  isAnswer: boolean;
}

export interface Verdict {
  /** The address whose data open. Without one, the account begins empty. */
  opens?: string;
  /**
   * What the user is asked first: whether to sign in to this account at all, whether the data of this address are
   * theirs, or also for its password.
   */
  asks?: 'account' | 'address' | 'password';
}

/** Whose data on this machine a sign-in from the browser opens. */
export function whoseData(link: SignInLink, known: KnownAccounts): Verdict {
  const { email: named, id }: TokenAccount = link.isChecked ? link.token : {};
  const knownAs = (address: string) => known[addressKey(address)];
  const isSomebodyElse = (address: string): boolean => {
    const { ids = [] } = knownAs(address) ?? {};
    return id !== undefined && ids.length > 0 && !ids.includes(id);
  };

  const byId = Object.keys(known).find((address) => id && known[address]?.ids.includes(id));
  const own = named && !isSomebodyElse(named) ? named : byId;
  if (own) {
    // A stranger's link could come just then: into an account that is new here nobody goes unasked.
    const isExpected = link.isAnswer || (link.isAwaited && knownAs(own) !== undefined);
    return isExpected ? { opens: own } : { opens: own, asks: 'account' };
  }
  const { email } = link;
  if (named || !link.isAwaited || !email.includes('@') || isSomebodyElse(email))
    return { asks: 'account' };
  const { password = false, confirmed = false } = knownAs(email) ?? {};
  const isConfirmed = confirmed && link.isChecked;
  return { opens: email, asks: password && !isConfirmed ? 'password' : 'address' };
}
