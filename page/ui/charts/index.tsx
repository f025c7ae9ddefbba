import type { ReactNode } from 'react';
import { lazily } from '../states/lazily.tsx';
import type { BarChartProps, ChartProps, LineChartProps, RingChartProps } from './chart.ts';
import { ChartFrame } from './ChartFrame.tsx';
import { seriesColor } from './chart-look.ts';

const HEIGHT = 200;

// Drawing takes a large library: it comes with the first chart.
const drawings = () => import('./drawings.tsx');
const Bars = lazily(async () => (await drawings()).Bars<unknown>);
const Lines = lazily(async () => (await drawings()).Lines<unknown>);
const Ring = lazily(async () => (await drawings()).Ring);

function Frame<Row>({ chart, children }: { chart: ChartProps<Row>; children: ReactNode }) {
  const { title, summary, height = HEIGHT, series } = chart;
  const legend = series.map(({ name, color }, index) => ({
    name,
    color: color ?? seriesColor(index),
  }));
  return (
    <ChartFrame
      title={title}
      summary={summary}
      height={height}
      legend={legend.length > 1 ? legend : undefined}
    >
      {children}
    </ChartFrame>
  );
}

export function BarChart<Row>(props: BarChartProps<Row>) {
  return (
    <Frame chart={props}>
      <Bars {...(props as BarChartProps<unknown>)} />
    </Frame>
  );
}

export function LineChart<Row>(props: LineChartProps<Row>) {
  return (
    <Frame chart={props}>
      <Lines {...(props as LineChartProps<unknown>)} />
    </Frame>
  );
}

/** Shares of a whole, each with its name beside it: it needs a width of 320 pixels. */
export function RingChart(props: RingChartProps) {
  const { title, summary, height = HEIGHT } = props;
  return (
    <ChartFrame title={title} summary={summary} height={height}>
      <Ring {...props} />
    </ChartFrame>
  );
}
