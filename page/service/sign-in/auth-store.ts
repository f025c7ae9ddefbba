/*
 * Holds the session in one store: the access token, the refresh token, the user and the state of
 * the sign-in form. Sign-in, sign-up, resend and renewal share one posting helper, and the first
 * two end in the same step, which records the account and stores user and tokens. The setters for
 * user and tokens change the store at once and start a save that nobody waits for. Renewals are
 * shared through a module variable, keyed by the refresh token they were asked for. The store
 * starts empty, so a saved session counts only after restoreAuth has run.
 */
import { create } from 'zustand';
import { askBackEnd } from '../bridge.ts';
import { errorStatusOf, failureText, mayPass, refusalOf, ServiceError } from '../errors.ts';
import { list, optional, record, text, type Infer } from '../requests/schema.ts';
import {
  exchange,
  isWebPage,
  jsonIn,
  readJson,
  type RequestOptions,
} from '../requests/transport.ts';
import type { AuthUser } from './auth-user.ts';
import { notePassword } from './known-accounts.ts';
import { readSaved, save } from './saved-sign-in.ts';

const authResponse = record({
  access_token: text,
  refresh_token: text,
  username: text,
  role: optional(text),
  // Keeps the id in the type it came in. Anything else, null included, becomes undefined, and
  // userFrom then leaves userId out.
  user_id: (id) => (typeof id === 'string' || typeof id === 'number' ? id : undefined),
  allowed_solutions: list(text),
  message: text,
});
type LoginResponse = Infer<typeof authResponse>;

/** The service's own people. */
export const isStaff = (role: string | undefined): boolean =>
  role === 'admin' || role === 'kiv_staff';

interface AuthState {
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
  /**
   * Doesn't throw when the service refuses: it resolves to false and leaves the reason in error.
   */
  login: (email: string, password: string) => Promise<boolean>;
  register: (
    email: string,
    password: string,
    username?: string,
  ) => Promise<{ ok: boolean; needVerify?: true }>;
  resendVerification: (email: string) => Promise<{ ok: boolean; message?: string }>;
  /**
   * True only when a new access token is in the store. False may also mean that the service
   * couldn't be asked and the session still stands.
   */
  silentRefresh: () => Promise<boolean>;
  restoreAuth: () => Promise<void>;
  logout: () => void;
}

const post = (
  action: string,
  options: RequestOptions,
  read: typeof jsonIn = jsonIn,
): Promise<LoginResponse> => {
  // The caller's options come last and win: a refresh gets 10 seconds instead of 15. The reader is
  // given the same options as the exchange.
  const whole: RequestOptions = { method: 'POST', timeoutMs: 15_000, ...options };
  return exchange(`/api/v1/users/${action}`, whole, async (response) =>
    authResponse(await read(response, whole)),
  );
};

/** The service's reason alone; without one, what failed. */
function reasonOf(error: unknown, failed: (status: number) => string): string {
  // A missing status leads to the text for the failure itself; a login that ends in 500 without a
  // reason gives 登录失败 (500).
  const status = errorStatusOf(error);
  return refusalOf(error) ?? (status ? failed(status) : failureText(error));
}

/** A service in trouble, or a gateway's page, says nothing about who may stay signed in. */
const refusesSignIn = (error: unknown): boolean =>
  error instanceof ServiceError &&
  error.status >= 300 &&
  error.status !== 429 &&
  !mayPass(error) &&
  !(typeof error.body === 'string' && isWebPage(error.body));

/**
 * A 403 alone isn't enough, since it may have other reasons; the header must say exactly "true".
 */
const isUnverified = (error: unknown): boolean =>
  error instanceof ServiceError &&
  error.status === 403 &&
  error.headers.get('X-Email-Unverified') === 'true';

const mailbox = (email: string): string => email.split('@')[0] ?? '';

/**
 * Fields without a value are left out rather than set to undefined. An empty list of solutions is
 * left out too, because a present list means a limit.
 */
const userFrom = (answer: LoginResponse, name: string, email: string, role?: string): AuthUser => ({
  name,
  email,
  ...(role !== undefined && { role }),
  ...(answer.user_id !== undefined && { userId: answer.user_id }),
  ...(answer.allowed_solutions.length > 0 && { allowedSolutions: answer.allowed_solutions }),
});

/** The refresh under way and the token it was asked for: whoever needs a new token meanwhile waits for it. */
let refreshing: { with: string; done: Promise<boolean> } | undefined;

