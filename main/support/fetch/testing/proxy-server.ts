/*
 * Runs a small HTTP proxy on a free loopback port, with two ways through it: plain requests are
 * sent on as new requests, CONNECT opens a raw tunnel. Both log to `asked` before they look at
 * `state.refusal`, so refused requests are recorded too.
 */
import { once } from 'node:events';
import { createServer, request } from 'node:http';
import { connect, type AddressInfo } from 'node:net';

/** A company's proxy that finds every host on one port of this machine. Nobody else here can look their names up. */
export async function startProxy(port: number) {
  const asked: string[] = [];
  const state = { refusal: undefined as number | undefined };
  const target = { host: '127.0.0.1', port };
  const server = createServer((incoming, response) => {
    const { method, url = '', headers } = incoming;
    asked.push(`${method} ${url}`);
    if (state.refusal) {
      response.writeHead(state.refusal).end();
      return;
    }
    // A proxy is asked with the whole address, of which the target gets only path and query. The
    // Host header passes unchanged, so the target still sees the name that was asked for.
    const { pathname, search } = new URL(url);
    const onward = request({ ...target, method, headers, path: pathname + search }, (answer) => {
      response.writeHead(answer.statusCode ?? 502, answer.headers);
      answer.pipe(response);
    });
    onward.on('error', () => response.destroy());
    incoming.pipe(onward);
  });
  server.on('connect', ({ url = '', headers }, socket) => {
    asked.push([`CONNECT ${url}`, headers['proxy-authorization']].filter(Boolean).join(' '));
    if (state.refusal) {
      socket.end(`HTTP/1.1 ${state.refusal} Refused\r\n\r\n`);
      return;
    }
    const onward = connect(target, () => {
      // Sent only once the onward connection stands, as the client starts TLS on this answer.
      socket.write('HTTP/1.1 200 Connection established\r\n\r\n');
      socket.pipe(onward).pipe(socket);
    });
    // An error event without a listener would be thrown and end the test run.
    for (const end of [socket, onward]) end.on('error', () => {});
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');
  return {
    url: new URL(`http://127.0.0.1:${(server.address() as AddressInfo).port}`),
    /** What it was asked for, in order. */
    asked,
    state,
    close: () => {
      server.close();
      server.closeAllConnections();
    },
  };
}
