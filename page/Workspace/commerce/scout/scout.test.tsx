/*
 * Drives the scout panel through its visible labels, with the service replaced by stubs. The first
 * test follows one target from the form to the push and makes both writes fail once on the way;
 * the second feeds the panel incomplete answers. Each later stub takes over from the one before,
 * so the order of stubbing and pressing matters.
 */
import { expect, test } from 'vitest';
import { field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, pressAndSettle } from '#page/testing/open-panel.tsx';
import { refusal, stubService } from '#page/testing/stub-service.ts';
import { EMPTY_TARGET_FORM } from './tables.ts';

const PUSH = '推送到整合打包批量导入 ';

test('a target is recorded, scored, ranked and pushed; a refusal costs neither form nor scorecard', async () => {
  await openPanel('scout');
  await press('录入标的');
  await type('公司名称 *', '远山代账');
  // The field has to keep each half-typed text as it is; if "-0" were turned into a number and
  // back, the minus sign could be lost before the next digit.
  for (const typed of ['-0', '-1', '-15']) {
    await type('营收同比增长率', typed);
    expect(field('营收同比增长率').value).toBe(typed);
  }
  await type('客户数量', '400');
  await type('客户年留存率', '90%');
  await type('员工人数', '20');
  stubService({ 'POST *': refusal(500, '评分服务维护中') });
  await pressAndSettle('评估标的');
  expect(shown()).toContain('评分服务维护中');

  // Nothing is typed again after the refusal, so the body checked below also proves that the form
  // kept its entries.
  const sent = stubService();
  await pressAndSettle('评估标的');
  // Rates are typed as percentages and sent as fractions: -15 becomes -0.15 and 90% becomes 0.9.
  // Untouched fields go out with their defaults.
  expect(sent[0]!.body).toEqual({
    ...EMPTY_TARGET_FORM,
    company_name: '远山代账',
    revenue_growth_yoy: -0.15,
    client_count: 400,
    client_retention_rate: 0.9,
    employee_count: 20,
  });
  // The first name, followed by the total, belongs to the scorecard; the second is the target's
  // row in the ranking.
  expect(shown()).toMatch(/远山代账\d+ \/ 100.*远山代账.演示数据财税服务/);

  // This refusal brings no text of its own, so the fallback message given in api.ts has to appear.
  stubService({ 'POST *': refusal(500) });
  await pressAndSettle(PUSH);
  expect(shown()).toContain('推送失败');
  stubService();
  await pressAndSettle(PUSH);
  expect(shown()).not.toContain('/ 100');

  await pressAndSettle('投研机构');
  expect(shown()).toContain('暂无候选标的');
  await pressAndSettle('投研机构');
  expect(shown()).toContain('远山代账');
});

// The name "constructor" exists on every plain object, so as a grade it shows whether a lookup
// mistakes inherited properties for entries.
test('odd answers show dashes, and an unknown priority comes first', async () => {
  stubService({
    '*/leaderboard': {
      leaderboard: [null, { company_name: '甲', grade: 'constructor', score: null }],
    },
    '*/profiles': {
      'law-firm': { rollup_priority: 'S', client_range: [1, 2] },
      other: { solution_name: '其他', rollup_priority: 'X' },
      broken: null,
    },
  });
  await openPanel('scout');
  expect(shown()).toContain('— 分 · 估值 — 万');
  await press('标的画像');
  expect(shown()).toMatch(/X其他.*Slaw-firm.*客户 1-2 · 估值 — 万/);
  await press('录入标的 ');
  expect(field('目标方案').value).toBe('other');
});
