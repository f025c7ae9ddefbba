/*
 * Turns a record of metrics per industry into cells for the heat grid, with industries as rows and
 * four metrics as columns. Impacts share the grid's default scale of 0 to 5, while counts are each
 * measured against the largest in their column.
 */
import { formatFixed } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { HeatGrid, type HeatCell } from './HeatGrid.tsx';
import type { ChainHeatmap } from './records.ts';

const METRICS = [
  { metric: 'avg_impact', col: '平均冲击' },
  { metric: 'max_impact', col: '最大冲击' },
  { metric: 'high_impact_count', col: '高冲击数', counts: true },
  { metric: 'opportunity_count', col: '机会数', counts: true },
] as const;

export function IndustrySection({ heatmap, industries_count }: ChainHeatmap) {
  const rows = Object.keys(heatmap);
  const cells = METRICS.flatMap(({ metric, col, ...more }) => {
    // With a largest count of 8, a count of 6 is coloured at 0.75. The 1 keeps the scale from
    // shrinking to nothing when all counts are 0 or missing.
    const most = Math.max(1, ...Object.values(heatmap).map((metrics) => metrics[metric] ?? 0));
    return Object.entries(heatmap).flatMap(([row, { [metric]: value }]): HeatCell[] =>
      value === undefined
        ? []
        : [
            {
              row,
              col,
              value,
              label: formatFixed(value, 1),
              ...('counts' in more && { max: most }),
            },
          ],
    );
  });
  // Without a single figure the whole section is left out.
  if (cells.length === 0) return null;
  return (
    <Section title="产业链 AI 冲击热力图" note={`${industries_count ?? rows.length} 个行业`}>
      <Card>
        <HeatGrid data={cells} rows={rows} cols={METRICS.map(({ col }) => col)} cellSize={56} />
      </Card>
    </Section>
  );
}
