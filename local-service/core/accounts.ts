/*
 * Keeps accounts and their login sessions in three tables of the given store: chosen names by
 * email, and access and refresh sessions by token digest. Signing in, signing up and renewing all
 * end in open, which issues a fresh pair of tokens; find and renew accept a token only while its
 * session is there and has time left. Named accounts can carry a preset role or a refusal that
 * stops the request.
 */
import { createHash, randomBytes } from 'node:crypto';
import { HttpError } from '../http/routes.ts';
import type { Account, Accounts, Tokens } from './account.ts';
import { namedAccounts, type NamedAccount } from './named-accounts.ts';
import type { Store } from './store.ts';

/**
 * The time limit is in milliseconds, as Date.now() counts.
 */
interface Session {
  email: string;
  until: number;
}

const DAY = 24 * 3600_000;
const RENEWABLE_FOR = 90 * DAY;
/** Two requests may renew at once: the token that lost is still good for a moment. */
const GRACE = 60_000;
const PASSWORD_LENGTH = 6;

export function makeAccounts(store: Store, tokenSeconds: number): Accounts {
  const names = store.of<string>('names');
  const access = store.of<Session>('access');
  const refresh = store.of<Session>('refresh');

  // Clears expired sessions from both tables before adding new ones, so the tables are swept at
  // each login or renewal and need no timer.
  const open = (email: string): Tokens => {
    const now = Date.now();
    for (const sessions of [access, refresh]) {
      for (const [key, { until }] of Object.entries(sessions))
        if (until < now) delete sessions[key];
    }
    return {
      access_token: issue(access, { email, until: now + tokenSeconds * 1000 }),
      refresh_token: issue(refresh, { email, until: now + RENEWABLE_FOR }),
    };
  };
  // Built afresh on each call. The id comes from the email's digest, so it stays the same without
  // being stored; a name chosen at sign-up comes before the preset one, then the part before the
  // @.
  const account = (email: string): Account => {
    const named = namedAccounts[email];
    return {
      id: `u_${digest(email).slice(0, 12)}`,
      email,
      name: names[email] ?? named?.name ?? email.split('@')[0]!,
      role: named?.role ?? 'user',
      ...(named?.allowedSolutions && { allowedSolutions: named.allowedSolutions }),
    };
  };

  return {
    signIn(typed, password) {
      const email = checked(typed);
      // An account's own refusal comes before the password check, so it shows whatever was typed.
      // Of the password, just the length is checked.
      refuse(namedAccounts[email]?.refusal);
      if (password.length < PASSWORD_LENGTH) refuse({ status: 401, detail: '邮箱或密码错误' });
      return { ...account(email), ...open(email) };
    },
    signUp(typed, password, name) {
      const email = checked(typed);
      if (password.length < PASSWORD_LENGTH) refuse({ status: 422, detail: '密码至少需要 6 位' });
      const known = namedAccounts[email];
      // Has to come before the general refusal, which would throw: an unconfirmed address is a
      // normal outcome of signing up and returns nothing.
      if (known?.refusal?.unverified) return undefined;
      refuse(known?.refusal);
      if (known || email in names) refuse({ status: 409, detail: '该邮箱已注册，请直接登录' });
      names[email] = name || email.split('@')[0]!;
      return { ...account(email), ...open(email) };
    },
    renew(refreshToken) {
      const session = valid(refresh, refreshToken);
      if (!session) throw new HttpError(401, '登录已过期，请重新登录');
      // Taking the smaller value shortens the old token's life to a minute at most and never
      // extends it, even when it is used again within that minute.
      session.until = Math.min(session.until, Date.now() + GRACE);
      return open(session.email);
    },
    find(accessToken) {
      const session = valid(access, accessToken);
      return session && account(session.email);
    },
    expire(accessToken) {
      // Without a token, or with an empty one, every access session goes. Refresh sessions stay,
      // so clients can still renew.
      for (const key of accessToken ? [digest(accessToken)] : Object.keys(access))
        delete access[key];
    },
  };
}

function checked(typed: string): string {
  // Case and outer spaces are removed first, because the email is the key for names and presets
  // and the source of the id.
  const email = typed.trim().toLowerCase();
  if (!/^[^\s@]+@[^\s@]+$/.test(email)) throw new HttpError(422, '邮箱格式不正确');
  return email;
}

function refuse(refusal: NamedAccount['refusal']): void {
  if (!refusal) return;
  const headers: Record<string, string> = refusal.unverified
    ? { 'X-Email-Unverified': 'true' }
    : {};
  throw new HttpError(refusal.status, refusal.detail, headers);
}

/** Only a token's digest is kept: who reads the file can't sign in with it. */
const digest = (token: string) => createHash('sha256').update(token).digest('hex');

/** It names its account, as a real service's does. What makes it good is the random part. */
function issue(sessions: Record<string, Session>, session: Session): string {
  // The readable parts are for the client; valid looks up the digest of the whole token and
  // doesn't decode them. The expiry is in whole seconds here, in milliseconds in the session.
  const parts = [{ typ: 'JWT' }, { email: session.email, exp: Math.floor(session.until / 1000) }];
  const readable = parts.map((part) => Buffer.from(JSON.stringify(part)).toString('base64url'));
  const token = [...readable, randomBytes(24).toString('base64url')].join('.');
  sessions[digest(token)] = session;
  return token;
}

function valid(sessions: Record<string, Session>, token: string): Session | undefined {
  const session = sessions[digest(token)];
  return session && session.until > Date.now() ? session : undefined;
}
