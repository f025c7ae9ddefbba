/*
 * Puts together the workflow tab of one solution and hands each section its share of a single
 * useDashboard result. The selected instance is settled first, because it names the engine that is
 * then asked and that the sections act on. A section gets undefined for a part without an answer,
 * while LoadFailures names the parts that failed. Sections that can start a workflow report it to
 * selection.showStarted, so the selection is shared by all of them.
 */
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { hasTab } from '#page/solutions/lookups/tabs.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { cx } from '#page/ui/look/cx.ts';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { BrandReportCenter } from '#page/Workspace/commerce/reports/BrandReportCenter.tsx';
import { BrandChartsRow } from '#page/Workspace/commerce/reports/charts.tsx';
import type { TabPanelProps } from '#page/Workspace/shared/panel-props.ts';
import { engineOf } from '../engine/request.ts';
import { ACTING_USER } from './api.ts';
import { AutomationSection } from './automation/AutomationSection.tsx';
import { GovernanceSection } from './automation/GovernanceSection.tsx';
import { ApprovalsAndInstances } from './instances/ApprovalsAndInstances.tsx';
import { useInstanceSelection } from './instances/use-instance-selection.ts';
import { LoadFailures } from './LoadFailures.tsx';
import { NotificationBell } from './NotificationBell.tsx';
import { DashboardOverview } from './overview/DashboardOverview.tsx';
import { MarketplaceAndAnalytics } from './overview/MarketplaceAndAnalytics.tsx';
import { TemplatesAndTeam } from './templates/TemplatesAndTeam.tsx';
import { useDashboard } from './use-dashboard.ts';

/**
 * The dot itself has no text, so the same words serve as its label for screen readers and as its
 * tooltip.
 */
function ConnectionDot({ live }: { live: boolean }) {
  const text = live ? '实时连接' : '自动刷新模式（每 5 秒）';
  return (
    <span
      role="img"
      aria-label={text}
      title={text}
      className={cx('size-2 shrink-0 rounded-full', live ? 'bg-good' : 'animate-live bg-faint')}
    />
  );
}

function Dashboard({ solution }: { solution: SolutionDefinition }) {
  // The solution's engine is only the starting point. An instance opened from the chat may run on
  // another one, and then the whole tab shows that engine: with hr selected, the dashboard of hr
  // is loaded. Use agentName below, not engineOf(solution).
  const selection = useInstanceSelection(engineOf(solution));
  const agentName = selection.engine;
  // With || an id of 0 or an empty one also falls back to the acting user, which ?? would let
  // through.
  const userId = useAuthStore(({ user }) => String(user?.userId || ACTING_USER));
  const data = useDashboard(agentName, userId);
  const dashboard = data.dashboard.data;
  // False while the dashboard loads, after it has failed and when it counts no instances. The
  // figures and the market then stay away, but approvals do not depend on it and can still be
  // decided.
  const hasWorkflows = dashboard !== undefined && dashboard.data_flywheel.total_instances > 0;
  const withBrands = hasTab(solution, 'brands');

  // TemplatesAndTeam gets hasWorkflows and dashboardLoaded separately, since having no workflows
  // differs from not knowing yet. Its loading flag also ends when the dashboard request fails, so
  // a failure does not leave it loading for good.
  return (
    <Panel>
      <PageHeader
        title={solution.name}
        note={solution.tagline}
        mark={<ConnectionDot live={data.live} />}
      >
        <NotificationBell agentName={agentName} userId={userId} query={data.notifications} />
      </PageHeader>
      <LoadFailures data={data} />
      {hasWorkflows && (
        <>
          <DashboardOverview
            dashboard={dashboard}
            roi={data.roi.data}
            sla={data.sla.data}
            withBrands={withBrands}
          />
          {withBrands && <BrandChartsRow />}
          {withBrands && <BrandReportCenter />}
          <MarketplaceAndAnalytics
            agentName={agentName}
            overview={data.analytics.data}
            prediction={data.prediction.data}
            recommendations={data.recommendations.data}
          />
        </>
      )}
      <ApprovalsAndInstances
        agentName={agentName}
        approvals={data.approvals.data}
        dashboard={hasWorkflows ? dashboard : undefined}
        selection={selection}
      />
      <AutomationSection
        agentName={agentName}
        schedules={data.schedules.data}
        crossWorkflows={data.crossWorkflows.data}
        roi={data.roi.data}
        webhooks={data.webhooks.data}
        templates={data.templates.data}
        onStarted={selection.showStarted}
      />
      <GovernanceSection auditLogs={data.auditLogs.data} members={data.members.data} />
      <TemplatesAndTeam
        solution={solution}
        agentName={agentName}
        templates={data.templates.data}
        hasWorkflows={hasWorkflows}
        dashboardLoaded={dashboard !== undefined}
        loading={data.dashboard.isPending}
        onStarted={selection.showStarted}
      />
    </Panel>
  );
}

/** What the workflow engine does for the solution: what runs, what waits, what came of it and what can be started. */
export function WorkflowDashboardTab({ solution }: TabPanelProps) {
  // The key mounts a new Dashboard for another solution, so that no selection or other local state
  // is carried over from the last one.
  return <Dashboard key={solution.id} solution={solution} />;
}
