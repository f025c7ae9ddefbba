import type { LineChartProps } from '#page/ui/charts/chart.ts';
import { LineChart } from '#page/ui/charts/index.tsx';
import { formatFixedOrDash } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';

/** One of several lines over the points 0, 1, 2 ... */
export interface InsightLine {
  /** In the tooltip; the legend has the longer `name`. */
  label: string;
  name: string;
  color: string;
  value: (point: number) => number | undefined;
}

/** Chart props for lines over so many points, with every line's value in the tooltip. */
export const linesOver = (points: number, lines: InsightLine[]) => ({
  rows: Array.from({ length: points }, (_, point) => point),
  label: String,
  series: lines,
  tip: (point: number) =>
    lines.map(({ label, color, value }) => (
      <p key={label} style={{ color }}>
        {label}: {formatFixedOrDash(value(point), 4)}
      </p>
    )),
});

interface InsightChartProps<Row> extends Omit<LineChartProps<Row>, 'summary'> {
  title: string;
  /** What to take from the chart. */
  footnote: string;
}

export function InsightChart<Row>({ title, footnote, ...chart }: InsightChartProps<Row>) {
  return (
    <Section title={title}>
      <Card>
        <LineChart {...chart} summary={`${title}。${footnote}`} height={220} />
        <p className="mt-3 text-caption text-muted">{footnote}</p>
      </Card>
    </Section>
  );
}
