/*
 * Runs the chat service and talks to it as a client does, over sockets and over plain requests,
 * and also orders faults from it to see how each one looks from outside. One service serves nearly
 * all tests; `ask` and `post` read the shared `token` at the moment of the call. Faults are used
 * up as they strike, and before each test the rest are cleared and a new sign-in is made. What a
 * test changes in the pace stays, so it has to be set back there.
 */
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { WebSocket } from 'ws';
import type { Fault } from '../core/faults.ts';
import { startService, type RunningService } from '../server.ts';
import type { ChatEvent } from './stream.ts';

let service: RunningService;
/**
 * Tests assign to it, to act with an old token or after a new sign-in.
 */
let token: string;
const question = '工作三年半被口头辞退，月薪 9000，能赔多少？';

// 2000 chunks of 20 characters are 40,000 characters in a second, so that an ordinary answer takes
// only a moment.
beforeAll(async () => {
  service = await startService({ pace: { chunksPerSecond: 2000, chunkLength: 20 } });
});
afterAll(() => service.close());
beforeEach(() => {
  service.faults.clear();
  token = service.accounts.signIn('demo@kiv.example', 'secret').access_token;
});

interface Received {
  events: ChatEvent[];
  text: string;
  /**
   * Messages that don't begin with a brace, as they came.
   */
  raw: string[];
  /** How it ended: the last event's type, or the close code. */
  end: string | number;
}

/** Asks over a socket and listens until the answer ends, or falls silent where that is expected. */
async function ask(
  socket: WebSocket,
  payload: object = {},
  silence?: { afterLength: number },
): Promise<Received> {
  const received: Received = { events: [], text: '', raw: [], end: 'silence' };
  // A socket used before is open already, and waiting for its `open` would never end.
  if (socket.readyState === WebSocket.CONNECTING) await once(socket, 'open');
  return new Promise((done) => {
    // Takes the listeners off, because the same socket may serve the next question, whose events
    // would otherwise land here as well.
    const finish = (end: string | number) => {
      clearTimeout(timer);
      socket.removeAllListeners('message').removeAllListeners('close');
      done({ ...received, end });
    };
    let timer: NodeJS.Timeout | undefined;
    // Begins the wait anew with each event, but only once the text is long enough: a pause before
    // that is no silence.
    const awaitSilence = () => {
      clearTimeout(timer);
      if (silence && received.text.length >= silence.afterLength)
        timer = setTimeout(finish, 250, 'silence');
    };
    // With `afterLength` 0 nothing may ever arrive, so the wait has to start without an event.
    awaitSilence();
    // The listener gets the close code first, which so becomes `end`.
    socket.on('close', finish);
    socket.on('message', (data: Buffer) => {
      const message = data.toString();
      if (!message.startsWith('{')) {
        received.raw.push(message);
        return;
      }
      const event = JSON.parse(message) as ChatEvent;
      received.events.push(event);
      if (event.type === 'chat_chunk') received.text += String(event.chunk);
      awaitSilence();
      if (['chat_complete', 'error', 'auth_required'].includes(event.type)) finish(event.type);
    });
    // Sent when the listeners are in place. The payload comes last and can replace the question or
    // the token.
    socket.send(JSON.stringify({ query: question, token, ...payload }));
  });
}

const open = (kind = 'legal') =>
  new WebSocket(`${service.origin.replace('http', 'ws')}/ws/${kind}/chat?device_id=test`);

const post = (path: string, body: object = { query: question, stream: true }) =>
  fetch(service.origin + path, {
    method: 'POST',
    headers: { Authorization: `Bearer ${token}` },
    body: JSON.stringify(body),
  });

