import type { ServerResponse } from 'node:http';
import type { WebSocket } from 'ws';
import { formatEvent, openEventStream } from '../http/event-stream.ts';
import type { Transport } from './stream.ts';

/** One answer on a socket that may carry many: `stopped` ends this one only. */
export function socketTransport(socket: WebSocket, stopped: AbortSignal): Transport {
  return {
    send: (event) => socket.send(JSON.stringify(event)),
    sendRaw: (text) => socket.send(text),
    close: (code = 1000) => socket.close(code),
    cut: () => socket.terminate(),
    signal: stopped,
  };
}

/** The same answer as an event stream, which knows text and extras but no experts at work. */
export function eventStreamTransport(res: ServerResponse): Transport {
  const signal = openEventStream(res);
  const write = (data: string) => void res.write(formatEvent({ data }));
  return {
    send({ type, ...fields }) {
      if (type === 'chat_chunk') write(JSON.stringify({ content: fields.chunk }));
      if (type === 'error') {
        write(JSON.stringify({ type, ...fields }));
        res.end();
      }
      if (type === 'chat_complete') {
        write(JSON.stringify(fields));
        write('[DONE]');
        res.end();
      }
    },
    sendRaw: write,
    close: () => void res.end(),
    cut: () => void res.socket?.destroy(),
    signal,
  };
}
