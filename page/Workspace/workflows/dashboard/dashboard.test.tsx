/*
 * Runs the whole dashboard panel against a stubbed service and a fake socket, and judges it by the
 * text, headings and buttons on the page and by the requests it sent. A test sets its answers with
 * stubService, opens the panel, acts, waits until things have settled and then looks. Calling
 * stubService again puts new answers in place and returns a fresh record of requests. The fake
 * socket exists only after the panel has connected, so events can be told only after open.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { eventually, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, settled, signIn } from '#page/testing/open-panel.tsx';
import { deferred, noConnection, refusal, stubService } from '#page/testing/stub-service.ts';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';

/**
 * The star takes the place of the agent, so a stub holds for whichever engine the panel asks.
 */
const ENGINE = '/api/*/workflow-os';
const open = () => openPanel('dashboard', 'tax-agency');
const headings = () => [...document.querySelectorAll('h2')].map((one) => one.textContent);
/**
 * Finds the first button that contains the text. The exclamation mark only quiets the type
 * checker: without a match the result is undefined, which some tests expect.
 */
const button = (text: string) =>
  [...document.querySelectorAll('button')].find((one) => one.textContent.includes(text))!;
const click = async (text: string) => {
  await act(async () => button(text).click());
  await settled();
};

/** The engine's socket, which says only what a test makes it say. */
let socket: FakeSocket;
/**
 * An EventTarget is enough for listeners to be added and called. It reports neither open nor close
 * by itself, so the panel counts as not connected until a test tells it otherwise.
 */
class FakeSocket extends EventTarget {
  url: string;
  constructor(url: string) {
    super();
    this.url = url;
  }
  close = vi.fn<() => void>();
}
/**
 * A plain Event takes no data or code in its constructor, so these are assigned to it afterwards:
 * { code: 4003 } becomes event.code.
 */
const tell = (kind: string, members = {}) =>
  act(async () => void socket.dispatchEvent(Object.assign(new Event(kind), members)));
const report = async (event: object) => {
  await tell('message', { data: JSON.stringify(event) });
  await settled();
};

beforeEach(() => {
  // A function called with new that returns an object yields that object, so the panel gets the
  // FakeSocket and the test keeps hold of the same one. An arrow function could not be called with
  // new.
  vi.stubGlobal('WebSocket', function connect(url: string) {
    socket = new FakeSocket(url);
    return socket;
  });
});
// Puts back the real clock and WebSocket, lest they leak into the next test.
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/**
 * The least that counts as a busy engine: one instance in total brings up the overview, and one
 * active keeps the polling going.
 */
const running = {
  summary: { active: 1 },
  active_instances: [{ instance_id: 'i1', workflow_name: '月结', status: 'running' }],
  data_flywheel: { total_instances: 1 },
};

test('a start under way is still to be seen after a look at another tab, and made once', async () => {
  const lookAway = await open();
  // The answer is held back so that the start is still pending while the tab is left and seen
  // again.
  const answer = deferred();
  const sent = stubService({ 'POST *': answer.promise });
  await press('一键启动');
  await lookAway();
  expect(button('启动中')).toBeDefined();
  // This click meets a start that is already under way, and must not send a second POST.
  await act(async () => button('启动中').click());
  answer.resolve(new Response('ok'));
  await settled();
  expect(sent.filter(({ method }) => method === 'POST')).toHaveLength(1);
  expect(button('启动中')).toBeUndefined();
});

test('a started template unfolds, and only the events that concern a part load it again', async () => {
  const sent = stubService();
  await open();
  // The panel was opened for tax-agency, whose engine is finance, so the socket goes to finance.
  expect(socket.url).toMatch(/\/ws\/finance\/events\?user_id=.+&device_id=.+&token=.+/);
  await click('一键启动');
  expect(sent.find(({ path }) => path.endsWith('/start'))?.body).toEqual({
    user_id: 'current_user',
    solution_id: 'finance',
  });
  expect(shown()).toContain('步骤进度');
  expect(shown(), 'nothing to export yet').not.toContain('ZIP 全包');

  // The start unfolded the new instance, so the last request for an instance ends in its id.
  const id = sent
    .findLast(({ path }) => path.includes('/instances/'))!
    .path.split('/')
    .pop();
  // A new stub for each event records only what that event caused. In
  // /api/finance/workflow-os/dashboard the piece at index 4 is dashboard, as the leading slash
  // makes an empty first piece. Sorting makes the order of the requests irrelevant.
  const asked = async (event: object) => {
    const requests = stubService();
    await report(event);
    return requests.map(({ path }) => path.split('/')[4]!).toSorted();
  };
  expect(await asked({ type: 'ping' })).toEqual([]);
  expect(await asked({ type: 'workflow.created' })).toEqual(['dashboard']);
  // The instance is loaded again because its id is the one unfolded; the event below is about
  // another, and so leaves it alone.
  expect(await asked({ type: 'workflow.step', data: { instance_id: id } })).toEqual([
    'dashboard',
    'instances',
  ]);
  expect(
    await asked({ type: 'workflow.approval_requested', data: { instance_id: 'other' } }),
  ).toEqual(['approvals', 'dashboard']);
});