test('an answer comes over the socket: experts at work, text, then what belongs to it', async () => {
  const socket = open();
  const { events, text, end } = await ask(socket);
  // A set keeps the order of first appearance: many chunks count as one, and what is compared is
  // when each type first came.
  const order = [...new Set(events.map(({ type }) => type))];
  expect(order).toEqual([
    'orchestration_start',
    'expert_start',
    'expert_done',
    'orchestration_done',
    'chat_chunk',
    'sources',
    'confidence',
    'chat_complete',
  ]);
  expect(end).toBe('chat_complete');
  // 9,000 × 4 × 2: the half year counts as a whole one, and a dismissal without grounds doubles
  // the sum.
  expect(text).toContain('¥72,000.00');
  expect(events.at(-1)).toMatchObject({
    workflow_suggestion: { confidence: 'high' },
    local_actions: [{ type: 'calculate', params: { salary: 9000 } }, { type: 'docgen' }],
  });

  // The socket stays open: heartbeat and the next question.
  socket.send('{"type":"ping"}');
  expect(String((await once(socket, 'message'))[0])).toBe('{"type":"pong"}');
  expect((await ask(socket, { query: '你好' })).text).toContain('法律专家');
  const begun = await ask(socket, { query: '帮我启动合同审查' });
  expect(begun.events.at(-1)).toMatchObject({
    workflow_instance: { status: 'running', total_steps: 5 },
  });
  socket.close();
});

test('a new question ends the answer to the one before', async () => {
  const socket = open();
  // The pause of 0.3 s is longer than the 250 ms that `ask` takes for silence. So the first call
  // returns while its answer is halted, not ended.
  service.faults.add({ match: '/ws/*', do: 'wait', seconds: 0.3, after: 40 });
  expect((await ask(socket, {}, { afterLength: 31 })).text.length).toBeGreaterThan(30);
  expect((await ask(socket, { query: '谢谢' })).text).toMatch(/^不客气/);
  // Listens for another 250 ms, by when the pause is over: nothing of the first answer may follow.
  expect((await ask(socket, { type: 'ping' }, { afterLength: 0 })).text).toBe('');
  socket.close();
});

test('without a valid token the socket asks to sign in, the endpoints answer 401', async () => {
  const socket = open();
  expect((await ask(socket, { token: 'old' })).end).toBe('auth_required');
  socket.close();
  token = 'old';
  expect((await post('/api/legal/consult')).status).toBe(401);
});

test('the fallbacks give the same answer, as a stream or whole', async () => {
  const streamed = await (await post('/api/legal/consult')).text();
  // The closing `[DONE]` is no JSON, and the brace in the filter leaves it out; 6 is the length of
  // "data: ".
  const data = streamed
    .split('\n')
    .filter((line) => line.startsWith('data: {'))
    .map((line) => JSON.parse(line.slice(6)) as { content?: string; confidence?: number });
  const whole = (await (await post('/api/legal/secretary/chat')).json()) as { answer: string };
  expect(data.map(({ content }) => content ?? '').join('')).toBe(whole.answer);
  expect(data.at(-1)).toMatchObject({ confidence: 0.94 });
  expect(streamed.endsWith('data: [DONE]\n\n')).toBe(true);
  // This endpoint is given the text as `question`, the others as `query`.
  const asked = await post('/api/legal/chat', { question });
  expect(await asked.json()).toMatchObject(whole);
});

test('answers can be made very long, and keep to their pace', async () => {
  const socket = open('finance');
  // The running service sees the change at once, as it is the same object. 100,000 characters in
  // chunks of 400 are 250 chunks, about half a second at this pace.
  Object.assign(service.pace, { chunksPerSecond: 500, chunkLength: 400, answerLength: 100_000 });
  const begun = performance.now();
  const { text, events } = await ask(socket);
  const seconds = (performance.now() - begun) / 1000;
  // Set back before the expectations, so that a failed one doesn't slow the tests after it.
  Object.assign(service.pace, { chunksPerSecond: 2000, chunkLength: 20, answerLength: undefined });
  expect(text).toHaveLength(100_000);
  const rate = events.filter(({ type }) => type === 'chat_chunk').length / seconds;
  // Only the upper limit: a busy machine makes it slower, never faster.
  expect(rate).toBeLessThan(520);
  socket.close();
});

