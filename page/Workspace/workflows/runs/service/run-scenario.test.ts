/*
 * Holds the run of one scenario to its order of requests, its answer and its failures, with the
 * service replaced by stubbed routes. `run` passes one fixed scenario that has an endpoint of its
 * own, so a run can reach three places: that endpoint, the solution and the expert. The list that
 * `stubService` returns records what was sent, and its length shows where a run stopped. The first
 * table checks the extraction of answers alone, without a request.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { SOLUTIONS, type Scenario } from '#page/solutions/index.ts';
import { signIn } from '#page/testing/open-panel.tsx';
import { noAnswer, noConnection, refusal, stubService } from '#page/testing/stub-service.ts';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import { extractAnswerText } from './answers.ts';
import { runScenario } from './run-scenario.ts';

const SCENARIO: Scenario = {
  ...SOLUTIONS[0]!.scenarios![0]!,
  prompt: '提问',
  expert: 'invest.investment_analyst',
  workflowId: 'deep',
  apiEndpoint: '/api/own?live=true',
};
const run = (query = '', signal?: AbortSignal) =>
  runScenario('s', SCENARIO, query, { signal, clientRunId: 'run-1' });

afterEach(() => {
  vi.useRealTimers();
  WorkspaceNavStore.setState({ selectedStock: null });
});

// An empty text is passed over for the next known name, so 乙 is taken from `text` before 丙 from
// `content`. `{ total: 0 }` comes back as indented JSON, but `success: false` gives nothing, even
// beside an old report.
test.each([
  ['正文', '正文'],
  ['', undefined],
  [7, undefined],
  [{ answer: '', text: '乙', content: '丙' }, '乙'],
  [{ success: true, data: { summary: '摘要' } }, '摘要'],
  [
    { success: true, data: { report: '', summary: '摘要' } },
    '{\n  "report": "",\n  "summary": "摘要"\n}',
  ],
  [
    { success: true, data: { recommendation: '持有', signal: 'BUY', scores: { a: 1 } } },
    '## 宏观信号: BUY\n\n## 评分\n{\n  "a": 1\n}\n\n## 建议\n持有',
  ],
  [{ total: 0 }, '{\n  "total": 0\n}'],
  [{ success: false, data: { report: '旧数据' } }, undefined],
  [{ error: '额度不足' }, undefined],
  [{ answer: null }, undefined],
])('the answer in %j', (reply, answer) => {
  expect(extractAnswerText(reply)).toBe(answer);
});

test('its own endpoint is told the stock: the typed one, else the selected one', async () => {
  const sent = stubService({ '*': { answer: '甲' } });
  await run();
  WorkspaceNavStore.setState({ selectedStock: { name: '比亚迪', ticker: '002594', market: 'A' } });
  await run();
  await run(' A&B ');
  // `live` stands in the scenario's address and must survive the fields added to it. The first run
  // has neither typed text nor a selected stock, so no `stock_query` is expected.
  const always = { live: 'true', client_run_id: 'run-1' };
  expect(sent.map(({ query }) => query)).toEqual([
    always,
    { ...always, stock_query: '比亚迪（002594）' },
    { ...always, stock_query: 'A&B' },
  ]);
});

test('an own endpoint that takes a POST is sent the request, else the prompt', async () => {
  const sent = stubService({ 'POST *': { answer: '甲' } });
  for (const query of ['补充', ''])
    await runScenario('s', { ...SCENARIO, apiMethod: 'POST' }, query, { clientRunId: 'run-1' });
  expect(sent).toMatchObject([
    { path: '/api/own', body: { query: '补充', client_run_id: 'run-1' } },
    { path: '/api/own', body: { query: '提问' } },
  ]);
});

test('then the solution is asked, then the expert', async () => {
  const sent = stubService({
    '/api/own': noConnection,
    '*/ask': refusal(403),
    '/api/invest/consult': { text: '甲' },
  });
  expect(await run('补充')).toMatchObject({ success: true, answer: '甲' });
  // The first request, to the own endpoint, is left out. The expert's name is split at its dot:
  // `invest` goes into the address, `investment_analyst` into the body.
  expect(sent.slice(1).map(({ body }) => body)).toMatchObject([
    { query: '提问\n\n补充', expert_hint: 'invest.investment_analyst', workflow_hint: 'deep' },
    { question: '提问\n\n补充', expert_id: 'investment_analyst', client_run_id: 'run-1' },
  ]);
});

// The last column counts requests. A refusal or an empty result at the solution leads on to the
// expert, which makes three; a lost connection or an unreadable reply there ends the run at two.
test.each([
  [{ '*': { success: false, answer: '额度不足' } }, 'failed 服务没有给出结果', 3],
  [{ '*/ask': refusal(502), '*': refusal(404) }, 'service 后端处理异常', 3],
  [{ '*': noConnection }, 'network 无法连接到后端服务', 2],
  [{ '*': () => new Response('<html>') }, 'failed 服务返回的数据无法识别', 2],
  [{ '*': noAnswer }, 'timeout 连接超时或已取消', 1],
  // The limit is for all requests together.
  [
    { '*': () => new Promise((late) => setTimeout(late, 50_000, refusal(500))) },
    'timeout 连接超时或已取消',
    2,
  ],
])('a failure is a result: %#', async (routes, error, requests) => {
  vi.useFakeTimers();
  const sent = stubService(routes);
  const running = run();
  // This is the whole limit of a run. In the last row the own endpoint refuses at 50 s and the
  // solution would at 100 s, so the run is cut off in its second request.
  await vi.advanceTimersByTimeAsync(90_000);
  const { success, error: { kind, text } = {} } = await running;
  expect([success, `${kind} ${text}`]).toEqual([false, error]);
  expect(sent).toHaveLength(requests);
});

test('a cancelled run has no error', async () => {
  stubService({ '*': noAnswer });
  const cancel = new AbortController();
  const running = run('', cancel.signal);
  cancel.abort();
  expect(await running).toEqual({ success: false, durationMs: expect.any(Number) });
});

test('the local service answers every scenario at the first request', async () => {
  await signIn();
  for (const { id, scenarios = [] } of SOLUTIONS) {
    const sent = stubService();
    const results = await Promise.all(scenarios.map((scenario) => runScenario(id, scenario, '')));
    expect(results.filter(({ success }) => !success)).toEqual([]);
    // As many requests as scenarios means that no run had to fall back on a second place.
    expect(sent).toHaveLength(scenarios.length);
  }
});
