/*
 * Drives the scheduler panel through its visible text against a stubbed service. One test follows
 * a ticker from adding to removal; the other checks that refusals are told apart from empty or
 * stopped states.
 */
import { expect, test } from 'vitest';
import { field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, pressAndSettle } from '#page/testing/open-panel.tsx';
import { refusal, stubService } from '#page/testing/stub-service.ts';

const open = () => openPanel('distill-scheduler', 'investment-research');

test('a ticker is watched, distilled with the others, found in the knowledge base and removed', async () => {
  await open();
  await type('股票代码', ' qlsm ');
  await pressAndSettle('添加');
  // The lower-case input with spaces comes back as QLSM, and a count of 3 means that two stocks
  // were listed before.
  expect(shown()).toMatch(/Watchlist（3 个）.*QLSM尚未运行/);
  expect(field('股票代码').value).toBe('');

  await pressAndSettle('立即运行全部');
  expect(shown()).toMatch(/QLSM上次：\d\d\/\d\d \d\d:\d\d · 成功/);
  await press('最近批量记录（2）');
  expect(shown()).toContain('手动总计 3成功 2跳过 1');
  expect(shown()).not.toContain('失败');

  await pressAndSettle('研报知识库（KB）状态共 3 条');
  await pressAndSettle('QLSM');
  expect(shown()).toMatch(/启澜半导体.*质量 \d\d%/);
  expect(shown()).not.toContain('全库统计');

  await pressAndSettle('从 Watchlist 移除');
  expect(shown()).toContain('Watchlist（2 个）');
});

test('a refusal is never taken for an empty list, a stopped job or a saved ticker', async () => {
  stubService({ '*/scheduler/watchlist': refusal(403, '没有权限') });
  await open();
  expect(shown()).toContain('没有权限');
  expect(shown()).not.toMatch(/暂无股票|调度器已停止/);

  // No running flag is given, so the running state must come from the status text, and the next
  // run from next_run_at. Month 2 is March, and the time is built from local parts, so 08:00 holds
  // in any time zone.
  stubService({
    '*/scheduler/status': {
      status: 'running',
      next_run_at: new Date(2026, 2, 15, 8).toISOString(),
    },
    '*/kb/status': refusal(500),
  });
  await pressAndSettle('刷新');
  expect(shown()).toContain('调度器运行中下次运行：03/15 08:00上次运行：—立即运行全部');

  await type('股票代码', '609101');
  await pressAndSettle('添加');
  expect(shown()).toContain('609101 已在 Watchlist 中');
  // The add was refused, so its success handler did not clear the field.
  expect(field('股票代码').value).toBe('609101');

  stubService({ '*/run-now/*': refusal(429, '今日额度已用完') });
  await pressAndSettle('立即蒸馏');
  expect(shown()).toContain('今日额度已用完');
});
