/*
 * Keeps the signed-in user with the tokens and runs the requests that change them. `login` and
 * `register` pass a successful answer to `enter`, which goes through the setters, and each of
 * these also saves its value. Their failures end as text in `error` and aren't thrown.
 * `silentRefresh` trades the refresh token for a new access token and signs the user out when the
 * service refuses it; `restoreAuth` brings back what was saved.
 */
import { create } from 'zustand';
import { API_BASE } from './address.ts';
import { failureText, refusalText } from './errors.ts';
import { readSaved, save } from './saved-sign-in.ts';

export interface AuthUser {
  name: string;
  email: string;
  role?: string;
  userId?: string | number;
  /** Only when the service limits the user to some solutions. */
  allowedSolutions?: string[];
  solutionRole?: string;
  subAccountId?: string;
}

interface LoginResponse {
  access_token?: string;
  refresh_token?: string;
  username?: string;
  role?: string;
  user_id?: string | number;
  allowed_solutions?: string[];
}

interface TokenRefreshResponse {
  access_token?: string;
  refresh_token?: string;
}

/**
 * Check `ok` before using `data`. A refusal keeps status and headers because `login` needs both to
 * recognise an unconfirmed address.
 */
type Posted<Data> =
  | { ok: true; data: Data }
  | { ok: false; status: number; headers: Headers; data: unknown };

export interface AuthState {
  token: string | null;
  refreshToken: string | null;
  user: AuthUser | null;
  /** A sign-in, sign-up or resend request is running. */
  loading: boolean;
  error: string | null;
  /** The last sign-in was refused because the address isn't confirmed yet. */
  emailUnverified: boolean;
  /** Goes with the next sign-up. */
  referralCode: string;

  isAuthenticated: () => boolean;
  setToken: (token: string | null) => void;
  setRefreshToken: (token: string | null) => void;
  setUser: (user: AuthUser | null) => void;
  setReferralCode: (code: string) => void;
  clearError: () => void;
  login: (email: string, password: string) => Promise<boolean>;
  register: (
    email: string,
    password: string,
    username?: string,
  ) => Promise<{ ok: boolean; needVerify?: true }>;
  resendVerification: (email: string) => Promise<{ ok: boolean; message?: string }>;
  silentRefresh: () => Promise<boolean>;
  restoreAuth: () => Promise<void>;
  logout: () => void;
}

/**
 * A body that is empty or no JSON gives an empty object, and so does a JSON `null`, so callers can
 * take fields from the result without a check.
 */
const bodyOf = async (response: Response): Promise<unknown> => {
  const text = await response.text();
  try {
    return JSON.parse(text) ?? {};
  } catch {
    return {};
  }
};

/**
 * A refusal by the service is returned, but a lost connection or the 15-second limit throws, so
 * callers need their own catch.
 */
