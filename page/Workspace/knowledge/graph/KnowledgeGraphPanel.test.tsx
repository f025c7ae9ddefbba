/*
 * Tests the graph panel from the outside, by typing, pressing and reading what is on the screen,
 * against stubbed answers of the service. The last table of cases skips the screen and checks how
 * the raw answer about neighbours becomes a list. A stub must be in place before the step whose
 * requests it should answer or count.
 */
import { act } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { eventually, field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, settled } from '#page/testing/open-panel.tsx';
import { deferred, refusal, stubService } from '#page/testing/stub-service.ts';
import { fetchGraphNodeDetail } from './api.ts';

const title = () => document.querySelector('h1')?.textContent;
/**
 * The cells of a row run together without a space: a name, its type and the relation read as
 * 海桥材料公司供应 ←.
 */
const rows = () => [...document.querySelectorAll('tbody tr')].map((row) => row.textContent);

async function open(name: string): Promise<void> {
  await press(name);
  await settled();
}

test('from a search to a node, on to its neighbour and its community, and back', async () => {
  await openPanel('knowledge-graph');
  expect(shown()).toContain('知识社区 (5)');
  await type('搜索节点', '示例锂');
  await eventually(() => expect(shown()).toContain('搜索结果 (1)'));
  await open('示例锂能');
  expect(rows()).toEqual(expect.arrayContaining(['海桥材料公司供应 ←', '示例汽车公司供应 →']));
  await open('示例机器人');
  await open('工业自动化');
  await type('过滤节点', '政策');
  expect(rows()).toEqual(['设备更新贴息政策度 1']);
  await open('设备更新贴息');

  // Stubbed only now, so that sent holds just the requests made on the way back. It has to stay
  // empty: both earlier views return without asking the service again.
  const sent = stubService();
  await press('← 返回');
  // The filter of a community starts empty again, while the search text two steps back is still
  // there.
  expect([title(), field('过滤节点').value]).toEqual(['工业自动化', '']);
  await press('← 返回');
  expect([title(), field('搜索节点').value]).toEqual(['行业知识图谱', '示例锂']);
  expect(sent).toEqual([]);
});

// Three texts are typed, but only two searches may go out.
test('one search for each pause in typing; a late answer and an empty field show nothing', async () => {
  await openPanel('knowledge-graph');
  const late = deferred();
  const sent = stubService({
    '/api/graph/search': ({ query }) =>
      query['q'] === 'abc' ? late.promise : { results: [{ id: '新的' }] },
  });
  // The clock is faked only after the panel has loaded, and the real one is back before eventually
  // is used below.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  async function typeAndWait(text: string, ms: number): Promise<void> {
    await type('搜索节点', text);
    await act(() => vi.advanceTimersByTimeAsync(ms));
  }
  // One millisecond short of the pause, so ab is never searched. The next text starts the wait
  // afresh, and abc goes out after its full 400 ms.
  await typeAndWait('ab', 399);
  await typeAndWait('abc', 400);
  await typeAndWait('新', 400);
  await act(() => vi.advanceTimersByTimeAsync(1));
  vi.useRealTimers();
  // The answer to abc arrives after the one to 新 and must not replace it. The row reads 新的unknown
  // because a node with only an id uses it as its label and has the type unknown.
  late.resolve({ results: [{ id: '旧的' }] });
  await eventually(() => expect(rows()).toEqual(['新的unknown']));
  // A single space counts as empty: the results go away and, as the list of queries shows, no
  // third request is made.
  await type('搜索节点', ' ');
  await eventually(() => expect(shown()).not.toContain('搜索结果'));
  expect(sent.map(({ query }) => query)).toEqual([
    { q: 'abc', limit: '30' },
    { q: '新', limit: '30' },
  ]);
});

// A missing graph and a failed load must read differently: a 404 or a web page means there is no
// graph, a 500 or 401 is an error with a retry. For the figures, 10 nodes and 15 edges give 2 × 15
// / 10 = 3.0. In the last case 板块 #79 节点 is the community 板块 #7 followed by its size, 9 节点, and
// the fourth top node is left out.
test.each([
  [{ '/api/graph/health': { loaded: false } }, '知识图谱服务不可用知识图谱数据尚未加载'],
  [{ '/api/graph/health': refusal(404) }, '知识图谱服务不可用知识图谱数据尚未加载'],
  [{ '/api/graph/health': () => new Response('<html>') }, '知识图谱服务不可用知识图谱数据尚未加载'],
  [{ '/api/graph/health': refusal(500, '维护中') }, '知识图谱加载失败维护中重试'],
  [{ '/api/graph/health': refusal(401) }, '知识图谱加载失败请求失败 (401)，请重新登录重试'],
  [{ '/api/graph/communities': refusal(500) }, '知识社区加载失败 (500)'],
  [{ '/api/graph/stats': { nodes: 10, edges: 15 } }, '节点10边15社区0平均度3.0'],
  [{ '/api/graph/stats': null }, '平均度0.0'],
  [
    { '/api/graph/communities': [{ id: 7, size: 9, top_nodes: ['甲', '乙', '丙', '丁'] }] },
    '板块 #79 节点甲, 乙, 丙',
  ],
])('the overview of %j', async (answers, expected) => {
  stubService(answers);
  await openPanel('knowledge-graph');
  expect(shown()).toContain(expected);
});

// The node comes without a community, so its chip reads 板块 #-1, and its refused neighbours leave
// an empty list instead of an error. Opening that community fails, and the message is added behind
// a view that is otherwise unchanged.
test('what can not be opened says so and leaves the view as it is', async () => {
  stubService({ '/api/graph/node/*': { id: '孤点' }, '/api/graph/neighbors/*': refusal(500) });
  await openPanel('knowledge-graph');
  await open('半导体');
  await open('示例晶圆');
  const before = shown();
  expect(before).toContain('无关联节点');
  await open('板块 #-1');
  expect(shown()).toContain(`${before}无法打开：`);
});

test('a failed search is told from one without results', async () => {
  stubService({ '/api/graph/search': refusal(503, '索引重建中') });
  await openPanel('knowledge-graph');
  await type('搜索节点', '锂');
  await eventually(() => expect(shown()).toContain('搜索失败：索引重建中'));
});

// In the first case, the edge between b and c is dropped because it doesn't touch a/1, and the one
// to missing because no such node came along. The relation of c is taken from type, as relation is
// absent. Without edges, both nodes are listed with an empty relation, hence the two spaces.
test.each([
  {
    edges: [
      { source: 'a/1', target: 'b', relation: '供应' },
      { source: 'c', target: 'a/1', type: '持股' },
      { source: 'b', target: 'c', relation: '邻居之间' },
      { source: 'a/1', target: 'missing' },
    ],
    listed: ['b 供应 outgoing', 'c 持股 incoming'],
  },
  { edges: [], listed: ['b  outgoing', 'c  outgoing'] },
])('neighbours are $listed', async ({ edges, listed }) => {
  // The slash in the id has to reach the service as %2F, or it would split the path into one more
  // segment.
  stubService({
    '/api/graph/node/a%2F1': { id: 'a/1' },
    '/api/graph/neighbors/a%2F1': { nodes: [{ id: 'a/1' }, { id: 'b' }, { id: 'c' }], edges },
  });
  const { neighbors } = await fetchGraphNodeDetail('a/1');
  expect(neighbors.map((one) => `${one.node.id} ${one.edge_type} ${one.direction}`)).toEqual(
    listed,
  );
});