test('an event during the first load is not lost', async () => {
  const early = deferred();
  // Read anew for each request: the first one waits for early, a later one gets whatever detail
  // holds by then.
  let detail: unknown = early.promise;
  stubService({ [`${ENGINE}/dashboard`]: running, [`${ENGINE}/instances/i1`]: () => detail });
  await open();
  await act(async () => button('月结').click());
  await eventually(() => expect(shown()).toContain('加载详情...'));
  detail = { status: 'completed' };
  await tell('message', {
    data: JSON.stringify({ type: 'workflow.completed', data: { instance_id: 'i1' } }),
  });
  // The first answer arrives after the event and is out of date. If it were kept, the instance
  // would still read as running and offer no export.
  early.resolve({ status: 'running' });
  await settled();
  expect(shown()).toContain('ZIP 全包');
});

test('a canary is released and rolled back, and a workflow across agents starts', async () => {
  await open();
  // The helper clicks the first match, so the rollback settles one canary and the full release
  // then finds the other. After both, none is left.
  await click('回滚');
  expect(shown()).toContain('增值税申报准备v1.1.0');
  await click('全量');
  expect(shown()).toContain('月度经营报告v1.3.0');
  expect(shown()).not.toContain('灰度');
  await click('启动');
  expect(shown()).toMatch(/活跃工作流.*辞退方案会审.*步骤进度/);
});

test('a double click decides one approval, not the next one too', async () => {
  // The list and the decision share this array: each POST takes one approval off, so the reload
  // that follows shows what is left.
  const pending = [1, 2].map((n) => ({ instance_id: `i${n}`, step_id: 's' }));
  stubService({
    [`${ENGINE}/approvals/pending`]: { pending },
    [`POST ${ENGINE}/instances/*`]: () => pending.shift(),
  });
  await open();
  for (const detail of [1, 2]) {
    await act(async () => {
      // The detail of a click event is its place in a series, so the second click of a double
      // click carries 2. By then the next approval has moved under the pointer, and its button
      // must ignore that click. One of two approvals therefore remains.
      button('批准执行').dispatchEvent(new MouseEvent('click', { bubbles: true, detail }));
    });
    await settled();
  }
  expect(headings()).toContain('⚠ 待审批 (1)');
});

test('an engine with nothing to show points to the chat', async () => {
  // An empty object for each request has no lists and no instances, so the sections stay away and
  // the hint is shown.
  stubService({ [`${ENGINE}/*`]: {} });
  await open();
  expect(shown()).toMatch(/还没有工作流.*开始对话/);
  expect(headings()).not.toContain('工作流市场');
});

test('a late step is named, and the record that somebody changed', async () => {
  // The id is longer than the 12 characters that the row shows, so the last part, -001, is cut
  // off.
  const entry = { actor_id: '王', resource_type: 'instance', resource_id: 'wfi-20261228-001' };
  stubService({
    [`${ENGINE}/dashboard`]: running,
    [`${ENGINE}/sla/dashboard`]: {
      active_trackers: 1,
      trackers: [{ instance_id: 'i1', step_id: 'review_vouchers' }],
    },
    [`${ENGINE}/audit/logs`]: { entries: [entry] },
  });
  await open();
  expect(shown()).toContain('review_vouchers月结');
  expect(shown()).toContain('王 · 工作流/wfi-20261228');
});

test('an instance from the chat is unfolded, whichever engine runs it and however long ago it ended', async () => {
  // Six ended instances, with the wanted one last, so that it would be missing if only the first
  // few were shown.
  const ended = [1, 2, 3, 4, 5, 6].map((id) => ({
    instance_id: `i${id}`,
    workflow_name: `流程${id}`,
  }));
  const sent = stubService({
    '/api/hr/workflow-os/dashboard': {
      recent_completed: ended,
      data_flywheel: { total_instances: 6 },
    },
    '/api/hr/workflow-os/instances/*': { steps: [{ step_name: '核对考勤' }] },
  });
  await signIn();
  const { navigateToInstance } = WorkspaceNavStore.getState();
  // Asked for before the panel is mounted, so the wish must wait in the store. The second call
  // comes while the panel is open, and both have to work.
  navigateToInstance({ engine: 'hr', instanceId: 'i6' });
  await open();
  expect(shown()).toMatch(/流程5.*流程6.*核对考勤/);
  await act(async () => navigateToInstance({ engine: 'hr', instanceId: 'i2' }));
  await settled();
  expect(sent.at(-1)?.path).toBe('/api/hr/workflow-os/instances/i2');
});

