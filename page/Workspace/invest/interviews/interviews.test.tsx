/*
 * Plays the interview graph panel against a stubbed service, from a discovered source to the
 * research workflow, and then through repeated expansion, late answers and unsuccessful ones. The
 * table at the end checks the market rules directly.
 */
import { expect, test } from 'vitest';
import { eventually, field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, pressAndSettle, settled } from '#page/testing/open-panel.tsx';
import { deferred, stubService } from '#page/testing/stub-service.ts';
import { WorkspaceNavStore } from '../../shared/navigation/nav-store.ts';
import { candidateMarketCode, isWorkflowMarket } from './markets.ts';

const BUILD = '2. 构建访谈图谱';
const open = () => openPanel('interview-graph', 'investment-research');
/**
 * Splitting gives one piece more than there are labels, so three buttons make four pieces and a
 * count of 3.
 */
const candidateCount = () => shown().split('进入投研工作流').length - 1;

test('a source becomes a graph, whose candidates open their research', async () => {
  await open();
  // The industry is left blank on purpose: the build below must then send "AI" in its place.
  await type('行业', ' ');
  await pressAndSettle('1. 自动发现信源');
  await press('AI产业链供应链夜话');
  // Stubbed after the discovery, so that sent[0] is the build request.
  const sent = stubService();
  await pressAndSettle(BUILD);
  expect(sent[0]?.body).toEqual({
    seed_type: 'source',
    seed_value: 'AI产业链供应链夜话',
    industry: 'AI',
    scope: 'global',
    max_depth: 2,
    include_verification: true,
  });
  expect(candidateCount()).toBe(1);

  await pressAndSettle('生成选股线索');
  await pressAndSettle('3. 自动搜索证据');
  expect(candidateCount()).toBe(3);
  expect(shown()).toMatch(/打开搜索 1.*已抓取 URL 摘要/);
  await press('进入投研工作流');
  const { selectedStock, pendingWorkflowId } = WorkspaceNavStore.getState();
  expect(shown()).toContain(`${selectedStock?.ticker} · `);
  expect(pendingWorkflowId).toBe('stock_screening');

  await pressAndSettle(BUILD);
  // A new build drops the requested candidates and the evidence, which belonged to the graph
  // before it.
  expect(candidateCount()).toBe(1);
  expect(shown()).not.toContain('自动搜索与证据抓取');
});

test('the trail keeps the last six expansions', async () => {
  // Each answer holds one node with the next number: the build brings 嘉宾1, and the seventh
  // expansion clicks 嘉宾7. Of the seven names expanded, 嘉宾1 has then fallen out of the trail.
  let hops = 0;
  const sent = stubService({
    '*/generate': () => ({
      data: { nodes: [{ node_name: ` 嘉宾${++hops} `, node_type: 'Guest' }] },
    }),
  });
  await open();
  await type('种子类型', 'topic');
  await pressAndSettle(BUILD);
  for (let hop = 0; hop < 7; hop += 1) await pressAndSettle('展开');
  // The node came as "Guest" with spaces around its name; it is sent as a person with the name
  // trimmed.
  expect(sent.at(-1)?.body).toMatchObject({ seed_type: 'person', seed_value: '嘉宾7' });
  expect(field('访谈/人物/公司/主题').value).toBe('嘉宾7');
  expect(document.querySelector('[aria-label=展开路径]')?.textContent).toBe(
    '嘉宾2嘉宾3嘉宾4嘉宾5嘉宾6嘉宾7',
  );
  expect(shown()).toContain('当前结果：已沿「嘉宾7」展开二跳图谱');
});

test.each([
  ['', false],
  [', also after a look at another tab', true],
])('an answer about an older graph is dropped%s', async (_where, looksAway) => {
  const lookAway = await open();
  await pressAndSettle(BUILD);
  // Held open until a newer graph has been built, so that the candidates of the old one arrive
  // last.
  const late = deferred();
  stubService({ '*/stock-candidates': late.promise });
  await press('生成选股线索');
  if (looksAway) await lookAway();
  await type('访谈/人物/公司/主题', '储能');
  await press(BUILD);
  await eventually(() => expect(shown()).toContain('最近生成储能'));
  late.resolve({ success: true, data: { candidates: [{ company_name: '旧图谱的公司' }] } });
  await settled();
  expect(shown()).not.toContain('旧图谱的公司');
});

test('an unsuccessful answer says why, and shows no graph', async () => {
  await open();
  await type('访谈/人物/公司/主题', '储能');
  await pressAndSettle(BUILD);
  // The data is present, though empty, so the refusal has to come from success and error and not
  // from missing data. The earlier graph disappears, while the card of the last seed stays.
  stubService({ '*/generate': { success: false, error: '该行业暂无访谈', data: {} } });
  await pressAndSettle(BUILD);
  expect(shown()).toMatch(/该行业暂无访谈.*最近生成储能.*等待访谈图谱/);
});

// "港股 / US" fits two patterns and gives HK, because Hong Kong is tested first. Where false is
// expected, no pattern matches, and without isWorkflowMarket the code would have been 'A'.
test.each([
  ['Nasdaq', 'US'],
  ['us股', 'US'],
  ['USA', 'US'],
  ['港股 / US', 'HK'],
  ['A股', 'A'],
  ['China', 'A'],
  ['AUSTRALIA', false],
  ['', false],
])('the market "%s"', (market, code) =>
  expect(isWorkflowMarket(market) && candidateMarketCode(market)).toBe(code),
);
