import type { Fault } from '../faults.ts';
import { Refusal, routes, type Ask } from '../http/routes.ts';

/** For tools on this machine only: a web page names its origin, and is refused. */
function faultsFor(ask: Ask<never>) {
  if (ask.req.headers.origin) throw new Refusal(403, '仅限本机工具使用');
  return ask.service.faults;
}

export const controlRoutes = routes({
  'GET /~faults': (ask) => ({ faults: faultsFor(ask).list() }),
  'POST /~faults': (ask) => {
    const fault = ask.body as unknown as Fault;
    if (typeof fault.match !== 'string' || typeof fault.do !== 'string') {
      throw new Refusal(400, '需要 match（路径，可用 *）和 do（故障种类）');
    }
    faultsFor(ask).add(fault);
    return { faults: ask.service.faults.list() };
  },
  'DELETE /~faults': (ask) => {
    faultsFor(ask).clear();
    return { faults: [] };
  },
});
