/*
 * Lets local tools list, add and clear faults and set the pace of the running service. Each
 * handler gets the service only through the origin check, which throws before anything is read or
 * changed.
 */
import type { Pace } from '../chat/speak.ts';
import { isTrouble, type Fault } from '../faults.ts';
import { Refusal, routes, type Ask } from '../http/routes.ts';

/** For tools on this machine only: a web page names its origin, and is refused. */
function control({ req, service }: Ask<never>) {
  if (req.headers.origin) throw new Refusal(403, '仅限本机工具使用');
  return service;
}

export const controlRoutes = routes({
  'GET /~faults': (ask) => ({ faults: control(ask).faults.list() }),
  'POST /~faults': (ask) => {
    const { faults } = control(ask);
    // Checked before adding, so a refused request leaves the list as it was.
    if (typeof ask.body.match !== 'string' || !isTrouble(ask.body.do)) {
      throw new Refusal(400, '需要 match（路径，可用 *）和 do（故障种类）');
    }
    faults.add(ask.body as unknown as Fault);
    return { faults: faults.list() };
  },
  'DELETE /~faults': (ask) => {
    control(ask).faults.clear();
    return { faults: [] };
  },
  'POST /~pace': (ask) => Object.assign(control(ask).pace, ask.body as Partial<Pace>),
});
