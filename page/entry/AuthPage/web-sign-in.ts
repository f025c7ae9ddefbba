import type { AuthCallbackPayload } from '#bridge/shell.ts';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useSignInLinks } from '#page/session/sign-in-link.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { API_BASE } from '#page/service/client.ts';
import { openOutside } from '#page/service/open-outside.ts';
import { accountOf } from './token-account.ts';

const BUTTON_WAITS_MS = 30_000;
/** Somebody who first has to find the second factor comes back well after the button is free again. */
const EXPECTED_WITHIN_MS = 10 * 60_000;

function accept({ token, refreshToken, name, ...link }: AuthCallbackPayload): void {
  const email = accountOf(token) ?? link.email;
  const { setToken, setRefreshToken, setUser } = useAuthStore.getState();
  setToken(token);
  setRefreshToken(refreshToken || null);
  setUser({ name: name || (email.split('@')[0] ?? ''), email });
}

/** The sign-in in the system's browser and the link that comes back from there. */
export function useWebSignIn(onSignedIn: () => void) {
  const [awaiting, setAwaiting] = useState(false);
  /** Any web page can open such a link: one that nobody here asked for needs the user's word. */
  const [unasked, setUnasked] = useState<AuthCallbackPayload>();
  const attempt = useRef({ state: '', at: -Infinity });
  const enter = (callback: AuthCallbackPayload): void => {
    attempt.current = { state: '', at: -Infinity };
    setAwaiting(false);
    setUnasked(undefined);
    accept(callback);
    onSignedIn();
  };

  const take = useEffectEvent((callback: AuthCallbackPayload | undefined) => {
    if (!callback) return;
    useSignInLinks.setState({ callback: undefined });
    const { state, at } = attempt.current;
    const answers = state !== '' && callback.state === state;
    if (answers && performance.now() - at < EXPECTED_WITHIN_MS) enter(callback);
    else setUnasked(callback);
  });
  const arrived = useSignInLinks(({ callback }) => callback);
  useEffect(() => take(arrived), [arrived]);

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
    accept: () => unasked && enter(unasked),
    ignore: () => setUnasked(undefined),
  };
}
