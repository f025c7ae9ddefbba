import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { API_BASE, isAbortError } from '#page/service/client.ts';
import { parseAnalyticsOverview, parseOptimizationDashboard } from './checked.ts';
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
let asked: string[] = [];
const kindOf = (path: string) => path.split('/')[2] ?? '';

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] });
  // Each test starts after the pauses of the one before.
  vi.setSystemTime(Date.now() + 3_600_000);
  answers = {};
  asked = [];
  vi.stubGlobal('zideverBridge', {});
  vi.stubGlobal('fetch', async (url: string, { signal }: RequestInit) => {
    signal?.throwIfAborted();
    const path = url.slice(API_BASE.length);
    asked.push(path);
    const answer = answers[kindOf(path)];
    if (answer === 'down') throw new TypeError('Failed to fetch');
    return typeof answer === 'number'
      ? new Response('', { status: answer })
      : Response.json(answer);
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** How many requests were sent in all once this one is answered. */
const ask = async (kind: string, answer: unknown): Promise<number> => {
  answers[kind] = answer;
  await fetchWorkflowTemplates(kind);
  return asked.length;
};

test('an engine that refuses three times in a row rests for a minute; the others go on', async () => {
  const fine = { templates: [] };
  for (const answer of [500, 404, fine, 500, 'down', 500]) await ask('legal', answer);
  expect(await ask('legal', 500), 'the third refusal since the good answer').toBe(7);
  expect(await ask('legal', fine), 'resting').toBe(7);
  expect(await ask('finance', fine), 'another engine').toBe(8);

  vi.setSystemTime(Date.now() + 60_000);
  expect(await ask('legal', 500), 'tried again').toBe(9);
  expect(await ask('legal', fine), 'and resting again').toBe(9);
  vi.setSystemTime(Date.now() + 60_000);
  await ask('legal', fine);
  expect(await ask('legal', fine), 'well again').toBe(11);
});

test('a failure becomes an empty state; only giving up reaches the caller', async () => {
  answers = { legal: 'down', hr: { notifications: null } };
  expect(await fetchWorkflowDashboard('legal', 'u1')).toBeNull();
  expect(await fetchWorkflowNotifications('legal', 'u1')).toEqual({ notifications: [], unread: 0 });
  expect(await fetchWorkflowTemplates('hr')).toEqual([]);
  expect(await decideStepApproval('legal', 'i1', 's1', true)).toBe(false);

  const failure: unknown = await fetchWorkflowDashboard('hr', 'u1', AbortSignal.abort()).catch(
    (error: unknown) => error,
  );
  expect(isAbortError(failure)).toBe(true);
});

test('no value can change the address it stands in', async () => {
  answers['legal'] = {};
  await decideStepApproval('legal', '../i1', 's?1&x=2', true);
  await searchMarketplace('legal');
  await searchMarketplace('legal', '合同 & 审查', 'law');
  expect(asked.map((path) => path.replace('/api/legal/workflow-os', ''))).toEqual([
    '/instances/..%2Fi1/steps/s%3F1%26x%3D2/approve',
    '/marketplace/search?sort_by=popular&limit=12',
    '/marketplace/search?q=%E5%90%88%E5%90%8C+%26+%E5%AE%A1%E6%9F%A5&category=law&sort_by=popular&limit=12',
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
  for (const wrong of [{ success_rate: '90%', total_executions: 12 }, null, [], 'x'])
    expect(parseAnalyticsOverview(wrong)).toEqual(empty);
  expect(parseOptimizationDashboard({ summary: { auto_mode: true } }).summary).toEqual({
    total_cost_saved: 0,
    total_time_saved_hours: 0,
    active_rules: 0,
    pending_suggestions: 0,
    auto_mode: true,
  });
});
