/*
 * Checks how the list of solutions given by the service overrides the local catalogue. The tests
 * stub the endpoint, run a fetch and then read the outcome through the status getters, not from
 * the fetch's return value. The cache, the round counter and the signed-in user live at module
 * level, so they outlast a test and have to be put back around it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { deferred, stubService } from '#page/testing/stub-service.ts';
import { useAuthStore } from '../../service/sign-in/auth-store.ts';
import {
  fetchSolutionStatuses,
  getSolutionStatus,
  isSelectableSolution,
  resetSolutionStatuses,
} from './status.ts';

const answer = (solutions: unknown): Response => Response.json({ solutions });

const whenAsked = (give: () => unknown) => stubService({ 'GET /api/v1/solutions': give });

beforeEach(() => {
  // Sets `fetchedAt` back to 0, so a test starts with the catalogue deciding and not with the list
  // of the test before.
  resetSolutionStatuses();
  vi.spyOn(console, 'warn').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
});

afterEach(() => {
  useAuthStore.setState({ user: null });
  vi.restoreAllMocks();
});

test('the service decides which solutions are open', async () => {
  // No answer yet: `fetchedAt` is 0, so an unlisted id isn't closed.
  expect(getSolutionStatus('law-firm')).toBe('available');
  whenAsked(() =>
    answer([{ id: 'law-firm' }, { id: 'ip-agency', status: 'draft' }, { id: 'tax-agency' }]),
  );
  await fetchSolutionStatuses();
  expect(getSolutionStatus('law-firm')).toBe('available');
  expect(getSolutionStatus('ip-agency')).toBe('draft');
  expect(getSolutionStatus('labor-dispatch')).toBe('disabled');

  // law-firm is open but not among the account's solutions, and ip-agency is a draft besides;
  // tax-agency alone passes both conditions.
  useAuthStore.setState({ user: { name: '', email: '', allowedSolutions: ['tax-agency'] } });
  expect(['law-firm', 'ip-agency', 'tax-agency'].filter(isSelectableSolution)).toEqual([
    'tax-agency',
  ]);
});

test.each([
  ['an empty list', () => answer([])],
  ['no list', () => Response.json({})],
  ['a refusal', () => new Response('no', { status: 401 })],
  ['a page instead of data', () => new Response('<html>')],
  ['no connection', () => Promise.reject(new TypeError('Failed to fetch'))],
])('after %s the last list still holds', async (_, give) => {
  // "coming_soon" differs from the status law-firm has without an answer, so seeing it later
  // proves that this list was kept.
  whenAsked(() => answer([{ id: 'law-firm', status: 'coming_soon' }]));
  await fetchSolutionStatuses();
  whenAsked(give);
  await fetchSolutionStatuses();
  expect(getSolutionStatus('law-firm')).toBe('coming_soon');
  expect(getSolutionStatus('labor-dispatch')).toBe('disabled');
});

test("a late answer for the last user doesn't decide for the next", async () => {
  const late = deferred();
  whenAsked(() => late.promise);
  // Not awaited: the call notes the current round at once, and the reset below then raises it
  // while the answer is still out.
  const first = fetchSolutionStatuses();
  resetSolutionStatuses();
  whenAsked(() => answer([{ id: 'law-firm' }]));
  await fetchSolutionStatuses();
  // This list names labor-dispatch and lacks law-firm. Were it taken, both expectations below
  // would turn round.
  late.resolve(answer([{ id: 'labor-dispatch' }]));
  await first;
  expect(getSolutionStatus('law-firm')).toBe('available');
  expect(getSolutionStatus('labor-dispatch')).toBe('disabled');
});
