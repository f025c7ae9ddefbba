/*
 * Loads the results with one query and spreads its payloads over a headline, the paper loop board,
 * the hot topics and the quadrant view. Each part depends on its own payload, so one that is
 * missing does not take the others down. The buttons all feed a single mutation, which runs the
 * `ResultsAction` it is given, reports by toast and names the query to reload. During a fetch the
 * loading card replaces all parts, so state that must outlive it is held in the dashboard.
 */
import { Goal } from 'lucide-react';
import { useState } from 'react';
import { failureText } from '#page/service/errors.ts';
import { useMutation, useQuery } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { StatRow } from '#page/ui/data/StatTile.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { DemoMark } from '#page/ui/states/DemoMark.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { Grid } from '#page/ui/layout/Grid.tsx';
import { Rows } from '#page/ui/layout/Rows.tsx';
import { TitleLine } from '#page/ui/layout/TitleLine.tsx';
import { formatCount, formatPercentPoints, toPercentText } from '../client/display.ts';
import {
  InvestEmptyNote,
  InvestLoadError,
  InvestLoadingCard,
  InvestPageFrame,
  InvestStatCard,
} from '../client/frame.tsx';
import { hasPayload } from '../client/loading.ts';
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
import type {
  Bottleneck,
  FourPillarView,
  HotTopic,
  PaperLoopMetrics,
  SchedulerStatus,
} from './records.ts';

/**
 * All optional, since the payload object is spread into the headline as it came and may lack some
 * of them.
 */
interface HeadlineProps {
  metrics?: PaperLoopMetrics;
  fourPillar?: FourPillarView;
  bottleneck?: Bottleneck;
  scheduler?: SchedulerStatus;
}

/**
 * Undefined means that the scheduler did not say, and is kept apart from a plain false.
 */
const stateOf = (running: boolean | undefined) =>
  running === undefined ? '未知' : running ? '运行中' : '已停止';

function Headline({ metrics, fourPillar, bottleneck, scheduler }: HeadlineProps) {
  // Chosen as a whole and not field by field: once `metrics` came, a rate missing in it is not
  // looked up in `fourPillar`. The count of marked loops exists in `metrics` alone, so it is read
  // from there.
  const results = metrics ?? fourPillar;
  return (
    <StatRow>
      <InvestStatCard
        label="Paper Loop 胜率"
        value={toPercentText(results?.win_rate)}
        sub={`${formatCount(metrics?.loop_counts.marked)} 个已标记模拟单`}
      />
      <InvestStatCard
        label="超额收益"
        value={formatPercentPoints(
          results?.excess_return_pct,
          toPercentText(results?.avg_excess_return),
        )}
        sub="相对基准表现"
      />
      {bottleneck && (
        <InvestStatCard
          label="最大瓶颈"
          value={bottleneck.max_layer || '—'}
          sub={bottleneck.pressure_index || '压力指数待返回'}
        />
      )}
      {scheduler && (
        <InvestStatCard
          label="调度器"
          value={scheduler.status || stateOf(scheduler.running)}
          sub={scheduler.run_at || '等待调度信息'}
        />
      )}
    </StatRow>
  );
}

/**
 * An empty list means that there are no topics; a list that did not load is undefined and gets a
 * different note from the dashboard. At most eight topics are drawn.
 */
function HotTopics({ topics }: { topics: HotTopic[] }) {
  if (topics.length === 0) return <InvestEmptyNote message="暂无热点主题数据。" />;
  return (
    <Rows padded>
      {topics.slice(0, 8).map((topic, index) => (
        <li key={index}>
          <TitleLine title={topic.title}>{topic.heat || '—'}</TitleLine>
        </li>
      ))}
    </Rows>
  );
}

/** How the simulated positions fare, and the market around them. */
export function InvestResultsDashboard() {
  const { data, isFetching, refetch } = useQuery(resultsQuery);
  // The empty object stands in before the first answer, so each name is undefined then and the
  // parts that test for them stay away.
  const { loops, metrics, hotTopics, fourPillar, chinaQuadrant } = data?.payloads ?? {};
  // Tells a partly failed load from a complete one: it is passed to the error as `partial`, and
  // without it neither headline nor topics are drawn.
  const cameAny = hasPayload(data);
  // Held here, because the board gives way to the loading card after each action.
  const [selectedId, setSelectedId] = useState('');
  // The action itself is the mutation's variable and brings its request, its key and its toast
  // texts. So `variables.key` names the button that is busy, and `data` holds the answer of the
  // last action, which the board receives as `replays`. A new action needs no further mutation,
  // just another object of this kind.
  const action = useMutation({
    mutationFn: ({ send }: ResultsAction) => send(),
    onSuccess: (_, { done }) => addToast(done, 'success'),
    // `failed` is the action's own wording, handed to `failureText` along with the error.
    onError: (error, { failed }) => addToast(failureText(error, failed), 'error'),
    reloads: [resultsQuery.queryKey],
  });

  // `isFetching` is true for a reload too, so older data gives way to the loading card as well. An
  // error is shown above the parts that did arrive, with a retry. The quadrant section appears for
  // an empty `chinaQuadrant` list too, since an empty array is truthy; the view then shows its own
  // empty note.
  return (
    <InvestPageFrame
      title="效果复盘"
      subtitle="把机会发现、个股决策和 Paper Loop 结果连成闭环。"
      icon={Goal}
      mark={metrics?.is_demo && <DemoMark />}
    >
      {isFetching || !data ? (
        <InvestLoadingCard />
      ) : (
        <>
          <InvestLoadError message={data.error} partial={cameAny} onRetry={() => void refetch()} />
          {cameAny && <Headline {...data.payloads} />}
          {loops && (
            <PaperLoopBoard
              loops={loops}
              metrics={metrics}
              replays={action.data ?? []}
              actionLoading={action.isPending ? action.variables.key : ''}
              onDailyMark={() => action.mutate(DAILY_MARK)}
              onBackfillAll={() => action.mutate(BACKFILL_ALL)}
              onBackfillLoop={(id, ticker) => action.mutate(backfillLoop(id, ticker))}
              selectedId={selectedId}
              onSelect={setSelectedId}
            />
          )}
          <Grid of="halves">
            {cameAny && (
              <Section
                title="热点主题"
                aside={
                  <Button size="small" onClick={() => action.mutate(MARK_NOW)}>
                    立即 Mark
                  </Button>
                }
              >
                {hotTopics ? (
                  <HotTopics topics={hotTopics} />
                ) : (
                  <InvestEmptyNote message="热点主题未能加载。" />
                )}
              </Section>
            )}
            {(fourPillar ?? chinaQuadrant) && (
              <Section title="中国象限 / 四柱归因">
                <FourPillarQuadrantView
                  fourPillar={fourPillar}
                  chinaQuadrant={chinaQuadrant ?? []}
                />
              </Section>
            )}
          </Grid>
        </>
      )}
    </InvestPageFrame>
  );
}