test('each fault on a socket happens once, where it was ordered', async () => {
  // With chunks of 20 a fault after 60 characters may strike a little later, hence the range up to
  // 100. 1006 is what a client reports when the connection broke without a close message.
  const cases: [Fault, end: string | number, shortest: number, longest: number][] = [
    [{ do: 'drop', after: 60 }, 1006, 60, 100],
    [{ do: 'close', after: 60 }, 1000, 60, 100],
    [{ do: 'close', code: 1011 }, 1011, 0, 0],
    [{ do: 'error', after: 60, message: '模型超载' }, 'error', 60, 100],
    [{ do: 'hang' }, 'silence', 0, 0],
    [{ do: 'hang', after: 60 }, 'silence', 60, 100],
    [{ do: 'expire' }, 'auth_required', 0, 0],
  ];
  for (const [fault, end, shortest, longest] of cases) {
    // Needed for each round, since a token may have expired in one before.
    token = service.accounts.signIn('demo@kiv.example', 'secret').access_token;
    service.faults.add({ match: '/ws/legal/*', ...fault });
    const socket = open();
    // Only where silence is expected may it end the call; elsewhere it would hide that the
    // expected end never came.
    const received = await ask(
      socket,
      {},
      end === 'silence' ? { afterLength: shortest } : undefined,
    );
    // The fault stands on both sides only to be named when the comparison fails.
    expect([fault, received.end]).toEqual([fault, end]);
    expect(received.text.length).toBeGreaterThanOrEqual(shortest);
    expect(received.text.length).toBeLessThanOrEqual(longest);
    if (fault.do === 'error') expect(received.events.at(-1)).toMatchObject({ message: '模型超载' });
    socket.terminate();
  }
  // Each fault struck once and is gone, which the next questions on a healthy socket rely on.
  expect(service.faults.list()).toEqual([]);
  token = service.accounts.signIn('demo@kiv.example', 'secret').access_token;
  const socket = open();
  expect((await ask(socket)).end).toBe('chat_complete');

  service.faults.add({ match: '/ws/legal/*', do: 'garbage', after: 60 });
  // Garbage comes between the chunks and doesn't end the answer; exactly one such message is
  // expected.
  expect(await ask(socket)).toMatchObject({
    end: 'chat_complete',
    raw: [expect.stringMatching(/^</)],
  });
  service.faults.add({ match: '/ws/legal/*', do: 'wait', seconds: 0.2, after: 60 });
  const begun = performance.now();
  expect((await ask(socket)).end).toBe('chat_complete');
  expect(performance.now() - begun).toBeGreaterThan(200);
  socket.close();
});

test('a socket can be refused, with a status or without a word', async () => {
  for (const fault of [{ do: 'refuse' }, { do: 'status', status: 503 }] satisfies Fault[]) {
    service.faults.add({ match: '/ws/legal/chat', times: 1, ...fault });
    // Waiting for `error` itself makes `once` resolve with it instead of rejecting.
    const [error] = (await once(open(), 'error')) as [Error];
    expect(error.message).toMatch(fault.do === 'status' ? /503/ : /hang up|ECONNRESET/);
  }
  // Both faults were meant for one connection, so the next one opens.
  const socket = open();
  await once(socket, 'open');
  socket.close();
});

