/*
 * Runs the real route table in a memory router, with the stores set by hand and the service
 * stubbed. The first tests check where guards and redirects lead, the middle ones a solution given
 * up, a sign-out and a screen that fails to load, and the last two how lists follow the date and
 * the connection. Screens arrive through dynamic imports, so most checks are repeated until they
 * hold.
 */
import { act } from 'react';
import { MemoryRouter, useLocation } from 'react-router';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { eventually, mount, press, shown } from '#page/testing/mount.tsx';
import { noConnection, refusal, stubService } from '#page/testing/stub-service.ts';
import { ErrorBoundary } from './ErrorBoundary.tsx';
import { lazily } from '../ui/states/lazily.tsx';
import { AppRoutes } from './routes.tsx';
import { useConnectivityStore } from '../session/connectivity.ts';
import { useSolutionStore } from '../session/solution-store.ts';

/**
 * Stands beside the routes and reads the router's own location, which can be ahead of the screen:
 * AppRoutes waits for the next screen's code before it switches.
 */
const Path = () => <output>{useLocation().pathname}</output>;
const path = () => document.querySelector('output')?.textContent;

const go = (from: string) =>
  mount(
    <MemoryRouter initialEntries={[from]}>
      <AppRoutes />
      <Path />
    </MemoryRouter>,
  );

// Unless a test puts its own stub in place, the service refuses with 503, so the routes have to
// work without its data.
beforeEach(() => void stubService({ '*': refusal(503) }));

// Rows without a role are signed out. Some ways take two steps: a plain user at /kb-graph is sent
// to / by RequireStaff, and from there to /pick by Home, as no solution is chosen. The copilot has
// no guard and stays where it is.
test.each([
  { from: '/', to: '/auth' },
  { from: '/kb-graph', to: '/auth' },
  { from: '/nowhere', to: '/auth' },
  { from: '/copilot', to: '/copilot' },
  { from: '/', role: 'user', to: '/pick' },
  { from: '/nowhere', role: 'user', to: '/pick' },
  { from: '/auth', role: 'user', to: '/pick' },
  { from: '/kb-graph', role: 'user', to: '/pick' },
  { from: '/kb-graph', role: 'kiv_staff', to: '/kb-graph' },
  { from: '/deepmind', role: 'admin', to: '/deepmind' },
  { from: '/solution/law-firm', role: 'user', to: '/solution/law-firm' },
])('$from as $role leads to $to', async ({ from, role, to }) => {
  const user = role ? { name: '', email: '', role } : null;
  useAuthStore.setState({ token: role ? 'token' : null, user });
  useSolutionStore.setState({ hasPickedSolution: false });
  await go(from);
  await eventually(() => expect(path()).toBe(to));
});

test('whoever changes the solution can still go back to the one before', async () => {
  useAuthStore.setState({ token: 'token', user: null });
  useSolutionStore.getState().setSolution('law-firm');
  await go('/');
  await eventually(() => expect(shown()).toContain('切换方案'));
  await press('切换方案');
  await eventually(() => expect(shown()).toContain('告诉我们你的行业'));
  expect(useSolutionStore.getState().hasPickedSolution).toBe(false);
  // The way back exists because Home remembered the solution of its first render and handed it to
  // /pick as the redirect's state, after the store had given it up.
  await press('← 返回律所智能运营方案');
  await eventually(() => expect(shown()).toContain('切换方案'));
  expect(useSolutionStore.getState().solutionId).toBe('law-firm');
});

test('signing out anywhere leads to the sign-in', async () => {
  useAuthStore.setState({ token: 'token', user: null });
  await go('/settings');
  await eventually(() => expect(shown()).toContain('账户与方案设置'));
  // No navigation is asked for here. The guard around the settings reads the token from the store,
  // renders again when it goes and redirects by itself.
  await act(async () => useAuthStore.getState().logout());
  await eventually(() => expect(path()).toBe('/auth'));
});

