/*
 * Draws one bar per layer on a fixed scale of 0 to 5 and names the current bottleneck beside the
 * title and in the chart's summary. The bars take their warning colour from each layer's own flag,
 * whereas the name comes from a separate field.
 */
import { BarChart } from '#page/ui/charts/index.tsx';
import { formatFixedOrDash } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import type { Bottleneck } from './records.ts';

const layerTip = ({ score, is_bottleneck }: Bottleneck['layers'][number]) => (
  <>
    <p>评分：{formatFixedOrDash(score, 1)}/5</p>
    {is_bottleneck && <p className="text-warn">⚠ 瓶颈层</p>}
  </>
);

export function BottleneckSection({ layers, current_bottleneck }: Bottleneck) {
  // Matched on `name`, not on `layer`: "Chips" gives "芯片/算力". An unmatched or untranslated name is
  // shown as it came, an empty one as a dash.
  const current =
    layers.find(({ name }) => name === current_bottleneck)?.name_cn || current_bottleneck || '—';
  return (
    <Section
      title="AI 价值链六层瓶颈评分"
      aside={<span className="text-caption text-warn">当前瓶颈：{current}</span>}
    >
      <Card>
        <BarChart
          summary={`各层的瓶颈评分，当前瓶颈：${current}`}
          rows={layers}
          label={({ name_cn }) => name_cn}
          series={[
            { name: '评分', value: ({ score }) => score, color: 'hsl(var(--primary) / 0.55)' },
          ]}
          range={[0, 5]}
          colorOf={({ is_bottleneck }) => (is_bottleneck ? 'var(--warn)' : undefined)}
          tip={layerTip}
        />
      </Card>
    </Section>
  );
}
