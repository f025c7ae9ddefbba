import { expect, test } from 'vitest';
import type { FullPipelineResult } from '#bridge/automation/full-pipeline.ts';
import { freshComponent } from '../testing/fresh.ts';

const start = () =>
  freshComponent('fullPipeline', async (window) => {
    const component = await import('./channels.ts');
    component.setupFullPipelineIPC();
    component.setFullPipelineMainWindow(window);
  });

const shop = { solutionId: 'ecommerce-brand-service', erpType: 'jushuitan', csToolType: 'feige' };

test.each([
  [true, [4, 3, 3, 3, 3], 21],
  [false, [4, 2, 3, 3, 3], 20],
])('a whole run, with the web ERP: %s', async (useWebErp, steps, events) => {
  const { call, window } = await start();
  const { phases, summary } = await call<FullPipelineResult>('execute', { ...shop, useWebErp });
  expect(phases.map((phase) => phase.steps.length)).toEqual(steps);
  expect(summary).toMatch(
    /^全流程成功: 5\/5 阶段完成\n耗时: \d+\.\ds\n\n {2}Phase 1: 环境准备 — ✅ \(4 步\)\n/,
  );
  expect(window.events.at(0)?.payload).toEqual({ ...shop, phases: [1, 2, 3, 4, 5] });
  expect(window.sent('fullPipeline:progress')).toHaveLength(events);
  expect(window.events.at(-1)?.payload).toEqual({ success: true, summary });
});

test('null in an optional field counts as absent, and another kind is refused', async () => {
  const { call } = await start();
  const nulls = { phases: null, useWebErp: null, agentBaseUrl: null };
  const { phases } = await call<FullPipelineResult>('execute', { ...shop, ...nulls });
  expect(phases.map(({ phase }) => phase)).toEqual([1, 2, 3, 4, 5]);
  expect(phases[2]?.steps[1]?.detail).toMatch(/^Agent: http.*\/cs\/chat$/);
  expect(await call('execute', { ...shop, phases: '1' })).toMatchObject({
    summary: '配置格式不正确：phases',
  });
});

test('phases run as they are asked for; only whole runs are limited', async () => {
  const { call, window } = await start();
  const execute = (phases: number[]) => call<FullPipelineResult>('execute', { ...shop, phases });
  expect((await execute([3, 6, 1])).phases.map(({ phase }) => phase)).toEqual([3, 1]);
  expect((await execute([0])).summary).toMatch(/^全流程成功: 0\/0 阶段完成\n.*\n$/);

  const told = window.events.length;
  expect(await execute([1])).toMatchObject({ success: false, summary: '操作频率超限，请稍后重试' });
  expect(await call('executePhase', 1, null)).toMatchObject({ success: false, phases: [] });
  expect(window.events).toHaveLength(told);

  expect(await call('executePhase', 2, { ...shop, phases: [5] })).toMatchObject({
    phases: [{ phase: 2, steps: [{ name: '连接 jushuitan 桌面版' }, { detail: 'CDP (只读)' }] }],
  });
});
