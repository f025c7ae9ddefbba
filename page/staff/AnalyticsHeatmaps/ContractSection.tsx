/*
 * Shows how a contract's clauses spread over four risk levels, with the high-risk clauses and
 * their issues listed beside the chart. The fixed table of levels supplies order, names and
 * colours, and the answer supplies the counts and percentages.
 */
import { BarChart } from '#page/ui/charts/index.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { formatFixed } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import type { ContractRisk } from './records.ts';

/**
 * The order here is the order of the bars and of the spoken summary. Each `level` must be a key of
 * `risk_distribution`, since it is used to look up the figures.
 */
const LEVELS = [
  { level: 'high', name: '高风险', color: 'var(--bad)' },
  { level: 'medium', name: '中风险', color: 'var(--warn)' },
  { level: 'low', name: '低风险', color: 'var(--good)' },
  { level: 'safe', name: '安全', color: 'var(--info)' },
] as const;

/**
 * The two kinds of figures differ in scale: `percent` is printed as it is, so 12.5 reads as 12.5%,
 * while an item's `score` is a share of one and is multiplied by 100, so 0.85 becomes 85 points.
 */
export function ContractSection({
  total_clauses,
  risk_distribution,
  high_risk_items,
}: ContractRisk) {
  // Joins look and figures into one row, such as 高风险 with count 3 and percent 12.5.
  const levels = LEVELS.map((look) => ({ ...look, ...risk_distribution[look.level] }));
  return (
    <Section title="合同条款风险分布" note={`共 ${total_clauses} 条款`}>
      <Card>
        <div className="grid grid-cols-[repeat(auto-fit,minmax(20rem,1fr))] gap-6">
          <BarChart
            summary={levels.map(({ name, count }) => `${name} ${count} 条`).join('，')}
            height={160}
            rows={levels}
            label={({ name }) => name}
            series={[{ name: '条款', value: ({ count }) => count }]}
            colorOf={({ color }) => color}
            tip={({ count, percent }) => `${count} 条 (${formatFixed(percent, 1)}%)`}
          />
          <div>
            <h3 className="text-caption text-muted">高风险条款</h3>
            <ul className="divide-y divide-line">
              <GrowingList items={high_risk_items}>
                {({ index, title, score, issues }, place) => (
                  <li key={place} className="py-2 wrap-anywhere">
                    <p className="flex justify-between gap-3">
                      #{index} {title}
                      <Badge tone="bad">{formatFixed(score * 100)}分</Badge>
                    </p>
                    {issues.map((issue, line) => (
                      <p key={line} className="mt-0.5 text-caption text-muted">
                        · {issue}
                      </p>
                    ))}
                  </li>
                )}
              </GrowingList>
            </ul>
          </div>
        </div>
      </Card>
    </Section>
  );
}
