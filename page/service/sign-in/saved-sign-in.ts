import type { AuthUser } from './auth-user.ts';

/** What survives a restart. The back end keeps the two tokens encrypted. */
type SavedKey = 'auth_token' | 'auth_refresh_token' | 'auth_user';

const keepHere = (key: SavedKey, value: unknown): void => {
  if (!value) localStorage.removeItem(key);
  else localStorage.setItem(key, typeof value === 'string' ? value : JSON.stringify(value));
};

/**
 * Saves a value, or removes the saved one when there is none; nobody waits for it. What the back end fails to save
 * holds for this run only: the page could keep a token no other way than in clear.
 */
export async function save(key: SavedKey, value: string | AuthUser | null): Promise<void> {
  const session = globalThis.zideverBridge?.session;
  if (!session || !value) keepHere(key, value);
  try {
    await (value ? session?.set(key, value) : session?.remove(key));
  } catch (error) {
    console.warn('[Auth]', key, error);
  }
}

const textOrNull = (value: unknown): string | null => (typeof value === 'string' ? value : null);

const parsed = (text: string | null): AuthUser | null => {
  try {
    return text ? (JSON.parse(text) as AuthUser) : null;
  } catch {
    return null;
  }
};

/** An earlier version wrote ids that it had made itself in the place of the service's. */
function withoutMadeId(user: AuthUser | null | undefined): AuthUser | null {
  const { userId, ...rest } = user ?? {};
  const isMade = typeof userId === 'string' && userId.startsWith('link:');
  return isMade ? { ...(rest as AuthUser), account: userId } : (user ?? null);
}

/** The sign-in of the last run, or nothing when there was none or it can't be read. */
export async function readSaved(): Promise<
  { token: string; refreshToken: string | null; user: AuthUser | null } | undefined
> {
  try {
    const session = globalThis.zideverBridge?.session;
    const [token, refreshToken, user] = session
      ? await Promise.all([
          session.get('auth_token'),
          session.get('auth_refresh_token'),
          session.get('auth_user') as Promise<AuthUser | null | undefined>,
        ])
      : [
          localStorage.getItem('auth_token'),
          localStorage.getItem('auth_refresh_token'),
          parsed(localStorage.getItem('auth_user')),
        ];
    if (typeof token !== 'string' || !token) return undefined;
    return { token, refreshToken: textOrNull(refreshToken), user: withoutMadeId(user) };
  } catch {
    return undefined;
  }
}
