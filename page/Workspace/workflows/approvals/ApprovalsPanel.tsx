/*
 * Draws the approvals screen from ApprovalsStore: a header with the pending count and the
 * connection state, a notice when lists are missing, a tile for each risk level, and the requests
 * themselves. While mounted it counts as a user of the live updates, which refresh the store; the
 * store's changes then render it again. The refresh and retry buttons both call the store's
 * refresh directly.
 */
import { RefreshCw, ShieldCheck } from 'lucide-react';
import { useEffect } from 'react';
import { useStore } from 'zustand';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import { formatClockTime } from '#page/ui/format/index.ts';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { RetryNotice } from '#page/ui/states/RetryNotice.tsx';
import { Skeleton } from '#page/ui/states/Skeleton.tsx';
import { toneText } from '#page/ui/look/tone.ts';
import { ApprovalList } from './ApprovalList.tsx';
import { watchApprovals } from './live.ts';
import { APPROVAL_RISK_LEVELS } from './looks.ts';
import { ApprovalsStore } from './store.ts';

/**
 * Keyed by the values of missing other than 'none'; the reason is appended after a colon.
 */
const MISSING_TEXTS = {
  some: '部分专家的审批事项未能加载，列表可能不完整',
  all: '审批事项加载失败',
};

/** What the solution's agents wait to have approved. */
export function ApprovalsPanel() {
  const { items, pendingCount, loading, missing, reason, lastRefreshed, wsConnected, refresh } =
    useStore(ApprovalsStore);
  // The returned function is the effect's cleanup, so each mount gives up its share of the socket
  // and polling exactly once.
  useEffect(() => watchApprovals(), []);
  // Later refreshes keep the list on screen and show no skeleton, as lastRefreshed is set by then.
  const firstLoad = loading && !lastRefreshed;

  // The empty state needs an empty list, no first load and missing other than 'all', so a failed
  // load is never passed off as nothing to approve. Tiles count exact levels: an item marked
  // 'extreme' is in none of them.
  return (
    <Panel>
      <PageHeader
        title="审批管理"
        mark={pendingCount > 0 && <Badge tone="warn">{pendingCount} 待处理</Badge>}
      >
        <Status tone={wsConnected ? 'good' : 'neutral'}>{wsConnected ? '实时' : '轮询'}</Status>
        <Button icon={RefreshCw} busy={loading} onClick={() => void refresh()}>
          刷新
        </Button>
      </PageHeader>
      {missing !== 'none' && (
        <RetryNotice busy={loading} onRetry={() => void refresh()}>
          {`${MISSING_TEXTS[missing]}：${reason}`}
        </RetryNotice>
      )}
      {/* Without any list there is nothing to count. */}
      {(items.length > 0 || missing !== 'all') && (
        <StatRow>
          {Object.entries(APPROVAL_RISK_LEVELS).map(([level, { label, tone, icon: Icon }]) => (
            <StatTile
              key={level}
              label={`${label}风险`}
              value={
                <span className="flex items-center gap-2">
                  <Icon aria-hidden className={toneText[tone]} />
                  {items.filter((item) => item.risk_level === level).length}
                </span>
              }
            />
          ))}
        </StatRow>
      )}
      <ApprovalList items={items} />
      {firstLoad && <Skeleton of="rows" />}
      {items.length === 0 && !firstLoad && missing !== 'all' && (
        <EmptyState
          icon={ShieldCheck}
          title="暂无待审批事项"
          text="高风险操作（如数据删除、批量修改）将自动触发审批流程"
        >
          {lastRefreshed > 0 && (
            <span className="text-caption text-faint">
              上次检查：{formatClockTime(lastRefreshed)}
            </span>
          )}
        </EmptyState>
      )}
    </Panel>
  );
}
