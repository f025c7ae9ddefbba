/*
 * Drives the sales panel against a stubbed service and checks what is displayed, then tests the
 * event classifier directly. Each `refresh` swaps the stub and reloads the same open panel, so a
 * step starts from the figures that the step before it left.
 */
import { expect, test } from 'vitest';
import { press, shown } from '#page/testing/mount.tsx';
import { openPanel, settled } from '#page/testing/open-panel.tsx';
import { noConnection, refusal, stubService } from '#page/testing/stub-service.ts';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import { classifyWorkflowEvent } from './tables.ts';

/**
 * The stub has to be replaced before the press, which sends the requests. Without routes it gives
 * its default answers.
 */
async function refresh(routes?: Parameters<typeof stubService>[0]): Promise<void> {
  stubService(routes);
  await press('刷新');
  await settled();
}

/**
 * Titles of the sections that carry the demo mark; each of them needs an h2.
 */
const marked = () =>
  [...document.querySelectorAll('section')]
    .filter(({ textContent }) => textContent.includes('演示数据'))
    .map((card) => card.querySelector('h2')!.textContent);

test("a refusal keeps the figures; without a service they are demonstration data, marked until the service's return", async () => {
  const own = { '*/health': { total_value: 1_085_000 }, '*/calls/stats': { total_calls: 40 } };
  stubService(own);
  await openPanel('pipeline');
  // Read off the panel, ¥108.5w for 1,085,000, so later steps can look for the very same text.
  const total = /漏斗总金额¥[\d.]+w/.exec(shown())![0];
  await refresh({ '*': refusal(500, '维护中') });
  expect(shown()).toContain(total);
  expect(shown()).toContain('部分数据未能更新：维护中');
  expect(marked()).toEqual([]);

  // One unanswered dashboard request replaces the whole board: ¥154.0w is the demonstration total
  // of 1,540,000.
  await refresh({ '*/dashboard': noConnection });
  expect(shown()).toContain('漏斗总金额¥154.0w');
  expect(marked()).toHaveLength(5);

  // Missing call figures don't bring the demonstration board back. Summary and events are fresh
  // and lose their mark; calls and nurture keep theirs from the step before.
  await refresh({ ...own, '*/calls/stats': noConnection });
  expect(shown()).toContain(total);
  expect(marked()).toEqual(['通话追踪', '温线索培育']);

  await refresh();
  expect(marked(), 'examples of the service').toContain('销售漏斗');
});

test('shares, amounts and the feed from scant answers', async () => {
  stubService({
    '*/health': { stage_amounts: { qualification: 9999, discovery: 10_000, proposal: null } },
    '*/dashboard': {
      recent_completed: Array.from({ length: 9 }, () => ({ input_params: null })),
      active_instances: Array.from({ length: 6 }, () => ({
        workflow_name: '通话复盘',
        started_at: '上周',
        status: 'awaiting_approval',
      })),
    },
    '*/calls/stats': { top_outcomes: { constructor: 1 } },
  });
  await openPanel('pipeline');
  // Both task counts are absent and default to 12 and 3, so the share is 12 / 15 = 80%. 10,000 is
  // the first amount to be written in w.
  expect(shown()).toMatch(/占比 80% · ✓ 达到目标.*¥9,999.*¥1\.0w/);
  // 'native code' would show up if the outcome `constructor` were looked up among the labels and
  // found the function that every plain object inherits.
  expect(shown()).not.toMatch(/undefined|NaN|Invalid|native code/);
  const events = [...document.querySelectorAll('article')].map(({ textContent }) => textContent);
  expect(events).toHaveLength(8);
  expect(events.at(-1)).toContain('等待');
  // 2 of 3 tasks are 67%, short of the 70 aimed at.
  await refresh({ '*/health': { ai_tasks_week: 2, human_tasks_week: 1 } });
  expect(shown()).toContain('67% · ↑ 建议开启更多自动化');
  await refresh({ '*/health': { ai_tasks_week: 0, human_tasks_week: 0 } });
  expect(shown()).not.toContain('本周实际');

  await press('🎯通话复盘AI 分析+话术优化');
  const { activeTab, consumePendingPrompt } = WorkspaceNavStore.getState();
  expect([activeTab, consumePendingPrompt()]).toEqual(['chat', expect.stringContaining('复盘')]);
});

test('the first rule that fits names an event', () => {
  // '培育后复盘' fits two rules and goes to the higher one. 'Coaching' fits none because of its capital
  // letter.
  expect(['成交引导', '培育后复盘', 'Coaching', ''].map(classifyWorkflowEvent)).toEqual([
    'onboarding',
    'call_coaching',
    'quote_gen',
    'quote_gen',
  ]);
});
