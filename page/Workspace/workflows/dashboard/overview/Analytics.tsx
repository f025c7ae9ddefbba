/*
 * Sums up how the workflows have run, and adds a forecast and recommendations where there are any.
 * The execution figures decide over the whole section: without them, or with no execution counted,
 * the forecast and the recommendations stay hidden too. Prediction and recommendations may each be
 * missing without affecting the rest.
 */
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import { formatPercent, formatYuan, lookUp } from '#page/ui/format/index.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import type { AnalyticsOverview, RoiPrediction } from '#page/Workspace/shared/savings-records.ts';
import type { WorkflowRecommendation } from '../../engine/records.ts';
import { Rows } from '#page/ui/layout/Rows.tsx';
import { Row } from '../layout.tsx';

/**
 * The keys are the impact values the rows look up; as const keeps each tone a literal type instead
 * of a plain string.
 */
const IMPACTS = {
  high: { tone: 'bad', word: '高' },
  medium: { tone: 'warn', word: '中' },
  low: { tone: 'info', word: '低' },
} as const;

function Forecast({ prediction }: { prediction: RoiPrediction }) {
  const { predicted_next_month, growth_rate, confidence } = prediction;
  // Growth of exactly 0 leaves out the brackets altogether. A positive rate gets its plus sign
  // here and the good colour, while a negative one gets only the bad colour and relies on the
  // formatter for its sign. The notice around it keeps the good tone in both cases.
  return (
    <Notice tone="good">
      <span className="font-strong">ROI 预测</span>：下月 {formatYuan(predicted_next_month)}
      {growth_rate !== 0 && (
        <span className={growth_rate > 0 ? 'text-good' : 'text-bad'}>
          {` (${growth_rate > 0 ? '+' : ''}${formatPercent(growth_rate)})`}
        </span>
      )}
      <span className="ml-3 text-muted">置信度 {formatPercent(confidence)}</span>
    </Notice>
  );
}

/**
 * Each of the three may be undefined on its own, so the caller can render before all of them have
 * loaded.
 */
export interface AnalyticsProps {
  overview: AnalyticsOverview | undefined;
  prediction: RoiPrediction | undefined;
  recommendations: WorkflowRecommendation[] | undefined;
}

export function Analytics({ overview, prediction, recommendations = [] }: AnalyticsProps) {
  // Ahead of everything else, so success rate and savings are never shown for zero executions.
  if (!overview || overview.total_executions <= 0) return null;
  return (
    <Section title="工作流分析">
      <div className="space-y-3">
        <StatRow>
          <StatTile label="执行" value={overview.total_executions} />
          <StatTile label="成功率" value={formatPercent(overview.success_rate)} />
          <StatTile label="活跃流程" value={overview.active_workflows} />
          <StatTile label="ROI" value={formatYuan(overview.total_roi_saved)} />
        </StatRow>
        {prediction && prediction.predicted_next_month > 0 && <Forecast prediction={prediction} />}
        {recommendations.length > 0 && (
          <div>
            <h3 className="mb-2 text-caption text-muted">智能推荐</h3>
            <Rows>
              <GrowingList items={recommendations}>
                {({ rec_id, title, description, impact }) => {
                  // An impact outside the table is shown as low, so an unknown value still gets a
                  // mark and doesn't break the row.
                  const { tone, word } = lookUp(IMPACTS, impact) ?? IMPACTS.low;
                  return (
                    <Row
                      key={rec_id}
                      mark={<Status tone={tone}>{word}</Status>}
                      title={title}
                      note={description}
                    />
                  );
                }}
              </GrowingList>
            </Rows>
          </div>
        )}
      </div>
    </Section>
  );
}
