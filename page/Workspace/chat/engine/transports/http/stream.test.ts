/*
 * Measures on a fake clock how many seconds streamViaHttp takes to settle, and with which text or
 * error. A stubbed service plays a script of timed pieces, ask runs the question against it, and
 * the table gives the expected second and outcome. The cases tell two limits apart: one on the
 * wait for a response to begin, the other on silence once it has begun.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeAgent } from '#page/service/agents.ts';
import { noAnswer, refusal, stubService, type SentRequest } from '#page/testing/stub-service.ts';
import { ChatMessageStore } from '#page/Workspace/chat/stores/message-store.ts';
import { openAnswer } from '../../answer.ts';
import { streamViaHttp } from './stream.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

type Respond = (request: Pick<SentRequest, 'path' | 'signal'>) => unknown;

/** What a service says, by the second; the last one ends it. */
type Script = [at: number, text: string][];

/**
 * Times count from the moment the response is made, not from the question.
 */
const says =
  (script: Script, type = 'text/event-stream'): Respond =>
  ({ signal }) => {
    const start = (stream: ReadableStreamDefaultController<Uint8Array>) => {
      const timers = script.map(([at, text]) =>
        setTimeout(() => stream.enqueue(new TextEncoder().encode(text)), at * 1000),
      );
      // A millisecond after the last piece, so that this piece is out before the stream closes.
      timers.push(setTimeout(() => stream.close(), script.at(-1)![0] * 1000 + 1));
      // Clears what is still scheduled, or the check for leftover timers in ask would fail after a
      // timeout.
      signal?.addEventListener('abort', () => {
        for (const timer of timers) clearTimeout(timer);
        stream.error(new TypeError('aborted'));
      });
    };
    return new Response(new ReadableStream({ start }), { headers: { 'content-type': type } });
  };

const line = (event: object) => `data: ${JSON.stringify(event)}\n\n`;
/** An expert who thinks for six minutes, and keeps the line open meanwhile. */
const behind = (every10s: string, answer = line({ content: '甲' })): Script => [
  ...Array.from({ length: 36 }, (_, at): Script[number] => [at * 10, every10s]),
  [360, answer],
];
/**
 * Holds back the headers too: 110 seconds here and 5 in the script end at 115.
 */
const after =
  (seconds: number, answer: Respond): Respond =>
  (request) =>
    new Promise((resolve) => {
      setTimeout(() => resolve(answer(request)), seconds * 1000);
    });

/** When the user knows what came of the question, and what that is. */
async function ask(answer: Respond): Promise<[seconds: number, outcome: string]> {
  stubService({ '*': answer });
  const { addMessage, findMessage } = ChatMessageStore.getState();
  const id = addMessage({ role: 'assistant', content: '' });
  const query = {
    agent: makeAgent('legal', 0, '律师', ''),
    text: '问',
    conversationId: 'c',
    memory: '',
    billing: null,
    isResume: false,
  };
  const began = Date.now();
  // Success and failure both become a string, so one table column can hold either.
  const answered = streamViaHttp(query, openAnswer(id, ''), new AbortController().signal).then(
    () => findMessage(id)!.content,
    (error: unknown) => (error as Error).message,
  );
  // Rounding down swallows the extra millisecond before closing: 360,001 ms counts as 360.
  const outcome = answered.then((words): [number, string] => [
    Math.floor((Date.now() - began) / 1000),
    words,
  ]);
  // 1000 seconds outlast the longest script, which ends at 800. A timer still pending after that
  // was left behind by the code under test.
  await vi.advanceTimersByTimeAsync(1_000_000);
  expect(vi.getTimerCount()).toBe(0);
  return outcome;
}

const TOO_LATE = '服务响应超时，请稍后重试';

// The 404 comes after 200 seconds and the next endpoint gets the remaining 100, as all share the
// 300. Headers at 290 stop that limit, so text 100 seconds later is still in time, at 390. Silence
// ends an answer after 120 seconds: at 120 with headers alone, at 130 when the last piece came at
// 10. Heartbeats, blanks and empty events all restart that count, though they add no text.
test.each<[name: string, answer: Respond, seconds: number, outcome: string]>([
  ['nothing at all', () => noAnswer, 300, TOO_LATE],
  [
    'nothing after a missing endpoint',
    (request) =>
      request.path.endsWith('/consult') ? after(200, () => refusal(404))(request) : noAnswer,
    300,
    TOO_LATE,
  ],
  ['headers alone', says([[800, '']]), 120, TOO_LATE],
  ['heartbeats', says(behind(': ping\n\n')), 360, '甲'],
  ['events that say nothing', says(behind(line({ type: 'ping', content: '' }))), 360, '甲'],
  ['blanks before JSON', says(behind('\n', '{"answer":"甲"}'), 'application/json'), 360, '甲'],
  ['a slow beginning', after(110, says([[5, line({ content: '甲' })]])), 115, '甲'],
  ['headers after minutes', after(290, says([[100, line({ content: '甲' })]])), 390, '甲'],
  [
    'sources, and the text long after',
    says([
      [20, line({ sources: [{ title: '法' }] })],
      [130, line({ content: '甲' })],
    ]),
    130,
    '甲',
  ],
  [
    'a long answer with pauses',
    says([100, 210, 320].map((at) => [at, line({ content: '甲' })])),
    320,
    '甲甲甲',
  ],
  [
    'text that comes bit by bit',
    says(
      [100, 200].map((at) => [at, '甲']),
      'text/plain',
    ),
    200,
    '甲甲',
  ],
  [
    'an answer that breaks off in silence',
    says([
      [10, line({ content: '甲' })],
      [800, ''],
    ]),
    130,
    TOO_LATE,
  ],
])('a service that sends %s', async (_name, answer, seconds, outcome) => {
  expect(await ask(answer)).toEqual([seconds, outcome]);
});
