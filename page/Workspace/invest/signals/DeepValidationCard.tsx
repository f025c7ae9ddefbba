import { displayField, formatCount, toPercentText } from '../client/display.ts';
import { Grid, Remark, TitleLine } from '../client/pieces.tsx';
import { pick, recordsOf, type InvestRecord } from '../client/values.ts';
import {
  Finding,
  Findings,
  firstEvidence,
  firstFew,
  Gaps,
  quoteText,
  ValidationStatus,
} from './findings.tsx';

const metricText = (metric: InvestRecord) =>
  `${displayField(metric, 'name')}=${displayField(metric, 'value')}${displayField(metric, 'unit', '')}`;

function DeepCheckCard({ check }: { check: InvestRecord }) {
  return (
    <div className="space-y-0.5">
      <p className="flex flex-wrap items-center gap-2">
        <span className="font-strong">{displayField(check, ['label', 'category'])}</span>
        <span className="text-muted">{displayField(check, 'metric')}</span>
        <ValidationStatus status={check['status']} />
      </p>
      <p>{displayField(check, 'conclusion')}</p>
      <div className="text-caption">
        <Remark text={firstFew(recordsOf(check['metrics']).map(metricText), 4)} />
        <Remark text={firstEvidence(check['evidence_sources'], 3)} />
      </div>
      <Gaps gaps={check['verification_gaps']} />
    </div>
  );
}

export function DeepValidationCard({ review }: { review: InvestRecord }) {
  const { quote, fundamentals } = review;
  return (
    <div className="space-y-3">
      <div>
        <TitleLine title={`${displayField(review, 'scope')}：${displayField(review, 'ticker')}`}>
          <ValidationStatus status={review['overall_status']} />
        </TitleLine>
        <Remark text={displayField(review, 'summary')} />
      </div>
      <Findings>
        <Finding title="行情">
          <p>{quoteText(quote)}</p>
          <Remark text={`${displayField(quote, 'source')} · ${displayField(quote, 'timestamp')}`} />
        </Finding>
        <Finding title="估值/财务">
          <p>
            Fwd PE {displayField(fundamentals, 'forward_pe')} · PS{' '}
            {displayField(fundamentals, 'price_to_sales_ttm')}
          </p>
          <Remark
            text={`毛利率 ${toPercentText(pick(fundamentals, 'gross_margin'))} · 库存 ${formatCount(pick(fundamentals, 'inventory'))}`}
          />
        </Finding>
        <Finding title="证据来源">
          {firstEvidence(review['evidence_sources'], 3) || '待补证据 URL'}
        </Finding>
      </Findings>
      <Grid of="cards">
        {recordsOf(review['checks']).map((check, index) => (
          <DeepCheckCard key={index} check={check} />
        ))}
      </Grid>
      {Boolean(review['not_investment_advice']) && (
        <p className="text-caption text-faint">
          深度复核仍仅用于研究验证，不构成投资建议；待验证项不能进入组合决策。
        </p>
      )}
    </div>
  );
}
