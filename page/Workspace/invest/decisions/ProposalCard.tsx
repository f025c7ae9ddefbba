/*
 * Draws one proposal as a card: the ticker with its action and status, the times, the proposed
 * levels beside the final ones, then the thesis and the reviewer's note. It keeps no state;
 * pressing the review button hands control back to the list, which opens the dialog.
 */
import { MessageSquare } from 'lucide-react';
import { Button } from '#page/ui/actions/Button.tsx';
import { cx } from '#page/ui/look/cx.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Remark } from '#page/ui/data/Remark.tsx';
import type { TradeProposal } from './api.ts';
import {
  formatProposalTime,
  Level,
  ProposalStatusBadge,
  TradeActionBadge,
} from './proposal-marks.tsx';

/**
 * A pending proposal is tinted and has the review button; with another status the card can just be
 * read. Ticker and review time may be empty: the heading then shows a dash, and the review time is
 * left out.
 */
export function ProposalCard({
  proposal,
  onReview,
}: {
  proposal: TradeProposal;
  onReview: () => void;
}) {
  // These two also stand in for final levels that are missing. With a proposed stop-loss of -0.07
  // and no final one, both tiles read 7.0%; a final level of 0 would be kept, as it is not
  // missing.
  const { ticker, status, ai_stop_loss_pct: stopLoss, ai_take_profit_pct: takeProfit } = proposal;
  // Changes the colour of the final levels, not their numbers, so that levels set by a person
  // stand out from the proposed ones.
  const adjusted = status === 'adjusted';
  return (
    <Card flush>
      <article className={cx('space-y-3 p-4 wrap-anywhere', status === 'pending' && 'bg-warn/5')}>
        <div className="flex items-center gap-3">
          <span
            aria-hidden
            className="grid size-10 shrink-0 place-items-center rounded-control bg-hover text-caption whitespace-nowrap text-muted"
          >
            {ticker.slice(0, 4)}
          </span>
          <div className="min-w-0 flex-1">
            <div className="flex flex-wrap items-center gap-2">
              <h2 className="font-strong">{ticker || '—'}</h2>
              <TradeActionBadge action={proposal.ai_action} />
              <ProposalStatusBadge status={status} />
            </div>
            <p className="mt-0.5 text-caption text-muted tabular-nums">
              {formatProposalTime(proposal.created_at)} 生成
              {proposal.reviewed_at && ` · ${formatProposalTime(proposal.reviewed_at)} 审核`}
            </p>
          </div>
          {status === 'pending' && <Button onClick={onReview}>审核</Button>}
        </div>
        <dl className="grid grid-cols-4 gap-3">
          <Level label="AI 止损" level={stopLoss} tone="bad" />
          <Level label="AI 止盈" level={takeProfit} tone="good" />
          <Level
            label="最终止损"
            level={proposal.final_stop_loss_pct ?? stopLoss}
            tone={adjusted ? 'info' : 'bad'}
          />
          <Level
            label="最终止盈"
            level={proposal.final_take_profit_pct ?? takeProfit}
            tone={adjusted ? 'info' : 'good'}
          />
        </dl>
        <Remark lines={2} text={proposal.ai_thesis} />
        {proposal.human_annotation && (
          <p className="flex gap-2 whitespace-pre-line">
            <MessageSquare role="img" aria-label="批注" className="mt-0.5 text-muted" />
            {proposal.human_annotation}
          </p>
        )}
      </article>
    </Card>
  );
}
