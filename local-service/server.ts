import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { makeFaults } from './faults.ts';
import { allowAnyOrigin, answerPreflight, send, sendFailure } from './http/answer.ts';
import { readBody } from './http/body.ts';
import { makeFinder, Refusal } from './http/routes.ts';
import { allRoutes } from './routes/index.ts';
import type { Service, ServiceOptions } from './service.ts';

export interface RunningService extends Service {
  /** "http://127.0.0.1:PORT" */
  origin: string;
  /** Cuts every connection and frees the port. */
  close(): Promise<void>;
}

const find = makeFinder(allRoutes);

/** Starts the service in this process. */
export async function startService(options: ServiceOptions = {}): Promise<RunningService> {
  const service: Service = { options, faults: makeFaults() };
  const server = createServer((req, res) => {
    void respond(service, req, res);
  });
  await new Promise<void>((ready, failed) => {
    server.once('error', failed);
    server.listen(options.port ?? 0, '127.0.0.1', ready);
  });
  const { port } = server.address() as AddressInfo;
  return {
    ...service,
    origin: `http://127.0.0.1:${port}`,
    close: () =>
      new Promise((closed) => {
        server.close(() => closed());
        server.closeAllConnections();
      }),
  };
}

async function respond(service: Service, req: IncomingMessage, res: ServerResponse): Promise<void> {
  allowAnyOrigin(res);
  if (req.method === 'OPTIONS') {
    answerPreflight(res);
    return;
  }
  try {
    const url = new URL(req.url ?? '/', 'http://service');
    const match = find(req.method ?? 'GET', url.pathname);
    if (!match) throw new Refusal(404, '接口不存在');
    const { raw, json } = await readBody(req);
    const answer = await match.handler({
      service,
      path: match.path,
      query: url.searchParams,
      body: json,
      raw,
      account: undefined,
      fault: undefined,
      req,
      res,
    });
    if (!res.writableEnded) send(res, answer);
  } catch (error) {
    sendFailure(res, error);
  }
}
