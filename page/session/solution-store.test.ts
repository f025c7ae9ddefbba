/*
 * Checks how the chosen solution is remembered, restored and left, and how the user's role in it
 * is fetched. A restart is played by putting the first state back while the stubbed session and
 * `localStorage` keep what they hold. The service is one mock for all addresses, so its call count
 * and the order of its answers cover every request.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { deferred, stubService } from '#page/testing/stub-service.ts';
import { useAuthStore } from '../service/sign-in/auth-store.ts';
import { useSolutionStore } from './solution-store.ts';

const store = useSolutionStore.getState;
/**
 * Taken before any test changes the store. It holds the actions too, so it can replace the whole
 * state.
 */
const fresh = store();

const signIn = (userId: string, allowedSolutions?: string[]) =>
  useAuthStore.setState({
    token: `token of ${userId}`,
    user: { name: userId, email: '', userId, ...(allowedSolutions && { allowedSolutions }) },
  });

/** The back end's session file, or one that refuses every call. */
function withSession(saved: Record<string, unknown> | 'broken'): void {
  // Makes each session call asynchronous. A throw in here becomes a rejected promise, which is
  // what sends the writing of the last solution to `localStorage`.
  const call =
    <Result>(run: (all: Record<string, unknown>, key: string, value?: unknown) => Result) =>
    async (key: string, value?: unknown) => {
      if (saved === 'broken') throw new Error('no back end');
      return run(saved, key, value);
    };
  stubBridge({
    session: {
      get: call((all, key) => all[key]),
      set: call((all, key, value) => void (all[key] = value)),
      remove: call((all, key) => void Reflect.deleteProperty(all, key)),
    },
  });
}

const asked = vi.fn<() => unknown>();
const roleIs = (solution_role: string) => Response.json({ solution_role, sub_account_id: '7' });

beforeEach(() => {
  localStorage.clear();
  // The reset also drops answers queued for one call that an earlier test left unused.
  stubService({ '*': asked.mockReset().mockImplementation(() => roleIs('owner')) });
  useSolutionStore.setState(fresh, true);
  store().clearSolution();
  signIn('ada');
});

test('the chosen solution is there again after a restart, and gone once it is left', async () => {
  const saved = {};
  withSession(saved);
  // Moves the index off 0, so that the 0 below can only come from `setSolution`.
  store().switchAgent(2);
  store().setSolution('law-firm');
  expect(store()).toMatchObject({ currentSolutionId: 'law-firm', currentAgentIndex: 0 });
  await vi.waitFor(() => expect(saved).toEqual({ lastSolutionId: 'law-firm' }));
  expect(localStorage.getItem('lastSolutionId')).toBeNull();

  useSolutionStore.setState(fresh, true);
  await store().initFromStorage();
  expect(store()).toMatchObject({ solutionId: 'law-firm', hasPickedSolution: true });

  store().clearSolution();
  await vi.waitFor(() => expect(saved).toEqual({}));
  expect(store().hasPickedSolution).toBe(false);
});

test('without a working back end the page remembers it by itself', async () => {
  withSession('broken');
  store().setSolution('law-firm');
  await vi.waitFor(() => expect(localStorage.getItem('lastSolutionId')).toBe('law-firm'));
  useSolutionStore.setState(fresh, true);
  await store().initFromStorage();
  expect(store().solutionId).toBe('law-firm');

  // What it remembers must not come back once the user has left the solution.
  withSession({});
  // The session is now empty and working, so a read falls through to `localStorage`. Null is the
  // result only if leaving has cleared the page's copy as well.
  store().clearSolution();
  await store().initFromStorage();
  expect(store().solutionId).toBeNull();
});

test('the solution of another user is not restored where this account has no access', async () => {
  withSession({ lastSolutionId: 'law-firm' });
  signIn('bob', ['tax-agency']);
  await store().initFromStorage();
  expect(store()).toMatchObject({ solutionId: null, hasPickedSolution: false });
});

test('the definition of a restored solution arrives by itself', async () => {
  withSession({ lastSolutionId: 'labor-dispatch' });
  await store().initFromStorage();
  const arrived = () => expect(store().currentSolution()?.id).toBe('labor-dispatch');
  // The id is there at once and the definition later, perhaps after more than the one second that
  // `waitFor` allows by default.
  await vi.waitFor(arrived, { timeout: 15_000 });
});

test('the role is asked for once per user and solution', async () => {
  store().setSolution('law-firm');
  await vi.waitFor(() => expect(store().billingContext).not.toBeNull());
  // Choosing the solution has already asked, so this adds no request.
  await store().fetchBillingContext('law-firm');
  expect(asked).toHaveBeenCalledTimes(1);
  expect(store().getBillingContext()).toEqual({
    solutionId: 'law-firm',
    solutionRole: 'owner',
    subAccountId: '7',
  });
  signIn('bob');
  // Same solution, other user: ada's role may not show for bob, not even until his own is loaded.
  expect(store().getBillingContext()).toMatchObject({ solutionRole: '', subAccountId: '' });
  await store().fetchBillingContext('law-firm');
  expect(asked).toHaveBeenCalledTimes(2);
});

test('a role that could not be loaded is asked for again with the next question', async () => {
  asked.mockResolvedValueOnce(new Response('', { status: 503 }));
  store().setSolution('law-firm');
  await vi.waitFor(() => expect(store().billingContext).not.toBeNull());
  expect(store().getBillingContext()?.solutionRole).toBe('');
  // `fetchBillingContext` isn't called here: the question itself starts the second request, and
  // asking repeatedly adds no third.
  await vi.waitFor(() => expect(store().getBillingContext()?.solutionRole).toBe('owner'));
  expect(asked).toHaveBeenCalledTimes(2);
});

test('the role is known also when the token of the last run has expired', async () => {
  useAuthStore.setState({ refreshToken: 'renewal' });
  // Answers go out in order: 401 for the role, a new token for the renewal, then the default
  // `owner` for the repeated request.
  asked
    .mockResolvedValueOnce(new Response('', { status: 401 }))
    .mockResolvedValueOnce(Response.json({ access_token: 'fresh' }));
  await store().fetchBillingContext('law-firm');
  expect(store().billingContext).toMatchObject({ solutionRole: 'owner', subAccountId: '7' });
});

test('a question right after a switch never counts for the solution of before', async () => {
  const late = deferred();
  // Holds back the answer for `law-firm`; the request for `tax-agency` gets the default at once.
  asked.mockReturnValueOnce(late.promise);
  store().setSolution('law-firm');
  store().setSolution('tax-agency');
  expect(store().getBillingContext()).toEqual({
    solutionId: 'tax-agency',
    solutionRole: '',
    subAccountId: '',
  });
  await vi.waitFor(() => expect(store().getBillingContext()?.solutionRole).toBe('owner'));
  late.resolve(roleIs('guest'));
  // Lets the late answer be worked through first; without this pause the check would pass before
  // `guest` could do any harm.
  await new Promise((done) => setTimeout(done));
  expect(store().getBillingContext()).toMatchObject({
    solutionId: 'tax-agency',
    solutionRole: 'owner',
  });
});
