import { MemoryRouter, Route, Routes } from 'react-router';
import { expect, test, vi } from 'vitest';
import type { DetectedPattern } from '#bridge/records/behavior.ts';
import { ToastStore } from '#page/ui/overlays/toasts/toasts.ts';
import { mount, press, shown } from '#page/testing/mount.tsx';
import { openPanel, pressAndSettle, settled } from '#page/testing/open-panel.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { AutomationDiscoveryPanel } from './AutomationDiscoveryPanel.tsx';

const pattern = (id: string, more: Partial<DetectedPattern> = {}): DetectedPattern => ({
  id,
  type: 'frequent_sequence',
  label: `流程${id}`,
  description: '',
  apps: ['Excel', 'Wechat'],
  frequency: 3,
  avgDurationMs: 0,
  confidence: 0.36,
  estimatedManualMinutes: 120,
  estimatedAiMinutes: 5,
  status: 'new',
  firstSeenAt: '',
  lastSeenAt: '',
  ...more,
});

const done = () => ({ success: true });

test('suggestions are remembered or ignored, and a choice that was not saved stays open', async () => {
  const { bridge } = stubBridge({
    pattern: {
      list: () => [
        pattern('a'),
        pattern('b', { estimatedAiMinutes: 0 }),
        pattern('c', { estimatedManualMinutes: 0 }),
      ],
      accept: done,
      dismiss: (id) => ({ success: id === 'b' }),
    },
  });
  await openPanel('automation');
  expect(shown()).toContain(
    '流程a频繁操作36% 置信ExcelWechat手动 120分钟AI 5分钟快 24x · 省 115分钟/次',
  );
  expect(shown()).toContain('快 10x');
  expect(shown()).not.toContain('省 -');
  expect(shown()).not.toContain('一键自动化');
  for (const name of ['记住', '忽略', '忽略']) await pressAndSettle(name);
  expect(bridge.pattern.accept).toHaveBeenCalledWith('a');
  expect(shown()).toContain('发现模式2待确认1');
  expect(shown()).toMatch(/流程c.*未能保存您的选择/);
});

test('automating leads to the suggested solution', async () => {
  const { bridge } = stubBridge({
    pattern: { list: () => [pattern('a', { suggestedSolution: 'law-firm' })], automate: done },
  });
  await mount(
    <MemoryRouter>
      <Routes>
        <Route path="/" element={<AutomationDiscoveryPanel />} />
        <Route path="/solution/law-firm" element="律所方案" />
      </Routes>
    </MemoryRouter>,
  );
  await settled();
  await pressAndSettle('一键自动化');
  expect(bridge.pattern.automate).toHaveBeenCalledWith('a');
  expect(shown()).toBe('律所方案');
  expect(ToastStore.getState().toasts[0]?.message).toMatch(/^已标记「流程a」/);
});

test('a discovery or an analysis loads anew; a routine saves a week of its month', async () => {
  const stored = [pattern('a', { status: 'automated' })];
  const routine = pattern('b', { status: 'automated', type: 'time_routine', frequency: 4 });
  const totals = [5_400_000, 125_000, 59_600, ...Array.from({ length: 17 }, () => 0)];
  const { emit } = stubBridge({
    pattern: {
      list: () => [...stored],
      analyze: () => ({ patterns: [], newCount: stored.push(pattern('c')) }),
    },
    observer: {
      appSummary: () =>
        totals.map((totalMs, at) => ({
          appName: `app${at}`,
          totalMs,
          sessionCount: 1,
          avgSessionMs: totalMs,
        })),
    },
  });
  await openPanel('automation');
  expect(shown()).toContain('预计周省345分钟');
  stored.push(routine);
  await emit('pattern:newDiscovery', routine);
  await settled();
  expect(shown()).toContain('预计周省452分钟');
  await pressAndSettle('立即分析');
  expect(shown()).toContain('流程c');
  await press('已自动化2');
  expect(shown()).toContain('Excel → Wechat · 每次省 115 分钟已标记');
  await press('行为概览20');
  expect(shown()).toMatch(/平均 1.5小时.*平均 2分钟.*平均 60秒/);
  expect(document.querySelectorAll('[role=progressbar]')).toHaveLength(15);
});

test('the switch tells the truth even when the lists fail', async () => {
  const { bridge } = stubBridge({
    observer: { enabled: () => false, setEnabled: (enabled) => ({ success: true, enabled }) },
  });
  await openPanel('automation');
  expect(shown()).toMatch(/已暂停.*行为数据加载失败/);
  vi.mocked(bridge.pattern.list).mockResolvedValue([]);
  await pressAndSettle('重试');
  expect(shown()).toMatch(/预计周省—.*行为观察已暂停/);
  await pressAndSettle('已暂停');
  expect(shown()).toMatch(/观察中.*还未发现可自动化的模式/);
});
