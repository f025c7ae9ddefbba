import { useState } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import type { ApprovalDecision } from './api.ts';

interface DecisionFormProps {
  note: string;
  onNote: (note: string) => void;
  onDecide: (status: ApprovalDecision['status']) => Promise<void>;
}

export function DecisionForm({ note, onNote, onDecide }: DecisionFormProps) {
  const [busy, setBusy] = useState(false);
  const decide = (status: ApprovalDecision['status']) => {
    setBusy(true);
    void onDecide(status).then(() => setBusy(false));
  };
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
      <Button look="primary" busy={busy} onClick={() => decide('approved')}>
        {busy ? '处理中...' : '通过'}
      </Button>
      <Button look="danger" disabled={busy} onClick={() => decide('rejected')}>
        拒绝
      </Button>
    </div>
  );
}
