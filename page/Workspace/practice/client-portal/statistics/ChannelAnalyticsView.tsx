/*
 * Shows the statistics of one channel. ChannelAnalyticsView runs the query and hands the loaded
 * record to Figures, which lays out tiles, shares, trend, response times, member activity and
 * tasks from that single record. The headline tiles, share bars and trend chart come from
 * figures.tsx, which the overview of all channels draws on too.
 */
import { useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { seriesColor } from '#page/ui/charts/chart-look.ts';
import { BarChart } from '#page/ui/charts/index.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { roundTo, shorten, wholePercent } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { LoadingLine } from '#page/ui/states/Spinner.tsx';
import { analyticsQuery } from '../data/api.ts';
import type { ChannelAnalytics } from '../data/records.ts';
import { MessageTrend, PortalStatTiles, ShareBar } from './figures.tsx';

/**
 * Only undefined turns into the dash; a measured 0 still shows as a number. Other values are
 * rounded to one decimal.
 */
const minutes = (value: number | undefined) => (value === undefined ? '—' : roundTo(value, 1));

/**
 * Keeps the chart's row labels narrow; the chart gets the full name separately as its `detail`.
 */
const shortName = (name: string) => shorten(name, 6);

/**
 * Expects a fully loaded record: it reads nested fields without checks, so it must be rendered
 * inside QueryView.
 */
function Figures({ analytics }: { analytics: ChannelAnalytics }) {
  const { messages, response_time: response, tasks, daily_trend, member_activity } = analytics;
  // The keys are the labels shown, and their order sets both the column order and the colour,
  // since `seriesColor` gets the index. Inserting an entry in the middle shifts the colours of
  // those after it, and the grid below is set to four columns.
  const shares = {
    专业人员: messages.professional_msgs,
    客户: messages.client_msgs,
    AI: messages.ai_msgs,
    文件: messages.file_count,
  };
  // Each share is measured against `total_messages`, but the reply rate against the clients'
  // messages: 30 replies to 40 client messages give 75%. The activity chart grows by 28 per member
  // with a floor of 80, so two members (56) get 80 and five get 140. With no activity the chart is
  // left out, while the other sections stay and show their zeros.
  return (
    <>
      <StatRow>
        <PortalStatTiles
          messages={messages.total_messages}
          responseMinutes={response.avg_minutes}
          completionRate={tasks.completion_rate}
          aiMessages={messages.ai_msgs}
        />
      </StatRow>
      <Section title="消息构成">
        <Card>
          <div className="grid grid-cols-4">
            {Object.entries(shares).map(([label, count], index) => (
              <ShareBar
                key={label}
                label={label}
                count={count}
                total={messages.total_messages}
                color={seriesColor(index)}
              />
            ))}
          </div>
        </Card>
      </Section>
      <MessageTrend
        title="每日消息趋势"
        days={daily_trend.map(({ day, total }) => ({ day, count: total }))}
      />
      <Section title="响应时间分析">
        <StatRow>
          <StatTile label="平均(分)" value={minutes(response.avg_minutes)} />
          <StatTile label="中位数(分)" value={minutes(response.median_minutes)} />
          <StatTile label="已回复" value={response.replied_count} />
          <StatTile
            label="回复率"
            value={`${wholePercent(response.replied_count, messages.client_msgs)}%`}
          />
        </StatRow>
      </Section>
      {member_activity.length > 0 && (
        <BarChart
          across
          title="成员活跃度"
          summary="每位成员发出的消息数"
          height={Math.max(80, 28 * member_activity.length)}
          rows={member_activity}
          label={({ sender_name }) => shortName(sender_name)}
          detail={({ sender_name }) => sender_name}
          series={[{ name: '发言', value: ({ msg_count }) => msg_count }]}
          format={(count) => `${count} 条消息`}
          axis={false}
        />
      )}
      <Section title="任务统计">
        <StatRow>
          <StatTile label="总计" value={tasks.total_tasks} />
          <StatTile label="已完成" value={tasks.completed} />
          <StatTile label="进行中" value={tasks.in_progress} />
          <StatTile label="待办" value={tasks.todo} />
        </StatRow>
      </Section>
    </>
  );
}

export function ChannelAnalyticsView({ channel }: { channel: string }) {
  const analytics = useQuery(analyticsQuery(channel));
  // Handed to QueryView to show during loading, in place of its own default.
  const loading = <LoadingLine>加载统计数据...</LoadingLine>;
  return (
    <Panel>
      <QueryView query={analytics} errorTitle="统计加载失败" loading={loading}>
        {(loaded) => <Figures analytics={loaded} />}
      </QueryView>
    </Panel>
  );
}
