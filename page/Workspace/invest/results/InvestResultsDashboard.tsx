import { Goal } from 'lucide-react';
import { useState } from 'react';
import { failureText } from '#page/service/errors.ts';
import { useMutation, useQuery } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { StatRow } from '#page/ui/data/StatTile.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import {
  displayField,
  displayTitle,
  formatCount,
  formatPercentPoints,
  toPercentText,
} from '../client/display.ts';
import {
  InvestEmptyNote,
  InvestErrorBanner,
  InvestLoadingCard,
  InvestPageFrame,
  InvestStatCard,
} from '../client/frame.tsx';
import { Grid, Rows, TitleLine } from '../client/pieces.tsx';
import { extractList, pick, type InvestRecord } from '../client/values.ts';
import {
  BACKFILL_ALL,
  backfillLoop,
  DAILY_MARK,
  MARK_NOW,
  resultsQuery,
  type ResultsAction,
} from './api.ts';
import { FourPillarQuadrantView } from './FourPillarQuadrantView.tsx';
import { PaperLoopBoard } from './PaperLoopBoard.tsx';

type HeadlineProps = Partial<
  Record<'metrics' | 'fourPillar' | 'bottleneck' | 'scheduler', unknown>
>;

function Headline({ metrics, fourPillar, bottleneck, scheduler }: HeadlineProps) {
  const base = metrics ?? fourPillar;
  const excess =
    pick(metrics, 'performance.avg_excess_return_pct') ?? pick(base, 'excess_return_pct');
  // The scheduler also describes itself in the fields that its own tab reads.
  const running = pick(scheduler, 'running');
  const state = typeof running === 'boolean' ? (running ? '运行中' : '已停止') : '未知';
  return (
    <StatRow>
      <InvestStatCard
        label="Paper Loop 胜率"
        value={toPercentText(
          pick(metrics, 'performance.win_rate_pct') ?? pick(base, 'win_rate', 'accuracy'),
        )}
        sub={`${formatCount(pick(metrics, 'loop_counts.marked'))} 个已标记模拟单`}
      />
      <InvestStatCard
        label="超额收益"
        value={formatPercentPoints(
          excess ?? undefined,
          toPercentText(pick(base, 'avg_excess_return')),
        )}
        sub="相对基准表现"
      />
      <InvestStatCard
        label="最大瓶颈"
        value={displayField(bottleneck, ['max_layer', 'layer', 'bottleneck_layer'])}
        sub={displayField(bottleneck, ['pressure_index', 'score'], '压力指数待返回')}
      />
      <InvestStatCard
        label="调度器"
        value={displayField(scheduler, ['status', 'state'], state)}
        sub={displayField(
          scheduler,
          ['last_run_at', 'next_run_at', 'last_run', 'next_run'],
          '等待调度信息',
        )}
      />
    </StatRow>
  );
}

function HotTopics({ topics }: { topics: InvestRecord[] }) {
  if (topics.length === 0) return <InvestEmptyNote message="暂无热点主题数据。" />;
  return (
    <Rows>
      {topics.slice(0, 8).map((topic, index) => (
        <li key={index}>
          <TitleLine title={displayTitle(topic)}>
            {displayField(topic, ['score', 'heat', 'category'])}
          </TitleLine>
        </li>
      ))}
    </Rows>
  );
}

/** How the simulated positions fare, and the market around them. */
export function InvestResultsDashboard() {
  const { data, isFetching } = useQuery(resultsQuery);
  // Held here, because the board gives way to the loading card after each action.
  const [selectedId, setSelectedId] = useState('');
  const action = useMutation({
    mutationFn: ({ send }: ResultsAction) => send(),
    onSuccess: (_, { done }) => addToast(done, 'success'),
    onError: (error, { failed }) => addToast(failureText(error, failed), 'error'),
    reloads: [resultsQuery.queryKey],
  });

  return (
    <InvestPageFrame
      title="效果复盘"
      subtitle="把机会发现、个股决策和 Paper Loop 结果连成闭环。"
      icon={Goal}
    >
      {isFetching || !data ? (
        <InvestLoadingCard />
      ) : (
        <>
          <InvestErrorBanner message={data.error} />
          <Headline {...data.payloads} />
          <PaperLoopBoard
            loops={extractList(data.payloads.loops)}
            metrics={data.payloads.metrics}
            actionLoading={action.isPending ? action.variables.key : ''}
            onDailyMark={() => action.mutate(DAILY_MARK)}
            onBackfillAll={() => action.mutate(BACKFILL_ALL)}
            onBackfillLoop={(id, ticker) => action.mutate(backfillLoop(id, ticker))}
            selectedId={selectedId}
            onSelect={setSelectedId}
          />
          <Grid of="halves">
            <Section
              title="热点主题"
              aside={
                <Button size="small" onClick={() => action.mutate(MARK_NOW)}>
                  立即 Mark
                </Button>
              }
            >
              <HotTopics topics={extractList(data.payloads.hotTopics)} />
            </Section>
            <Section title="中国象限 / 四柱归因">
              <FourPillarQuadrantView
                fourPillar={data.payloads.fourPillar}
                chinaQuadrant={extractList(data.payloads.chinaQuadrant)}
              />
            </Section>
          </Grid>
        </>
      )}
    </InvestPageFrame>
  );
}
