import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { displayField, displayTitle, formatCount, toPercentText } from '../client/display.ts';
import { InvestEmptyNote } from '../client/frame.tsx';
import { useAddToPaperLoop } from '../client/paper-loop.ts';
import { Remark, TitleLine } from '../client/pieces.tsx';
import { orderTicker, ownTicker } from '../client/tickers.ts';
import { asRecord, pick, type InvestRecord } from '../client/values.ts';
import { DeepValidationCard } from './DeepValidationCard.tsx';
import { BulletListBox, Finding, Findings, firstEvidence, firstFew } from './findings.tsx';
import { LiveValidationCard } from './LiveValidationCard.tsx';

function TradeValidation({ trade }: { trade: InvestRecord }) {
  const live = asRecord(trade['live_validation']);
  const risk = trade['position_risk'];
  const borrowCheck = displayField(risk, 'borrow_check', '');
  return (
    <>
      <Finding title="核心假设">{displayField(trade, 'core_hypothesis')}</Finding>
      {live && <LiveValidationCard live={live} />}
      <div className="space-y-3">
        <Findings>
          <BulletListBox title="验证指标" items={trade['verification_metrics']} />
          <BulletListBox title="反证条件" tone="bad" items={trade['disconfirming_conditions']} />
          <BulletListBox title="催化剂" tone="good" items={trade['catalysts']} />
          <Finding title="估值状态">
            <p>{displayField(trade['valuation_status'], ['summary', 'status'])}</p>
            <Remark text={firstFew(pick(trade, 'valuation_status.watch_metrics'), 3)} />
          </Finding>
        </Findings>
        <Findings>
          <Finding title="仓位/止损复核项">
            <p>建议上限：{toPercentText(pick(risk, 'suggested_max_position'))}</p>
            <Remark text={displayField(risk, 'stop_loss')} />
            {borrowCheck && <p className="text-warn">{borrowCheck}</p>}
          </Finding>
          <Finding title="证据来源">
            {firstEvidence(trade['evidence_sources'], 4) || '待补充证据来源'}
          </Finding>
        </Findings>
        {Boolean(trade['not_investment_advice']) && (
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
  review: InvestRecord | null;
  reviewingTicker: string | undefined;
  onReview: (candidate: InvestRecord) => void;
}

function CandidateCard({
  candidate,
  review,
  reviewingTicker,
  onReview,
}: ReviewProps & { candidate: InvestRecord }) {
  const ticker = orderTicker(candidate);
  const trade = asRecord(candidate['trade_validation']);
  const ownReview = ticker && ownTicker(review) === ticker ? review : null;
  const reviewing = reviewingTicker === ticker;
  const { addingTicker, add } = useAddToPaperLoop();
  const adding = addingTicker !== undefined;

  return (
    <Card flush>
      <article className="divide-y divide-line wrap-anywhere *:px-4 *:py-3">
        <div>
          <TitleLine title={displayTitle(candidate)}>
            {trade ? (
              <Badge tone={trade['direction'] === 'short' ? 'bad' : 'good'}>
                {displayField(trade, ['direction_label', 'direction'])}
              </Badge>
            ) : (
              <Badge tone="bad">
                {displayField(candidate, ['signal_type', 'strength', 'score'], 'signal')}
              </Badge>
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
                add(ownReview ? { ...candidate, paper_loop_quote: ownReview['quote'] } : candidate)
              }
            >
              {adding ? '加入中...' : '加入 Paper Loop'}
            </Button>
          </TitleLine>
          <p className="-mt-1.5 text-caption text-muted tabular-nums">
            {displayField(candidate, 'ticker', '无 ticker')}
            {trade && ` · 颠覆分 ${formatCount(candidate['disruption_score'])}/100`}
          </p>
        </div>
        {trade ? (
          <TradeValidation trade={trade} />
        ) : (
          <div>
            <Remark
              lines={3}
              text={displayField(candidate, ['reason', 'rationale', 'summary', 'description'])}
            />
          </div>
        )}
        {ownReview && <DeepValidationCard review={ownReview} />}
      </article>
    </Card>
  );
}

export function CandidateList({
  items,
  emptyText,
  ...review
}: ReviewProps & { items: InvestRecord[]; emptyText: string }) {
  if (items.length === 0) return <InvestEmptyNote message={emptyText} />;
  return (
    <div className="space-y-4">
      {items.slice(0, 12).map((candidate, index) => (
        <CandidateCard key={index} candidate={candidate} {...review} />
      ))}
    </div>
  );
}
