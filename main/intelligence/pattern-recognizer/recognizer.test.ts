import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { DetectedPattern, PatternAnalysisResult } from '#bridge/records/behavior.ts';
import { usePlatform } from '../../platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '../../platform/memory.ts';
import type { MemoryWindow } from '../../platform/memory-window.ts';
import { createWindow, mainWindow } from '../../shell/main-window.ts';
import { getFlag } from '../../shell/module-flags/flags.ts';
import { closeDatabase, getDb, initDatabase } from '../../storage/database/database.ts';
import { addBehaviorEvent } from '../../storage/tables/behavior-events.ts';
import { setupBehaviorObserverIPC } from '../observer/channels.ts';
import {
  setPatternRecognizerMainWindow,
  setupPatternRecognizerIPC,
  stopPatternRecognizer,
} from './channels.ts';
import { hashString } from './hash.ts';

const MINUTE = 60_000;

let desktop: MemoryPlatform;
let window: MemoryWindow;
beforeEach(async () => {
  vi.stubEnv('TZ', 'Asia/Shanghai');
  vi.useFakeTimers({
    toFake: ['Date', 'setInterval', 'clearInterval', 'setTimeout', 'clearTimeout'],
    now: Date.parse('2026-03-02T00:00:00+08:00'),
  });
  vi.spyOn(console, 'log').mockReturnValue();
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
  setupBehaviorObserverIPC();
  setupPatternRecognizerIPC();
  createWindow();
  window = mainWindow() as MemoryWindow;
  setPatternRecognizerMainWindow(window);
  await initDatabase();
});
afterEach(async () => {
  await desktop.call('observer:setEnabled', false);
  await stopPatternRecognizer();
  closeDatabase();
  vi.useRealTimers();
  vi.unstubAllEnvs();
  vi.restoreAllMocks();
});

const call = (action: string, ...args: unknown[]) => desktop.call(`pattern:${action}`, ...args);
const analyze = async () => (await call('analyze')) as PatternAnalysisResult;
const list = async (status?: string) => (await call('list', status)) as DetectedPattern[];

/** An analysis that a timer began answers nobody. */
const listed = (count: number) =>
  vi.waitFor(async () => expect(await list()).toHaveLength(count), 15_000);

/** Five minutes in each application, beginning an hour after the one before: they make no routine. */
function worked(apps: string, windowTitle = ''): void {
  for (const appName of apps.trim().split(' ')) {
    const timestamp = new Date().toISOString();
    addBehaviorEvent(getDb()!, {
      eventType: 'app_switch',
      appName,
      windowTitle,
      durationMs: 5 * MINUTE,
      timestamp,
    });
    vi.setSystemTime(Date.now() + 60 * MINUTE);
  }
}

test('what was planted in a month at the office is found and announced', async () => {
  const use = async (app: string, minutes: number, title = '') => {
    desktop.others.foreground = { app, title, pid: 1 };
    await vi.advanceTimersByTimeAsync(minutes * MINUTE);
  };
  for (let day = 2; day <= 27; day += 1) {
    const at = (time: string) =>
      vi.setSystemTime(new Date(`2026-03-${String(day).padStart(2, '0')}T${time}+08:00`));
    at('07:00');
    const weekday = new Date().getDay();
    if (weekday === 0 || weekday === 6) continue;
    await desktop.call('observer:setEnabled', true);
    if (weekday === 1) await use('Glodon', 6);
    await use('SearchHost', 1);
    at(`${10 + (day % 7) + Math.floor(day / 7)}:10`);
    await use(`other${day}`, 1);
    await use('Acrobat', 2, `发票${day}.pdf`);
    await use('EXCEL', 3, '进项台账');
    await use('WeChat', 1);
    await use(`last${day}`, 1);
    await use('LockApp', 1);
    await desktop.call('observer:setEnabled', false);
  }

  await call('setEnabled', true);
  await vi.advanceTimersByTimeAsync(30_000);
  await listed(2);
  expect(await list()).toMatchObject([
    {
      label: '发票入账处理',
      description: '您每周平均 5 次在这些应用间切换',
      apps: ['Acrobat', 'Excel', 'Wechat'],
      avgDurationMs: 6 * MINUTE,
      confidence: 0.6,
      suggestedWorkflow: 'invoice_processing',
    },
    {
      id: `time_${hashString('Glodon_1_07')}`,
      label: '周一 7:00 例行：Glodon',
      description: '过去 30 天，您在周一 7:00 左右 4 次使用 Glodon',
      confidence: 0.24,
      suggestedSolution: 'construction-cost',
    },
  ]);
  expect(desktop.recorded.notices).toMatchObject([
    { title: '发现可自动化流程：发票入账处理', body: '每次可节省约 42 分钟。点击查看详情。' },
  ]);
  window.minimize();
  desktop.recorded.notices[0]?.onClick?.();
  await vi.waitFor(() => expect(window.sent('pattern:newDiscovery')).toHaveLength(2));
  expect(window.shape).toBe('normal');
});

