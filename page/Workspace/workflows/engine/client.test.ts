/*
 * Checks the engine calls from outside, by what they return or throw and by how many requests
 * reach the stub. One stub answers for all engines and picks its answer by the agent kind in the
 * path, so a test steers an engine by setting `answers`. The count of refusals lives in the
 * request module and outlasts a test, which is why the clock is faked and moved.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import {
  noConnection,
  refusal,
  stubService,
  type SentRequest,
} from '#page/testing/stub-service.ts';
import {
  parseAnalyticsOverview,
  parseOptimizationDashboard,
} from '../../shared/savings-records.ts';
import {
  decideStepApproval,
  fetchAnalyticsOverview,
  fetchWorkflowDashboard,
  fetchWorkflowNotifications,
  fetchWorkflowTemplates,
  searchMarketplace,
} from './client.ts';

/** What the engines answer, by agent kind; a number is a refusal. */
let answers: Record<string, unknown> = {};
let asked: SentRequest[] = [];
/**
 * '/api/legal/workflow-os/templates' splits into '', 'api', 'legal' and so on, so the kind is at
 * index 2.
 */
const kindOf = (path: string) => path.split('/')[2] ?? '';

beforeEach(() => {
  // Only `Date` is faked: the pause is reckoned with `Date.now()`, while real timers keep running.
  vi.useFakeTimers({ toFake: ['Date'] });
  // Each test starts after the pauses of the one before.
  vi.setSystemTime(Date.now() + 3_600_000);
  answers = {};
  stubBridge();
  asked = stubService({
    '*': ({ path }) => {
      const answer = answers[kindOf(path)];
      if (answer === 'down') return noConnection;
      return typeof answer === 'number' ? refusal(answer) : answer;
    },
  });
});
afterEach(() => {
  vi.useRealTimers();
});

/** How many requests were sent in all once this one is answered. */
const ask = async (kind: string, answer: unknown): Promise<number> => {
  // The failure is swallowed because only the count matters: a resting engine throws before
  // anything is sent, so the number stays the same.
  answers[kind] = answer;
  await fetchWorkflowTemplates(kind).catch(() => undefined);
  return asked.length;
};

test('an engine that breaks down three times in a row rests for a minute; the others go on', async () => {
  const fine = { templates: [] };
  // The good answer clears the first two breakdowns. After it, 403, the lost connection and 409
  // neither add to the count nor clear it, so the two 500s make 2 and the next one makes 3.
  for (const answer of [500, 500, fine, 500, 403, 'down', 409, 500]) await ask('legal', answer);
  expect(await ask('legal', 500), 'the third breakdown since the good answer').toBe(9);
  expect(await ask('legal', fine), 'resting').toBe(9);
  expect(await ask('finance', fine), 'another engine').toBe(10);

  vi.setSystemTime(Date.now() + 60_000);
  // After exactly 60 seconds nothing is left of the pause. The count was not cleared, though, so
  // this single breakdown makes 4 and starts a new pause at once.
  expect(await ask('legal', 500), 'tried again').toBe(11);
  expect(await ask('legal', fine), 'and resting again').toBe(11);
  vi.setSystemTime(Date.now() + 60_000);
  await ask('legal', fine);
  expect(await ask('legal', fine), 'well again').toBe(13);

  for (const answer of [500, 500, 500]) await ask('legal', answer);
  // Set back by a day, the clock shows far more than a minute left. That cannot be a real pause,
  // so the request goes out as number 17.
  vi.setSystemTime(Date.now() - 86_400_000);
  expect(await ask('legal', fine), 'whatever the clock is set to').toBe(17);
});

test('a failure reaches the caller; an answer with gaps is filled', async () => {
  answers = { cs: 'down', cost: 409, hr: { notifications: null, summary: 'x' } };
  await expect(fetchWorkflowTemplates('cs')).rejects.toThrow('网络连接失败');
  await expect(decideStepApproval('cost', 'i1', 's1', true)).rejects.toMatchObject({ status: 409 });
  expect(await fetchWorkflowNotifications('hr', 'u1')).toEqual({ notifications: [], unread: 0 });
  expect(await fetchWorkflowDashboard('hr', 'u1')).toMatchObject({
    summary: { active: 0 },
    active_instances: [],
  });
});

test('no value can change the address it stands in', async () => {
  answers['legal'] = {};
  await decideStepApproval('legal', '../i1', 's?1&x=2', true);
  // An empty query and category are left out of the address altogether, as the second expected
  // entry shows.
  await searchMarketplace('legal');
  await searchMarketplace('legal', '合同 & 审查', 'law');
  expect(
    asked.map(({ path, query }) => [path.replace('/api/legal/workflow-os', ''), query]),
  ).toEqual([
    ['/instances/..%2Fi1/steps/s%3F1%26x%3D2/approve', {}],
    ['/marketplace/search', { sort_by: 'popular', limit: '12' }],
    ['/marketplace/search', { q: '合同 & 审查', category: 'law', sort_by: 'popular', limit: '12' }],
  ]);
});

test('a record lacks nothing: gaps get defaults, a wrong kind of value all of them', async () => {
  const empty = parseAnalyticsOverview({});
  expect(empty).toMatchObject({ period_days: 30, success_rate: 0 });
  answers['legal'] = { success_rate: 0.9, total_executions: 12 };
  expect(await fetchAnalyticsOverview('legal')).toEqual({
    ...empty,
    success_rate: 0.9,
    total_executions: 12,
  });
  // One member of the wrong kind discards the whole record: the valid 12 beside '90%' is lost too.
  for (const wrong of [{ success_rate: '90%', total_executions: 12 }, null, [], 'x'])
    expect(parseAnalyticsOverview(wrong)).toEqual(empty);
  // A nested record is filled in the same way, and the one member that was sent survives.
  expect(parseOptimizationDashboard({ summary: { auto_mode: true } }).summary).toEqual({
    total_cost_saved: 0,
    total_time_saved_hours: 0,
    active_rules: 0,
    pending_suggestions: 0,
    auto_mode: true,
  });
});
