/*
 * Runs the sign-in store against a stubbed service and compares its state, its error texts and
 * what it stores. Without a bridge the sign-in is kept in localStorage; tests that stub the
 * bridge's `session` expect it there instead. A stub has to be in place before the store action
 * that uses it, and a restart is played by resetting the state while leaving the storage alone.
 */
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { deferred, noAnswer, noConnection, stubService } from '#page/testing/stub-service.ts';
import { useAuthStore } from './auth-store.ts';

const auth = () => useAuthStore.getState();

const answerWith = (body: unknown, init?: ResponseInit) =>
  stubService({ '*': new Response(typeof body === 'string' ? body : JSON.stringify(body), init) });

// The store lives as long as the module, so state and storage left by one test would otherwise
// carry over into the next.
beforeEach(() => {
  localStorage.clear();
  useAuthStore.setState(useAuthStore.getInitialState());
});

describe('signing in', () => {
  test('keeps the user and both tokens across a restart', async () => {
    answerWith({
      access_token: 'access',
      refresh_token: 'renewal',
      role: 'user',
      user_id: 'u1',
      allowed_solutions: [],
    });
    expect(await auth().login('chen@example.com', 'secret')).toBe(true);
    // The answer holds no name: the expected one is the address up to the @. The empty
    // `allowed_solutions` must leave no property behind.
    const user = { name: 'chen', email: 'chen@example.com', role: 'user', userId: 'u1' };
    expect(auth()).toMatchObject({ user, loading: false, error: null });
    expect(auth().user).not.toHaveProperty('allowedSolutions');

    useAuthStore.setState(useAuthStore.getInitialState());
    await auth().restoreAuth();
    expect(auth()).toMatchObject({ token: 'access', refreshToken: 'renewal', user });
  });

  // Two rows are refused with 403. The header tells them apart: `emailUnverified` is expected
  // where it is present.
  const unverified = { 'X-Email-Unverified': 'true' };
  test.each([
    [{ detail: '邮箱尚未验证' }, { status: 403, headers: unverified }, '邮箱尚未验证', true],
    [{ detail: '账户已停用' }, { status: 403 }, '账户已停用', false],
    [{ detail: [{ msg: '邮箱格式不正确' }] }, { status: 422 }, '邮箱格式不正确', false],
    [
      { detail: 'Incorrect email or password' },
      { status: 401 },
      'Incorrect email or password',
      false,
    ],
    ['<html>Bad gateway</html>', { status: 502 }, '登录失败 (502)', false],
  ])('a refusal %j is told in words', async (body, init, error, emailUnverified) => {
    answerWith(body, init);
    expect(await auth().login('a@b.cn', 'secret')).toBe(false);
    expect(auth()).toMatchObject({ error, emailUnverified, loading: false, token: null });
  });

  test.each([
    [noConnection, '网络连接失败'],
    [noAnswer, '服务响应超时，请稍后重试'],
  ])('no answer (%s) is told in Chinese', async (failure, error) => {
    vi.useFakeTimers();
    onTestFinished(() => void vi.useRealTimers());
    stubService({ '*': failure });
    // Not awaited yet: an unanswered request settles when its time limit runs out on the fake
    // clock. The sign-in has to give up within 15 s, where a POST sent through `exchange` without
    // `timeoutMs` would wait 300 s.
    const signingIn = auth().login('a@b.cn', 'secret');
    await vi.advanceTimersByTimeAsync(15_000);
    expect(await signingIn).toBe(false);
    expect(auth().error).toBe(error);
  });

  test.each([
    ['b@b.cn', null],
    ['a@b.cn', 'renewal of a'],
  ])('over a@b.cn as %s leaves the renewal token %j', async (email, refreshToken) => {
    useAuthStore.setState({
      token: 'a',
      refreshToken: 'renewal of a',
      user: { name: 'a', email: 'a@b.cn' },
    });
    answerWith({ access_token: 'new' });
    await auth().login(email, 'secret');
    expect(auth()).toMatchObject({ token: 'new', refreshToken });
  });
});

describe('signing up', () => {
  test('signs in at once when the service gives a token, referral included', async () => {
    const sent = answerWith({ access_token: 'access', refresh_token: 'renewal' });
    auth().setReferralCode('KIV2026');
    expect(await auth().register('lin@b.cn', 'secret')).toEqual({ ok: true });
    expect(sent.map(({ body }) => body)).toEqual([
      {
        email: 'lin@b.cn',
        password: 'secret',
        username: 'lin',
        source: 'zidever',
        referral_code: 'KIV2026',
      },
    ]);
    expect(auth()).toMatchObject({ refreshToken: 'renewal', user: { name: 'lin', role: 'user' } });
  });

  test('a web page in place of the answer is no success', async () => {
    answerWith('<html>请先登录酒店网络</html>');
    expect(await auth().register('lin@b.cn', 'secret')).toEqual({ ok: false });
    expect(auth().error).toBe('服务返回的数据无法识别');
  });

  // All three come with status 200 and no token. 'ok' and '' aren't even JSON, which `jsonIn`
  // turns into undefined rather than a failure.
  test.each([{ message: 'ok' }, 'ok', ''])(
    'waits for the address to be confirmed after %j',
    async (answer) => {
      const sent = answerWith(answer);
      expect(await auth().register('lin@b.cn', 'secret', '林')).toEqual({
        ok: true,
        needVerify: true,
      });
      expect(sent[0]?.body).not.toHaveProperty('referral_code');
      expect(auth().isAuthenticated()).toBe(false);
    },
  );
});

