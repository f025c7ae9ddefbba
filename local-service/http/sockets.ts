/*
 * Takes over connections at the HTTP upgrade and passes each to the socket route that fits its
 * path. Caller, ordered fault and route are settled while the connection is still raw, so a
 * refusal is written by hand as HTTP. Only then does the `ws` server do the handshake and give the
 * route an open socket.
 */
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import { allRoutes } from '../routes/index.ts';
import type { Service } from '../core/service.ts';
import { mayAsk } from './callers.ts';
import { makeRouter } from './router.ts';

/**
 * Built when the module loads, so a socket address declared twice throws at import.
 */
const find = makeRouter(allRoutes.filter((route) => route.kind === 'socket'));

/** Lets sockets in, or refuses them as ordered. */
export function makeSocketServer(service: Service) {
  const server = new WebSocketServer({ noServer: true });
  return {
    open: (req: IncomingMessage, socket: Duplex, head: Buffer) => {
      // The client may be gone before the answer.
      socket.on('error', () => socket.destroy());
      // `req.url` holds only path and query; the host is there because `URL` needs a base, and is
      // not used.
      const { pathname, searchParams } = new URL(req.url ?? '/', 'http://service');
      const welcome = mayAsk(req.headers);
      const fault = welcome ? service.faults.take(pathname, 'opening') : undefined;
      const found = find(pathname);
      if (fault?.do === 'refuse') {
        socket.destroy();
        return;
      }
      if (fault?.do === 'status' || !found || !welcome) {
        // An ordered status comes first. After that a caller who may not ask gets 403 even for an
        // unknown path, and 404 is left for those who may.
        const status = fault?.do === 'status' ? fault.status : welcome ? 404 : 403;
        socket.end(`HTTP/1.1 ${status} Refused\r\nConnection: close\r\nContent-Length: 0\r\n\r\n`);
        return;
      }
      server.handleUpgrade(req, socket, head, (opened) => {
        opened.on('error', () => opened.terminate());
        found.route.handle({
          service,
          path: found.path,
          query: searchParams,
          pathname,
          headers: req.headers,
          socket: opened,
        });
      });
    },
    close: () => {
      // `terminate` doesn't wait for the closing handshake, so a silent client can't hold up the
      // end.
      for (const client of server.clients) client.terminate();
      server.close();
    },
  };
}
