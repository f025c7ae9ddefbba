/*
 * Sums up the client service over all channels: headline tiles, the message trend and a ranking of
 * channels. One dashboard query feeds everything, and its parts are handed to the same tiles and
 * trend chart that a single channel uses. Ranking belongs to this page alone.
 */
import { useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { cx } from '#page/ui/look/cx.ts';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { dashboardQuery } from '../data/api.ts';
import type { ClientServiceDashboard } from '../data/records.ts';
import { MessageTrend, PortalStatTiles } from './figures.tsx';

/**
 * Trusts the order in which the channels arrive: the rank is just the position plus one, and
 * nothing is sorted here.
 */
function Ranking({ channels }: { channels: ClientServiceDashboard['top_channels'] }) {
  if (channels.length === 0) return null;
  // The first three ranks (index 0 to 2) are set in strong type and the rest are faint. The index
  // also serves as key, which suits rows that hold no state of their own.
  return (
    <Section title="活跃客户排行">
      <Card flush>
        <ol className="divide-y divide-line">
          {channels.map(({ channel_name, msg_count }, index) => (
            <li key={index} className="flex h-9 items-center gap-3 px-4 tabular-nums">
              <span className={cx('w-4', index < 3 ? 'font-strong' : 'text-faint')}>
                {index + 1}
              </span>
              <span className="flex-1 truncate">{channel_name || '未命名客户'}</span>
              <span className="text-muted">{msg_count} 条消息</span>
            </li>
          ))}
        </ol>
      </Card>
    </Section>
  );
}

/** All channels at a glance. */
export function ClientServiceOverview() {
  // Read in two places: the header takes the period from `query.data`, and QueryView handles
  // loading and failure for the rest.
  const query = useQuery(dashboardQuery);
  // The header stands outside QueryView, so the title is there at once and the note joins it when
  // data arrives. The first tile shows active over total channels, such as 3/12, and the shared
  // tiles follow it in the same row.
  return (
    <Panel>
      <PageHeader title="服务总览" note={query.data && `近 ${query.data.period_days} 天`} />
      <QueryView query={query} errorTitle="总览加载失败">
        {(dashboard) => (
          <>
            <StatRow>
              <StatTile
                emoji="👥"
                label="活跃频道"
                value={`${dashboard.active_channels}/${dashboard.total_channels}`}
              />
              <PortalStatTiles
                messages={dashboard.messages.total}
                responseMinutes={dashboard.avg_response_minutes}
                completionRate={dashboard.tasks.completion_rate}
                aiMessages={dashboard.messages.ai}
              />
            </StatRow>
            <MessageTrend title="消息趋势" days={dashboard.daily_trend} />
            <Ranking channels={dashboard.top_channels} />
          </>
        )}
      </QueryView>
    </Panel>
  );
}
