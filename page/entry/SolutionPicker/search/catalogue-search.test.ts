/*
 * Runs the search over the real catalogue and reads back the ids that are left. The account and
 * the status cache are shared module state that the tests set directly, so a value left behind
 * would narrow what later tests find.
 */
import { afterEach, expect, test } from 'vitest';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { SOLUTIONS, solutionStatusCache } from '#page/solutions/index.ts';
import { findInCatalogue } from './catalogue-search.ts';

const found = (typed: string): string[] =>
  findInCatalogue(typed).flatMap(({ solutions }) => solutions.map(({ id }) => id));

const limitTo = (...allowedSolutions: string[]): void =>
  useAuthStore.setState({ user: { name: '', email: '', role: 'user', allowedSolutions } });

afterEach(() => useAuthStore.setState({ user: null }));

test('the whole catalogue holds every solution once', () => {
  // A lone blank normalizes to an empty text, which every text includes, so nothing is filtered.
  // Both sides are sorted because the groups have their own order.
  expect(found(' ').toSorted()).toEqual(SOLUTIONS.map(({ id }) => id).toSorted());
});

test.each([
  { typed: 'HK', has: 'hk-finance-tax' },
  { typed: '我是律师事务所', has: 'law-firm' },
  { typed: '知识 产权', has: 'ip-agency' },
])('$typed leaves $has in the catalogue', ({ typed, has }) => {
  expect(found(typed)).toContain(has);
  expect(found(typed).length).toBeLessThan(SOLUTIONS.length / 2);
});

test('what an account may not have, or the service has withdrawn, is not in the catalogue', () => {
  limitTo('law-firm', 'ip-agency');
  expect(found('')).toEqual(['law-firm', 'ip-agency']);
  // With the cache marked as fetched, the allowed but unlisted ip-agency drops out.
  solutionStatusCache.fetchedAt = 1;
  solutionStatusCache.listed.add('law-firm');
  expect(found('')).toEqual(['law-firm']);
  solutionStatusCache.fetchedAt = 0;
});
