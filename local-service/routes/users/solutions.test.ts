/*
 * Runs the solution endpoints through a test service and holds them to fixed results: which offer
 * a sentence leads to, which offers an account may see, who may list members, and when a config
 * snapshot is sent again. The middle test needs no sign-in: it puts the question of each offer
 * straight to the chat's answer function.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { answerTo } from '#local-service/chat/answer.ts';
import { testService } from '#local-service/core/testing.ts';
import { offers } from './offers.ts';

const signIn = testService();

// Some reliefs end with 2027: the figures are those of a day before.
beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-12-28'), toFake: ['Date'] }));
// Only Date is faked, so timers that a request waits on keep running.
afterEach(() => vi.useRealTimers());

test('a sentence about a business finds its solution', async () => {
  const { post } = signIn();
  const cases = [
    ['我是劳务派遣公司', 'labor-dispatch'],
    ['我是律师事务所', 'law-firm'],
    ['我需要记账报税', 'finance-tax-service'],
    ['我做电商', 'ecommerce-brand-service'],
    ['我是中小企业老板', 'smb-operations'],
    ['我做保险', 'insurance-operations'],
    ['我做工程造价', 'construction-cost'],
    ['我做投资分析', 'investment-research'],
    ['我要出国留学', 'study-abroad-consulting'],
    ['我是香港会计师事务所', 'hk-finance-tax'],
    ['今天天气不错', undefined],
  ];
  for (const [query, id] of cases) {
    const { recommendations } = await post<{
      recommendations: { id: string; confidence: number }[];
    }>('/api/v1/solutions/intake', { query, limit: 3 });
    // The query sits in both arrays so that a failure shows which sentence missed. The weather
    // sentence matches no offer, so its list is empty and the id undefined.
    expect([query, recommendations[0]?.id]).toEqual([query, id]);
    expect(recommendations.every(({ confidence }) => confidence > 0 && confidence <= 1)).toBe(true);
  }
});

test.each(offers)('the question that the card of $name suggests has an answer', ({ question }) => {
  // The pattern lists phrases of an answer that gives no conclusion, asks for more facts or did
  // not calculate, in simplified and partly in traditional characters.
  expect(answerTo('legal', question).text).not.toMatch(/不能[给給]出[结結][论論]|请写明|没有计算/);
});

test('solutions, their members and snapshots depend on who asks and what they have', async () => {
  const { get, call } = signIn();
  interface List {
    solutions: { id: string; status: string }[];
  }
  expect((await get<List>('/api/v1/solutions')).solutions).toHaveLength(24);
  const preview = await signIn('preview@kiv.example').get<List>('/api/v1/solutions');
  // One offer is hidden from this account, hence 23 of 24. Two of those left carry another status
  // than available.
  expect(preview.solutions).toHaveLength(23);
  expect(preview.solutions.filter(({ status }) => status !== 'available')).toHaveLength(2);

  const members = '/admin/api/admin/solutions/law-firm/users?limit=50';
  expect((await call('GET', members)).status).toBe(403);
  expect(await signIn('admin@kiv.example').get(members)).toMatchObject({ success: true });

  const address = '/api/v1/config-snapshot/law-firm';
  const { version } = await get<{ version: number }>(`${address}?since_version=0`);
  // Sending back the version just received must yield the short answer without the rankings.
  expect(await get(`${address}?since_version=${version}`)).toEqual({
    status: 'up_to_date',
    version,
  });
});
