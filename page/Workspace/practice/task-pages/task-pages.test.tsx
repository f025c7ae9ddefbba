/*
 * Checks the task pages from outside: a page is mounted, buttons are pressed by their text, and
 * the result is read from the document and from the navigation store. Choosing something does not
 * call the chat or a workflow directly; it leaves a pending prompt or workflow id in the store
 * along with the tab to open. The tests therefore look at those fields.
 */
import { act } from 'react';
import { beforeEach, expect, test } from 'vitest';
import { getSolution } from '#page/solutions/index.ts';
import { eventually, field, mount, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel } from '#page/testing/open-panel.tsx';
import { DraftStore } from '../../chat/stores/draft-store.ts';
import { WorkspaceNavStore } from '../../shared/navigation/nav-store.ts';
import { definitionOf } from './definitions/index.ts';
import { TaskPage } from './TaskPage.tsx';

/**
 * Read afresh on each call, since a state object taken before a press would not show what the
 * press changed.
 */
const nav = () => WorkspaceNavStore.getState();
const texts = (selector: string) =>
  [...document.querySelectorAll(selector)].map((one) => one.textContent);
const show = (solutionId: string, taskId: string) =>
  mount(<TaskPage solution={getSolution(solutionId)!} taskId={taskId} />);
/**
 * Matches the start of the text, so the title must come first in the card.
 */
const card = (title: string) =>
  [...document.querySelectorAll('li')].find((one) => one.textContent.startsWith(title))!;

// The store outlives a single test. A stock left over from one would otherwise be added to the
// questions of the next.
beforeEach(() => WorkspaceNavStore.setState(WorkspaceNavStore.getInitialState()));

// The last column lists the headings in page order, joined by a bar, so a surplus section fails as
// surely as a missing one. The disputes row shows that ids unknown to the solution bring no empty
// sections.
test.each([
  ['law-firm', 'cases', '案件管理|我要...|📋 案件看板|完整流程|计算器|常用场景'],
  ['law-firm', 'legal-docs', '法律文书|我要...|常用场景'],
  ['labor-dispatch', 'payroll', '薪资结算|我要...|💰 本月薪资概览|完整流程|计算器|常用场景'],
  ['finance-tax-service', 'tax-filing', '报税|我要...|完整流程|计算器'],
  ['hk-finance-tax', 'tax-filing', '報稅|我要...'],
  ['hk-finance-tax', 'disputes', '纠纷处理|我要...'],
] as const)('%s shows on %s only what it has', async (solutionId, tab, headings) => {
  await openPanel(tab, solutionId);
  expect(texts('h1, h2').join('|')).toBe(headings);
});

test('a task that nobody defined says so', async () => {
  // Every plain object inherits a member called constructor, so a bare lookup by this id would
  // find a function instead of nothing.
  await show('law-firm', 'constructor');
  expect(shown()).toBe('未知任務類型: constructor');
});

test("scenarios come in the solution's order and are asked in the chat", async () => {
  await show('capital-markets', 'business-plan');
  const scenarios = ['ipo_match', 'bp_angel', 'bp_series_a'].map((id) =>
    getSolution('capital-markets')!.scenarios!.find((one) => one.id === id)!,
  );
  const buttons = texts('section:last-child button');
  // The button shortens a long amount and ends it with an ellipsis. The ellipsis is cut off here
  // and the expected amount is limited to 20 characters, so both sides compare equal.
  expect(buttons.map((text) => text.replace(/…$/, ''))).toEqual(
    scenarios.map(
      (one) => one.icon + one.label + one.expectedOutcome + one.profitImpact.amount.slice(0, 20),
    ),
  );
  // Pressed by its full text, ellipsis included.
  await press(buttons[1]!);
  expect(nav()).toMatchObject({ activeTab: 'chat', pendingPrompt: scenarios[1]!.prompt });
});

