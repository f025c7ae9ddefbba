/*
 * Shows revenue, cost, profit and ROI from one query, with a breakdown by role when there is one.
 * Failures arrive inside the query's data, so old figures and a retry notice can stand side by
 * side. The header button and the notice both refetch the same query and share its busy state.
 */
import { ChartColumn, Coins, Percent, PiggyBank, RefreshCw, Wallet } from 'lucide-react';
import { isStaff, useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { DemoMark } from '#page/ui/states/DemoMark.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { RetryNotice } from '#page/ui/states/RetryNotice.tsx';
import { roiQuery } from './api.ts';
import { moneyText, RoiFigure } from './figures.tsx';
import { RoleBreakdown } from './RoleBreakdown.tsx';

/**
 * The keys are fields of the figures; `as const` keeps them literal so that `figures[key]`
 * type-checks. ROI has its own tile because it is a percentage, not an amount.
 */
const AMOUNTS = [
  ['total_revenue', '总营收', Coins],
  ['total_cost', '总成本', Wallet],
  ['total_profit', '利润', PiggyBank],
] as const;

/** What the business run on the service brings in, against what it costs. */
export function EntrepreneurRoiPanel() {
  const staff = useAuthStore(({ user }) => isStaff(user?.role));
  const { data, isFetching, refetch } = useQuery(roiQuery(staff));
  // Before the first result there is no data, so all three are undefined and the tiles show
  // dashes.
  const { figures, demo, failure } = data ?? {};
  // The empty state needs no figures, no failure and no fetch under way; otherwise it would flash
  // during loading or contradict the notice.
  return (
    <Panel>
      <PageHeader
        title="企业家 ROI 仪表盘"
        icon={<ChartColumn aria-hidden />}
        mark={demo && <DemoMark />}
      >
        <IconButton
          icon={RefreshCw}
          label="刷新"
          busy={isFetching}
          onClick={() => void refetch()}
        />
      </PageHeader>
      {failure && (
        <RetryNotice busy={isFetching} onRetry={() => void refetch()}>
          {failure}
        </RetryNotice>
      )}
      <StatRow>
        {AMOUNTS.map(([key, label, Icon]) => (
          <StatTile
            key={key}
            label={label}
            icon={<Icon aria-hidden />}
            value={figures ? moneyText(figures[key]) : '—'}
          />
        ))}
        <StatTile
          label="ROI"
          icon={<Percent aria-hidden />}
          value={figures ? <RoiFigure percent={figures.overall_roi} /> : '—'}
        />
      </StatRow>
      {figures && figures.roles.length > 0 && <RoleBreakdown roles={figures.roles} />}
      {!figures && !failure && !isFetching && (
        <EmptyState
          icon={ChartColumn}
          title="暂无 ROI 数据"
          text="数据将在用户产生消费后自动生成"
        />
      )}
    </Panel>
  );
}
