import { createParser } from 'eventsource-parser';
import { ServiceError } from '../errors.ts';

interface StreamEvent {
  /** Its `event:` line, where it has one. */
  name: string | undefined;
  /** Mostly JSON: `schema(parseJson(data))`. */
  data: string;
}

/** The time limits of a streamed answer, unless its request has its own. */
export const STREAM_TIMEOUTS = { timeoutMs: 900_000, idleTimeoutMs: 120_000 };

/** The body's text as it arrives. Leaving the loop early closes the connection. */
export async function* textChunks(response: Response, onData: () => void): AsyncGenerator<string> {
  const reader = response.body?.getReader();
  if (!reader) throw new ServiceError('服务没有返回内容', response.status);
  const decoder = new TextDecoder();
  try {
    for (let chunk = await reader.read(); !chunk.done; chunk = await reader.read()) {
      onData();
      yield decoder.decode(chunk.value, { stream: true });
    }
    yield decoder.decode();
  } finally {
    // A stream that broke has thrown already.
    reader.cancel().catch(() => undefined);
  }
}

/**
 * The server-sent events in a text; a last one without its closing blank line is dropped.
 * With `perLine` every "data:" line is an event, for endpoints that leave the blank lines out.
 */
export async function* parseEvents(
  chunks: AsyncIterable<string>,
  { perLine = false } = {},
): AsyncGenerator<StreamEvent> {
  const events: StreamEvent[] = [];
  const parser = createParser({ onEvent: ({ event, data }) => events.push({ name: event, data }) });
  for await (const chunk of chunks) {
    parser.feed(perLine ? chunk.replaceAll('\n', '\n\n') : chunk);
    yield* events.splice(0);
  }
}
