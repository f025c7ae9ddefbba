/*
 * Shows a disruption assessment as three headline figures followed by one card for each item of
 * its risk validation. The figures appear in any case; without items, a notice takes the place of
 * the cards and says that only the disruption result is left. Labels, tones and limits for the
 * cards are settled here, and the drawing is left to shared components.
 */
import { Badge } from '#page/ui/data/Badge.tsx';
import { StatRow } from '#page/ui/data/StatTile.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import type { Tone } from '#page/ui/look/tone.ts';
import { Grid } from '#page/ui/layout/Grid.tsx';
import { Remark } from '#page/ui/data/Remark.tsx';
import { TitleLine } from '#page/ui/layout/TitleLine.tsx';
import { formatCount, inWords, toPercentText } from '../client/display.ts';
import { InvestStatCard } from '../client/frame.tsx';
import { BulletListBox, Finding, firstFew, ValidationStatus } from './findings.tsx';
import type { DisruptionAssessment, ValidationItem } from './records.ts';

const SEVERITY_LABELS = { critical: '极高风险', high: '高风险', medium: '中风险', low: '低风险' };
/**
 * Low has no entry on purpose of the lookup below: it gets the same neutral tone as a severity
 * that isn't known.
 */
const SEVERITY_TONES: Record<string, Tone> = { critical: 'bad', high: 'bad', medium: 'warn' };
const severityTone = (severity: string): Tone => lookUp(SEVERITY_TONES, severity) ?? 'neutral';

function ValidationItemCard({ item }: { item: ValidationItem }) {
  // Metrics and questions may be empty lists, and then their boxes are left out. Otherwise at most
  // 5 metrics and 3 questions are listed.
  const { severity, key_metrics: metrics, verification_questions: questions } = item;
  // At most four sources are joined into one text. An empty result is falsy, which drops the whole
  // evidence block.
  const evidence = firstFew(item.evidence, 4);
  return (
    <Card>
      <div className="space-y-3">
        <TitleLine title={item.label || '—'}>
          <ValidationStatus status={item.status} />
          <Badge tone={severityTone(severity)}>{inWords(SEVERITY_LABELS, severity) || '—'}</Badge>
        </TitleLine>
        <Remark text={item.conclusion || '—'} />
        {metrics.length > 0 && <BulletListBox title="验证指标" items={metrics} limit={5} />}
        {questions.length > 0 && (
          <BulletListBox title="需要回答的问题" items={questions} limit={3} />
        )}
        {evidence && <Finding title="证据来源">{evidence}</Finding>}
      </div>
    </Card>
  );
}

export function Assessment({ assessment }: { assessment: DisruptionAssessment }) {
  // The position limit in the headline row and the cards below both come from risk_validation,
  // while the verdict and the disruption score sit on the assessment itself.
  const { validation_items: items, position_guardrails: guardrails } = assessment.risk_validation;
  return (
    <>
      <StatRow>
        <InvestStatCard
          label="综合结论"
          value={assessment.verdict || '待验证'}
          sub={assessment.reasoning || '—'}
        />
        <InvestStatCard
          label="AI 颠覆风险"
          value={`${formatCount(assessment.disruption_score)}/100`}
          sub="仅代表被 AI 替代风险，不代表股票综合风险"
        />
        <InvestStatCard
          label="仓位约束"
          value={toPercentText(guardrails.suggested_max_position)}
          sub={guardrails.stop_loss_reference || '按风险验证结果控制仓位'}
        />
      </StatRow>
      {items.length === 0 ? (
        <Notice tone="warn">综合风险验证暂无结果，以下只有颠覆评估。</Notice>
      ) : (
        <Grid of="cards">
          {items.map((item, index) => (
            <ValidationItemCard key={index} item={item} />
          ))}
        </Grid>
      )}
    </>
  );
}
