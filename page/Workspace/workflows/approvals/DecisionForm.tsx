/*
 * Note field and two buttons for deciding a request; the parent holds the note and sends the
 * decision.
 */
import { Button } from '#page/ui/actions/Button.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import type { ApprovalDecision } from './api.ts';

interface DecisionFormProps {
  note: string;
  /**
   * Progress always shows on the approve button, even after a rejection, while the reject button
   * is disabled.
   */
  busy: boolean;
  onNote: (note: string) => void;
  /**
   * Passes only the status; the parent adds the note, or a default text if it is blank.
   */
  onDecide: (status: ApprovalDecision['status']) => void;
}

export function DecisionForm({ note, busy, onNote, onDecide }: DecisionFormProps) {
  return (
    <div className="flex gap-2">
      <div className="min-w-0 flex-1">
        <TextField
          label="审批备注"
          labelHidden
          placeholder="审批备注（可选）"
          value={note}
          onChange={onNote}
        />
      </div>
      <Button look="primary" busy={busy} onClick={() => onDecide('approved')}>
        {busy ? '处理中...' : '通过'}
      </Button>
      <Button look="danger" disabled={busy} onClick={() => onDecide('rejected')}>
        拒绝
      </Button>
    </div>
  );
}