test.each([
  ['a b', []],
  [
    'EXCEL WeChat chrome excel WeChat chrome Excel WeChat chrome',
    [
      {
        label: '记账报税流程',
        confidence: 0.36,
        estimatedManualMinutes: 120,
        estimatedAiMinutes: 5,
      },
    ],
  ],
  [
    'a b '.repeat(6),
    [
      {
        label: 'a → b → a 工作流',
        frequency: 5,
        estimatedManualMinutes: 15,
        estimatedAiMinutes: 3,
      },
      { label: 'b → a → b 工作流' },
    ],
  ],
  [
    'a a b b '.repeat(6),
    [
      {
        id: `seq2_${hashString('a→b')}`,
        label: 'a → b 切换',
        description: '每周 6 次在这两个应用间切换',
        confidence: 0.48,
        estimatedAiMinutes: 3,
      },
    ],
  ],
])('the sequences in %s', async (apps, patterns) => {
  worked(apps);
  expect(await analyze()).toMatchObject({ patterns, newCount: patterns.length });
  expect(desktop.recorded.notices).toHaveLength(apps.includes('EXCEL') ? 1 : 0);
});

test('ids stay what they were', () => {
  expect(['abc', 'excel→wechat→chrome'].map(hashString)).toEqual(['22ci', 'kshnt7']);
});

test('decisions outlast later analyses, and two at once announce once', async () => {
  worked('excel b '.repeat(6));
  const [first, second] = await Promise.all([analyze(), analyze()]);
  expect([first.newCount, second.newCount]).toEqual([2, 0]);
  await call('dismiss', first.patterns[0]?.id);
  await call('automate', first.patterns[1]?.id);
  worked('excel b '.repeat(6));
  expect(await analyze()).toMatchObject({ newCount: 0 });
  expect(await list()).toMatchObject([{ status: 'automated', frequency: 11, confidence: 0.95 }]);
  expect(await list('dismissed')).toMatchObject([{ frequency: 5 }]);
  expect(desktop.recorded.notices).toHaveLength(1);
  closeDatabase();
  expect([await call('accept', 'x'), await analyze()]).toEqual([
    { success: false },
    { patterns: [], newCount: 0 },
  ]);
});

test('switching off ends the timers and the analysis under way', async () => {
  worked('a b '.repeat(6));
  await call('setEnabled', true);
  const running = analyze();
  await call('setEnabled', false);
  await running;
  await vi.advanceTimersByTimeAsync(300 * MINUTE);
  expect(vi.getTimerCount()).toBe(0);
  expect([await list(), await call('enabled'), getFlag('patternRecognizer')]).toEqual([
    [],
    false,
    false,
  ]);
  await call('setEnabled', true);
  await vi.advanceTimersByTimeAsync(MINUTE);
  await listed(2);
  worked('c d '.repeat(6));
  await vi.advanceTimersByTimeAsync(239 * MINUTE);
  await listed(4);
});

test('rules of the service are added once, and broken ones do no harm', async () => {
  const rule = { solutionId: 'ip-agency', workflowId: 'search', label: '商标检索' };
  const rules = [
    null,
    { ...rule, workflowId: 'no-keywords' },
    { ...rule, workflowId: 'blank', label: '不该出现', patternKeywords: ['', ' ', 7] },
    { ...rule, patternKeywords: ['TMview'], estimatedManualMin: '很久', estimatedAiMin: 4 },
    { ...rule, patternKeywords: ['again'] },
    { solutionId: 'law-firm', workflowId: 'case_analysis', patternKeywords: ['again'] },
  ];
  expect(await call('registerSolutionPatterns', rules)).toEqual({ success: true, totalRules: 12 });
  worked('a b c '.repeat(3), 'tmVIEW');
  expect((await analyze()).patterns).toMatchObject([
    { label: '商标检索', estimatedManualMinutes: 15, estimatedAiMinutes: 4 },
  ]);
});
