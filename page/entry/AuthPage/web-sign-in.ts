import type { AuthCallbackPayload } from '#bridge/shell.ts';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useSignInLinks } from '#page/session/sign-in-link.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import { API_BASE } from '#page/service/client.ts';
import { openOutside } from '#page/service/open-outside.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import type { AuthUser } from '#page/service/sign-in/auth-user.ts';
import { addressKey, knownAccounts, noteAccount } from '#page/service/sign-in/known-accounts.ts';
import { accountIn, tryToken } from '#page/service/sign-in/token.ts';
import type { OpenQuestion } from './SignInQuestion.tsx';
import { whoseData } from './whose-data.ts';

const BUTTON_WAITS_MS = 30_000;
/** Somebody who first has to find the second factor comes back well after the button is free again. */
const EXPECTED_WITHIN_MS = 10 * 60_000;

const REFUSED = '浏览器送来的登录链接无效或已过期，请重新登录';
const UNTRIED = '暂时无法核实浏览器送来的登录链接。请检查网络，然后重新登录';

const NO_PRESS = { state: '', at: -Infinity };

type Expectation = OpenQuestion['expected'];

function expectationOf({ state }: AuthCallbackPayload, press: typeof NO_PRESS): Expectation {
  const isInTime = performance.now() - press.at < EXPECTED_WITHIN_MS;
  const isAnswer = isInTime && state !== '' && state === press.state;
  return { isAnswer, isAwaited: isAnswer || (isInTime && state === '') };
}

async function judge(
  callback: AuthCallbackPayload,
  isChecked: boolean,
  expected: Expectation,
): Promise<OpenQuestion> {
  const token = accountIn(callback.token);
  const known = knownAccounts();
  const holdings: Record<string, Record<string, number>> = {};
  for (const email of [token.email, callback.email]) {
    if (!email) continue;
    const key = addressKey(email);
    const held = await askBackEnd(({ db }) => db.holdings(key));
    if (!held) continue;
    holdings[key] = held;
    // Whose data an earlier version has kept, had a password.
    known[key] ??= { ids: [], password: true, confirmed: false };
  }
  const verdict = whoseData({ token, isChecked, email: callback.email, ...expected }, known);
  const held = holdings[addressKey(verdict.opens ?? '')] ?? {};
  return { callback, expected, isChecked, verdict, held };
}

function userOf({ callback: { token, name }, isChecked, verdict }: OpenQuestion): AuthUser {
  const { opens: email } = verdict;
  if (email) return { name: name || (email.split('@')[0] ?? ''), email };
  const { id = crypto.randomUUID() } = isChecked ? accountIn(token) : {};
  return { name: name || '未确认的账号', email: '', account: `link:${id}` };
}

function accept(question: OpenQuestion): void {
  const { callback, verdict } = question;
  const { setToken, setRefreshToken, setUser } = useAuthStore.getState();
  // As after a password: the back end has to know of the user first.
  setUser(userOf(question));
  setToken(callback.token);
  setRefreshToken(callback.refreshToken || null);
  if (verdict.opens) noteAccount(verdict.opens);
}

/** The sign-in in the system's browser and the link that comes back from there. */
export function useWebSignIn(onSignedIn: () => void) {
  const [awaiting, setAwaiting] = useState(false);
  /** Any web page can open such a link, and write any address into it. */
  const [question, setQuestion] = useState<OpenQuestion>();
  const press = useRef(NO_PRESS);
  /** Of the link whose token the service is being asked about. */
  const tried = useRef<Expectation>(undefined);
  const signedIn = (): void => {
    press.current = NO_PRESS;
    setAwaiting(false);
    setQuestion(undefined);
    onSignedIn();
  };
  const enter = (accepted: OpenQuestion): void => {
    accept(accepted);
    signedIn();
  };

  const take = useEffectEvent(async (callback: AuthCallbackPayload | undefined) => {
    if (!callback) return;
    useSignInLinks.setState({ callback: undefined });
    const mine = expectationOf(callback, press.current);
    // No stray link takes the place of the one that was waited for.
    const before = tried.current ?? question?.expected;
    if ((before?.isAnswer && !mine.isAnswer) || (before?.isAwaited && !mine.isAwaited)) return;
    tried.current = mine;
    const said = await tryToken(callback.token);
    const judged = await judge(callback, said === 'accepted', mine);
    if (tried.current !== mine) return;
    tried.current = undefined;
    if (useAuthStore.getState().isAuthenticated()) return;
    if (said === 'refused' || (said === 'unchecked' && !mine.isAwaited)) {
      if (mine.isAwaited) setAwaiting(false);
      useAuthStore.setState({ error: said === 'refused' ? REFUSED : UNTRIED });
    } else if (judged.verdict.asks) setQuestion(judged);
    else enter(judged);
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
    question,
    start: () => {
      useAuthStore.getState().clearError();
      // Whoever presses again may still finish in the first of the browser's tabs.
      const state = press.current.state || crypto.randomUUID();
      press.current = { state, at: performance.now() };
      setAwaiting(true);
      void openOutside(`${API_BASE}/api/v1/auth/oauth/google?state=${state}`);
    },
    answers: {
      onAccept: () => question && enter(question),
      onEmpty: () => question && setQuestion({ ...question, verdict: { asks: 'account' } }),
      onIgnore: () => {
        setAwaiting(false);
        setQuestion(undefined);
      },
      onPassword: () => {
        if (question?.verdict.opens) noteAccount(question.verdict.opens, { confirmed: true });
        signedIn();
      },
    },
  };
}
