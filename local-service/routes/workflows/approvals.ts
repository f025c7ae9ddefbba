/*
 * Keeps the approvals that experts wait for, lets a person decide them, and tells open sockets
 * that something changed. Records are held per owner and begin with three samples. A request adds
 * a pending record, a decision changes its status once, and both then call the same set of
 * listeners.
 */
import { accountRecords, hoursAgo, newId, type Owner } from '#local-service/core/records.ts';
import { HttpError, routes, sockets } from '#local-service/http/routes.ts';

interface Approval {
  id: string;
  agent_name: string;
  action: string;
  reason: string;
  risk_level: 'high' | 'medium';
  status: 'pending' | 'approved' | 'rejected';
  created_at: string;
  expire_minutes: number;
  solution_id: string;
}

const samples = [
  ['legal', '发送律师函', '对方逾期 90 天未付款，金额 ¥320,000', 'high', 'law-firm'],
  ['finance', '提交报税资料', '应交税款与底稿一致，附件齐全', 'medium', 'finance-tax-service'],
  ['cs', '批量退款', '共 14 单，合计 ¥2,186.00', 'medium', 'ecommerce-brand-service'],
] as const;

const approvals = accountRecords<Approval>('governance-approvals', {
  key: 'id',
  missing: '审批不存在',
  // hoursAgo gets 0.2, 0.4 and 0.6, so the samples lie 12, 24 and 36 minutes back, the first being
  // the newest.
  seed: () =>
    samples.map(([agent_name, action, reason, risk_level, solution_id], i) => ({
      id: `approval-${i + 1}`,
      agent_name,
      action: `${action}（演示）`,
      reason,
      risk_level,
      status: 'pending',
      created_at: hoursAgo((i + 1) * 0.2),
      expire_minutes: 120,
      solution_id,
    })),
});

/** The open sockets, which are told when something was asked for or decided. */
const listeners = new Set<() => void>();

/**
 * For other modules that need a person's consent. The caller says what it is about; risk is always
 * medium here, and 1440 minutes give it one day.
 */
export function askForApproval(
  owner: Owner,
  about: Pick<Approval, 'agent_name' | 'action' | 'reason' | 'solution_id'>,
): void {
  approvals(owner).add({
    id: newId('approval'),
    ...about,
    risk_level: 'medium',
    status: 'pending',
    created_at: hoursAgo(0),
    expire_minutes: 1440,
  });
  // Comes after the add, so that a client that asks again at once finds the new record.
  for (const notify of listeners) notify();
}

/** What experts may do only when a person has approved it. */
export const approvalRoutes = routes({
  'GET /governance/approvals/pending': (request) => {
    const agent = request.query.get('agent_name');
    // Without agent_name the pending approvals of all agents are listed.
    const items = approvals(request).all.filter(
      ({ status, agent_name }) => status === 'pending' && (!agent || agent === agent_name),
    );
    return { items: items.slice(0, Number(request.query.get('limit') ?? 50)) };
  },
  'POST /governance/approvals/{id}/decide': (request) => {
    const { status } = request.body;
    // Checked before the lookup, so a wrong status gives 422 even for an unknown id.
    if (status !== 'approved' && status !== 'rejected') {
      throw new HttpError(422, '决定只能是通过或拒绝');
    }
    const approval = approvals(request).get(request.path.id);
    // A decision is final: a second one gets 409, whichever way it goes.
    if (approval.status !== 'pending') throw new HttpError(409, '这项审批已经处理过');
    approval.status = status;
    for (const notify of listeners) notify();
  },
});

export const approvalSockets = sockets({
  '/ws/governance/approvals': ({ socket }) => {
    // The message goes to each open socket and carries no details; a client learns what changed by
    // asking for the pending list. Every socket has a function of its own, so closing one removes
    // just that one from the set.
    const notify = () => socket.send('{"type":"approval_update"}');
    listeners.add(notify);
    socket.on('close', () => listeners.delete(notify));
  },
});