test('one workflow at a time shows its steps, and its button starts it', async () => {
  await show('investment-research', 'research');
  // The step count appears only in an opened article, so it tells which one is open.
  const open = () => texts('article').map((one) => one.includes('个步骤'));
  await press('查看步骤');
  expect(open()).toEqual([true, false]);
  // The first article's button now reads 收起步骤, so this label finds the second one, and opening
  // that closes the first.
  await press('查看步骤');
  expect(open()).toEqual([false, true]);
  await press('收起步骤');
  expect(open()).toEqual([false, false]);
  await press('开始');
  expect(nav()).toMatchObject({ activeTab: 'workflows', pendingWorkflowId: 'deep_research' });
});

test('a typed code becomes the research target, until it is cleared', async () => {
  await show('investment-research', 'research');
  // The event has to bubble, because React listens at the root and not on the field itself.
  const enter = () =>
    act(async () =>
      field('股票代码').dispatchEvent(
        new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }),
      ),
    );
  // Blanks alone count as no code and must leave the store untouched.
  await type('股票代码', '  ');
  await enter();
  expect(nav()).toMatchObject({ selectedStock: null, pendingPrompt: null });

  // The code is trimmed and put in capitals, and it stands in for the name, which nobody has
  // typed.
  await type('股票代码', ' 9988.hk ');
  await press('港股');
  await enter();
  expect(nav().selectedStock).toEqual({ ticker: '9988.HK', name: '9988.HK', market: 'HK' });
  expect(nav().pendingPrompt).toMatch(
    /^请对 9988\.HK 进行深度投资研究分析。\n\n⚠️ 重要：.*\n\n分析结构：/,
  );

  await press('清除标的');
  expect(shown()).not.toContain('当前研究标的');
});

// The columns are the task, the text added to its question, and whether the page names the current
// stock. compliance-pub names it but adds nothing, so the two do not go together.
test.each([
  ['research', '，标的：NVDA 英伟达（美股）。请先确认该公司主营业务，再选用合适分析框架', false],
  ['macro', '，参考标的：NVDA 英伟达', true],
  ['compliance-pub', '', true],
  ['billing', '', false],
])('what a question of %s says about the chosen stock', async (taskId, added, named) => {
  nav().setSelectedStock({ ticker: 'NVDA', name: '英伟达', market: 'US' });
  await show('investment-research', taskId);
  // The prompt is read from the definition, so rewording it does not break this test; only the
  // addition is written out.
  const { label, prompt } = definitionOf(taskId, false)!.quickActions[0]!;
  await press(label);
  expect(nav().pendingPrompt).toBe(prompt + added);
  expect(shown().includes('当前标的：英伟达（NVDA）')).toBe(named);
});

test('the case board counts open and urgent cases, and leads to a chat with nothing filled in', async () => {
  await openPanel('cases', 'law-firm');
  // The board arrives by dynamic import, so its text is not there at once.
  await eventually(() => expect(shown()).toContain('案件看板演示数据活跃案件 6紧急 2'));
  expect(card('孙某').textContent).toBe('孙某离婚纠纷婚姻家事14天刘律师');
  await press('孙某离婚纠纷');
  // The case board only opens the chat: neither a pending question nor a draft may appear.
  expect(nav()).toMatchObject({ activeTab: 'chat', pendingPrompt: null });
  expect(DraftStore.getState().draft).toBe('');
});

test('a card of the watchlist starts the research, and is then the current one', async () => {
  await openPanel('portfolio', 'capital-markets');
  await eventually(() => expect(shown()).toContain('关注5 只'));
  expect(card('英伟达').textContent).toContain('+2.3%NVDA$135.6PE 52.8T 4.8');
  expect(card('寒武纪').textContent).toContain('¥612.5PE 亏损');

  await press('隆基绿能');
  expect(nav()).toMatchObject({
    activeTab: 'workflows',
    pendingWorkflowId: 'stock_screening',
    selectedStock: { ticker: '601012', name: '隆基绿能', market: 'A' },
  });
  // The list has exactly one element, so no other card may be marked as current.
  expect(texts('li[aria-current]')).toEqual([expect.stringMatching(/^隆基绿能.*研究中/)]);
});
