import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import { allSockets } from '../routes/index.ts';
import type { Service } from '../service.ts';
import { makeFinder } from './finder.ts';

const find = makeFinder(allSockets);

/** Lets sockets in, or refuses them as ordered. */
export function makeSocketDoor(service: Service) {
  const server = new WebSocketServer({ noServer: true });
  return {
    open: (req: IncomingMessage, socket: Duplex, head: Buffer) => {
      // Whoever knocks may be gone before the answer.
      socket.on('error', () => socket.destroy());
      const { pathname, searchParams } = new URL(req.url ?? '/', 'http://service');
      const trouble = service.faults.take(pathname, 'opening');
      const found = find(pathname);
      if (trouble?.do === 'refuse') {
        socket.destroy();
        return;
      }
      if (trouble?.do === 'status' || !found) {
        const status = trouble?.do === 'status' ? trouble.status : 404;
        socket.end(`HTTP/1.1 ${status} Refused\r\nConnection: close\r\nContent-Length: 0\r\n\r\n`);
        return;
      }
      server.handleUpgrade(req, socket, head, (opened) => {
        opened.on('error', () => opened.terminate());
        found.route({ service, path: found.path, query: searchParams, pathname, socket: opened });
      });
    },
    close: () => {
      for (const client of server.clients) client.terminate();
      server.close();
    },
  };
}
