/*
 * Renders the result of a deep validation as a card: a title with the overall status, findings on
 * quote, fundamentals and sources, then a grid with one block per check. It holds no state and
 * fetches nothing; the parsed record comes in as a prop and passes through the shared helpers for
 * statuses, gaps and shortened lists. The disclaimer at the end depends on a flag in the record.
 */
import { Grid } from '#page/ui/layout/Grid.tsx';
import { Remark } from '#page/ui/data/Remark.tsx';
import { TitleLine } from '#page/ui/layout/TitleLine.tsx';
import { formatCount, toPercentText } from '../client/display.ts';
import { Finding, Findings, firstFew, Gaps, quoteText, ValidationStatus } from './findings.tsx';
import type { DeepCheck, DeepValidation } from './records.ts';

/**
 * The unit follows the value directly and may be empty: name 'PE', value '30' and unit '' give
 * 'PE=30', while an empty name gives '—=30'.
 */
const metricText = ({ name, value, unit }: DeepCheck['metrics'][number]) =>
  `${name || '—'}=${value || '—'}${unit}`;

/**
 * Shows at most four metrics and three sources, each group joined into one line. Without gaps to
 * report, the last row disappears.
 */
function DeepCheckCard({ check }: { check: DeepCheck }) {
  return (
    <div className="space-y-0.5">
      <p className="flex flex-wrap items-center gap-2">
        <span className="font-strong">{check.label || '—'}</span>
        <span className="text-muted">{check.metric || '—'}</span>
        <ValidationStatus status={check.status} />
      </p>
      <p>{check.conclusion || '—'}</p>
      <div className="text-caption">
        <Remark text={firstFew(check.metrics.map(metricText), 4)} />
        <Remark text={firstFew(check.evidence_sources, 3)} />
      </div>
      <Gaps gaps={check.verification_gaps} />
    </div>
  );
}

export function DeepValidationCard({ review }: { review: DeepValidation }) {
  // Unlike in the live validation, the record's quote is not optional here, so its fields are read
  // without a check.
  const { quote, fundamentals } = review;
  return (
    <div className="space-y-3">
      <div>
        <TitleLine title={`${review.scope || '—'}：${review.ticker || '—'}`}>
          <ValidationStatus status={review.overall_status} />
        </TitleLine>
        <Remark text={review.summary || '—'} />
      </div>
      <Findings>
        <Finding title="行情">
          <p>{quoteText(quote)}</p>
          <Remark text={`${quote.source || '—'} · ${quote.timestamp || '—'}`} />
        </Finding>
        <Finding title="估值/财务">
          <p>
            Fwd PE {fundamentals.forward_pe || '—'} · PS {fundamentals.price_to_sales_ttm || '—'}
          </p>
          <Remark
            text={`毛利率 ${toPercentText(fundamentals.gross_margin)} · 库存 ${formatCount(fundamentals.inventory)}`}
          />
        </Finding>
        <Finding title="证据来源">{firstFew(review.evidence_sources, 3) || '待补证据 URL'}</Finding>
      </Findings>
      <Grid of="cards">
        {review.checks.map((check, index) => (
          <DeepCheckCard key={index} check={check} />
        ))}
      </Grid>
      {review.not_investment_advice && (
        <p className="text-caption text-faint">
          深度复核仍仅用于研究验证，不构成投资建议；待验证项不能进入组合决策。
        </p>
      )}
    </div>
  );
}
