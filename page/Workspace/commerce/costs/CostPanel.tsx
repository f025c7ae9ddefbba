/*
 * Shows what the experts of one solution have cost, as totals, a breakdown and a trend for a
 * chosen period and grouping. Both choices are local state and part of the query key, so a pressed
 * chip asks for a new summary instead of refiltering the old one. The figures arrive already added
 * up over the agent services and are just formatted here. The error view needs an error, no data
 * and no running request; otherwise the tiles stay, with dashes while there is no answer and a
 * notice when some services are missing from the sums.
 */
import { Coins, Hash, RefreshCw, Zap } from 'lucide-react';
import { useState } from 'react';
import { failureText } from '#page/service/errors.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Chips } from '#page/ui/actions/Chips.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { DemoMark } from '#page/ui/states/DemoMark.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { ErrorState } from '#page/ui/states/ErrorState.tsx';
import { RetryNotice } from '#page/ui/states/RetryNotice.tsx';
import type { TabPanelProps } from '#page/Workspace/shared/panel-props.ts';
import { CostBreakdown, CostTrend } from './CostCharts.tsx';
import { formatCostYuan, formatTokenCount } from './format.ts';
import { loadCostSummary } from './summary.ts';

/**
 * The values go unchanged into the query key and on to the services as period. The state below
 * starts at month, so that value has to stay in the list.
 */
const COST_PERIODS = [
  { value: 'today', label: '今日' },
  { value: 'week', label: '本周' },
  { value: 'month', label: '本月' },
  { value: 'all', label: '全部' },
];

/**
 * The labels serve twice, on the chips and as the heading of the breakdown: expert_id gives
 * 费用明细（按专家）.
 */
const COST_GROUPINGS = [
  { value: 'expert_id', label: '按专家' },
  { value: 'action', label: '按操作' },
  { value: 'workflow_step', label: '按工作流' },
];

/**
 * No rows can mean waiting or nothing spent, so the request's state decides: 暂无 is claimed only
 * when no request is running.
 */
const CostEmptyState = ({ loading }: { loading: boolean }) =>
  loading ? (
    <EmptyState icon={Coins} title="加载中..." text="正在从各 Agent 后端获取成本归因数据" />
  ) : (
    <EmptyState
      icon={Coins}
      title="暂无费用数据"
      text="使用 AI 专家咨询和工作流后，费用数据会自动在此显示"
    />
  );

/** What the user's work with the solution's experts has cost. */
export function CostPanel({ solution }: TabPanelProps) {
  const [period, setPeriod] = useState('month');
  const [group_by, setGrouping] = useState('expert_id');
  const { data, error, isFetching, refetch } = useQuery({
    queryKey: ['costs', solution.id, period, group_by],
    queryFn: ({ signal }) => loadCostSummary(solution.agents, { period, group_by }, signal),
  });
  // The assertion holds because group_by starts as expert_id and its setter is handed only to the
  // chips over the same list. A start value outside the list would throw here on label.
  const grouping = COST_GROUPINGS.find(({ value }) => value === group_by)!.label;

  return (
    <Panel>
      <PageHeader title="费用追踪" mark={data?.isDemo && <DemoMark />}>
        <Button icon={RefreshCw} busy={isFetching} onClick={() => void refetch()}>
          刷新
        </Button>
      </PageHeader>
      <div className="flex flex-wrap justify-between gap-3">
        <Chips label="时间范围" options={COST_PERIODS} value={period} onChange={setPeriod} />
        <Chips label="分组方式" options={COST_GROUPINGS} value={group_by} onChange={setGrouping} />
      </div>
      {error && !data && !isFetching ? (
        <ErrorState title="费用加载失败" text={failureText(error)} onRetry={() => void refetch()} />
      ) : (
        <>
          {!!data?.missing && (
            <RetryNotice busy={isFetching} onRetry={() => void refetch()}>
              {data.missing} 个专家服务的费用未能加载，未计入以下数据。
            </RetryNotice>
          )}
          <StatRow>
            <StatTile
              icon={<Coins aria-hidden />}
              label="总费用"
              value={data ? formatCostYuan(data.totalCostYuan) : '—'}
            />
            <StatTile icon={<Zap aria-hidden />} label="调用次数" value={data?.totalCalls ?? '—'} />
            <StatTile
              icon={<Hash aria-hidden />}
              label="Token 消耗"
              value={data ? formatTokenCount(data.totalTokens) : '—'}
            />
          </StatRow>
          {data?.mergedBreakdown.length ? (
            <CostBreakdown rows={data.mergedBreakdown} grouping={grouping} />
          ) : (
            <CostEmptyState loading={isFetching} />
          )}
          {!!data?.trend.length && <CostTrend trend={data.trend} />}
        </>
      )}
    </Panel>
  );
}
