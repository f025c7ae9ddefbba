/*
 * Drives the today tab in a real DOM and checks the text a user would read and where a press
 * leads. Some tests mount the tab directly under a frozen date; the others open the whole panel
 * against stubbed service routes, so that answers, refusals and late replies pass through the
 * queries as well. Both read the result through the same small helpers and through the navigation
 * store, which every press of a card or shortcut is expected to change. Expected strings run
 * together because textContent puts no space between a label, its value and its note.
 */
import { act } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { getSolution } from '#page/solutions/index.ts';
import { mount, press, shown } from '#page/testing/mount.tsx';
import { openPanel, settled } from '#page/testing/open-panel.tsx';
import { deferred, noConnection, refusal, stubService } from '#page/testing/stub-service.ts';
import { WorkspaceNavStore } from '../../shared/navigation/nav-store.ts';
import { TodayTab } from './TodayTab.tsx';

/**
 * Route keys for stubService, written as method and path; the answer given under a key is what
 * that request gets.
 */
const LAW_FIRM = 'GET /api/v1/solutions/law-firm/dashboard';
const TRACKERS = 'GET /api/invest/tracker/list';

/**
 * Matches part of the list's aria-label, so a heading fragment is enough. A list that isn't on the
 * page gives an empty array, not an error.
 */
const rows = (list: string) =>
  [...document.querySelectorAll(`ul[aria-label*="${list}"] li`)].map((row) => row.textContent);
/**
 * The first button in document order wins. Despite the assertion the result is undefined when
 * nothing matches, and one test relies on that.
 */
const button = (start: string) =>
  [...document.querySelectorAll('button')].find((one) => one.textContent.startsWith(start))!;

/**
 * Presses a button and answers with the tab and the chat prompt it led to. The store is reset
 * first, so a value left by an earlier press can't pass for the result of this one.
 */
async function follow(start: string) {
  WorkspaceNavStore.setState({ activeTab: 'today', pendingPrompt: null });
  await press(button(start).textContent);
  const { activeTab, pendingPrompt } = WorkspaceNavStore.getState();
  return [activeTab, pendingPrompt];
}

/**
 * Sets both ids together, then waits until the requests that the change set off have settled.
 */
async function switchTo(solutionId: string) {
  await act(async () => useSolutionStore.setState({ solutionId, currentSolutionId: solutionId }));
  await settled();
}

/**
 * Fakes nothing but Date, so real timers and promises still run while the tab mounts. The time
 * carries no zone and is read as local time, which keeps greetings and day counts the same on
 * every machine.
 */
async function showAt(now: string, solutionId: string, change = {}) {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(now) });
  onTestFinished(() => void vi.useRealTimers());
  await mount(<TodayTab tab="today" solution={{ ...getSolution(solutionId)!, ...change }} />);
}

test('the bookkeeper is reminded on the last day, and the cards lead on', async () => {
  await showAt('2026-03-15T18:00', 'finance-tax-service');
  expect(shown()).toMatch(/^晚上好/);
  expect(rows('紧急提醒')).toEqual([
    '稅務申報还剩 0 天（3月15日截止）',
    '个税代扣代缴还剩 0 天（3月15日截止）',
  ]);
  // Reads as label, the number 2, then "within 3 days": the two filings due today are the ones
  // counted.
  expect(shown()).toContain('即将到期申报23天内截止');
  expect(await follow('录入发票')).toEqual(['bookkeeping', null]);
  expect(await follow('查看全部')).toEqual(['tax-filing', null]);
  expect(await follow('审查合同')).toEqual(['chat', '帮我审查合同，标注风险条款并给出修改建议']);
  // This card leads nowhere, so it must not be a button.
  expect(button('本月已完成')).toBeUndefined();
});

