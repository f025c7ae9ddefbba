import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { makeAccounts } from './accounts.ts';
import { NATURAL } from './chat/speak.ts';
import { makeFaults } from './faults.ts';
import { respond } from './http/respond.ts';
import { makeSocketDoor } from './http/sockets.ts';
import type { Service, ServiceOptions } from './service.ts';
import { makeShelf } from './shelf.ts';

export interface RunningService extends Service {
  /** "http://127.0.0.1:PORT" */
  origin: string;
  /** Cuts every connection and frees the port. */
  close(): Promise<void>;
}

const WEEK = 7 * 24 * 3600;

/** Starts the service in this process. */
export async function startService(options: ServiceOptions = {}): Promise<RunningService> {
  const shelf = makeShelf(options.dataDir);
  const service: Service = {
    accounts: makeAccounts(shelf, options.tokenSeconds ?? WEEK),
    faults: makeFaults(),
    pace: { ...NATURAL, ...options.pace },
    shelf,
  };
  const server = createServer((req, res) => void respond(service, req, res));
  const door = makeSocketDoor(service);
  server.on('upgrade', door.open);
  await new Promise<void>((ready, failed) => {
    server.once('error', failed);
    server.listen(options.port ?? 0, '127.0.0.1', ready);
  });
  const { port } = server.address() as AddressInfo;
  return Object.assign(service, {
    origin: `http://127.0.0.1:${port}`,
    close: () =>
      new Promise<void>((closed) => {
        server.close(() => closed());
        door.close();
        server.closeAllConnections();
      }),
  });
}
