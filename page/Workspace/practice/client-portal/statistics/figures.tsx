/*
 * Holds the pieces that the statistics of one channel and the overview of all share, along with
 * the bar for one part of a total. They are pure drawing: each gets plain numbers as props and
 * neither loads nor keeps anything.
 */
import { BarChart } from '#page/ui/charts/index.tsx';
import { StatTile } from '#page/ui/data/StatTile.tsx';
import { roundTo, wholePercent } from '#page/ui/format/index.ts';

interface PortalStatTilesProps {
  messages: number;
  responseMinutes: number | undefined;
  /**
   * Already a percentage: it is rounded to one decimal and given its sign without being
   * multiplied, so 62.5 shows as 62.5%.
   */
  completionRate: number;
  aiMessages: number;
}

/** The four figures that one channel and the overview have in common; they stand in a `StatRow`. */
export function PortalStatTiles({
  messages,
  responseMinutes,
  completionRate,
  aiMessages,
}: PortalStatTilesProps) {
  // The response time is tested for truth, so 0 shows the dash just as undefined does.
  return (
    <>
      <StatTile emoji="💬" label="总消息" value={messages} />
      <StatTile
        emoji="⏱️"
        label="平均响应"
        value={responseMinutes ? `${roundTo(responseMinutes, 1)}分` : '—'}
      />
      <StatTile emoji="✅" label="任务完成率" value={`${roundTo(completionRate, 1)}%`} />
      <StatTile emoji="🤖" label="AI 协助" value={aiMessages} />
    </>
  );
}

interface ShareBarProps {
  label: string;
  count: number;
  total: number;
  color: string;
}

export function ShareBar({ label, count, total, color }: ShareBarProps) {
  // The same share sets the height and the caption. 30 of 120 gives 25% for both, while a share of
  // 0 is drawn 2% high so that the bar stays visible, with the caption still saying 0%.
  const share = wholePercent(count, total);
  return (
    <div className="text-center tabular-nums">
      <div className="mb-2 flex h-20 items-end justify-center border-b border-line">
        <div
          className="max-h-full w-7 rounded-t-small"
          style={{ height: `${Math.max(share, 2)}%`, background: color }}
        />
      </div>
      <p className="font-strong">{count}</p>
      <p className="text-caption text-muted">
        {label} ({share}%)
      </p>
    </div>
  );
}

/** The last thirty days, drawn against the busiest of all. */
export function MessageTrend({
  title,
  days,
}: {
  title: string;
  days: { day: string; count: number }[];
}) {
  // With no days the whole chart is left out, heading included.
  if (days.length === 0) return null;
  // The peak is taken over all `days`, not just those drawn: given 45 days, the last 30 appear,
  // but a record on the third day still sets the scale. The floor of 1 keeps the range from
  // collapsing to 0–0 when no one wrote. Labels drop the first five characters of the day, the
  // year in a YYYY-MM-DD string. `slice(-30)` takes the end of the list, so days must arrive
  // oldest first.
  return (
    <BarChart
      title={title}
      summary="每天的消息数"
      height={140}
      rows={days.slice(-30)}
      label={({ day }) => day.slice(5)}
      series={[{ name: '消息', value: ({ count }) => count }]}
      format={(count) => `${count}条`}
      axis={false}
      range={[0, Math.max(1, ...days.map(({ count }) => count))]}
    />
  );
}