test('a screen whose code could not be fetched is fetched again on retry', async () => {
  // React logs errors that a boundary catches; the one expected here would clutter the output.
  vi.spyOn(console, 'error').mockReturnValue();
  // Fails once and then delivers a component, so the second call must be the retry's. A lazy
  // component that kept its first rejection would never get there.
  const load = vi
    .fn()
    .mockRejectedValueOnce(new Error('Failed to fetch dynamically imported module'))
    .mockResolvedValue(() => <p>设置</p>);
  const Screen = lazily(load);
  await mount(
    <ErrorBoundary>
      <Screen />
    </ErrorBoundary>,
  );
  await eventually(() => expect(shown()).toContain('应用出现异常'));
  await press('重试');
  await eventually(() => expect(shown()).toBe('设置'));
  expect(load).toHaveBeenCalledTimes(2);
});

test('a screen that is left open follows the clock, and with the day its lists are fetched anew', async () => {
  // Just the date is faked. Real timeouts must go on running, since the preloading of screens and
  // the repeated checks depend on them. Months count from 0, so this is 13 March, nine in the
  // morning.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 13, 9) });
  onTestFinished(() => void vi.useRealTimers());
  const pass = (time: Date) =>
    act(async () => {
      // Moving the date alone wakes nobody, as no timer is faked; the event makes the screen look
      // at the clock again.
      vi.setSystemTime(time);
      document.dispatchEvent(new Event('visibilitychange'));
    });
  const sent = stubService({ '*': {} });
  const lists = () => sent.filter(({ path: address }) => address.includes('dashboard')).length;
  // A second kind of request, counted to show that the new day renews more than the dashboard's
  // lists.
  const offered = () =>
    sent.filter(({ path: address }) => address.endsWith('/api/v1/solutions')).length;
  useAuthStore.setState({ token: 'token', user: null });
  useSolutionStore.getState().setSolution('law-firm');
  await go('/');
  await eventually(() => expect(shown()).toContain('今日待办'));
  await press('今日待办');
  await eventually(() => expect(shown()).toContain('早上好'));
  await eventually(() => expect(lists()).toBe(1));
  // Same day, ten hours later: the greeting changes but nothing is fetched, because useFreshLists
  // compares days and not hours.
  await pass(new Date(2026, 2, 13, 19));
  expect(shown()).toContain('晚上好');
  expect(lists()).toBe(1);
  // Now the day differs, so the queries are invalidated and both counts rise from 1 to 2.
  await pass(new Date(2026, 2, 14, 8));
  expect(shown()).toContain('早上好');
  await eventually(() => expect(lists()).toBe(2));
  await eventually(() => expect(offered()).toBe(2));
});

test('a machine that wakes without a network fetches the day’s lists once it has one', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 13, 18) });
  onTestFinished(() => void vi.useRealTimers());
  useConnectivityStore.setState({ mode: 'online' });
  // The stub reads this at each request, so the network can fail and return in the middle of the
  // test.
  let answers = true;
  const sent = stubService({ '*': () => (answers ? {} : noConnection) });
  const lists = () => sent.filter(({ path: address }) => address.includes('dashboard')).length;
  useAuthStore.setState({ token: 'token', user: null });
  useSolutionStore.getState().setSolution('law-firm');
  await go('/');
  await eventually(() => expect(shown()).toContain('今日待办'));
  await press('今日待办');
  await eventually(() => expect(lists()).toBe(1));
  answers = false;
  vi.setSystemTime(new Date(2026, 2, 14, 8));
  await act(async () => void document.dispatchEvent(new Event('visibilitychange')));
  // This counts attempts: the new day's request goes out and fails. The connection is checked
  // before the lists are invalidated, so the mode has left online by then.
  await eventually(() => expect(lists()).toBe(2));
  expect(useConnectivityStore.getState().mode).toBe('degraded');
  answers = true;
  // The return to online is what sets off the third request: useFreshLists then fetches again the
  // active queries that failed or are still invalidated.
  await act(() => useConnectivityStore.getState().checkConnectivity());
  await eventually(() => expect(lists()).toBe(3));
});