test('what is open is polled while the socket is down and something runs', async () => {
  // Only the interval functions are faked. Timeouts stay real, so code that waits on them still
  // gets on.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  let answer: object = running;
  const pending: object[] = [];
  const sent = stubService({
    [`${ENGINE}/dashboard`]: () => answer,
    [`${ENGINE}/approvals/pending`]: () => ({ pending }),
    [`${ENGINE}/instances/i1`]: { status: 'running', steps: [{ status: 'pending' }] },
    // Follows the dashboard by identity: the rate is 0 as long as the answer is the running
    // object, and 1 once it has been replaced.
    [`${ENGINE}/analytics/overview`]: () => ({
      total_executions: 1,
      success_rate: answer === running ? 0 : 1,
    }),
  });
  await open();
  await click('月结');
  const polledIn5Seconds = async () => {
    // Emptied in place, because the stub goes on writing to this very array.
    sent.length = 0;
    await act(async () => void vi.advanceTimersByTime(5000));
    await settled();
    return sent.map(({ path }) => path.split('/').at(-1));
  };
  await tell('open');
  // With an open socket there is nothing to poll, though an instance is active.
  expect(await polledIn5Seconds()).toEqual([]);
  await tell('close', { code: 4003 });
  expect(document.querySelector('[title="自动刷新模式（每 5 秒）"]')).not.toBeNull();
  pending.push({ instance_id: 'i1', step_id: 's1', workflow_name: '月结', step_name: '复核' });
  // Only the dashboard, the approvals and the unfolded instance are polled; the other parts are
  // left alone.
  expect(await polledIn5Seconds()).toEqual(['dashboard', 'pending', 'i1']);
  expect(shown()).toContain('步骤「复核」需要您的审批确认✓ 批准执行');
  expect(shown()).toMatch(/成功率0%.*步骤进度.*未开始/);
  expect(shown()).not.toContain('草稿');
  // The panel still believes that something runs, so one more poll goes out and learns that
  // nothing does. That change also loads the figures again, and the next five seconds bring no
  // request.
  answer = { ...running, summary: { active: 0 } };
  await polledIn5Seconds();
  expect(shown(), 'the figures follow').toContain('成功率100%');
  expect(await polledIn5Seconds()).toEqual([]);
});

test('a failing request costs only its own section, and can be tried again', async () => {
  stubService({ [`${ENGINE}/webhooks`]: refusal(500, '维护中') });
  await open();
  // Taken while the webhooks fail, so that the comparison at the end shows which heading came
  // back, and that no other was missing.
  const without = headings();
  expect(shown()).toContain('Webhook 触发器加载失败：维护中');
  // Three failed retries in a row must not pause the engine, or the fourth, which gets a good
  // answer, would not go through.
  for (let tries = 0; tries < 3; tries++) await click('重试');
  stubService();
  await click('重试');
  expect(headings().filter((one) => !without.includes(one))).toEqual(['Webhook 触发器']);
  expect(shown()).not.toContain('加载失败');
});

test('without the dashboard the loading ends, and approvals can still be decided', async () => {
  const pending = [{ instance_id: 'i1', step_id: 's1', workflow_name: '月结', step_name: '复核' }];
  // Read at each decision, so the first is refused and the second can be held back.
  let decision: unknown = refusal(409, '这一步已经处理过');
  const sent = stubService({
    [`${ENGINE}/dashboard`]: noConnection,
    [`${ENGINE}/approvals/pending`]: { pending },
    [`${ENGINE}/instances/i1/steps/s1/approve`]: () => decision,
  });
  await open();
  expect(shown()).toContain('工作流概览加载失败：网络连接失败');
  // A failed dashboard counts as an end of loading, just as an answer does.
  expect(document.querySelector('[aria-label=加载中]')).toBeNull();

  await click('批准执行');
  expect(shown()).toContain('这一步已经处理过');
  const answer = deferred();
  decision = answer.promise;
  await press('✕ 驳回');
  // Both buttons of the approval are busy, so the opposite decision cannot be sent meanwhile.
  await eventually(() => expect(shown()).toContain('处理中...处理中...'));
  // Emptied before the answer is released, since the list is loaded again after the decision and
  // must then find nothing.
  pending.length = 0;
  answer.resolve({});
  await settled();
  expect(sent.findLast(({ method }) => method === 'POST')?.body).toEqual({
    approved: false,
    decided_by: 'current_user',
    note: '',
  });
  expect(shown()).not.toContain('需要您的审批确认');
});

