/*
 * Exercises the opportunity, portfolio and risk panels through what a user presses and reads,
 * against a stubbed service. Tests replace chosen routes with refusals, fixed answers or delayed
 * ones, and check the screen, the navigation store or the requests sent. They cover the order of
 * requests and the difference between failed and empty as much as the normal path.
 */
import { expect, test } from 'vitest';
import { field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, pressAndSettle, settled } from '#page/testing/open-panel.tsx';
import { deferred, refusal, stubService } from '#page/testing/stub-service.ts';
import { anything } from '#page/service/requests/schema.ts';
import { WorkspaceNavStore } from '../../shared/navigation/nav-store.ts';
import { investGet } from '../client/client.ts';
import { extractList } from '../client/values.ts';

const SOLUTION = 'investment-research';
const nav = () => WorkspaceNavStore.getState();
/**
 * Reads card titles in the order drawn, so comparisons check order as well as content.
 */
const titles = () => [...document.querySelectorAll('article h3')].map((title) => title.textContent);

test('a topic leads to an opportunity, and that to research or to a paper order', async () => {
  await openPanel('opportunity-discovery', SOLUTION);
  await pressAndSettle('端侧 AI 换机');
  expect(titles()).toEqual(['端侧 AI 换机带动推理芯片']);

  await press('进入选股流程');
  expect(nav()).toMatchObject({
    activeTab: 'workflows',
    pendingWorkflowId: 'stock_screening',
    selectedStock: { ticker: 'QLSM', market: 'US' },
  });

  // Without a quote the paper order must fail and leave the user on the current tab; the next step
  // repeats the press with the service restored.
  stubService({ '*/market/quote/*': refusal(503) });
  await pressAndSettle('加入 Paper Loop');
  expect(shown()).toContain('当前行情不可用');
  expect(nav().activeTab).toBe('workflows');

  stubService();
  await pressAndSettle('加入 Paper Loop');
  expect(nav().activeTab).toBe('invest-dashboard');
  // Reads the paper loop back from the service, to show that the order was stored and not merely
  // announced.
  const [newest] = extractList(anything)(await investGet('/four-pillar/paper-loop'));
  expect(newest).toMatchObject({ ticker: 'QLSM', benchmark_ticker: 'SPY', mark_count: 0 });
});

test('a refresh ends with the pool loaded again, and a failed search keeps the list', async () => {
  const sent = stubService({ '*/search': refusal(500, '检索服务不可用') });
  await openPanel('opportunity-discovery', SOLUTION);
  await pressAndSettle('刷新研究机会');
  // The last two requests, in order: the refresh with its default topic, recorded by its body,
  // then the reloaded pool, recorded by its query.
  expect(sent.slice(-2).map(({ body, query }) => body ?? query)).toEqual([
    {
      keywords: 'AI 产业链机会',
      external_sources: ['rss'],
      include_existing_sources: true,
      limit: 8,
    },
    { limit: '20' },
  ]);
  expect(shown()).toContain('研究机会已刷新：1 条');
  // The refresh reported one find, yet six cards are shown, so the list is the reloaded pool and
  // not the find alone.
  expect(titles()).toHaveLength(6);

  await pressAndSettle('机器人产业链');
  expect(shown()).toContain('检索服务不可用');
  // The failed search reports its error while the six cards from before remain.
  expect(titles()).toHaveLength(6);
});

test('late answers never replace what was asked for after them', async () => {
  await openPanel('opportunity-discovery', SOLUTION);
  const late = deferred();
  // Holds back every POST, so the refresh and the topic search both hang, while the category
  // chosen last loads by GET.
  stubService({ 'POST *': late.promise });
  await press('刷新研究机会');
  await press('机器人产业链');
  await press('资产重估');
  late.resolve([{ title: '迟到的机会' }]);
  await settled();
  // Both late answers carry the other title. The refresh is dropped by its round, and the search
  // belongs to a view no longer shown.
  expect(titles()).toEqual(['电力资产重估：绿电直供数据中心']);
});

test('a portfolio is created; a refused one stays in the form', async () => {
  await openPanel('portfolio', SOLUTION);
  await settled();
  expect(shown()).toMatch(/多头 \/ 继续持有609101.*持仓：3资金：5,000,000/);
  await press('新建组合');
  await type('名称', ' 红利 ');
  // A negative amount passes the form and is refused by the service, which shows that the draft
  // survives a refusal, blanks in the name included.
  await type('资金', '-5');
  await pressAndSettle('创建');
  expect(shown()).toContain('初始资金不能为负数');
  expect(field('名称').value).toBe(' 红利 ');

  const sent = stubService();
  await type('资金', '');
  await pressAndSettle('创建');
  // The name arrives trimmed and no initial_capital is expected, because the field was emptied.
  expect(sent[0]?.body).toEqual({ name: '红利', strategy: 'long_short', risk_level: 'moderate' });
  expect(shown()).toContain('红利多空对冲');
  // The form is gone because success called onCreated.
  expect(document.querySelector('form')).toBeNull();
});

test('no suggestion is asked for portfolios that hold nothing', async () => {
  // A portfolio exists but holds nothing, which separates this case from having no portfolios at
  // all.
  const sent = stubService({ 'GET */portfolio': [{ name: '空仓', holdings_count: 0 }] });
  await openPanel('portfolio', SOLUTION);
  await settled();
  expect(shown()).toContain('持仓：0');
  expect(sent.filter(({ path }) => path.endsWith('/suggest'))).toEqual([]);
});

test.each([
  ['opportunity-discovery', '暂无机会'],
  ['portfolio', '暂无组合'],
  ['risk-signals', '暂无做空'],
] as const)('%s: what never came is not called empty', async (tab, empty) => {
  // First every GET fails and the empty note must not appear; then the same GETs return empty
  // lists and, after a retry, it must.
  stubService({ 'GET *': refusal(503, '维护中') });
  await openPanel(tab, SOLUTION);
  if (tab === 'risk-signals') await press('风险/做空');
  expect(shown()).toMatch(/加载失败维护中重试/);
  expect(shown()).not.toContain(empty);
  stubService({ 'GET *': [] });
  await pressAndSettle('重试');
  expect(shown()).toContain(empty);
});
