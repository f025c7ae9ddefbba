import type { ServerResponse } from 'node:http';
import { setTimeout as sleep } from 'node:timers/promises';
import { charsBeforeFault, type Fault } from '../core/faults.ts';
import { slowness, type Pace } from '../core/pace.ts';
import { applyFault } from './send.ts';

interface ServerEvent {
  /** The "event:" line, where the protocol names its events. */
  event?: string;
  /** A text is sent as it is, anything else as JSON. */
  data: unknown;
}

/** Waits that long at the usual pace, less at a faster one; throws when the client has hung up. */
type Pause = (ms: number) => Promise<void>;

/** Returned by a route, it is sent as server-sent events until `events` ends or the client leaves. */
export class EventStream {
  constructor(readonly events: (pause: Pause) => AsyncIterable<ServerEvent>) {}
}

/** Begins an event stream; the signal tells when the client has hung up. */
export function openEventStream(res: ServerResponse): AbortSignal {
  const closed = new AbortController();
  res.on('close', () => closed.abort());
  res.writeHead(200, {
    'Content-Type': 'text/event-stream; charset=utf-8',
    'Cache-Control': 'no-cache',
  });
  res.flushHeaders();
  return closed.signal;
}

export function formatEvent({ event, data }: ServerEvent): string {
  const lines = (typeof data === 'string' ? data : JSON.stringify(data)).split('\n');
  return `${event ? `event: ${event}\n` : ''}${lines.map((line) => `data: ${line}\n`).join('')}\n`;
}

/** A fault comes after the event that completes its count of characters. */
export async function sendEvents(
  res: ServerResponse,
  stream: EventStream,
  pace: Pace,
  fault?: Fault,
): Promise<void> {
  const signal = openEventStream(res);
  const pause: Pause = (ms) => sleep(ms * slowness(pace), undefined, { signal });
  let pending = fault;
  let sent = 0;
  try {
    for await (const event of stream.events(pause)) {
      if (signal.aborted) return;
      const text = formatEvent(event);
      // Waiting for the write lets it arrive before a fault cuts the connection.
      await new Promise((written) => res.write(text, written));
      sent += text.length;
      if (!pending || sent < charsBeforeFault(pending)) continue;
      if (!(await interrupt(pending, res))) return;
      pending = undefined;
    }
    res.end();
  } catch (error) {
    if (!signal.aborted) throw error;
  }
}

/** Whether the stream goes on afterwards. */
async function interrupt(fault: Fault, res: ServerResponse): Promise<boolean> {
  if (fault.do === 'garbage') {
    res.write(formatEvent({ data: '<html>502 Bad Gateway' }));
    return true;
  }
  if (fault.do === 'error') {
    const message = fault.message ?? '演示故障：服务器内部错误';
    res.end(formatEvent({ event: 'error', data: { type: 'error', message, error: fault.error } }));
    return false;
  }
  // A cut takes along what the client has not read yet, which on a busy machine is much.
  if (fault.do === 'drop') await sleep(200);
  return applyFault(fault, res);
}
