/*
 * Lets local tools steer a running service: they list, add and clear faults and change its pace.
 * Those handlers get the service through `control`, which throws for a request with an origin
 * before anything is changed. The health check stays open to all callers that reach it.
 */
import type { Pace } from '../core/pace.ts';
import { isFaultKind, type FaultOrder } from '../core/faults.ts';
import { HttpError, publicRoutes, type PublicRequest } from './routes.ts';

/** For tools on this machine only: a web page names its origin, and is refused. */
function control({ req, service }: PublicRequest) {
  if (req.headers.origin) throw new HttpError(403, '仅限本机工具使用');
  return service;
}

export const controlRoutes = publicRoutes({
  'GET /api/health': () => ({ status: 'ok', service: 'kiv-local', demo: true }),
  'GET /~faults': (request) => ({ faults: control(request).faults.list() }),
  'POST /~faults': (request) => {
    // Comes before the check of the body, so a web page gets 403 even for a malformed order.
    const { faults } = control(request);
    if (typeof request.body.match !== 'string' || !isFaultKind(request.body.do)) {
      throw new HttpError(400, '需要 match（路径，可用 *）和 do（故障种类）');
    }
    faults.add(request.body as unknown as FaultOrder);
    return { faults: faults.list() };
  },
  'DELETE /~faults': (request) => {
    control(request).faults.clear();
    return { faults: [] };
  },
  'POST /~pace': (request) => Object.assign(control(request).pace, request.body as Partial<Pace>),
});
