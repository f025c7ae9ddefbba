/*
 * Lets a person approve, adjust or reject one proposal, with the proposed values in view. The form
 * starts from those values; on submit it is checked first, and a fault is shown without a request.
 * A valid review is sent, and success forgets the kept form, closes the dialog and reloads the
 * proposals. Because a request can outlast its dialog, a ref remembers the closing and decides
 * where a late result goes.
 */
import { useId, useRef, useState, type FormEvent } from 'react';
import { useKeptForm, useKeptMutation } from '#page/session/kept.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Chip } from '#page/ui/actions/Chips.tsx';
import { LabelValueTile } from '#page/ui/data/Facts.tsx';
import { PercentField } from '#page/ui/fields/PercentField.tsx';
import { TextArea } from '#page/ui/fields/TextArea.tsx';
import { formatPercent, roundTo } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Disclosure } from '#page/ui/layout/Disclosure.tsx';
import { Dialog } from '#page/ui/overlays/Dialog.tsx';
import { Revealed } from '#page/ui/states/Revealed.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { RawJson } from '#page/ui/data/RawJson.tsx';
import { failureText } from '#page/service/errors.ts';
import { InvestErrorBanner } from '../client/frame.tsx';
import {
  faultOf,
  PROPOSALS_KEY,
  submitReviewDecision,
  type Review,
  type TradeProposal,
} from './api.ts';
import { formatProposalTime, Level, TradeActionBadge } from './proposal-marks.tsx';

/**
 * Keyed by the decision as the service gets it, so the choice in the form finds its label, colour
 * and confirming text here.
 */
const DECISIONS = {
  approve: { label: '✓ 批准', tone: 'good', confirm: '确认批准' },
  adjust: { label: '✎ 调整', tone: 'info', confirm: '确认调整' },
  reject: { label: '✕ 否决', tone: 'bad', confirm: '确认否决' },
} as const;

/**
 * No-break spaces, so that a line never breaks beside the dot.
 */
const DOT = '\u{A0}·\u{A0}';

/**
 * The proposed values, for reading. Parts that were not sent are left out, and the tier hangs on
 * the confidence: without a confidence it is not shown either. The reasoning can have any shape,
 * so it is shown as raw JSON behind a disclosure.
 */
function Proposed({ proposal }: { proposal: TradeProposal }) {
  const [open, setOpen] = useState(false);
  return (
    <Card flush>
      <div className="divide-y divide-line wrap-anywhere">
        <div className="space-y-1 p-3">
          <h3 className="font-strong">AI 建议参数</h3>
          <dl className="grid grid-cols-3 gap-3">
            <LabelValueTile label="操作" value={<TradeActionBadge action={proposal.ai_action} />} />
            <Level label="止损" level={proposal.ai_stop_loss_pct} tone="bad" />
            <Level label="止盈" level={proposal.ai_take_profit_pct} tone="good" />
          </dl>
          {proposal.ai_confidence !== undefined && (
            <p className="text-caption text-muted">
              置信度：{formatPercent(proposal.ai_confidence)}
              {proposal.ai_tier && `${DOT}推荐档位 ${proposal.ai_tier}`}
            </p>
          )}
        </div>
        {proposal.ai_thesis && (
          <div className="p-3">
            <h3 className="font-strong">AI 投资论点</h3>
            <p className="text-muted">{proposal.ai_thesis}</p>
          </div>
        )}
        {proposal.ai_reasoning !== undefined && (
          <Disclosure
            title={`${open ? '收起' : '展开'} 动态风控计算详情`}
            open={open}
            onToggle={() => setOpen(!open)}
          >
            <RawJson value={proposal.ai_reasoning} />
          </Disclosure>
        )}
      </div>
    </Card>
  );
}

// Rounded, or 0.07 would read 7.000000000000001.
const inPercent = (level: number | undefined) =>
  level === undefined ? '' : roundTo(Math.abs(level) * 100, 6);

