import { path, requestJson, requestOk } from '#page/service/requests/request.ts';
import {
  list,
  number,
  optional,
  record,
  text,
  withDefault,
  type Infer,
} from '#page/service/requests/schema.ts';

const approvalOf = (agentKind: string) =>
  record({
    id: text,
    agent_name: withDefault(text, agentKind),
    expert_id: text,
    action: withDefault(text, '未命名操作'),
    reason: text,
    risk_level: text,
    /** As it came: only what the service calls pending can be decided. */
    status: text,
    created_at: text,
    expire_minutes: optional(number),
    solution_id: text,
  });

/** Something risky that an agent may do only once a person has approved it. */
export type GovernanceApproval = Infer<ReturnType<typeof approvalOf>>;

export interface ApprovalDecision {
  status: 'approved' | 'rejected';
  decided_by: 'zidever_user';
  decision_note: string;
}

export const fetchPendingApprovals = (agentKind: string): Promise<GovernanceApproval[]> =>
  requestJson('/governance/approvals/pending', list(approvalOf(agentKind), 'items'), {
    query: { agent_name: agentKind, limit: 50 },
    timeoutMs: 5000,
  });

export const sendDecision = (id: string, decision: ApprovalDecision): Promise<void> =>
  requestOk(path`/governance/approvals/${id}/decide`, { body: decision });