async function postJson<Data>(path: string, body: object): Promise<Posted<Data>> {
  const response = await fetch(`${API_BASE}${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
    signal: AbortSignal.timeout(15_000),
  });
  const data = await bodyOf(response);
  if (response.ok) return { ok: true, data: data as Data };
  return { ok: false, status: response.status, headers: response.headers, data };
}

const mailbox = (email: string): string => email.split('@')[0] ?? '';

/**
 * Optional fields are left out instead of being set to undefined. An empty `allowed_solutions` has
 * length 0, so it is left out like a missing one.
 */
const userFrom = (answer: LoginResponse, name: string, email: string, role?: string): AuthUser => ({
  name,
  email,
  ...(role !== undefined && { role }),
  ...(answer.user_id !== undefined && { userId: answer.user_id }),
  ...(answer.allowed_solutions?.length && { allowedSolutions: answer.allowed_solutions }),
});

/** The refresh under way and the token it was asked for: whoever needs a new token meanwhile waits for it. */
let refreshing: { with: string; done: Promise<boolean> } | undefined;

export const useAuthStore = create<AuthState>()((set, get) => {
  // Ends a running request with a message. `register` and `resendVerification` return the result
  // as it is; `login` takes its `ok`, which is false.
  const failed = (error: string): { ok: false } => {
    set({ loading: false, error });
    return { ok: false };
  };

  function enter(token: string, renewal: string | undefined, user: AuthUser): void {
    // Has to be read before `setUser` replaces it, as the comparison below needs the previous
    // user's address.
    const before = get().user;
    get().setToken(token);
    get().setUser(user);
    // Somebody else's refresh token would later turn this session into theirs.
    if (renewal) get().setRefreshToken(renewal);
    else if (before?.email !== user.email) get().setRefreshToken(null);
    set({ loading: false, error: null });
  }

  // Answers true only when a new access token has been stored. `held` is the refresh token at the
  // time of asking, kept to notice a change of session during the request.
  async function refresh(held: string): Promise<boolean> {
    try {
      const response = await fetch(`${API_BASE}/api/v1/users/refresh`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify({ refresh_token: held }),
        signal: AbortSignal.timeout(10_000),
      });
      // These statuses count as a verdict on the token. Others, such as 500, leave the session as
      // it is and just answer false.
      const refused = [400, 401, 403].includes(response.status);
      // A service in trouble says nothing about who may stay signed in.
      if (!response.ok && !refused) return false;
      const answer = refused ? {} : ((await response.json()) as TokenRefreshResponse);
      // Meanwhile the user signed out, or in as somebody else: this answer is about the past.
      if (get().refreshToken !== held) return false;
      // Reached by a refusal, whose answer was set to an empty object, and by a success that
      // brings no token.
      if (!answer.access_token) {
        get().logout();
        // Whoever finds the sign-in screen in place of the work wants to know why.
        set({ error: '登录已过期，请重新登录' });
        return false;
      }
      // The service may leave out a new refresh token; the held one then stays in use.
      get().setToken(answer.access_token);
      if (answer.refresh_token) get().setRefreshToken(answer.refresh_token);
      return true;
    } catch {
      return false;
    }
  }

  return {
    token: null,
    refreshToken: null,
    user: null,
    loading: false,
    error: null,
    emailUnverified: false,
    referralCode: '',

    // Says only that a token is held; whether the service still accepts it shows with a request.
    isAuthenticated: () => Boolean(get().token),
    // The state changes at once, while saving runs on unawaited, so readers of the store needn't
    // wait for it.
    setToken: (token) => {
      set({ token });
      void save('auth_token', token);
    },
    setRefreshToken: (refreshToken) => {
      set({ refreshToken });
      void save('auth_refresh_token', refreshToken);
    },
    setUser: (user) => {
      set({ user });
      void save('auth_user', user);
    },
    setReferralCode: (referralCode) => set({ referralCode }),
    clearError: () => set({ error: null, emailUnverified: false }),

    login: async (email, password) => {
      set({ loading: true, error: null, emailUnverified: false });
      try {
        const answer = await postJson<LoginResponse>('/api/v1/users/login', { email, password });
        if (!answer.ok) {
          const unverified = answer.headers.get('X-Email-Unverified') === 'true';
          // The header counts only together with a 403. `failed` leaves this flag alone, so it
          // outlasts the error message set next.
          set({ emailUnverified: answer.status === 403 && unverified });
          return failed(refusalText(answer.data) ?? `登录失败 (${answer.status})`).ok;
        }
        const { access_token: token, refresh_token: renewal, username, role } = answer.data;
        if (!token) return failed('登录失败：服务没有返回登录凭证').ok;
        enter(token, renewal, userFrom(answer.data, username || mailbox(email), email, role));
        return true;
      } catch (error) {
        return failed(failureText(error)).ok;
      }
    },

    register: async (email, password, username) => {
      set({ loading: true, error: null });
      try {
        const name = username || mailbox(email);
        const { referralCode } = get();
        const answer = await postJson<LoginResponse>('/api/v1/users/register', {
          email,
          password,
          username: name,
          source: 'zidever',
          ...(referralCode && { referral_code: referralCode }),
        });
        if (!answer.ok) return failed(refusalText(answer.data) ?? `注册失败 (${answer.status})`);
        const { access_token: token, refresh_token: renewal, role } = answer.data;
        // Success without a token means the account still waits for confirmation: nobody is signed
        // in, and the caller learns it from `needVerify`.
        if (!token) {
          set({ loading: false });
          return { ok: true, needVerify: true };
        }
        enter(token, renewal, userFrom(answer.data, name, email, role || 'user'));
        return { ok: true };
      } catch (error) {
        return failed(failureText(error));
      }
    },

    resendVerification: async (email) => {
      set({ loading: true, error: null });
      try {
        const response = await fetch(
          `${API_BASE}/api/v1/users/resend-verification?email=${encodeURIComponent(email)}`,
          { method: 'POST', signal: AbortSignal.timeout(15_000) },
        );
        const answer = (await bodyOf(response)) as { message?: string };
        if (!response.ok) return failed(refusalText(answer) ?? '发送失败');
        // Clears the flag that a refused `login` has set, as the mail it asks for is now on its
        // way.
        set({ loading: false, emailUnverified: false });
        return { ok: true, message: answer.message || '确认邮件已发送，请查收' };
      } catch (error) {
        return failed(failureText(error));
      }
    },

    silentRefresh: () => {
      const held = get().refreshToken;
      if (!held) return Promise.resolve(false);
      // Callers with the same refresh token share one request. After a change of session the token
      // differs, and a request of its own starts.
      if (refreshing?.with === held) return refreshing.done;
      // `refresh` runs without a break up to its first await, so `refreshing` is set before
      // another caller can get in between.
      const mine = { with: held, done: refresh(held) };
      refreshing = mine;
      return mine.done.finally(() => {
        // A later refresh for another token may have taken this place; clearing it then would let
        // a second request start beside that one.
        if (refreshing === mine) refreshing = undefined;
      });
    },

    restoreAuth: async () => {
      const saved = await readSaved();
      // Sets the state directly, since the setters would write back what has just been read. With
      // nothing saved the state stays as it is.
      if (saved) set(saved);
    },

    // Leaves `error` and `loading` alone. A refresh still under way finds its token gone and drops
    // its answer.
    logout: () => {
      get().setToken(null);
      get().setRefreshToken(null);
      get().setUser(null);
    },
  };
});
