/*
 * Checks the cost figures at three levels: the summary merged from several stubbed services, the
 * short number forms, and the panel while answers are late or fail. The stubs answer by path, with
 * * for the rest, so each test decides which service replies and when.
 */
import { expect, test } from 'vitest';
import { serviceUrl } from '#page/service/requests/request.ts';
import { press, shown } from '#page/testing/mount.tsx';
import { openPanel, settled } from '#page/testing/open-panel.tsx';
import { deferred, noConnection, refusal, stubService } from '#page/testing/stub-service.ts';
import { formatCostYuan, formatTokenCount } from './format.ts';
import { loadCostSummary } from './summary.ts';

const row = (dimension: string, cost_yuan: number) => ({ dimension, cost_yuan, call_count: 1 });

test('each service counts once, and shares are of the totals', async () => {
  stubService({
    '/a/billing/cost-attribution': {
      total_cost_yuan: 0.6,
      total_calls: 3,
      breakdown: [row('', 0.05), row('constructor', 0.1), row('甲', 0.05)],
    },
    '/b/billing/cost-attribution': {
      total_cost_yuan: 0.3,
      total_calls: 1,
      breakdown: [row('constructor', 0.2)],
    },
    '/a/billing/cost-trend': { trend: [{ date: '2026-03-02', cost_yuan: 1 }] },
    '/b/billing/cost-trend': {
      trend: [{ date: '2026-03-02', cost_yuan: 2 }, { date: '2026-03-01' }],
    },
    '*': refusal(500),
  });
  // The repeated /a is asked once: 0.6 + 0.3 makes 0.9, not 1.5. /c is refused and becomes the one
  // missing. The row constructor has 0.3 of 0.9, which is 33.3 percent, and as a key it would meet
  // an inherited property in a plain object.
  const agents = ['/a', '/b', '/a', '/c'].map((path) => ({ baseUrl: serviceUrl(path) }));
  expect(
    await loadCostSummary(
      agents,
      { period: 'all', group_by: 'action' },
      new AbortController().signal,
    ),
  ).toMatchObject({
    totalCostYuan: 0.9,
    totalCalls: 4,
    mergedBreakdown: [
      { dimension: 'constructor', cost_yuan: 0.3, call_count: 2, percentage: 33.3 },
      { dimension: '', percentage: 5.6 },
      { dimension: '甲' },
    ],
    trend: [{ date: '2026-03-01' }, { cost_yuan: 3 }],
    missing: 1,
  });
});

test('figures in their short forms', () => {
  // 1.005 is stored slightly below its written value, so a plain toFixed(2) would give 1.00 here.
  expect([0, 1.005, 99.5, 150.4, 25_000].map(formatCostYuan)).toEqual([
    '¥0.00',
    '¥1.01',
    '¥99.50',
    '¥150',
    '¥2.50万',
  ]);
  expect([999, 1500, 2_500_000].map(formatTokenCount)).toEqual(['999', '1.5K', '2.5M']);
});

test('a late answer never stands under another period, and without any answer there is no zero', async () => {
  await openPanel('costs', 'smb-operations');
  expect(shown()).toMatch(/费用追踪演示数据.*费用明细（按专家）/);
  // Holds back the answer for 全部 until 今日 has already failed, so the 7 yuan arrive for a period
  // that is no longer chosen.
  const late = deferred();
  stubService({ '*': ({ query }) => (query['period'] === 'all' ? late.promise : noConnection) });
  await press('全部');
  expect(shown()).toContain('总费用—');
  await press('今日');
  await settled();
  late.resolve({ total_cost_yuan: 7 });
  await settled();
  expect(shown()).toMatch(/费用加载失败.*重试/);
  expect(shown()).not.toMatch(/¥0|暂无/);
});
