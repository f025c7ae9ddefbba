import type { ReactNode } from 'react';

/** One line, or one bar of every group. */
interface Series<Row> {
  name: string;
  value: (row: Row) => number | null | undefined;
  /** Left out, series take the chart colours in their order. */
  color?: string;
}

export interface ChartProps<Row> {
  title?: string;
  /** What the chart shows, in a sentence for those who can't see it. */
  summary: string;
  /** In pixels. */
  height?: number;
  rows: readonly Row[];
  /** The row's place on the axis, short enough to stand there. */
  label: (row: Row) => string;
  series: readonly Series<Row>[];
  /** A value in the tooltip, exact. */
  format?: (value: number) => string;
  /** A value on the axis, short; false hides the axis. */
  axis?: ((value: number) => string) | false;
  /** Where the value axis begins and ends; by itself it fits the values. */
  range?: [number, number];
  /** Heads the tooltip in place of the label, such as a name that was cut. */
  detail?: (row: Row) => string;
  /** Lines that take the place of the tooltip's values. */
  tip?: (row: Row) => ReactNode;
}

export interface BarChartProps<Row> extends ChartProps<Row> {
  /** Bars run from left to right, with their labels in front. */
  across?: boolean;
  /** Each bar carries its value, for a chart whose axis is hidden. */
  figures?: boolean;
  /** Colours single bars, such as the one that is over its limit. */
  colorOf?: (row: Row, index: number) => string | undefined;
}

export interface LineChartProps<Row> extends ChartProps<Row> {
  /** Tints the ground below the lines. */
  filled?: boolean;
  /** What the axes measure, where the title doesn't say it. */
  axisNames?: { x: string; y: string };
}

interface Slice {
  name: string;
  value: number;
  color?: string;
}

export interface RingChartProps {
  title?: string;
  summary: string;
  height?: number;
  slices: readonly Slice[];
  format?: (value: number) => string;
}
