import { once } from 'node:events';
import { createServer, type IncomingMessage } from 'node:http';
import { readBody } from '#local-service/http/body.ts';
import { FOREIGN, mayAsk } from '#local-service/http/callers.ts';
import { HttpError, textOf } from '#local-service/http/routes.ts';
import { send, sendFailure } from '#local-service/http/send.ts';

const FIRST_PORT = 8002;
/** In the order of their ports. */
const KINDS = [
  'finance',
  'legal',
  'cs',
  'pulmonary',
  'education',
  'cost',
  'sales',
  'growth',
  'hr',
  'invest',
  'transcribe',
  'insurance_cs',
];

async function consult(kind: string, req: IncomingMessage) {
  if (!mayAsk(req.headers)) throw new HttpError(403, FOREIGN);
  if (`${req.method} ${req.url}` !== 'POST /api/v1/consult') throw new HttpError(404, '接口不存在');
  const query = textOf((await readBody(req)).json.query);
  if (!query) throw new HttpError(422, '缺少问题内容');
  const text = `演示数据：本机的 ${kind} Agent 已收到任务「${query.slice(0, 40)}」。接入正式的 Agent 后，这里是它的执行结果。`;
  return { answer: text, deliverables: [], tokens_in: query.length, tokens_out: text.length };
}

/** Stands in for each agent server of this machine whose port is free. Answers the function that ends them. */
export async function startAgents(): Promise<() => void> {
  const servers = KINDS.map((kind, at) =>
    createServer((req, res) => {
      consult(kind, req).then(
        (answer) => send(res, answer, undefined),
        (error: unknown) => sendFailure(res, error),
      );
    }).listen(FIRST_PORT + at, '127.0.0.1'),
  );
  // Where a port is taken, the real agent is taken to be there.
  await Promise.allSettled(servers.map((server) => once(server, 'listening')));
  return () => {
    for (const server of servers) server.close().closeAllConnections();
  };
}