test('study agencies have the dates and cards of the finance practice', async () => {
  await showAt('2026-03-08T11:59', 'study-abroad-consulting');
  // From 8 March it is 7 days to the 15th; to 15 April it is 23 days left in March plus 15, so 38.
  // The first row is left out of the comparison.
  expect(rows('申报倒计时').slice(1)).toEqual([
    '7天个税代扣代缴截止日: 3月15日即将到期',
    '38天企业所得税季度预缴截止日: 4月15日正常',
  ]);
  await press('待记账凭证12本月新增发票');
  expect(WorkspaceNavStore.getState().activeTab).toBe('bookkeeping');
});

// One minute before noon is still morning, and a deadline 7 days off is marked as near without
// being urgent enough for a reminder.
test('without anything urgent there is no reminder', async () => {
  await showAt('2026-03-08T11:59', 'finance-tax-service');
  expect(shown()).toMatch(/^早上好/);
  expect(shown()).not.toContain('紧急提醒');
  expect(rows('申报倒计时').slice(1)).toEqual([
    '7天个税代扣代缴截止日: 3月15日即将到期',
    '38天企业所得税季度预缴截止日: 4月15日正常',
  ]);
});

test('Hong Kong has its own words and warning time, and questions where it has no calculators', async () => {
  await showAt('2026-06-02T12:00', 'hk-finance-tax', { tools: [] });
  expect(shown()).toMatch(/^午安/);
  // Only the status word is compared: it is what follows the last 日 of a row.
  expect(rows('IRD').map((row) => row.split('日').at(-1))).toEqual([
    '緊急',
    '即將到期',
    '正常',
    '正常',
    '待核實',
  ]);
  expect(await follow('💰薪俸稅估算')).toEqual(['chat', '幫我估算香港薪俸稅']);
  expect(shown()).not.toContain('快速入门指南');
});

// No stubbed route, an HTTP error and an answer of the wrong shape must all end in the same
// demonstration data.
test.each([
  ['the local service', {}],
  ['a refusal', { [LAW_FIRM]: refusal(500) }],
  ['nonsense', { [LAW_FIRM]: { stat_cards: [null, { value: {} }], deadlines: 7 } }],
])('after %s the invented cases stay, marked wherever they stand', async (_, routes) => {
  stubService(routes);
  await openPanel('today', 'law-firm');
  for (const marked of ['紧急截止演示数据', '演示数据数据为演示值', '案件日历演示数据'])
    expect(shown()).toContain(marked);
  expect(await follow('庭审转写')).toEqual(['chat', null]);
});

test("the service's deadlines are taken without its cards, and lose the mark", async () => {
  const deadlines = [
    { caseName: '甲案', type: '开庭', date: '5月9日', daysLeft: 9, urgent: false },
    { caseName: '乙案', type: '上诉', date: '5月2日', daysLeft: 2, urgent: true },
    { caseName: '丙案', date: '4月29日', daysLeft: -1, urgent: true },
    { caseName: '丁案', date: null, daysLeft: null },
  ];
  // A card whose value is only the placeholder counts as no data, so the demonstration's cards
  // stay while the deadlines are replaced.
  const sent = stubService({ [LAW_FIRM]: { stat_cards: [{ value: '--' }], deadlines } });
  await openPanel('today', 'law-firm');
  expect(sent.at(-1)!.headers['Authorization']).toMatch(/^Bearer /);
  // Rows keep the order of the answer. A missing type drops out with its separator, and a null
  // date or day count shows as a dash with the status "to be verified".
  expect(rows('案件日历')).toEqual([
    '9天甲案开庭 · 截止 5月9日正常',
    '2天乙案上诉 · 截止 5月2日紧急',
    '-1天丙案截止 4月29日紧急',
    '—丁案截止 —待核实',
  ]);
  // Only entries flagged urgent come here; -1 days left turns into one day overdue.
  expect(rows('紧急截止')).toEqual([
    '乙案 — 上诉还剩 2 天（5月2日截止）',
    '丙案已逾期 1 天（4月29日截止）',
  ]);
  expect(button('紧急截止').textContent).toBe('紧急截止2需优先处理');
  // The mark may be left in one place only, beside the note on the cards; a second match would
  // mean that the deadlines still carry it.
  expect(shown().match(/演示数据.{3}/g)).toEqual(['演示数据数据为']);
});

