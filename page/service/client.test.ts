/*
 * Runs the request functions against a stubbed service and the real auth store, and reads what was
 * sent or what the store holds afterwards. Most tests put an expired token in the store, let the
 * stub refuse it with 401, and watch whether a renewal and a second attempt follow. The rest check
 * which headers go to which address, and how errors are told apart. The store and localStorage are
 * reset before each test, because both outlive a single one.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import {
  deferred,
  noConnection,
  stubService,
  type SentRequest,
} from '#page/testing/stub-service.ts';
import { useAuthStore } from './sign-in/auth-store.ts';
import { API_BASE, authFetch, authHeaders, getDeviceId, WS_BASE } from './client.ts';
import { isAbortError } from './errors.ts';

const REFRESH = '/api/v1/users/refresh';

/** A service with tokens: it renews the refresh token each time and accepts only the newest access token. */
function startService(refusal?: number | 'unreachable' | 'page') {
  // Differs from the token in `signedIn`, so a first request as that user is answered with 401.
  let access = 'fresh-0';
  let renewals = 0;
  const sent = stubService({
    [REFRESH]: ({ body }: SentRequest) => {
      if (refusal === 'unreachable') return noConnection;
      if (refusal === 'page') return new Response('<html>', { status: 403 });
      if (refusal) return new Response('{}', { status: refusal });
      // A refresh token works once: after 'renew-0' has been spent the counter is 1, and sending
      // 'renew-0' again gets 401. Two renewals side by side would therefore show up as a failed
      // one.
      const { refresh_token: given } = body as { refresh_token: string };
      if (given !== `renew-${renewals}`) return new Response('{}', { status: 401 });
      renewals += 1;
      access = `fresh-${renewals}`;
      return { access_token: access, refresh_token: `renew-${renewals}` };
    },
    '*': ({ headers }: SentRequest) =>
      new Response('{}', { status: headers['Authorization'] === `Bearer ${access}` ? 200 : 401 }),
  });
  // A function, because `sent` keeps growing: the count is taken when the test asks.
  return { sent, refreshes: () => sent.filter(({ path }) => path === REFRESH).length };
}

/**
 * 'renew-0' matches the stub's counter at its start, so the first renewal succeeds unless the stub
 * is told to refuse.
 */
const signedIn = {
  token: 'expired',
  refreshToken: 'renew-0',
  user: { name: '陈', email: 'a@b.cn' },
};

beforeEach(() => {
  localStorage.clear();
  useAuthStore.setState(useAuthStore.getInitialState());
});

