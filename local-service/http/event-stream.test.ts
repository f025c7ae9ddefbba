/*
 * Sends a stream of two events over a real HTTP connection and compares the text that arrives,
 * with no fault and with each of four kinds.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, test } from 'vitest';
import type { Fault } from '../core/faults.ts';
import { DEFAULT_PACE } from '../core/pace.ts';
import { EventStream, sendEvents } from './event-stream.ts';

const stream = new EventStream(async function* (pause) {
  yield { event: 'step', data: { n: 1 } };
  await pause(1);
  yield { data: 'a\nb' };
});
const FIRST = 'event: step\ndata: {"n":1}\n\n';
/**
 * A line break within a text starts another `data:` line.
 */
const SECOND = 'data: a\ndata: b\n\n';

// The first event is longer than one character, so `after: 1` lets it through whole and strikes
// before the second.
test.each<[Fault | undefined, string]>([
  [undefined, FIRST + SECOND],
  [{ do: 'close', after: 1 }, FIRST],
  [{ do: 'drop', after: 1 }, 'cut'],
  [{ do: 'garbage', after: 1 }, `${FIRST}data: <html>502 Bad Gateway\n\n${SECOND}`],
  [
    { do: 'error', after: 1, message: '超载' },
    `${FIRST}event: error\ndata: {"type":"error","message":"超载"}\n\n`,
  ],
])('an event stream with the fault %j', async (fault, expected) => {
  const server = createServer((_, res) => void sendEvents(res, stream, DEFAULT_PACE, fault));
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const answer = await fetch(`http://127.0.0.1:${(server.address() as AddressInfo).port}`);
  // A dropped connection makes reading the body fail, which counts here as `cut`.
  expect(await answer.text().catch(() => 'cut')).toBe(expected);
  server.close();
});