test("the service's cards are taken without deadlines, and show their own values", async () => {
  const stat_cards = [{ id: 'deadlines', label: '期限', value: 6, icon: 'users', tab: 'billing' }];
  stubService({ [LAW_FIRM]: { stat_cards } });
  await openPanel('today', 'law-firm');
  // The card's own tab decides where it leads, whatever its id says.
  expect(await follow('期限6')).toEqual(['billing', null]);
  expect(shown()).not.toContain('数据为演示值');
  expect(shown()).toContain('案件日历演示数据');
});

test("an answer for the solution of before doesn't reach the next", async () => {
  await openPanel('today', 'labor-dispatch');
  const late = deferred();
  stubService({ [LAW_FIRM]: late.promise });
  // Leaves the law firm's request open on purpose: its answer is held back until the other
  // solution is on screen again.
  await act(async () =>
    useSolutionStore.setState({ solutionId: 'law-firm', currentSolutionId: 'law-firm' }),
  );
  await switchTo('labor-dispatch');
  // If this answer leaked, the calendar below would show its case instead of the five rows of the
  // demonstration.
  late.resolve({ deadlines: [{ caseName: '甲案' }] });
  await settled();
  expect(rows('截止日历').map((row) => row.split('日').at(-1))).toEqual([
    '合同紧急',
    '结算紧急',
    '合同即将到期',
    '合规正常',
    '合规正常',
  ]);
});

test("alerts come in the trackers' order, five at most", async () => {
  const alerts = ['一', '二', '三'].map((message) => ({ ticker: 'B', signal: 'note', message }));
  // Makes 8 alerts: A has none of its own and gets one from its critical signal, B has 3, C is
  // bullish and gives none, D gets one from its bearish signal, E has 3. Five are listed, which
  // leaves the 3 named at the end.
  const trackers = [
    { ticker: 'A', signal: 'critical' },
    { ticker: 'B', signal: 'critical', alerts },
    { ticker: 'C', signal: 'bullish' },
    { ticker: 'D', signal: 'bearish', alerts: [] },
    { ticker: 'E', alerts },
  ];
  stubService({ [TRACKERS]: { data: { trackers } } });
  await openPanel('today', 'investment-research');
  expect(rows('持仓巡检')).toEqual([
    'AA 触发 critical 信号危险',
    'B一提示',
    'B二提示',
    'B三提示',
    'DD 触发 bearish 信号看空',
  ]);
  expect(shown()).toMatch(/8 条.*还有 3 条告警/);
});

test.each([
  [[{ ticker: 'A', signal: 'bullish' }], '持仓巡检正常，1 个标的无告警信号'],
  [[], undefined],
  [noConnection, undefined],
])('all is well only when holdings were checked (%#)', async (answer, line) => {
  stubService({ [TRACKERS]: answer });
  await openPanel('today', 'investment-research');
  // The second alternative catches a bare heading, so undefined proves that the whole section is
  // absent and not just its sentence.
  expect(/持仓巡检.*?告警信号|持仓巡检/.exec(shown())?.[0]).toBe(line);
});

test('each solution remembers whether its guide is open', async () => {
  // A stored value other than the expected ones must not close the guide; closing it by hand then
  // writes "false" under the key of this solution.
  localStorage.setItem('kiv-help-guide-open-law-firm', 'no');
  await openPanel('today', 'law-firm');
  expect(shown()).toContain('步骤 1创建案件');
  await press('快速入门指南4 个步骤');
  expect(localStorage.getItem('kiv-help-guide-open-law-firm')).toBe('false');

  await switchTo('capital-markets');
  expect(shown()).toContain('步骤 1从今日概览开始');
  await switchTo('law-firm');
  expect(shown()).not.toContain('步骤 1');
});
