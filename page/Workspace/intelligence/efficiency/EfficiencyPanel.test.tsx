import { expect, test, vi } from 'vitest';
import type { CostBenefitReport } from '#bridge/records/efficiency.ts';
import { eventually, press, shown } from '#page/testing/mount.tsx';
import { openPanel, pressAndSettle } from '#page/testing/open-panel.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { refusal, stubService } from '#page/testing/stub-service.ts';

const report: CostBenefitReport = {
  solutionId: 'law-firm',
  period: '最近 30 天',
  taskCount: 3,
  totalManualMs: 3_600_000,
  totalAssistedMs: 60_000,
  savedMs: 3_540_000,
  savedPercent: 98,
  tasks: [
    {
      name: '跨境股权转让合同逐条审查',
      count: 3,
      avgManualMs: 1000,
      avgAssistedMs: 999,
      savedPercent: 0,
    },
  ],
};

test('the report is shown for a range and exported; a range that fails shows no other’s figures', async () => {
  const { bridge } = stubBridge({
    miner: {
      costBenefitReport: (_, days) => {
        if (days === 90) throw new Error('closed');
        return days === 30 ? report : null;
      },
    },
    saveDownload: (name) => ({ success: true, name, path: name }),
  });
  await openPanel('efficiency');
  expect(bridge.observer.recordAction).toHaveBeenCalledExactlyOnceWith(
    'law-firm',
    'legal',
    'efficiency_panel_viewed',
  );
  await pressAndSettle('90天');
  expect(shown()).toContain('效率数据加载失败');
  expect(shown()).not.toContain('人工总耗时');
  await pressAndSettle('30天');
  expect(shown()).toContain(
    '人工总耗时1.0小时不用 Kiv（估算）Kiv 总耗时1.0分钟使用 Kiv效率提升98%节省 59.0分钟（估算）',
  );

  await press('导出报告');
  await eventually(() => expect(shown()).toMatch(/Kiv效率报告_\d{4}-\d\d-\d\d\.txt/));
  const [, bytes] = vi.mocked(bridge.saveDownload).mock.calls[0]!;
  expect(new TextDecoder().decode(bytes).split('\n')).toEqual([
    'Kiv 效率报告 — 最近 30 天',
    '方案: law-firm',
    '总操作: 3 次',
    '人工总耗时: 1.0小时',
    'Kiv 总耗时: 1.0分钟',
    '节省: 59.0分钟 (98%)',
    '',
    '任务明细:',
    '  跨境股权转让合同逐条审查: 1.0秒 → 999ms (省 0%, 3次)',
    '',
    '人工耗时按同类任务的通常用时估算。',
  ]);
  await pressAndSettle('7天');
  expect(shown()).toMatch(/暂无效率数据.*智能优化/);
});

test('an accepted suggestion becomes a rule, a dismissed one goes', async () => {
  await openPanel('efficiency');
  expect(shown()).toContain('AI 自动发现演示数据累计节省¥2,520');
  expect(shown()).toContain(
    '你平均每次花 45 分钟，AI 可以在 3 分钟 完成 （快 15x）预估月省 ¥2,160 · 释放 18h/月 · 置信度 86%',
  );
  await pressAndSettle('立即启用');
  await pressAndSettle('下次再说');
  expect(shown()).toContain(
    '已优化步骤2待确认建议0已启用的 AI 接管整理会议纪要（演示）法律 · 0 次执行省 0.0h核对',
  );
  expect(shown()).toContain('42 次执行 · 自动模式省 21.0h¥2,520');
});

test('an id cannot leave its place in the address, and a refusal keeps the suggestion', async () => {
  const sent = stubService({
    'GET /api/legal/optimization/dashboard': { pending_suggestions: [{ suggestion_id: '../a?b' }] },
    'POST /api/legal/optimization/*': refusal(403, '无权启用'),
  });
  await openPanel('efficiency');
  await pressAndSettle('立即启用');
  expect(sent.at(-1)?.path).toBe('/api/legal/optimization/suggestions/..%2Fa%3Fb/accept');
  expect(shown()).toMatch(/发现优化机会.*无权启用/);
});

test.each([
  [{ summary: { active_rules: 2, total_cost_saved: null } }, /智能优化AI 自动发现$/],
  [refusal(500), /成本收益分析报告。$/],
])('nothing of a bad dashboard is shown', async (answer, ending) => {
  stubBridge({ miner: { costBenefitReport: () => null } });
  stubService({ '/api/legal/optimization/dashboard': answer });
  await openPanel('efficiency');
  expect(shown()).toMatch(ending);
});
