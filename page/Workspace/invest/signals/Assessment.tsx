import { Badge } from '#page/ui/data/Badge.tsx';
import { StatRow } from '#page/ui/data/StatTile.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import type { Tone } from '#page/ui/look/tone.ts';
import { displayField, displayList, formatCount, toPercentText } from '../client/display.ts';
import { InvestStatCard } from '../client/frame.tsx';
import { Grid, Remark, TitleLine } from '../client/pieces.tsx';
import { pick, recordsOf, type InvestRecord } from '../client/values.ts';
import { BulletListBox, Finding, firstEvidence, ValidationStatus } from './findings.tsx';

const SEVERITY_LABELS = { critical: '极高风险', high: '高风险', medium: '中风险', low: '低风险' };
const SEVERITY_TONES: Record<string, Tone> = { critical: 'bad', high: 'bad', medium: 'warn' };
const severityTone = (severity: unknown): Tone => lookUp(SEVERITY_TONES, severity) ?? 'neutral';

function ValidationItemCard({ item }: { item: InvestRecord }) {
  const metrics = displayList(item['key_metrics']);
  const questions = displayList(item['verification_questions']);
  const evidence = firstEvidence(pick(item, 'evidence_sources', 'sources'), 4);
  return (
    <Card>
      <div className="space-y-3">
        <TitleLine title={displayField(item, ['label', 'category'])}>
          <ValidationStatus status={item['status']} />
          <Badge tone={severityTone(item['severity'])}>
            {lookUp(SEVERITY_LABELS, item['severity']) ?? displayField(item, 'severity')}
          </Badge>
        </TitleLine>
        <Remark text={displayField(item, 'conclusion')} />
        {metrics.length > 0 && <BulletListBox title="验证指标" items={metrics} limit={5} />}
        {questions.length > 0 && (
          <BulletListBox title="需要回答的问题" items={questions} limit={3} />
        )}
        {evidence && <Finding title="证据来源">{evidence}</Finding>}
      </div>
    </Card>
  );
}

/** An older service sends no `risk_validation`, only a verdict of its own. */
export function Assessment({ assessment }: { assessment: unknown }) {
  const items = recordsOf(pick(assessment, 'risk_validation.validation_items'));
  const guardrails = pick(assessment, 'risk_validation.position_guardrails');
  return (
    <>
      <StatRow>
        <InvestStatCard
          label="综合结论"
          value={displayField(assessment, ['risk_validation.overall_status', 'verdict'], '待验证')}
          sub={displayField(assessment, ['risk_validation.summary', 'reasoning', 'summary'])}
        />
        <InvestStatCard
          label="AI 颠覆风险"
          value={`${formatCount(pick(assessment, 'disruption_score', 'score'))}/100`}
          sub="仅代表被 AI 替代风险，不代表股票综合风险"
        />
        <InvestStatCard
          label="仓位约束"
          value={toPercentText(pick(guardrails, 'suggested_max_position'))}
          sub={displayField(guardrails, 'stop_loss_reference', '按风险验证结果控制仓位')}
        />
      </StatRow>
      {items.length === 0 ? (
        <Notice tone="warn">当前后端尚未返回综合风险验证结构，仅显示旧版颠覆评估字段。</Notice>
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
