/*
 * Lists workflow steps that wait for a decision and sends the user's answer to the engine. Each
 * row has its own mutation, which takes true for approval and false for rejection. The row doesn't
 * remove itself: the mutation names the queries to reload, and the row goes when a new list
 * arrives without it.
 */
import { LockKeyhole } from 'lucide-react';
import { useKeptMutation } from '#page/session/kept.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { formatDateTime } from '#page/ui/format/index.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import { decideStepApproval } from '../../engine/client.ts';
import type { PendingStepApproval } from '../../engine/records.ts';
import { ACTING_USER, keyOf } from '../api.ts';
import { Rows } from '#page/ui/layout/Rows.tsx';
import { Row } from '../layout.tsx';

function Approval({ agentName, approval }: { agentName: string; approval: PendingStepApproval }) {
  const { instance_id, step_id, workflow_name, step_name, created_at } = approval;
  // Instance and step together form the key, since one instance may have several waiting steps;
  // step s2 of instance i1 gets step-approvals/i1/s2. The React key in the list below is built
  // from the same pair.
  const { mutate: decide, isPending } = useKeptMutation(
    `step-approvals/${instance_id}/${step_id}`,
    {
      // A decision touches the waiting list, the dashboard's figures and this instance's detail,
      // so all three are named for reloading.
      mutationFn: (approved: boolean) =>
        decideStepApproval(agentName, instance_id, step_id, approved, ACTING_USER),
      reloads: [keyOf('approvals'), keyOf('dashboard'), keyOf('instance', agentName, instance_id)],
    },
  );
  // Both buttons are disabled while either answer is under way, so a row can't send approval and
  // rejection at once.
  return (
    <Row
      mark={<LockKeyhole aria-hidden className="text-warn" />}
      title={workflow_name}
      note={`步骤「${step_name}」需要您的审批确认`}
    >
      {created_at && <span className="mr-1">{formatDateTime(created_at)}</span>}
      <Button size="small" disabled={isPending} onClick={() => decide(true)}>
        {isPending ? '处理中...' : '✓ 批准执行'}
      </Button>
      <Button size="small" look="danger" disabled={isPending} onClick={() => decide(false)}>
        {isPending ? '处理中...' : '✕ 驳回'}
      </Button>
    </Row>
  );
}

interface StepApprovalsProps {
  agentName: string;
  approvals: PendingStepApproval[] | undefined;
}

/** Steps that go on only when the user agrees. */
export function StepApprovals({ agentName, approvals = [] }: StepApprovalsProps) {
  // A list not yet loaded arrives as undefined and defaults to empty, so the section shows no
  // heading until a step waits.
  if (approvals.length === 0) return null;
  return (
    <Section title={`⚠ 待审批 (${approvals.length})`}>
      <Rows>
        <GrowingList items={approvals}>
          {(approval) => (
            <Approval
              key={`${approval.instance_id}/${approval.step_id}`}
              agentName={agentName}
              approval={approval}
            />
          )}
        </GrowingList>
      </Rows>
    </Section>
  );
}
