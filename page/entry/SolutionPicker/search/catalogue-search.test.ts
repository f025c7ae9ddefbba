import { afterEach, expect, test } from 'vitest';
import { useAuthStore } from '#page/service/auth-store.ts';
import { SOLUTIONS, solutionStatusCache } from '#page/solutions/index.ts';
import { findInCatalogue } from './catalogue-search.ts';
import { suggestSolutions } from './suggest.ts';
import { quickIntakeQueries } from './trades.ts';

const found = (typed: string): string[] =>
  findInCatalogue(typed).flatMap(({ solutions }) => solutions.map(({ id }) => id));

const limitTo = (...allowedSolutions: string[]): void =>
  useAuthStore.setState({ user: { name: '', email: '', role: 'user', allowedSolutions } });

afterEach(() => useAuthStore.setState({ user: null }));

test('the whole catalogue holds every solution once', () => {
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
  solutionStatusCache.fetchedAt = 1;
  solutionStatusCache.listed.add('law-firm');
  expect(found('')).toEqual(['law-firm']);
  solutionStatusCache.fetchedAt = 0;
});

test.each([
  ['我开工厂，做出口', 'oem-manufacturing'],
  ['小区物业，业主老投诉', 'real-estate-management'],
  ['我们是药厂，做注册申报', 'pharmaceutical-compliance'],
  ['车队跑长途，运费越来越高', 'logistics-supply-chain'],
  ['老 ERP 换不掉', 'legacy-erp-ai'],
  ['儿子想去英国读书', 'study-abroad-consulting'],
])('without the service, %s suggests %s', (said, best) => {
  expect(suggestSolutions(said)[0]?.id).toBe(best);
});

test('only what the user can choose is suggested, and nothing for no reason', () => {
  expect(quickIntakeQueries.filter(({ query }) => suggestSolutions(query).length === 0)).toEqual(
    [],
  );
  limitTo('ip-agency');
  expect(suggestSolutions('我是律师事务所').map(({ id }) => id)).not.toContain('law-firm');
  expect(suggestSolutions('🙂 ok?')).toEqual([]);
});
