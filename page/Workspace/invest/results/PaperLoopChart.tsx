/*
 * Plots three percentage figures of one position's marks as lines in a single SVG. The marks
 * become points by index, the figures that exist set the vertical scale, and the two mapping
 * functions turn index and value into SVG coordinates. Too few points or no figures at all give a
 * note in place of the chart.
 */
import { ChartFrame } from '#page/ui/charts/ChartFrame.tsx';
import { roundTo } from '#page/ui/format/index.ts';
import { formatPercentPoints } from '../client/display.ts';
import { InvestEmptyNote } from '../client/frame.tsx';
import { paperLoopChartSeries } from './marks.ts';
import type { PaperLoop } from './records.ts';

const LINES = [
  { key: 'returnPct', name: '收益', color: 'var(--good)', width: 1.8 },
  { key: 'excessReturnPct', name: '超额收益', color: 'var(--info)', width: 1 },
  { key: 'drawdownPct', name: '回撤', color: 'var(--bad)', width: 1 },
] as const;

/** Return, excess return and drawdown of one position, on a scale that always holds 0. */
export function PaperLoopChart({ loop }: { loop: PaperLoop }) {
  const points = paperLoopChartSeries(loop);
  // The empty array drops a missing figure, so it neither stretches the scale nor counts as a
  // sample. A 0 stays in, because ?? replaces only null and undefined.
  const values = points.flatMap((point) => LINES.flatMap(({ key }) => point[key] ?? []));
  // The check on length also protects xOf, which divides by the number of points less one.
  if (points.length < 2 || values.length === 0)
    return <InvestEmptyNote message="该模拟单还没有足够 Mark 样本，先执行历史回放或每日 Mark。" />;

  const low = Math.min(0, ...values);
  const high = Math.max(0, ...values);
  // Points are spaced by index, not by date, from 12 to 288. With three marks the middle one lands
  // at 12 + 0.5 * 276 = 150.
  const xOf = (index: number) => roundTo(12 + (index / (points.length - 1)) * 276, 1);
  // SVG y grows downwards, so low sits at 148 and high at 32. With low -0.4 and high 0.6, a value
  // of 0 lands at 148 - 0.4 * 116 = 101.6. If every figure is 0 the span is 0, and the fallback to
  // 1 keeps the division valid.
  const yOf = (value: number) => roundTo(148 - ((value - low) / (high - low || 1)) * 116, 1);
  // A point without a value is left out but the others keep their own x, so the line runs straight
  // across the gap.
  const placesOf = (key: (typeof LINES)[number]['key']) =>
    points.flatMap(({ index, [key]: value }) =>
      value === undefined ? [] : { x: xOf(index), y: yOf(value) },
    );

  return (
    <div className="mx-auto w-full max-w-108">
      <p className="text-caption text-faint tabular-nums float-left">
        {points[0]?.date} → {points.at(-1)?.date}
      </p>
      <ChartFrame
        summary={`${loop.ticker || '—'} Paper Loop 收益曲线`}
        legend={[...LINES]}
        height={240}
      >
        <svg viewBox="0 0 300 170" className="size-full" fill="none" strokeLinejoin="round">
          <line
            x1={12}
            x2={288}
            y1={yOf(0)}
            y2={yOf(0)}
            stroke="var(--edge)"
            strokeDasharray="3 3"
          />
          {LINES.map(({ key, color, width }) => (
            <polyline
              key={key}
              points={placesOf(key)
                .map(({ x, y }) => `${x},${y}`)
                .join(' ')}
              stroke={color}
              strokeWidth={width}
            />
          ))}
          {placesOf('returnPct').map(({ x, y }, index) => (
            <circle key={index} cx={x} cy={y} r={1.6} fill="var(--good)" />
          ))}
          <g fill="var(--faint)" fontSize={9}>
            <text x={12} y={12}>
              {formatPercentPoints(high)}
            </text>
            <text x={12} y={166}>
              {formatPercentPoints(low)}
            </text>
          </g>
        </svg>
      </ChartFrame>
    </div>
  );
}
