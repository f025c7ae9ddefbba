/*
 * Tests the event parser through a real request against a stubbed service, and the reconnecting
 * socket against a fake WebSocket. Fake timers let minutes of waiting pass at once; the hook after
 * each test takes them and the stubbed globals away again.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { stubService } from '#page/testing/stub-service.ts';
import { isTimeout } from '../errors.ts';
import { request } from '../requests/request.ts';
import { member, text } from '../requests/schema.ts';
import { parseEvents, STREAM_TIMEOUTS, textChunks } from './events.ts';
import { openSocket } from './socket.ts';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const readEvents = () =>
  request('/run', STREAM_TIMEOUTS, async (response, onData) => {
    const all = [];
    for await (const event of parseEvents(textChunks(response, onData))) all.push(event);
    return all;
  });

test('events survive any cut between chunks; a last one without its blank line is dropped', async () => {
  const bytes = new TextEncoder().encode(
    'event: step\r\ndata: 合同\r\n\r\n: ping\n\ndata: a\ndata: b\n\ndata: cut',
  );
  const body = new ReadableStream({
    start(stream) {
      // One byte per chunk cuts through the bytes of each Chinese character and between "\r" and
      // "\n".
      for (const byte of bytes) stream.enqueue(Uint8Array.of(byte));
      stream.close();
    },
  });
  stubService({ '/run': () => new Response(body) });
  expect(await readEvents()).toEqual([
    { name: 'step', data: '合同' },
    { name: undefined, data: 'a\nb' },
  ]);
});

test('a stream may take long, but not be silent for long', async () => {
  vi.useFakeTimers();
  stubService({
    '/run': async ({ signal }) => {
      // Longer than the 120 seconds of allowed silence, which must therefore not count before the
      // answer begins.
      await new Promise((begin) => setTimeout(begin, 130_000));
      return new Response(
        new ReadableStream({
          start(stream) {
            // Counted from the answer at 130 s, the pings come at 230 s and 330 s. Silence then
            // runs out at 450 s, between the two checks at 449 s and 451 s.
            for (const at of [100_000, 200_000])
              setTimeout(() => stream.enqueue(new TextEncoder().encode(': ping\n\n')), at);
            // The stub has to break the stream itself when the request is aborted, or the reader
            // would wait forever.
            signal?.addEventListener('abort', () => stream.error(new TypeError('aborted')));
          },
        }),
      );
    },
  });
  const failed = vi.fn<(error: unknown) => void>();
  readEvents().catch(failed);
  await vi.advanceTimersByTimeAsync(449_000);
  expect(failed).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(2000);
  expect(isTimeout(failed.mock.calls[0]?.[0])).toBe(true);
});

function listen() {
  vi.useFakeTimers();
  const sockets: FakeSocket[] = [];
  class FakeSocket extends EventTarget {
    constructor(readonly url: string) {
      super();
      sockets.push(this);
    }
    emit = (type: string, members = {}) =>
      this.dispatchEvent(Object.assign(new Event(type), members));
    /**
     * 1006 isn't among the final codes, so a plain close leads to a new attempt.
     */
    close = (code = 1006) => this.emit('close', { code });
  }
  vi.stubGlobal('WebSocket', FakeSocket);
  const reported: unknown[] = [];
  const stop = openSocket('/ws/events', {
    // Asked before the socket joins the list, so the first gets "t 0" and the third "t 2".
    query: () => ({ token: `t ${sockets.length}` }),
    schema: member(text, 'type'),
    onMessage: (type) => reported.push(type),
    onConnectionChange: (connected) => reported.push(connected),
  });
  return { sockets, reported, stop, newest: () => sockets.at(-1)! };
}

test('a socket comes back five times, ever more slowly and with the newest token; opening starts the count anew', () => {
  const { newest, reported } = listen();
  const waitAfterClose = () => {
    const before = Date.now();
    newest().close();
    vi.runAllTimers();
    return (Date.now() - before) / 1000;
  };
  expect([waitAfterClose(), waitAfterClose()]).toEqual([1, 2]);
  expect(newest().url).toMatch(/\/ws\/events\?token=t%202$/);
  newest().emit('open');
  for (const data of ['no JSON', '{"type":"done"}']) newest().emit('message', { data });
  expect(reported).toEqual([false, false, true, 'done']);
  // The fifth wait uses up the limit, so the sixth close sets no timer and no time passes.
  expect(Array.from({ length: 6 }, waitAfterClose)).toEqual([1, 2, 4, 8, 16, 0]);
});

test.each([
  ['a refusal', 4003, false],
  ['being stopped while it waits', 1006, true],
])('a socket stays closed after %s', (_, code, stopped) => {
  const { sockets, newest, stop, reported } = listen();
  newest().close(code);
  // Stopping closes the fake once more, but that close is no longer reported: one false remains.
  if (stopped) stop();
  vi.runAllTimers();
  expect([sockets.length, reported]).toEqual([1, [false]]);
});
