import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { makeAccounts } from './core/accounts.ts';
import { DEFAULT_PACE } from './core/pace.ts';
import { makeFaults } from './core/faults.ts';
import { respond } from './http/respond.ts';
import { makeSocketServer } from './http/sockets.ts';
import { startClock } from './routes/workflows/schedules/clock.ts';
import type { Service, ServiceOptions } from './core/service.ts';
import { makeStore } from './core/store.ts';

export interface RunningService extends Service {
  /** "http://127.0.0.1:PORT" */
  origin: string;
  /** Cuts every connection and frees the port. */
  close(): Promise<void>;
}

const WEEK = 7 * 24 * 3600;

/** Starts the service in this process. */
export async function startService(options: ServiceOptions = {}): Promise<RunningService> {
  const store = makeStore(options.dataDir);
  const service: Service = {
    accounts: makeAccounts(store, options.tokenSeconds ?? WEEK),
    faults: makeFaults(),
    pace: { ...DEFAULT_PACE, ...options.pace },
    store,
    strict: options.strict,
  };
  const server = createServer((req, res) => void respond(service, req, res));
  const socketServer = makeSocketServer(service);
  server.on('upgrade', socketServer.open);
  await new Promise<void>((ready, failed) => {
    server.once('error', failed);
    server.listen(options.port ?? 0, '127.0.0.1', ready);
  });
  const stopClock = startClock(service);
  const { port } = server.address() as AddressInfo;
  return Object.assign(service, {
    origin: `http://127.0.0.1:${port}`,
    close: () =>
      new Promise<void>((closed) => {
        stopClock();
        server.close(() => closed());
        socketServer.close();
        server.closeAllConnections();
      }),
  });
}