describe('a request as the signed-in user', () => {
  test('renews an expired token once for all that wait, and sends them again', async () => {
    const service = startService();
    useAuthStore.setState(signedIn);
    // All three go out with 'expired' before any answer is in, so each meets a 401 and asks for a
    // renewal. They must share one.
    const answers = await Promise.all(
      ['/a', '/b', '/c'].map((path) => authFetch(`${API_BASE}${path}`)),
    );
    expect(answers.map(({ status }) => status)).toEqual([200, 200, 200]);
    expect(service.refreshes()).toBe(1);
    expect(useAuthStore.getState()).toMatchObject({ token: 'fresh-1', refreshToken: 'renew-1' });
  });

  // The status alone doesn't decide: a 403 with a JSON body ends the session, while a 403 with an
  // HTML page keeps it, as do 429, 500 and a lost connection.
  test.each([
    { refusal: 401 as const, stays: false },
    { refusal: 403 as const, stays: false },
    { refusal: 422 as const, stays: false },
    { refusal: 500 as const, stays: true },
    { refusal: 'page' as const, stays: true },
    { refusal: 429 as const, stays: true },
    { refusal: 'unreachable' as const, stays: true },
  ])('a renewal that ends with $refusal: signed in $stays', async ({ refusal, stays }) => {
    const service = startService(refusal);
    useAuthStore.setState(signedIn);
    const answer = await authFetch(`${API_BASE}/a`);
    expect(answer.status).toBe(401);
    // The request and one attempt at renewal. Without a new token the request isn't repeated, and
    // the caller gets the first 401.
    expect(service.sent).toHaveLength(2);
    expect(useAuthStore.getState().isAuthenticated()).toBe(stays);
    expect(useAuthStore.getState().error).toBe(stays ? null : '登录已过期，请重新登录');
  });

  test('without a token to renew with, the refusal is final', async () => {
    const service = startService();
    useAuthStore.setState({ ...signedIn, refreshToken: null });
    expect((await authFetch(`${API_BASE}/a`)).status).toBe(401);
    expect(service.sent).toHaveLength(1);
  });

  test('is not sent again as the next one', async () => {
    const refused = deferred();
    const sent = stubService({
      '/a': refused.promise,
      [REFRESH]: { access_token: 'fresh', refresh_token: 'renewal' },
    });
    useAuthStore.setState(signedIn);
    // `authFetch` runs at once up to its first await, so the account is noted and 'Bearer expired'
    // is sent before the logout below.
    const answer = authFetch(`${API_BASE}/a`, { method: 'POST', body: '合同' });
    useAuthStore.getState().logout();
    useAuthStore.setState({ ...signedIn, token: 'b', user: { name: '王', email: 'b@b.cn' } });
    refused.resolve(new Response('{}', { status: 401 }));
    expect((await answer).status).toBe(401);
    // One entry means neither a renewal nor a repeat: a second one with 'Bearer b' would submit
    // the first user's contract as the other user.
    expect(sent.map(({ headers }) => headers['Authorization'])).toEqual(['Bearer expired']);
  });

  test('a form names its own type, also when it is sent again', async () => {
    const service = startService();
    useAuthStore.setState(signedIn);
    await authFetch(`${API_BASE}/upload`, { method: 'POST', body: new FormData() });
    const uploads = service.sent.filter(({ path }) => path === '/upload');
    // The refused attempt and the one after the renewal. Headers are built anew for each, so the
    // JSON type has to be removed both times.
    expect(uploads).toHaveLength(2);
    for (const { headers } of uploads) expect(headers).not.toHaveProperty('Content-Type');
  });

  test('tells nobody but the service who is asking', async () => {
    const service = startService();
    useAuthStore.setState(signedIn);
    await authFetch('https://elsewhere.example/a');
    // Everything before the @ counts as user information, so the host is elsewhere.example
    // although the address begins with `API_BASE`. Comparing beginnings would be fooled; comparing
    // origins is not.
    await authFetch(`${API_BASE}@elsewhere.example/a`);
    // The stub answers both with 401 for lack of a token, yet no third request appears: other
    // origins get no renewal either.
    expect(service.sent.map(({ headers }) => headers)).toEqual([{}, {}]);
  });
});

test('headers: extra ones replace the usual ones in any letter case, the token replaces all', () => {
  expect(authHeaders()).toEqual({
    'Content-Type': 'application/json',
    'X-Device-ID': getDeviceId(),
  });
  // If case mattered, the record would hold both 'Content-Type' and 'content-type'. The caller's
  // `authorization` survives here only because nobody is signed in.
  expect(authHeaders({ 'content-type': 'text/csv', authorization: 'own' })).toEqual({
    'content-type': 'text/csv',
    authorization: 'own',
    'X-Device-ID': getDeviceId(),
  });
  useAuthStore.setState(signedIn);
  expect(authHeaders({ authorization: 'own' })).toEqual({
    'Content-Type': 'application/json',
    'X-Device-ID': expect.stringMatching(/^zidever_[0-9a-z]+_[0-9a-z]{1,6}$/),
    Authorization: 'Bearer expired',
  });
});

test('giving up is told apart from running out of time', () => {
  expect(isAbortError(new DOMException('', 'AbortError'))).toBe(true);
  expect(isAbortError(new DOMException('', 'TimeoutError'))).toBe(false);
  // The name isn't enough: the value must also be an Error or a DOMException.
  expect(isAbortError({ name: 'AbortError' })).toBe(false);
  // Only the first 'http' is replaced, so an https address becomes wss.
  expect(WS_BASE).toBe(API_BASE.replace('http', 'ws'));
});
