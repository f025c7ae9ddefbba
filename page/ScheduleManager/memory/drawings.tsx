import { Activity } from 'lucide-react';
import { seriesColor } from '#page/ui/charts/chart-look.ts';
import { clamp, formatMonthDay, formatSignedPercent } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import type { MemorySnapshot } from '../client/records.ts';
import { formatMetric, lastChange, readingsOf } from './cards.ts';

const COLOR = seriesColor(0);

interface CurveProps {
  numbers: number[];
  box: { left: number; top: number; width: number; height: number };
  /** Where the shade under the line ends. */
  floor: number;
  dotRadius: number;
}

function Curve({ numbers, box, floor, dotRadius }: CurveProps) {
  const min = Math.min(...numbers);
  const range = Math.max(...numbers) - min || 1;
  const points = numbers.map((number, index) => {
    const x = box.left + (index / (numbers.length - 1)) * box.width;
    const y = box.top + box.height - ((number - min) / range) * box.height;
    return `${x.toFixed(1)},${y.toFixed(1)}`;
  });
  const line = `M${points.join('L')}`;
  return (
    <g fill="none" stroke={COLOR} strokeLinecap="round" strokeLinejoin="round">
      <path d={`${line}V${floor}H${box.left}Z`} fill={COLOR} fillOpacity={0.08} stroke="none" />
      <path d={line} strokeWidth={1.5} vectorEffect="non-scaling-stroke" />
      {/* A line without length: unlike a circle it stays round when the drawing is stretched. */}
      <path
        d={`M${points.at(-1)}h0`}
        strokeWidth={2 * dotRadius}
        vectorEffect="non-scaling-stroke"
      />
    </g>
  );
}

export function Sparkline({ numbers }: { numbers: number[] }) {
  if (numbers.length < 2) return null;
  return (
    <svg aria-hidden viewBox="0 0 80 24" className="h-6 w-20 shrink-0 overflow-visible">
      <Curve
        numbers={numbers}
        box={{ left: 0, top: 2, width: 80, height: 20 }}
        floor={24}
        dotRadius={2.5}
      />
    </svg>
  );
}

export function ProgressRing({ value }: { value: number }) {
  const percent = clamp(value, 0, 100);
  const ring = { cx: 24, cy: 24, r: 22, fill: 'none', strokeWidth: 4, pathLength: 100 };
  return (
    <span className="relative grid size-12 shrink-0 place-items-center text-caption tabular-nums">
      <svg aria-hidden viewBox="0 0 48 48" className="absolute inset-0 size-12 -rotate-90">
        <circle {...ring} stroke="var(--line)" />
        {percent > 0 && (
          <circle
            {...ring}
            stroke={COLOR}
            strokeLinecap="round"
            strokeDasharray={`${percent} 100`}
          />
        )}
      </svg>
      {Math.round(percent)}%
    </span>
  );
}

interface MetricTrendChartProps {
  snapshots: MemorySnapshot[];
  metric: string;
  label: string;
}

export function MetricTrendChart({ snapshots, metric, label }: MetricTrendChartProps) {
  const readings = readingsOf(snapshots, metric);
  const [first, last] = [readings[0], readings.at(-1)];
  if (!first || !last || first === last) return null;
  const numbers = readings.map(({ value }) => value);
  const { percent, direction } = lastChange(numbers);
  return (
    <Card>
      <div className="flex items-center gap-2 tabular-nums">
        <Activity aria-hidden className="text-faint" />
        <span title={label} className="flex-1 truncate text-muted">
          {label}
        </span>
        <span className="font-strong">{formatMetric(last.value)}</span>
        {direction !== 'flat' && (
          <span className={`text-caption ${direction === 'up' ? 'text-good' : 'text-bad'}`}>
            {formatSignedPercent(percent)}
          </span>
        )}
      </div>
      <svg
        role="img"
        aria-label={`${label}从 ${formatMetric(first.value)} 到 ${formatMetric(last.value)}`}
        viewBox="0 0 280 80"
        preserveAspectRatio="none"
        className="mt-1 h-20 w-full"
      >
        <path d="M4,8h272M4,40h272M4,72h272" stroke="var(--line)" />
        <Curve
          numbers={numbers}
          box={{ left: 4, top: 8, width: 272, height: 64 }}
          floor={72}
          dotRadius={3}
        />
      </svg>
      <div className="flex justify-between text-caption text-faint">
        <span>{formatMonthDay(first.ts)}</span>
        <span>{formatMonthDay(last.ts)}</span>
      </div>
    </Card>
  );
}