test.each([
  ['signs out', () => auth().logout(), null],
  [
    'signs in as somebody else',
    () => useAuthStore.setState({ token: 'b', refreshToken: 'rb' }),
    'b',
  ],
])('a renewal that comes after the user %s is dropped', async (_what, meanwhile, token) => {
  // Either outcome does harm when late: the new token could bring back the old user, and the 401
  // could end a session that has since begun.
  for (const answer of [
    Response.json({ access_token: 'late' }),
    new Response('', { status: 401 }),
  ]) {
    useAuthStore.setState({ token: 'a', refreshToken: 'ra' });
    const late = deferred();
    stubService({ '*': late.promise });
    // Left pending so that `meanwhile` changes the tokens while the renewal of 'ra' is still under
    // way; the answer is released afterwards.
    const renewed = auth().silentRefresh();
    meanwhile();
    late.resolve(answer);
    expect(await renewed).toBe(false);
    expect(auth().token).toBe(token);
  }
});

test('the desktop keeps the sign-in; this page storage gets nothing', async () => {
  const kept = new Map<string, unknown>();
  stubBridge({
    session: {
      get: (key: string) => Promise.resolve(kept.get(key) ?? null),
      set: (key: string, value: unknown) => void kept.set(key, value),
      remove: (key: string) => void kept.delete(key),
    },
  });
  const user = { name: '陈', email: 'a@b.cn' };
  auth().setToken('access');
  auth().setUser(user);
  // The bridge gets the user as an object, whereas localStorage holds it as JSON text.
  expect(Object.fromEntries(kept)).toEqual({ auth_token: 'access', auth_user: user });
  expect(localStorage).toHaveLength(0);

  useAuthStore.setState(useAuthStore.getInitialState());
  await auth().restoreAuth();
  expect(auth()).toMatchObject({ token: 'access', refreshToken: null, user });
  auth().logout();
  expect(kept.size).toBe(0);
});

test('when a sign-in expires the back end still knows whose it was; signing out it forgets', async () => {
  // A Map lists its keys in the order they were first set, so the key lists below also show the
  // order of the store's writes.
  const kept = new Map<string, unknown>();
  stubBridge({
    session: {
      set: (key: string, value: unknown) => void kept.set(key, value),
      remove: (key: string) => void kept.delete(key),
    },
  });
  answerWith({ access_token: 'access', refresh_token: 'renewal' });
  await auth().login('a@b.cn', 'secret');
  // What still runs for somebody else ends by the name, and must not get the token before.
  expect([...kept.keys()]).toEqual(['auth_user', 'auth_token', 'auth_refresh_token']);
  stubService({ '*': new Response('', { status: 401 }) });
  expect(await auth().silentRefresh()).toBe(false);
  expect(auth()).toMatchObject({ token: null, user: null, error: '登录已过期，请重新登录' });
  // The refused renewal takes both tokens from the bridge, yet `auth_user` stays until `logout`.
  expect([...kept.keys()]).toEqual(['auth_user']);
  auth().logout();
  expect(kept.size).toBe(0);
});

test('a token that the back end fails to save is never left in clear', async () => {
  localStorage.setItem('auth_token', 'from a browser');
  const fail = (): never => {
    throw new Error('disk full');
  };
  stubBridge({ session: { get: fail, set: fail, remove: fail } });
  vi.spyOn(console, 'warn').mockReturnValue();
  // Setting must survive the throwing bridge: the token works on in memory, and localStorage isn't
  // used as a way out.
  auth().setRefreshToken('renewal');
  expect(auth().refreshToken).toBe('renewal');
  expect(localStorage.getItem('auth_refresh_token')).toBeNull();
  // `remove` throws too, yet the token put into localStorage at the start has to be gone.
  auth().logout();
  expect(localStorage).toHaveLength(0);
});

test('a damaged user record costs the name, not the sign-in', async () => {
  localStorage.setItem('auth_token', 'access');
  localStorage.setItem('auth_user', '{"name":');
  await auth().restoreAuth();
  expect(auth()).toMatchObject({ token: 'access', user: null });
});

test('an id that an earlier version made up is none of the service’s', async () => {
  localStorage.setItem('auth_token', 'access');
  localStorage.setItem('auth_user', '{"name":"王","email":"","userId":"link:7"}');
  await auth().restoreAuth();
  // The stored `userId` comes back as `account`; `toEqual` would fail if `userId` still held
  // 'link:7'.
  expect(auth().user).toEqual({ name: '王', email: '', account: 'link:7' });
});
