/*
 * Shows the headline numbers of the dashboard, with a savings banner above and a service-level
 * card below when these have something to report. Most figures come in through props, but the
 * count of open approval requests is read live from its store, so the waiting tile changes without
 * a new dashboard. Brand figures share the line with the workflow tiles when the caller asks for
 * them.
 */
import { useStore } from 'zustand';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { formatYuan } from '#page/ui/format/index.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import { BrandOverview } from '#page/Workspace/commerce/reports/BrandOverview.tsx';
import { ApprovalsStore } from '../../approvals/store.ts';
import type { SlaDashboard, WorkflowDashboard, WorkflowRoi } from '../../engine/records.ts';
import { SideBySide } from '../layout.tsx';
import { SlaCard } from './SlaCard.tsx';

function RoiBanner({ roi }: { roi: WorkflowRoi }) {
  // Each pair is a value and the text right behind it. The text doubles as the React key, so no
  // two pairs may have the same one.
  const figures = [
    [roi.total_human_hours_saved, ' 小时节省'],
    [formatYuan(roi.total_cost_saved_yuan), ' 成本节省'],
    [`${roi.avg_acceleration_ratio}x`, ' 加速比'],
    [roi.total_workflows_completed, ' 个工作流'],
  ];
  // An empty headline falls back to the fixed sentence, because || also replaces an empty string.
  return (
    <p className="flex flex-wrap gap-x-5 gap-y-1">
      <span className="font-strong">{roi.headline || 'AI 效率飞轮正在加速'}</span>
      {figures.map(([value, label]) => (
        <span key={label} className="text-muted">
          <span className="font-strong text-fg tabular-nums">{value}</span>
          {label}
        </span>
      ))}
    </p>
  );
}

interface DashboardOverviewProps {
  dashboard: WorkflowDashboard;
  roi: WorkflowRoi | undefined;
  sla: SlaDashboard | undefined;
  withBrands: boolean;
}

export function DashboardOverview({ dashboard, roi, sla, withBrands }: DashboardOverviewProps) {
  const { active, completed_today, pending_approval } = dashboard.summary;
  // Steps of workflows, and what the experts may do only when a person agrees.
  const requests = useStore(ApprovalsStore, (store) => store.pendingCount);
  // Two separate sources are added: with 2 waiting steps and 3 requests the tile shows 5, and its
  // note splits that into 审批 3 and 流程步骤 2. At 0 the note is dropped and the tone is neutral.
  const waiting = pending_approval + requests;
  // Running instances come first, then finished ones; the joined list goes to the service-level
  // card along with its figures.
  const instances = [...dashboard.active_instances, ...dashboard.recent_completed];
  // The banner needs at least one completed workflow and the card at least one active tracker, so
  // neither appears with empty figures.
  return (
    <>
      {roi && roi.total_workflows_completed > 0 && <RoiBanner roi={roi} />}
      <SideBySide>
        {withBrands && <BrandOverview />}
        <Section title="工作流概览">
          <StatRow>
            <StatTile emoji="🔄" label="进行中" value={active} />
            <StatTile emoji="✅" label="今日完成" value={completed_today} />
            <StatTile
              emoji="⏱️"
              label="节省工时"
              value={dashboard.data_flywheel.total_hours_saved}
              suffix="h"
            />
            <StatTile
              emoji="🛡️"
              label="待审批"
              value={waiting}
              note={waiting > 0 && `审批 ${requests} · 流程步骤 ${pending_approval}`}
              tone={waiting > 0 ? 'warn' : 'neutral'}
            />
          </StatRow>
        </Section>
      </SideBySide>
      {sla && sla.active_trackers > 0 && <SlaCard sla={sla} instances={instances} />}
    </>
  );
}