export const useAuthStore = create<AuthState>()((set, get) => {
  // Ends loading together with setting the error, so that the form can't stay blocked. The flag
  // for an unconfirmed address is left as it is.
  const failed = (error: string): { ok: false } => {
    set({ loading: false, error });
    return { ok: false };
  };

  function enter(token: string, renewal: string, user: AuthUser): void {
    // Has to be read before setUser replaces it: the comparison of addresses below needs the
    // previous user.
    const before = get().user;
    notePassword(user, token);
    // In this order: the back end ends the last user's work before it has the token of this one.
    get().setUser(user);
    get().setToken(token);
    // Somebody else's refresh token would later turn this session into theirs.
    if (renewal) get().setRefreshToken(renewal);
    else if (before?.email !== user.email) get().setRefreshToken(null);
    set({ loading: false, error: null });
  }

  // Leaves the user to the caller: refresh clears it in memory only, while logout removes the
  // saved one as well.
  function dropTokens(): void {
    // Remote tasks would go on running for who has left.
    void askBackEnd(({ dispatch }) => dispatch.disconnect(true));
    get().setToken(null);
    get().setRefreshToken(null);
  }

  async function refresh(held: string): Promise<boolean> {
    let answer: LoginResponse | undefined;
    try {
      const body = { refresh_token: held };
      const options = { body, timeoutMs: 10_000, allowUnsuccessful: true };
      answer = await post('refresh', options, readJson);
    } catch (error) {
      // Only a refusal goes on from here, with answer still undefined. After a 429 or a lost
      // connection the tokens stay, and a later call can try again.
      if (!refusesSignIn(error)) return false;
    }
    // Meanwhile the user signed out, or in as somebody else.
    if (get().refreshToken !== held) return false;
    // A refusal and an answer without an access token end the session alike.
    if (!answer?.access_token) {
      dropTokens();
      // The saved user stays: the back end goes on with their reminders and jobs. The sign-in screen says why it is shown.
      set({ user: null, error: '登录已过期，请重新登录' });
      return false;
    }
    // When the answer brings no new refresh token, the one just used stays in place.
    get().setToken(answer.access_token);
    if (answer.refresh_token) get().setRefreshToken(answer.refresh_token);
    return true;
  }

  return {
    token: null,
    refreshToken: null,
    user: null,
    loading: false,
    error: null,
    emailUnverified: false,
    referralCode: '',

    // Tells only that a token is held; one that has expired counts until a refresh is refused.
    isAuthenticated: () => Boolean(get().token),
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
        const answer = await post('login', { body: { email, password } });
        const { access_token: token, refresh_token: renewal, username, role } = answer;
        if (!token) return failed('登录失败：服务没有返回登录凭证').ok;
        enter(token, renewal, userFrom(answer, username || mailbox(email), email, role));
        return true;
      } catch (error) {
        // Set on every failure, so that the form can offer to resend the confirmation only where
        // that was the reason.
        set({ emailUnverified: isUnverified(error) });
        return failed(reasonOf(error, (status) => `登录失败 (${status})`)).ok;
      }
    },

    register: async (email, password, username) => {
      set({ loading: true, error: null });
      try {
        const name = username || mailbox(email);
        const { referralCode } = get();
        const body = {
          email,
          password,
          username: name,
          source: 'zidever',
          ...(referralCode && { referral_code: referralCode }),
        };
        const answer = await post('register', { body });
        const { access_token: token, refresh_token: renewal, role } = answer;
        // No token is a success here, unlike in login: the account waits for its address to be
        // confirmed. Loading is ended by hand because enter doesn't run.
        if (!token) {
          set({ loading: false });
          return { ok: true, needVerify: true };
        }
        // Takes the name that was sent, not the one in the answer, and falls back to the role
        // "user", where login leaves a missing role out.
        enter(token, renewal, userFrom(answer, name, email, role || 'user'));
        return { ok: true };
      } catch (error) {
        return failed(reasonOf(error, (status) => `注册失败 (${status})`));
      }
    },

    resendVerification: async (email) => {
      set({ loading: true, error: null });
      try {
        const answer = await post('resend-verification', { query: { email } });
        set({ loading: false, emailUnverified: false });
        return { ok: true, message: answer.message || '确认邮件已发送，请查收' };
      } catch (error) {
        return failed(reasonOf(error, () => '发送失败'));
      }
    },

    silentRefresh: () => {
      const held = get().refreshToken;
      if (!held) return Promise.resolve(false);
      // A second use of the same refresh token joins the running request; a different token gets a
      // request of its own.
      if (refreshing?.with === held) return refreshing.done;
      const mine = { with: held, done: refresh(held) };
      refreshing = mine;
      return mine.done.finally(() => {
        // After a change of user a newer refresh may have taken this place. The older one must not
        // clear it when it ends, or the next caller would start a duplicate.
        if (refreshing === mine) refreshing = undefined;
      });
    },

    restoreAuth: async () => {
      const saved = await readSaved();
      if (!saved) return;
      // Goes past the setters, since these values have just been read and need no saving.
      set(saved);
      // An earlier version kept no record of who has signed in.
      if (saved.user?.userId !== undefined) notePassword(saved.user, saved.token);
    },

    logout: () => {
      // A refresh still under way then finds its token gone from the store and changes nothing.
      dropTokens();
      get().setUser(null);
    },
  };
});
