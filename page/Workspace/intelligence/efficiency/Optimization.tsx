import { CircleCheck, Clock, Lightbulb, Wallet } from 'lucide-react';
import { useQuery } from '#page/service/queries/query.ts';
import { agentField } from '#page/solutions/lookups/agent-names.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { formatFixed, formatYuan } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { DemoMark } from '#page/ui/states/DemoMark.tsx';
import type { OptimizationRule } from '../../shared/savings-records.ts';
import { dashboardQuery } from './api.ts';
import { OptimizationSuggestionCard } from './OptimizationSuggestionCard.tsx';

const RuleRow = ({ rule }: { rule: OptimizationRule }) => (
  <li className="flex items-center gap-4 px-4 py-3">
    <div className="min-w-0 flex-1 wrap-anywhere">
      <p>{rule.step_type}</p>
      <p className="text-caption text-muted">
        {agentField(rule.target_agent)} · {rule.total_executions} 次执行
        {rule.trigger_mode === 'auto_silent' && ' · 自动模式'}
      </p>
    </div>
    <div className="text-right tabular-nums">
      <p>省 {formatFixed(rule.total_time_saved_seconds / 3600, 1)}h</p>
      {rule.total_cost_saved > 0 && (
        <p className="text-caption text-muted">{formatYuan(rule.total_cost_saved)}</p>
      )}
    </div>
  </li>
);

/** The service's suggestions. They are an extra: as long as it gives none, nothing stands here. */
export function Optimization({ kind }: { kind: string }) {
  const { data } = useQuery(dashboardQuery(kind));
  if (!data) return null;
  const { summary, pending_suggestions: suggestions, active_rules: rules } = data;
  return (
    <>
      <Section
        title="智能优化"
        mark={
          <>
            <Badge>AI 自动发现</Badge>
            {data.is_demo && <DemoMark />}
          </>
        }
      >
        {(summary.active_rules > 0 || summary.pending_suggestions > 0) && (
          <StatRow>
            <StatTile
              label="累计节省"
              icon={<Wallet aria-hidden />}
              value={formatYuan(summary.total_cost_saved)}
              tone="good"
            />
            <StatTile
              label="释放时间"
              icon={<Clock aria-hidden />}
              value={summary.total_time_saved_hours}
              suffix="h"
            />
            <StatTile
              label="已优化步骤"
              icon={<CircleCheck aria-hidden />}
              value={summary.active_rules}
            />
            <StatTile
              label="待确认建议"
              icon={<Lightbulb aria-hidden />}
              value={summary.pending_suggestions}
              note={summary.auto_mode && '自动模式已开启'}
            />
          </StatRow>
        )}
      </Section>
      {suggestions.length > 0 && (
        <Section title="发现优化机会">
          <Card flush>
            <ul className="divide-y divide-line">
              <GrowingList items={suggestions}>
                {(one, place) => (
                  <OptimizationSuggestionCard
                    key={one.suggestion_id || place}
                    kind={kind}
                    suggestion={one}
                  />
                )}
              </GrowingList>
            </ul>
          </Card>
        </Section>
      )}
      {rules.length > 0 && (
        <Section title="已启用的 AI 接管">
          <Card flush>
            <ul className="divide-y divide-line">
              <GrowingList items={rules}>
                {(rule, place) => <RuleRow key={rule.rule_id || place} rule={rule} />}
              </GrowingList>
            </ul>
          </Card>
        </Section>
      )}
    </>
  );
}