test('answers full of gaps show no raw values', async () => {
  // A name that is no text, words that match members which plain objects inherit, a step without
  // fields, a date that cannot be read, and an entry that is null.
  const odd = [
    { name: {}, status: 'constructor', type: 'toString', steps: [{}], next_run: '明天' },
    null,
  ];
  // The names under which the various answers carry their lists. One object with all of them can
  // then answer each path.
  const lists = [
    'templates',
    'schedules',
    'pending',
    'workflows',
    'entries',
    'members',
    'items',
    'trackers',
    'recommendations',
    'active_instances',
    'recent_deliverables',
  ];
  stubService({
    [`${ENGINE}/webhooks`]: odd,
    [`${ENGINE}/*`]: {
      ...Object.fromEntries(lists.map((key) => [key, odd])),
      data_flywheel: { total_instances: 1, total_hours_saved: null },
      active_trackers: 1,
      total_executions: 1,
      total_workflows_completed: 1,
    },
  });
  await open();
  expect(shown()).toContain('节省工时0h');
  expect(shown()).toContain('草稿');
  expect(shown()).not.toMatch(/undefined|NaN|null|object|Invalid|加载失败/);
});

test('a webhook leaves the list only when the engine has deleted it', async () => {
  await open();
  const remove = async () => {
    await press('删除');
    await eventually(() => expect(shown()).toContain('确认删除 Webhook "收到新文件（演示）"？'));
    await press('删除 Webhook');
    await settled();
  };
  // The refusal must leave the row where it is and tell the reason. Only the second attempt, with
  // the default answers, may remove it.
  stubService({ [`DELETE ${ENGINE}/webhooks/*`]: refusal(403, '没有权限') });
  await remove();
  expect(shown()).toMatch(/收到新文件.*没有权限/);
  stubService();
  await remove();
  expect(shown()).not.toContain('收到新文件');
});

test('the market shows the newest search, and keeps it when the next one fails', async () => {
  await open();
  const slow = deferred();
  // Answers by search text: 发 is held back, 发票 comes at once, and a text that is not listed finds
  // no connection.
  const answers: Record<string, unknown> = {
    发: slow.promise,
    发票: { items: [{ listing_id: 'listing-1', title: '新的', avg_rating: 3.5 }] },
  };
  stubService({
    [`${ENGINE}/marketplace/search`]: ({ query }) => answers[query['q']!] ?? noConnection,
  });
  await type('搜索模板', '发');
  await type('搜索模板', '发票');
  // An average of 3.5 is shown with four stars, next to the exact figure.
  await eventually(() => expect(shown()).toContain('新的★★★★ 3.5'));
  // The older search answers last, and its hits must not take the place of the newer ones.
  slow.resolve({ items: [{ title: '过时的' }] });
  await settled();
  expect(shown()).not.toContain('过时的');
  // This search has no connection; the failure is told while the earlier hits stay on the page.
  await type('搜索模板', '发票查');
  await settled();
  expect(shown()).toMatch(/模板搜索失败.*新的/);

  stubService({ [`${ENGINE}/marketplace/search`]: refusal(500) });
  // Three refused searches in a row, after which the install must still reach the engine.
  for (const search of ['合', '合同', '合同审']) {
    await type('搜索模板', search);
    await settled();
  }
  await click('安装');
  expect(shown(), 'refused searches do not pause the engine').toContain('安装成功');
});

test('a notification counts as read once, also when the engine is out of reach', async () => {
  stubService({
    [`GET ${ENGINE}/notifications`]: {
      notifications: [{ notification_id: 'n1', title: '月结已完成' }],
      unread: 100,
    },
    [`POST ${ENGINE}/notifications/*`]: noConnection,
  });
  await open();
  expect(shown()).toContain('99+');
  await press('通知');
  expect(headings()).toContain('通知 (100)');
  // Both clicks fall into one act, before the row is drawn again as read. Two requests may go out
  // and fail, yet the count drops once, from 100 to 99.
  await act(async () => {
    button('月结已完成').click();
    button('月结已完成').click();
  });
  await settled();
  expect(headings()).toContain('通知 (99)');
  await click('全部已读');
  // At 0 the number in brackets is dropped, and only the space before it remains.
  expect(headings()).toContain('通知 ');
});
