import { useState } from 'react';
import { Card } from '#page/ui/layout/Card.tsx';
import { useNow } from '#page/ui/states/use-now.ts';
import type { ApprovalDecision, GovernanceApproval } from './api.ts';
import { ApprovalRow } from './ApprovalRow.tsx';
import { DecisionForm } from './DecisionForm.tsx';
import { ApprovalsStore } from './store.ts';

export function ApprovalList({ items }: { items: GovernanceApproval[] }) {
  // The note belongs to the open row: it must never be filed with another request.
  const [open, setOpen] = useState<{ id: string; note: string }>();
  const now = useNow(15_000);

  async function decide(status: ApprovalDecision['status']): Promise<void> {
    if (!open) return;
    const taken = await ApprovalsStore.getState().decide(open.id, {
      status,
      decided_by: 'zidever_user',
      decision_note: open.note.trim() || (status === 'approved' ? '通过' : '拒绝'),
    });
    // The user may have gone on to another row meanwhile.
    if (taken) setOpen((current) => (current?.id === open.id ? undefined : current));
  }

  if (items.length === 0) return null;
  return (
    <Card flush>
      <div className="divide-y divide-line">
        {items.map((item) => (
          <ApprovalRow
            key={item.id}
            item={item}
            now={now}
            open={open?.id === item.id}
            onToggle={() => setOpen(open?.id === item.id ? undefined : { id: item.id, note: '' })}
          >
            <DecisionForm
              note={open?.note ?? ''}
              onNote={(note) => setOpen({ id: item.id, note })}
              onDecide={decide}
            />
          </ApprovalRow>
        ))}
      </div>
    </Card>
  );
}