test('each fault of a request, ordered from outside', async () => {
  const order = (fault: object) =>
    fetch(`${service.origin}/~faults`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/x-www-form-urlencoded' }, // as curl does
      body: JSON.stringify(fault),
    });
  expect((await order({ match: '*', do: 'explode' })).status).toBe(400);
  // Puts what a client notices into one word or the status. "no JSON" is a body that ended
  // properly but can't be parsed, "cut" a broken connection, and "silence" means that not even the
  // headers came in time.
  const outcome = async (path: string, signal?: AbortSignal) => {
    try {
      const answer = await fetch(service.origin + path, {
        method: 'POST',
        headers: { Authorization: `Bearer ${token}` },
        body: JSON.stringify({ query: question }),
        signal,
      });
      if (!answer.ok) return answer.status;
      return await answer.json().then(
        () => 'fine',
        (error: Error) => (error instanceof SyntaxError ? 'no JSON' : 'cut'),
      );
    } catch (error) {
      return (error as Error).name === 'TimeoutError' ? 'silence' : 'cut';
    }
  };

  const path = '/api/legal/chat';
  // `close` after 30 characters ends the body in good order, half an object; `drop` breaks the
  // connection. `expire` comes last, because the token is worthless afterwards.
  const cases: [Fault, string | number][] = [
    [{ do: 'status', status: 429 }, 429],
    [{ do: 'error' }, 500],
    [{ do: 'garbage' }, 'no JSON'],
    [{ do: 'close', after: 30 }, 'no JSON'],
    [{ do: 'hang' }, 'silence'],
    [{ do: 'wait', seconds: 1 }, 'silence'],
    [{ do: 'wait', seconds: 0.01 }, 'fine'],
    [{ do: 'refuse' }, 'cut'],
    [{ do: 'drop', after: 30 }, 'cut'],
    [{ do: 'expire' }, 401],
  ];
  for (const [fault, expected] of cases) {
    await order({ match: path, ...fault });
    const signal = expected === 'silence' ? AbortSignal.timeout(150) : undefined;
    expect([fault, await outcome(path, signal)]).toEqual([fault, expected]);
  }

  // Two of three fallbacks fail; the last one answers.
  token = service.accounts.signIn('demo@kiv.example', 'secret').access_token;
  await order({ match: '/api/legal/*', times: 2, do: 'status', status: 503 });
  const all = ['/api/legal/consult', '/api/legal/secretary/chat', '/api/legal/chat'];
  const outcomes = [];
  // One after the other: sent together, any two of the three could use up the fault.
  for (const one of all) outcomes.push(await outcome(one));
  expect(outcomes).toEqual([503, 503, 'fine']);
});

test('a reply completes the question before it, in its own conversation only', async () => {
  const say = async (query: string, conversation_id?: string) => {
    const response = await post('/api/finance/consult', { query, conversation_id });
    return ((await response.json()) as { answer: string }).answer;
  };
  expect(await say('诉讼费多少', 'one')).toContain('分段累计');
  // Without the question from conversation "one" this is a bare amount, and nothing can be
  // calculated from it.
  expect(await say('30 万', 'two')).not.toContain('¥');
  expect(await say('30 万')).not.toContain('¥');
  // 50 + 2,250 + 2,000 + 1,500: the fee adds up over the steps to 10,000, 100,000, 200,000 and
  // 300,000.
  expect(await say('30 万', 'one')).toContain('¥5,800.00');
});

test('after a sudden end of the service the conversation goes on where it was', async () => {
  const dataDir = mkdtempSync(join(tmpdir(), 'kiv-service-'));
  const begin = () => startService({ dataDir, pace: { chunksPerSecond: 2000, chunkLength: 20 } });
  const say = async ({ origin }: RunningService, query: string) => {
    const socket = new WebSocket(`${origin.replace('http', 'ws')}/ws/finance/chat`);
    return (await ask(socket, { query, conversation_id: 'one' })).text;
  };
  const first = await begin();
  // The second service gets this token too, so the sign-in has to be found in the folder, like the
  // conversation.
  token = first.accounts.signIn('demo@kiv.example', 'secret').access_token;
  await say(first, '诉讼费多少');
  await say(first, '30 万');
  // Starts while the first still runs and hasn't been closed: whatever would be written only on
  // closing is missing here, as after a crash.
  const second = await begin();
  try {
    expect(await say(second, '把结果导出为 Excel')).toBe('导出的是「30 万」的结果。');
  } finally {
    // Both must have ended before their common folder is removed.
    await Promise.all([first.close(), second.close()]);
    rmSync(dataDir, { recursive: true });
  }
});
