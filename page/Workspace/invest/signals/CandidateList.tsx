/*
 * Lists trade candidates as cards, each with a button for a deep review and one for adding it to
 * the Paper Loop. A candidate with a trade validation gets the full findings, and one without gets
 * only its signal and reason. The caller owns the review and hands it down through the list to
 * each card, which decides whether it is its own. Adding goes through a shared hook instead.
 */
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Remark } from '#page/ui/data/Remark.tsx';
import { TitleLine } from '#page/ui/layout/TitleLine.tsx';
import { formatCount, toPercentText } from '../client/display.ts';
import { orderTicker } from '../client/candidates.ts';
import { InvestEmptyNote } from '../client/frame.tsx';
import { useAddToPaperLoop } from '../client/paper-loop.ts';
import { normalizeTicker } from '../client/tickers.ts';
import { DeepValidationCard } from './DeepValidationCard.tsx';
import { BulletListBox, Finding, Findings, firstFew } from './findings.tsx';
import { LiveValidationCard } from './LiveValidationCard.tsx';
import type { DeepValidation, TradeCandidate, TradeValidation } from './records.ts';

function TradeFindings({ trade }: { trade: TradeValidation }) {
  // The live validation may be missing and its card is then left out, as are the borrow check and
  // the disclaimer when they are empty or false. The remaining blocks stay in place, so a gap in
  // the data is visible as a dash or a hint.
  const { live_validation: live, position_risk: risk, valuation_status: valuation } = trade;
  return (
    <>
      <Finding title="核心假设">{trade.core_hypothesis || '—'}</Finding>
      {live && <LiveValidationCard live={live} />}
      <div className="space-y-3">
        <Findings>
          <BulletListBox title="验证指标" items={trade.verification_metrics} />
          <BulletListBox title="反证条件" tone="bad" items={trade.disconfirming_conditions} />
          <BulletListBox title="催化剂" tone="good" items={trade.catalysts} />
          <Finding title="估值状态">
            <p>{valuation.summary || '—'}</p>
            <Remark text={firstFew(valuation.watch_metrics, 3)} />
          </Finding>
        </Findings>
        <Findings>
          <Finding title="仓位/止损复核项">
            <p>建议上限：{toPercentText(risk.suggested_max_position)}</p>
            <Remark text={risk.stop_loss || '—'} />
            {risk.borrow_check && <p className="text-warn">{risk.borrow_check}</p>}
          </Finding>
          <Finding title="证据来源">
            {firstFew(trade.evidence_sources, 4) || '待补充证据来源'}
          </Finding>
        </Findings>
        {trade.not_investment_advice && (
          <p className="text-caption text-faint">
            仅用于研究验证和风控复核，不构成投资建议；进入交易前必须完成证据核验、估值复核和仓位审批。
          </p>
        )}
      </div>
    </>
  );
}

interface ReviewProps {
  /** The one deep review that is held, of whichever ticker. */
  review: DeepValidation | undefined;
  /**
   * Compared as it stands with a candidate's order ticker, so the caller must pass it in that same
   * form.
   */
  reviewingTicker: string | undefined;
  /**
   * Receives the whole candidate and not just its ticker.
   */
  onReview: (candidate: TradeCandidate) => void;
}

function CandidateCard({
  candidate,
  review,
  reviewingTicker,
  onReview,
}: ReviewProps & { candidate: TradeCandidate }) {
  // Both buttons are disabled without this ticker, since a review and an added position are both
  // tied to one.
  const ticker = orderTicker(candidate);
  // Its presence chooses the layout of the card: direction badge, disruption score and findings
  // with it, signal badge and a short reason without it. Only the direction 'short' gets the bad
  // tone; any other is shown as good.
  const trade = candidate.trade_validation;
  // Only one review is held for the whole list, so each card has to check that it belongs to its
  // own ticker. The review's ticker is normalised first, because the two may be written
  // differently. Testing ticker as well keeps a candidate without one from matching a review
  // without one. The matched review also lends its quoted price when a candidate without a last
  // price is added.
  const ownReview =
    review && ticker && normalizeTicker(review.ticker) === ticker ? review : undefined;
  const reviewing = reviewingTicker === ticker;
  const { addingTicker, add } = useAddToPaperLoop();
  // Tests whether any ticker is being added and not whether it is this card's, so the button turns
  // busy whichever ticker the hook reports.
  const adding = addingTicker !== undefined;

  return (
    <Card flush>
      <article className="divide-y divide-line wrap-anywhere *:px-4 *:py-3">
        <div>
          <TitleLine title={candidate.title}>
            {trade ? (
              <Badge tone={trade.direction === 'short' ? 'bad' : 'good'}>
                {trade.direction_label || '—'}
              </Badge>
            ) : (
              <Badge tone="bad">{candidate.signal || 'signal'}</Badge>
            )}
            <Button
              size="small"
              busy={reviewing}
              disabled={!ticker}
              onClick={() => onReview(candidate)}
            >
              {reviewing ? '复核中...' : '深度复核'}
            </Button>
            <Button
              size="small"
              busy={adding}
              disabled={!ticker}
              onClick={() =>
                add({
                  ...candidate,
                  last_price: candidate.last_price ?? ownReview?.quote.last_price,
                })
              }
            >
              {adding ? '加入中...' : '加入 Paper Loop'}
            </Button>
          </TitleLine>
          <p className="-mt-1.5 text-caption text-muted tabular-nums">
            {candidate.ticker || '无 ticker'}
            {trade && ` · 颠覆分 ${formatCount(candidate.disruption_score)}/100`}
          </p>
        </div>
        {trade ? (
          <TradeFindings trade={trade} />
        ) : (
          <div>
            <Remark lines={3} text={candidate.reason || '—'} />
          </div>
        )}
        {ownReview && <DeepValidationCard review={ownReview} />}
      </article>
    </Card>
  );
}

/**
 * The rest of the props are the review state and its callback, passed to each card unchanged.
 */
export function CandidateList({
  items,
  emptyText,
  ...review
}: ReviewProps & { items: TradeCandidate[]; emptyText: string }) {
  // An empty list shows the caller's own text. A long one is cut to its first twelve in the given
  // order, so of 15 candidates the last three are not shown.
  if (items.length === 0) return <InvestEmptyNote message={emptyText} />;
  return (
    <div className="space-y-4">
      {items.slice(0, 12).map((candidate, index) => (
        <CandidateCard key={index} candidate={candidate} {...review} />
      ))}
    </div>
  );
}
