/*
 * Drives the dispatch back end through its `dispatch:` channels and watches both ends of the link:
 * the hub, which is the local service or a bare socket server, and the page, which is a
 * `MemoryWindow`. An HTTP server plays the agents and parks each request in `asked`, so a test
 * decides when a task finishes by replying to it. The platform, the window, `asked` and `logged`
 * are shared by the whole module, so the tests must run one after another. Setup empties that
 * state before each test, and teardown destroys the link and clears the faults after it.
 */
import { once } from 'node:events';
import { createServer, type ServerResponse } from 'node:http';
import { Socket, type AddressInfo } from 'node:net';
import { json } from 'node:stream/consumers';
import { setTimeout as wait } from 'node:timers/promises';
import { afterEach, beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { WebSocketServer, type WebSocket } from 'ws';
import type {
  DispatchConfig,
  DispatchResult,
  DispatchStatus,
  DispatchStatusEvent,
} from '#bridge/automation/dispatch.ts';
import { testService } from '#local-service/core/testing.ts';
import type { Dispatch } from '#local-service/routes/dispatch/records.ts';
import {
  destroyDispatch,
  setDispatchMainWindow,
  setupDispatchIPC,
} from '#main/automation/dispatch/channels.ts';
import { usePlatform } from '#main/platform/index.ts';
import { memoryPlatform } from '#main/platform/memory.ts';
import { MemoryWindow } from '#main/platform/memory-window.ts';
import { AGENT_PORTS } from '#main/support/service-address.ts';

// The back end's link against the local service as its hub, with an agent that answers when the test says so.

vi.mock('node:os', async (real) => ({ ...(await real()), hostname: () => '财务部电脑' }));

const signIn = testService();
const desktop = memoryPlatform();
/**
 * Requests to the agent in order of arrival, each with its reply still open. The array is emptied
 * in place between tests, because the agent's handler keeps pushing into this same one.
 */
const asked: { path: string | undefined; body: unknown; reply: ServerResponse }[] = [];
let window: MemoryWindow;
let logged: string[];

const call = <Result>(action: string, ...args: unknown[]) =>
  desktop.call(`dispatch:${action}`, ...args) as Promise<Result>;
/**
 * Retries every 5 ms for up to 15 seconds, so a check has to be repeatable and must not change
 * what it looks at.
 */
const soon = (check: () => unknown) => vi.waitFor(check, { timeout: 15_000, interval: 5 });
const statuses = () => window.sent('dispatch:statusChange') as DispatchStatusEvent[];
const reaches = (status: string) =>
  soon(async () => expect(await call<DispatchStatus>('status')).toMatchObject({ status }));

/**
 * `at` counts from 0 over the current test, so `question(1)` waits for a second request even if
 * the first has never been answered.
 */
async function question(at: number) {
  await soon(() => expect(asked.length).toBeGreaterThan(at));
  return asked[at]!;
}
/**
 * The text is the one that `hubHasResult` looks for. A task left unanswered therefore can't
 * satisfy that check by accident.
 */
const answer = async (at: number) => (await question(at)).reply.end('{"answer":"赔偿金为 2N"}');

/** A fresh account has one task waiting. */
function user() {
  const { service, token, get } = signIn();
  const history = async () =>
    (await get<{ dispatches: Dispatch[] }>('/api/v1/dispatch/history/list')).dispatches;
  return {
    service,
    token,
    get,
    history,
    link: (more: Partial<DispatchConfig> = {}) =>
      call('configure', {
        wsUrl: `${service.origin.replace('http', 'ws')}/ws/dispatch`,
        apiBaseUrl: `${service.origin}/api/v1`,
        authToken: token,
        pollIntervalMs: 10,
        reconnectIntervalMs: 1,
        ...more,
      }),
    hubHasResult: () =>
      soon(async () =>
        expect((await history())[0]).toMatchObject({
          status: 'completed',
          result_summary: '赔偿金为 2N',
        }),
      ),
  };
}

/** A hub that says only what the test tells it to, and closes on large messages. Uploads are answered by `replies` in turn. */
async function bareHub({ autoPong = true, replies = [] as number[] } = {}) {
  const sockets: WebSocket[] = [];
  const heard: unknown[] = [];
  const uploads: DispatchResult[] = [];
  const server = createServer((req, reply) => {
    // Polls find an empty list here, so a task can only arrive over the socket.
    if (req.method === 'GET') {
      reply.end('{"requests":[]}');
      return;
    }
    // The body is recorded before the status is chosen, so refused uploads count as well.
    // `replies` is used up from the front and then gives way to 200: with `[503, 200]` the first
    // upload fails and all later ones succeed.
    void json(req).then((body) => {
      uploads.push(body as DispatchResult);
      reply.writeHead(replies.shift() ?? 200).end();
    });
  }).listen(0, '127.0.0.1');
  // A message above 10,000 bytes makes `ws` raise an error on the socket and close it. The empty
  // error listener is needed, since an unhandled `error` event would throw in the test process.
  new WebSocketServer({ server, autoPong, maxPayload: 10_000 }).on('connection', (socket) => {
    socket.on('error', () => {});
    sockets.push(socket.on('message', (data: Buffer) => heard.push(JSON.parse(data.toString()))));
  });
  onTestFinished(() => {
    // Upgraded sockets are no longer among the connections that the HTTP server closes, so they
    // have to be terminated by themselves.
    for (const socket of sockets) socket.terminate();
    server.close().closeAllConnections();
  });
  await once(server, 'listening');
  const address = `127.0.0.1:${(server.address() as AddressInfo).port}`;
  await call('configure', {
    wsUrl: `ws://${address}`,
    apiBaseUrl: `http://${address}`,
    authToken: 'a',
    reconnectIntervalMs: 1,
  });
  // Once this holds, `sockets[0]` exists and callers can use it without waiting.
  await reaches('connected');
  return { sockets, heard, uploads };
}

// The platform has to be in place before the channels are set up, as `desktop.call` must find them
// there. The function returned at the end is run by vitest as teardown, and also drops requests
// that no test ever answered.
beforeAll(async () => {
  usePlatform(desktop.platform);
  setupDispatchIPC();
  const agent = createServer((req, reply) => {
    void json(req).then((body) => asked.push({ path: req.url, body, reply }));
  }).listen(0, '127.0.0.1');
  await once(agent, 'listening');
  const { port } = agent.address() as AddressInfo;
  // Nobody listens for `cost`.
  Object.assign(AGENT_PORTS, { finance: port, legal: port, cost: 1 });
  return () => agent.close().closeAllConnections();
});
// A new window for each test means that `window.sent` holds nothing from the test before. The
// console is silenced, but its lines are kept in `logged`, where tests look for messages and for
// leaked tokens.
beforeEach(() => {
  window = new MemoryWindow({ path: '/', title: '', width: 1, height: 1, background: '' });
  setDispatchMainWindow(window);
  asked.length = 0;
  desktop.recorded.notices.length = 0;
  logged = [];
  for (const level of ['log', 'warn', 'error'] as const)
    vi.spyOn(console, level).mockImplementation((...parts) => void logged.push(parts.join(' ')));
});
// Real timers come back first: a test that failed midway would otherwise leave the clock faked for
// the teardown and for the next test. Faults with `times: 99` would also outlast their test if
// they weren't cleared.
afterEach(async () => {
  vi.useRealTimers();
  await destroyDispatch();
  signIn().service.faults.clear();
});

test('a task comes over the socket, runs on its agent and returns to hub, page and user', async () => {
  const { link, get, history, hubHasResult } = user();
  expect(await link()).toEqual({ success: true, status: 'connecting' });
  const { body, reply } = await question(0);
  const { request_id: requestId, prompt } = (await history())[0]!;
  expect(body).toEqual({
    query: prompt,
    context: { dispatch_request_id: requestId, dispatch_source: 'pwa' },
  });
  // Asked between the question and its reply, because the load is 1 only while the task is
  // running.
  expect(await get('/api/v1/dispatch/status')).toMatchObject({
    zidever_details: [
      { device_name: expect.stringMatching(/^Kiv-Zidever-\w+-财务部电脑$/), active_load: 1 },
    ],
  });
  // The empty `answer` makes the text come from `response`, and the cost is the sum of both token
  // counts, 3 + 4 = 7.
  reply.end('{"answer":"","response":"赔偿金为 2N","tokens_in":3,"tokens_out":4}');
  await hubHasResult();
  expect(window.sent('dispatch:resultReady')).toEqual([await call('getResult', requestId)]);
  expect((await history())[0]?.token_cost).toBe(7);
  expect(desktop.recorded.notices).toMatchObject([
    { title: `[Kiv Dispatch] 远程任务: ${prompt}`, body: '来自 pwa' },
    { title: '[Kiv Dispatch] ✅ 任务完成', body: '赔偿金为 2N' },
  ]);
});

test('over a dropped socket the task is offered again, and still runs once', async () => {
  const { link, service, hubHasResult } = user();
  service.faults.add({ match: '/ws/dispatch', do: 'close', code: 1011 });
  await link();
  // The agent may answer only after the second `connected`, so the task is still unfinished when
  // the link returns and a repeated offer would meet it.
  await soon(() =>
    expect(statuses().filter(({ status }) => status === 'connected')).toHaveLength(2),
  );
  await answer(0);
  await hubHasResult();
  expect(window.sent('dispatch:requestReceived')).toHaveLength(1);
});

test('without a socket it polls, and repeats an upload that failed', async () => {
  const { link, service, token, hubHasResult } = user();
  service.faults.add({ match: '/ws/dispatch', do: 'refuse', times: 99 });
  // Two uploads are refused, so the hub can have the result only after a third attempt. The
  // garbled list of pending tasks must not stop the polling either.
  service.faults.add({ match: '*/dispatch/results', do: 'status', status: 503, times: 2 });
  service.faults.add({ match: '*/dispatch/pending', do: 'garbage' });
  await link({ maxReconnectAttempts: 0 });
  await answer(0);
  await hubHasResult();
  expect(asked).toHaveLength(1);

  // The next request with this token is refused, which has to reach the page as an `authError`
  // without the token showing up in the log.
  service.accounts.expire(token);
  await soon(() => expect(window.sent('dispatch:authError')).not.toEqual([]));
  expect(logged.join()).not.toContain(token);
});

test('while it polls it says so; once disconnected it takes no task, not even one that is on its way', async () => {
  const { link, service } = user();
  service.faults.add({ match: '/ws/dispatch', do: 'refuse', times: 99 });
  service.faults.add({ match: '*/dispatch/pending', do: 'wait', seconds: 0.5 });
  await link({ maxReconnectAttempts: 0 });
  await soon(() => expect(statuses().at(-1)).toEqual({ status: 'disconnected', polling: true }));
  // Of the two faults, the one without `times` leaves the list once a request has met it. A length
  // of 1 therefore means that a poll is being held back right now, and the disconnect falls into
  // that half second.
  await soon(() => expect(service.faults.list()).toHaveLength(1));
  await call('disconnect');
  expect(statuses().at(-1)).toEqual({ status: 'disconnected' });
  // Longer than the 500 ms for which the poll is held, so its answer has had time to arrive and be
  // ignored.
  await wait(700);
  expect(window.sent('dispatch:requestReceived')).toEqual([]);
});

test.each([
  ['that answers no more is made anew', false],
  ['that lives is kept', true],
])('a connection %s', async (_, alive) => {
  const watched = vi.spyOn(Socket.prototype, 'setTimeout');
  onTestFinished(() => watched.mockRestore());
  const { sockets } = await bareHub({ autoPong: alive });
  // Finds the client's end of the connection: `contexts` runs parallel to `calls`, so the index of
  // the last call with a positive timeout gives the socket it was made on.
  const connection = (watched.mock.contexts as Socket[])[
    watched.mock.calls.findLastIndex(([ms]) => ms > 0)
  ];
  for (let silence = 0; silence < 3; silence += 1) {
    // The listener is attached before the timeout is emitted, or a quick pong could be missed. For
    // a dead connection this is `false`, and the `await` goes straight on.
    const answered = alive && once(connection!, 'data');
    connection?.emit('timeout');
    await answered;
  }
  if (alive) expect(sockets).toHaveLength(1);
  else await soon(() => expect(sockets).toHaveLength(2));
});

test('a refused token ends the link, and the result goes out with the renewed one', async () => {
  const { link, hubHasResult } = user();
  await link({ authToken: 'expired' });
  await soon(() =>
    expect(window.sent('dispatch:authError')).toEqual([{ code: 4001, reason: '登录已过期' }]),
  );
  expect(statuses().at(-1)).toEqual({ status: 'disconnected' });
  // `send` settles only when the task has ended, so it has to run alongside the answer. Awaiting
  // it first would block until the agent's time limit.
  await Promise.all([call('send', { agentName: 'legal', prompt: '问' }), answer(0)]);

  // Should the account's own waiting task now reach the agent, nobody answers it. The completed
  // entry in the history can then only be the result that was held back.
  await link();
  await hubHasResult();
});

test('nothing of a user who signed out reaches the next one', async () => {
  const [first, next] = [user(), user()];
  first.service.faults.add({ match: '*/dispatch/results', do: 'refuse', times: 99 });
  await first.link({ wsUrl: '' });
  const [unsent, running] = [
    call('send', { prompt: '甲的机密' }),
    question(0).then(() => call('send', { prompt: '甲的另一机密' })),
  ];
  await answer(0);
  await unsent;
  await question(1);
  // The second task never gets an answer, yet `running` has to settle. With `true` the disconnect
  // must end a task under way, unlike the plain disconnect, which lets it finish.
  await call('disconnect', true);
  await running;
  expect(await call('listResults')).toEqual([]);

  await next.link();
  await answer(2);
  await next.hubHasResult();
  expect((await next.history()).map(({ source }) => source)).not.toContain('zidever');
  // One result for the first user's finished task and one for the next user's. The task that was
  // cut off reports nothing to the page.
  expect(window.sent('dispatch:resultReady')).toHaveLength(2);
});

test('disconnecting forgets the results, while a task under way still reaches the hub', async () => {
  const { link, hubHasResult } = user();
  await link();
  await question(0);
  await call('disconnect');
  await answer(0);
  await hubHasResult();
  await call('disconnect');
  expect(await call('status')).toEqual({
    status: 'disconnected',
    pendingCount: 0,
    reconnectAttempts: 0,
  });
});

test('odd messages are passed over, an odd kind goes to the usual agent, a finished task is only answered again', async () => {
  const { sockets, heard, uploads } = await bareHub();
  const payload = { requestId: 'r1', agentName: '@evil.example/x?', expertId: 'tax', extra: 1 };
  const task = JSON.stringify({ type: 'dispatch_request', payload });
  // The first four are passed over: broken JSON, `null`, an unknown type and a request without
  // payload. The ping and the task behind them must still be handled, which shows that the
  // connection survived.
  for (const message of [
    '{',
    'null',
    '{"type":"x"}',
    '{"type":"dispatch_request"}',
    '{"type":"ping"}',
    task,
  ])
    sockets[0]!.send(message);
  expect(await question(0)).toMatchObject({
    path: '/api/v1/consult',
    body: { query: '', expert_id: 'tax' },
  });
  expect(window.sent('dispatch:requestReceived')).toMatchObject([payload]);
  expect(desktop.recorded.notices[0]?.title).toBe('[Kiv Dispatch] 远程任务: 执行定时任务');
  await answer(0);
  await soon(() => expect(heard).toHaveLength(2));
  // The task is finished by now, so offering it again leads to an upload of the stored result and
  // not to a second question.
  sockets[0]!.send(task);
  await soon(() => expect(uploads).toHaveLength(1));
  const result = await call('getResult', 'r1');
  expect([...heard, ...uploads]).toEqual([
    { type: 'pong', payload: {} },
    { type: 'dispatch_result', payload: result },
    result,
  ]);
  expect(asked).toHaveLength(1);
});

test.each([
  ['that may have been dead is uploaded', false, 1],
  ['that was alive is sent once', true, 0],
])('a result put into a socket %s', async (_, alive, times) => {
  const { sockets, heard, uploads } = await bareHub({ autoPong: alive });
  // Waiting for the ping makes sure that the client has asked for a sign of life. If the hub
  // doesn't pong, the client can't tell whether its result arrived and has to upload it as well.
  const pinged = once(sockets[0]!, 'ping');
  await Promise.all([call('send', { prompt: '问' }), answer(0), pinged]);
  sockets[0]!.close();
  await soon(() => expect(sockets).toHaveLength(2));
  // A socket keeps its order, so a result repeated on the new connection before this ping is
  // answered would be heard ahead of the pong. Two messages in all, result and pong, rule that
  // out.
  sockets[1]!.send('{"type":"ping"}');
  await soon(() => expect(heard.at(-1)).toMatchObject({ type: 'pong' }));
  expect([heard.length, uploads.length]).toEqual([2, times]);
});

test.each([
  ['is uploaded', [200], 1],
  ['is uploaded again while the refusal may pass', [401, 408, 429, 503, 200], 5],
  ['ends with any other refusal', [413], 1],
])('a result that breaks the socket %s, and holds up no other', async (_, answers, times) => {
  // This result comes from before the link. It must appear neither in `heard` nor in `uploads`,
  // both of which are compared in full below.
  await call('send', { agentName: 'cost', prompt: '连接之前' });
  // A copy, because the hub shifts replies off its array while `answers.at(-1)` is still read at
  // the end.
  const { sockets, heard, uploads } = await bareHub({ replies: [...answers] });
  const large = call<{ requestId: string }>('send', { prompt: '长' });
  // 10,000 characters of three bytes make 30,000 bytes in UTF-8, three times what the hub accepts
  // in one message.
  (await question(0)).reply.end(JSON.stringify({ answer: '长'.repeat(10_000) }));
  const { requestId } = await large;
  await soon(() => expect([sockets.length, uploads.length]).toEqual([2, times]));
  await reaches('connected');
  await Promise.all([call('send', { prompt: '短' }), answer(1)]);
  // Asked for once more, it's sent only if it was taken before.
  const payload = { requestId };
  sockets[1]!.send(JSON.stringify({ type: 'dispatch_request', payload }));
  // Gives an unwanted extra upload time to show up. The repeated request leads to `times + 1`
  // uploads if the last reply was 200, so five become six, while after a 413 the count stays at 1.
  await wait(200);
  await soon(() => {
    expect(heard).toMatchObject([{ payload: { summary: '赔偿金为 2N' } }]);
    expect(uploads.map((result) => result.requestId)).toEqual(
      Array.from({ length: answers.at(-1) === 200 ? times + 1 : times }, () => requestId),
    );
  });
});

// An empty object counts as a success with an empty summary. `success: false` wins over the answer
// beside it, so `x` is dropped and only the error is kept.
test.each([
  [200, '{}', { status: 'completed', summary: '', deliverables: [], tokenCost: 0 }],
  [
    200,
    '{"success":false,"answer":"x","error":"额度已用完"}',
    { status: 'failed', summary: '', error: '额度已用完' },
  ],
  [500, '内部错误', { status: 'failed', error: 'Agent 返回 500: 内部错误' }],
  [200, '<html>', { status: 'failed', error: 'Agent 的回答格式不正确' }],
])('an agent that answers %s %s', async (status, body, result) => {
  const sending = call<{ requestId: string }>('send', { agentName: 'legal', prompt: '问' });
  (await question(0)).reply.writeHead(status).end(body);
  expect(await call('getResult', (await sending).requestId)).toMatchObject(result);
});

test('an agent that is silent or absent fails its task; the last results are listed oldest first', async () => {
  await call('status');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const silent = call('send', { prompt: '问' });
  // The request must have reached the agent before the clock jumps by 120 seconds, so that the
  // limit runs out on a task that is really waiting.
  await question(0);
  vi.advanceTimersByTime(120_000);
  await silent;
  vi.useRealTimers();
  expect(await call('listResults')).toMatchObject([{ error: '120 秒内没有响应' }]);

  const ids: string[] = [];
  while (ids.length < 21)
    ids.push((await call<{ requestId: string }>('send', { agentName: 'cost' })).requestId);
  expect(await call('getResult', ids[0])).toMatchObject({
    error: expect.stringContaining('无法连接本机 Agent'),
  });
  const listed = async (limit?: number) =>
    (await call<DispatchResult[]>('listResults', limit)).map(({ requestId }) => requestId);
  // There are 22 results by now, the silent one and 21 refused ones, and the list gives the newest
  // 20. `ids[0]` has dropped out of it but is still found by `getResult`. A limit of 0 works like
  // no limit.
  expect([await listed(5), await listed(0), await listed()]).toEqual([
    ids.slice(-5),
    ids.slice(1),
    ids.slice(1),
  ]);
});

// Unencrypted `ws:` to another host is turned down just like text that is no address, though
// `bareHub` may use it on 127.0.0.1. Comparing the whole log also shows that the token isn't
// written there.
test.each(['ws://hub.example/ws', 'no address'])('the token is never sent to %s', async (wsUrl) => {
  const answered = await call('configure', {
    wsUrl,
    apiBaseUrl: 'http://hub.example',
    authToken: 'secret',
  });
  expect(answered).toEqual({ success: true, status: 'disconnected' });
  expect(logged).toEqual(['[Dispatch] WebSocket 连接失败: ERR_INVALID_URL']);
});

test('reconnections wait twice as long each time, up to half a minute, and end after twenty', async () => {
  const { link, service } = user();
  service.faults.add({ match: '/ws/dispatch', do: 'refuse', times: 99 });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await link({ reconnectIntervalMs: 1000, authToken: '' });
  await soon(() => {
    // 30 seconds cover the longest delay, so each jump sets off the next attempt whatever its wait
    // was.
    if (statuses().at(-1)?.status === 'reconnecting') vi.advanceTimersByTime(30_000);
    expect(logged).toContain('[Dispatch] 达到最大重连次数，降级到轮询');
  });
  // Doubling gives 1, 2, 4, 8 and 16 seconds. The next step would be 32 and is cut to 30, which
  // then repeats 15 times to make 20 attempts.
  expect(statuses().flatMap(({ nextRetryMs }) => nextRetryMs ?? [])).toEqual([
    1000,
    2000,
    4000,
    8000,
    16_000,
    ...Array<number>(15).fill(30_000),
  ]);
});
