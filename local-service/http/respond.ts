/*
 * Carries a request from the check of its caller to the saved state and the answer. An ordered
 * fault either strikes before the route is looked up or travels along as `midway` until enough has
 * been sent. Errors thrown from the reading of the address onwards end in `sendFailure`.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { charsBeforeFault } from '../core/faults.ts';
import { allRoutes } from '../routes/index.ts';
import type { Service } from '../core/service.ts';
import { allowOrigin, answerPreflight, applyFault, send, sendFailure } from './send.ts';
import { readBody } from './body.ts';
import { FOREIGN, mayAsk } from './callers.ts';
import { EventStream, sendEvents } from './event-stream.ts';
import { makeRouter } from './router.ts';
import { HttpError } from './routes.ts';
import { strictAnswer, strictRefusal } from './strict.ts';

const find = makeRouter(allRoutes.filter((route) => route.kind === 'http'));

/** Answers a request: an ordered fault comes first, then the route. */
export async function respond(
  service: Service,
  req: IncomingMessage,
  res: ServerResponse,
): Promise<void> {
  // Whoever asked may hang up at any moment.
  res.on('error', () => res.destroy());
  if (!mayAsk(req.headers)) {
    await sendFailure(res, new HttpError(403, FOREIGN));
    return;
  }
  // Set before the answers below part ways, so that preflights and failures carry it too.
  allowOrigin(res, req.headers.origin);
  if (req.method === 'OPTIONS') {
    answerPreflight(res);
    return;
  }
  try {
    const { pathname, searchParams } = new URL(req.url ?? '/', 'http://service');
    const token = req.headers.authorization?.replace(/^Bearer /, '') ?? '';
    // Paths under `/~` take no faults; otherwise one that matches everything could block the very
    // route that clears it.
    const fault = pathname.startsWith('/~') ? undefined : service.faults.take(pathname);
    // Has to come before the account is looked up for the handler.
    if (fault?.do === 'expire') service.accounts.expire(token);
    const midway = charsBeforeFault(fault) > 0 ? fault : undefined;
    // False means that the fault has already dealt with the response.
    if (fault && !midway && !(await applyFault(fault, res))) return;

    const found = find(`${req.method} ${pathname}`);
    if (!found) throw new HttpError(404, '接口不存在');
    const { raw, json } = await readBody(req);
    let answer = await found.route.handle({
      service,
      path: found.path,
      query: searchParams,
      body: json,
      raw,
      account: service.accounts.find(token),
      fault: midway,
      req,
      res,
    });
    // Saved before the answer leaves, so that a client told of a change finds it kept. An event
    // stream does its work while it is sent, hence the second save after it.
    service.store.save();
    // A handler may have answered through `res` itself; then there is no answer left to check or
    // send.
    if (service.strict !== undefined && !res.headersSent && !pathname.startsWith('/~'))
      answer = await strictAnswer(req.method!, pathname, answer, service.strict);
    if (answer instanceof EventStream) {
      await sendEvents(res, answer, service.pace, midway);
      service.store.save();
    } else if (!res.headersSent) await send(res, answer, midway);
  } catch (error) {
    await sendFailure(res, service.strict === undefined ? error : strictRefusal(error));
  }
}
