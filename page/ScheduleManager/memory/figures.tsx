import { CircleAlert, Clock, Minus, TrendingDown, TrendingUp, TriangleAlert } from 'lucide-react';
import { daysUntil, formatFixed, formatMonthDay } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { deadlineTime, formatMetric, lastChange } from './cards.ts';
import { Sparkline } from './drawings.tsx';

const DIRECTIONS = {
  up: { Icon: TrendingUp, word: '上升', color: 'text-good' },
  down: { Icon: TrendingDown, word: '下降', color: 'text-bad' },
  flat: { Icon: Minus, word: '持平', color: 'text-muted' },
};

function Change({ numbers }: { numbers: number[] }) {
  const { percent, direction } = lastChange(numbers);
  const { Icon, word, color } = DIRECTIONS[direction];
  return (
    <span className={`inline-flex items-center gap-1 tabular-nums ${color}`}>
      <Icon role="img" aria-label={word} className="size-3.5" />
      {formatFixed(Math.abs(percent), 1)}%
    </span>
  );
}

interface KpiCardProps {
  label: string;
  value: number;
  trendData: number[] | undefined;
}

export function KpiCard({ label, value, trendData }: KpiCardProps) {
  return (
    <Card>
      <div className="flex justify-between gap-2 text-caption">
        <span title={label} className="truncate text-muted">
          {label}
        </span>
        {trendData && <Change numbers={trendData} />}
      </div>
      <div className="mt-1 flex flex-wrap items-center justify-between gap-2">
        <span className="text-figure font-strong tabular-nums">{formatMetric(value)}</span>
        {trendData && <Sparkline numbers={trendData} />}
      </div>
    </Card>
  );
}

function urgencyOf(days: number | undefined) {
  if (days === undefined) return { Icon: Clock, color: 'text-muted', left: '—' };
  if (days <= 0)
    return { Icon: CircleAlert, color: 'text-bad', left: days < 0 ? '已过期' : '今天' };
  const left = `${days}天`;
  if (days <= 3) return { Icon: CircleAlert, color: 'text-bad', left };
  if (days <= 7) return { Icon: TriangleAlert, color: 'text-warn', left };
  return { Icon: Clock, color: 'text-good', left };
}

export function CountdownCard({ label, date }: { label: string; date: string }) {
  const time = deadlineTime(date);
  const days = daysUntil(time);
  const { Icon, color, left } = urgencyOf(days);
  return (
    <Card>
      <p title={label} className="truncate text-caption text-muted">
        {label}
      </p>
      <p className={`mt-1 flex items-center gap-2 text-figure font-strong tabular-nums ${color}`}>
        <Icon aria-hidden />
        {left}
      </p>
      <p className="text-caption text-faint">
        {days === undefined ? date : formatMonthDay(new Date(time))}
      </p>
    </Card>
  );
}
