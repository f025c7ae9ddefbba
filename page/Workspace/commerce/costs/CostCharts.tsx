/*
 * Draws costs as bar charts, one broken down by a chosen grouping and one by day. Both take their
 * rows ready-made from the cost summary and share one series, which reads the cost in yuan.
 */
import { seriesColor } from '#page/ui/charts/chart-look.ts';
import { BarChart } from '#page/ui/charts/index.tsx';
import { shorten } from '#page/ui/format/index.ts';
import { formatCostYuan, formatTokenCount } from './format.ts';
import type { CostSummary } from './summary.ts';

const series = [{ name: '费用', value: ({ cost_yuan }: { cost_yuan: number }) => cost_yuan }];

/**
 * An empty dimension would leave a bar without a name.
 */
const nameOf = ({ dimension }: { dimension: string }) => dimension || '未分类';

export function CostBreakdown({
  rows,
  grouping,
}: {
  rows: CostSummary['mergedBreakdown'];
  grouping: string;
}) {
  // Fades from 80% for the first row to 35% for the last: four rows get 80, 65, 50 and 35. The
  // inner maximum keeps a single row from dividing by zero, and it gets 80.
  const opacity = (rank: number) => 35 + 45 * (1 - rank / Math.max(rows.length - 1, 1));
  return (
    <BarChart
      across
      title={`费用明细（${grouping}）`}
      summary={rows.map((row) => `${nameOf(row)} ${formatCostYuan(row.cost_yuan)}`).join('，')}
      height={Math.max(120, 44 * rows.length)}
      rows={rows}
      label={(row) => shorten(nameOf(row), 12, { kept: 11 })}
      detail={(row) =>
        `${nameOf(row)}：${row.call_count} 次 · ${formatTokenCount(row.total_tokens)} tokens · ${row.percentage}%`
      }
      series={series}
      format={formatCostYuan}
      axis={false}
      figures
      colorOf={(_, rank) => `color-mix(in srgb, ${seriesColor(0)} ${opacity(rank)}%, transparent)`}
    />
  );
}

export function CostTrend({ trend }: Pick<CostSummary, 'trend'>) {
  // The label drops the first five characters, which in a year-first date are the year and its
  // dash.
  return (
    <BarChart
      title="近 7 日趋势"
      summary="最近七天每天的费用"
      height={100}
      rows={trend}
      label={({ date }) => date.slice(5)}
      series={series}
      format={formatCostYuan}
      axis={false}
      figures
    />
  );
}
