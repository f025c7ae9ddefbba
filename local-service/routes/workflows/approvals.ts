import { Refusal, routes, sockets } from '../../http/routes.ts';

const HOUR = 3600_000;

const waiting = [
  ['legal', '发送律师函', '对方逾期 90 天未付款，金额 ¥320,000', 'high', 'law-firm'],
  ['finance', '提交增值税申报', '本期应交 ¥26,000.00，与底稿一致', 'medium', 'finance-tax-service'],
  ['cs', '批量退款', '共 14 单，合计 ¥2,186.00', 'medium', 'ecommerce-brand-service'],
] as const;

/** Those who want to know when something was decided. */
const listeners = new Set<() => void>();

/** What experts may do only with a person's word. */
export const approvalRoutes = routes({
  'GET /governance/approvals/pending': ({ service, query }) => {
    const decided = service.shelf.of<string>('approvals');
    const agent = query.get('agent_name');
    const items = waiting
      .map(([agent_name, action, reason, risk_level, solution_id], i) => ({
        id: `approval-${i + 1}`,
        agent_name,
        action,
        reason: `${reason}（演示）`,
        risk_level,
        status: 'pending',
        created_at: new Date(Date.now() - (i + 1) * 0.2 * HOUR).toISOString(),
        expire_minutes: 120,
        solution_id,
      }))
      .filter(({ id, agent_name }) => !(id in decided) && (!agent || agent === agent_name));
    return { items: items.slice(0, Number(query.get('limit') ?? 50)) };
  },
  'POST /governance/approvals/{id}/decide': ({ service, path, body }) => {
    if (body.status !== 'approved' && body.status !== 'rejected') {
      throw new Refusal(422, '决定只能是通过或驳回');
    }
    const decided = service.shelf.of<string>('approvals');
    if (path.id in decided) throw new Refusal(409, '这项审批已经处理过');
    decided[path.id] = body.status;
    for (const tell of listeners) tell();
  },
});

export const approvalSockets = sockets({
  '/ws/governance/approvals': ({ socket }) => {
    const tell = () => socket.send('{"type":"approval_update"}');
    listeners.add(tell);
    socket.on('close', () => listeners.delete(tell));
  },
});
