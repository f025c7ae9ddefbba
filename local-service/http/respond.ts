import type { IncomingMessage, ServerResponse } from 'node:http';
import { spared } from '../faults.ts';
import { allRoutes } from '../routes/index.ts';
import type { Service } from '../service.ts';
import { allowAnyOrigin, answerPreflight, meet, send, sendFailure } from './answer.ts';
import { readBody } from './body.ts';
import { makeFinder } from './finder.ts';
import { Refusal } from './routes.ts';

const find = makeFinder(allRoutes);

/** The road of every request: trouble first, then its route. */
export async function respond(
  service: Service,
  req: IncomingMessage,
  res: ServerResponse,
): Promise<void> {
  // Whoever asked may hang up at any moment.
  res.on('error', () => res.destroy());
  allowAnyOrigin(res);
  if (req.method === 'OPTIONS') {
    answerPreflight(res);
    return;
  }
  try {
    const { pathname, searchParams } = new URL(req.url ?? '/', 'http://service');
    const token = req.headers.authorization?.replace(/^Bearer /, '') ?? '';
    const trouble = pathname.startsWith('/~') ? undefined : service.faults.take(pathname);
    if (trouble?.do === 'expire') service.accounts.expire(token);
    const later = spared(trouble) > 0;
    if (trouble && !later && !(await meet(trouble, res))) return;

    const found = find(`${req.method} ${pathname}`);
    if (!found) throw new Refusal(404, '接口不存在');
    const { raw, json } = await readBody(req);
    const answer = await found.route({
      service,
      path: found.path,
      query: searchParams,
      body: json,
      raw,
      account: service.accounts.find(token),
      trouble: later ? trouble : undefined,
      req,
      res,
    });
    if (req.method !== 'GET') service.shelf.save();
    if (!res.headersSent) await send(res, answer, later ? trouble : undefined);
  } catch (error) {
    await sendFailure(res, error);
  }
}
