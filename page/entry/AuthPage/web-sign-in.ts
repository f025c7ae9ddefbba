import type { AuthCallbackPayload } from '#bridge/shell.ts';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useSignInLinks } from '#page/session/sign-in-link.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import type { AuthUser } from '#page/service/sign-in/auth-user.ts';
import { tryToken } from '#page/service/sign-in/try-token.ts';
import { API_BASE } from '#page/service/client.ts';
import { openOutside } from '#page/service/open-outside.ts';
import { accountIn } from './token-account.ts';

const BUTTON_WAITS_MS = 30_000;
/** Somebody who first has to find the second factor comes back well after the button is free again. */
const EXPECTED_WITHIN_MS = 10 * 60_000;

const REFUSED = '浏览器送来的登录链接无效或已过期，请重新登录';
const UNTRIED = '暂时无法核实浏览器送来的登录链接。请检查网络，然后重新登录';

/**
 * What is stored on this machine opens by the address, which anybody can write into a link. It counts where the accepted
 * token names it, or where the link answers a sign-in that began here (`asked`).
 */
function userOf({ token, name, email: claimed }: AuthCallbackPayload, asked: boolean): AuthUser {
  const { email = asked ? claimed : '', id = crypto.randomUUID() } = accountIn(token);
  if (email) return { name: name || (email.split('@')[0] ?? ''), email };
  return { name: name || '未确认的账号', email, userId: `link:${id}` };
}

function accept(callback: AuthCallbackPayload, asked: boolean): void {
  const { setToken, setRefreshToken, setUser } = useAuthStore.getState();
  setToken(callback.token);
  setRefreshToken(callback.refreshToken || null);
  setUser(userOf(callback, asked));
}

/** The sign-in in the system's browser and the link that comes back from there. */
export function useWebSignIn(onSignedIn: () => void) {
  const [awaiting, setAwaiting] = useState(false);
  /** Any web page can open such a link: one that nobody here asked for needs the user's word. */
  const [unasked, setUnasked] = useState<AuthCallbackPayload>();
  const attempt = useRef({ state: '', at: -Infinity });
  /** The link whose token the service is being asked about. */
  const tried = useRef<{ asked: boolean }>(undefined);
  const enter = (callback: AuthCallbackPayload, asked: boolean): void => {
    attempt.current = { state: '', at: -Infinity };
    setAwaiting(false);
    setUnasked(undefined);
    accept(callback, asked);
    onSignedIn();
  };

  const take = useEffectEvent(async (callback: AuthCallbackPayload | undefined) => {
    if (!callback) return;
    useSignInLinks.setState({ callback: undefined });
    const { state, at } = attempt.current;
    const answers = state !== '' && callback.state === state;
    const asked = answers && performance.now() - at < EXPECTED_WITHIN_MS;
    // No stray link takes the place of the one that was waited for.
    if (tried.current?.asked && !asked) return;
    const mine = { asked };
    tried.current = mine;
    const said = await tryToken(callback.token);
    if (tried.current !== mine) return;
    tried.current = undefined;
    if (useAuthStore.getState().isAuthenticated()) return;
    if (said === 'refused' || (said === 'unknown' && !asked)) {
      if (asked) setAwaiting(false);
      useAuthStore.setState({ error: said === 'refused' ? REFUSED : UNTRIED });
    } else if (asked) enter(callback, asked);
    else setUnasked(callback);
  });
  const arrived = useSignInLinks(({ callback }) => callback);
  useEffect(() => void take(arrived), [arrived]);

  useEffect(() => {
    if (!awaiting) return undefined;
    const timer = setTimeout(() => setAwaiting(false), BUTTON_WAITS_MS);
    return () => clearTimeout(timer);
  }, [awaiting]);

  return {
    awaiting,
    unasked,
    start: () => {
      useAuthStore.getState().clearError();
      const state = crypto.randomUUID();
      attempt.current = { state, at: performance.now() };
      setAwaiting(true);
      void openOutside(`${API_BASE}/api/v1/auth/oauth/google?state=${state}`);
    },
    accept: () => unasked && enter(unasked, false),
    ignore: () => setUnasked(undefined),
  };
}
