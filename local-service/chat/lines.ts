import type { ServerResponse } from 'node:http';
import type { WebSocket } from 'ws';
import type { Line } from './speak.ts';

/** One answer on a socket that may carry many: `stopped` ends this one only. */
export function socketLine(socket: WebSocket, stopped: AbortSignal): Line {
  return {
    send: (event) => socket.send(JSON.stringify(event)),
    sendRaw: (text) => socket.send(text),
    close: (code = 1000) => socket.close(code),
    cut: () => socket.terminate(),
    gone: stopped,
  };
}

/** The same answer as an event stream, which knows text and extras but no experts at work. */
export function streamLine(res: ServerResponse): Line {
  const left = new AbortController();
  res.on('close', () => left.abort());
  res.writeHead(200, {
    'Content-Type': 'text/event-stream; charset=utf-8',
    'Cache-Control': 'no-cache',
  });
  const write = (data: string) => void res.write(`data: ${data}\n\n`);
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
    gone: left.signal,
  };
}
