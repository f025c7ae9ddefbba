import { Activity } from 'lucide-react';
import type { AppUsageSummary } from '#bridge/records/behavior.ts';
import { Progress } from '#page/ui/data/Progress.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { formatDurationShort } from './figures.ts';

const ROWS_AT_MOST = 15;

export function AppUsage({ usage }: { usage: AppUsageSummary[] }) {
  const [longest] = usage;
  if (!longest) return <EmptyState icon={Activity} title="暂无行为数据，观察器会在后台静默记录" />;
  return (
    <Section title="过去 7 天应用使用概览">
      <Card flush>
        <ul className="divide-y divide-line">
          {usage.slice(0, ROWS_AT_MOST).map(({ appName, totalMs, sessionCount, avgSessionMs }) => (
            <li
              key={appName}
              className="grid grid-cols-[14rem_1fr_5rem] items-center gap-4 px-4 py-2"
            >
              <div className="min-w-0">
                <p className="truncate" title={appName}>
                  {appName}
                </p>
                <p className="text-caption text-muted">
                  {sessionCount} 次切换 · 平均 {formatDurationShort(avgSessionMs)}
                </p>
              </div>
              <Progress
                label={`${appName} 的使用时长`}
                tone="info"
                percent={(100 * totalMs) / (longest.totalMs || 1)}
              />
              <p className="text-right tabular-nums">{formatDurationShort(totalMs)}</p>
            </li>
          ))}
        </ul>
      </Card>
    </Section>
  );
}
