import { useKept, useKeptForm } from '#page/session/kept.ts';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { useNow } from '#page/ui/states/use-now.ts';
import type { ApprovalDecision, GovernanceApproval } from './api.ts';
import { ApprovalRow } from './ApprovalRow.tsx';
import { DecisionForm } from './DecisionForm.tsx';
import { ApprovalsStore } from './store.ts';

const CLOSED = { id: '', note: '' };

export function ApprovalList({ items }: { items: GovernanceApproval[] }) {
  // The note belongs to the open row: it must never be filed with another request.
  const { values: open, setValues: setOpen } = useKeptForm('approvals/open', CLOSED);
  // Outlasts the open row and the panel: a request that is opened again must not be decided twice.
  const [deciding, setDeciding] = useKept<string[]>('approvals/deciding', []);
  const now = useNow(15_000);

  async function decide(status: ApprovalDecision['status']): Promise<void> {
    setDeciding((ids) => [...ids, open.id]);
    const taken = await ApprovalsStore.getState().decide(open.id, {
      status,
      decided_by: 'zidever_user',
      decision_note: open.note.trim() || (status === 'approved' ? '通过' : '拒绝'),
    });
    setDeciding((ids) => ids.filter((id) => id !== open.id));
    // The user may have gone on to another row meanwhile.
    if (taken) setOpen((current) => (current.id === open.id ? CLOSED : current));
  }

  if (items.length === 0) return null;
  return (
    <Card flush>
      <div className="divide-y divide-line">
        <GrowingList items={items} of="div">
          {(item) => (
            <ApprovalRow
              key={item.id}
              item={item}
              now={now}
              open={open.id === item.id}
              onToggle={() => setOpen(open.id === item.id ? CLOSED : { id: item.id, note: '' })}
            >
              <DecisionForm
                note={open.note}
                busy={deciding.includes(item.id)}
                onNote={(note) => setOpen({ id: item.id, note })}
                onDecide={(status) => void decide(status)}
              />
            </ApprovalRow>
          )}
        </GrowingList>
      </div>
    </Card>
  );
}