export function ProposalReviewDialog({
  proposal,
  onClose,
}: {
  proposal: TradeProposal;
  onClose: () => void;
}) {
  // Kept under the proposal's id, so drafts for different proposals do not mix. The levels start
  // as positive percentages, -0.07 as 7, and a missing level starts as an empty field, which has
  // to be filled before an adjustment can be sent.
  const { values, field, forget } = useKeptForm<Review>(`proposals/${proposal.id}`, {
    decision: 'approve',
    stopLoss: inPercent(proposal.ai_stop_loss_pct),
    takeProfit: inPercent(proposal.ai_take_profit_pct),
    note: '',
  });
  // The submit button sits among the dialog's actions, outside the form element. This id ties the
  // two together; without it the button would submit nothing.
  const form = useId();
  const [error, setError] = useState('');
  // A decision goes on when its dialog is closed, and by then another one may be open.
  const closed = useRef(false);
  // Calls onClose once at most. After a cancel, a late success comes through here again; a second
  // onClose would clear the desk's current proposal and shut whichever dialog is open by then.
  const close = () => {
    if (!closed.current) onClose();
    closed.current = true;
  };
  // The reload key is the start of the query key for each filter, so lists under other filters are
  // covered as well as the one in view.
  const decide = useKeptMutation(`proposals/${proposal.id}`, {
    mutationFn: (review: Review) => submitReviewDecision(proposal.id, review),
    // The draft is dropped on success alone. A refused decision leaves it in place, so the note
    // can be sent again without retyping.
    onSuccess: () => {
      forget();
      close();
    },
    // An open dialog shows the failure beside the form. Once it is closed there is no place left
    // for it, so the failure becomes a toast.
    onError: (failure) =>
      closed.current ? addToast(failureText(failure), 'error') : setError(failureText(failure)),
    reloads: [PROPOSALS_KEY],
  });
  // The browser's own submit would leave the page, hence preventDefault. Its validation is off
  // too, which leaves faultOf as the one check. Setting its result also clears the message of an
  // earlier attempt, as a review without a fault yields an empty one.
  const submit = (event: FormEvent) => {
    event.preventDefault();
    const fault = faultOf(values);
    setError(fault);
    if (!fault) decide.mutate(values);
  };
  // A rejection turns the optional note into a required reason and the confirming button into a
  // dangerous one.
  const rejects = values.decision === 'reject';

  return (
    <Dialog
      title="审核 AI 提案"
      text={`${proposal.ticker}${DOT}${formatProposalTime(proposal.created_at)} 生成`}
      onClose={close}
      actions={
        <>
          <Button onClick={close}>取消</Button>
          <Button
            type="submit"
            form={form}
            look={rejects ? 'danger' : 'primary'}
            busy={decide.isPending}
          >
            {decide.isPending ? '提交中…' : DECISIONS[values.decision].confirm}
          </Button>
        </>
      }
    >
      <form id={form} noValidate onSubmit={submit} className="space-y-3">
        <Proposed proposal={proposal} />
        <div role="group" aria-label="审核决定" className="flex items-center gap-1.5">
          <span className="mr-1.5 text-caption text-muted">审核决定</span>
          {(['approve', 'adjust', 'reject'] as const).map((decision) => (
            <Chip
              key={decision}
              tone={DECISIONS[decision].tone}
              pressed={decision === values.decision}
              onClick={() => field('decision').onChange(decision)}
            >
              {DECISIONS[decision].label}
            </Chip>
          ))}
        </div>
        {values.decision === 'adjust' && (
          <div className="grid grid-cols-2 gap-3">
            {/* Either sign will do: a loss is sent as one. */}
            <PercentField
              label="止损 %"
              required
              step={0.1}
              arrowRange={[0.5, 30]}
              {...field('stopLoss')}
            />
            <PercentField
              label="止盈 %"
              required
              step={0.5}
              arrowRange={[2, 100]}
              {...field('takeProfit')}
            />
          </div>
        )}
        <TextArea
          label={rejects ? '否决理由' : '批注（可选）'}
          required={rejects}
          placeholder={rejects ? '请填写否决理由…' : '添加批注、调整依据或补充说明…'}
          {...field('note')}
        />
        {error && (
          <Revealed>
            <InvestErrorBanner message={error} />
          </Revealed>
        )}
      </form>
    </Dialog>
  );
}
