import { reload, useQuery } from '#page/service/queries/query.ts';
import { dashboardQueries, keyOf } from './api.ts';
import { useWorkflowEvents } from './use-workflow-events.ts';

const DASHBOARD_POLL_MS = 5000;
const APPROVAL_EVENTS = new Set(['workflow.approval_requested', 'workflow.approval_resolved']);

/** All that the tab shows, each part by a request of its own, kept current by the engine's events. */
export function useDashboard(agentName: string, userId: string) {
  const { connected: live } = useWorkflowEvents({
    agentName,
    userId,
    onEvent: ({ type, data }) => {
      void reload(keyOf('dashboard'));
      void reload(keyOf('instance', agentName, data.instance_id));
      if (APPROVAL_EVENTS.has(type)) void reload(keyOf('approvals'));
    },
  });

  const queries = dashboardQueries(agentName, userId);
  return {
    live,
    dashboard: useQuery({
      ...queries.dashboard,
      refetchInterval: ({ state }) =>
        !live && (state.data?.summary.active ?? 0) > 0 && DASHBOARD_POLL_MS,
    }),
    templates: useQuery(queries.templates),
    schedules: useQuery(queries.schedules),
    approvals: useQuery(queries.approvals),
    crossWorkflows: useQuery(queries.crossWorkflows),
    roi: useQuery(queries.roi),
    webhooks: useQuery(queries.webhooks),
    auditLogs: useQuery(queries.auditLogs),
    members: useQuery(queries.members),
    sla: useQuery(queries.sla),
    analytics: useQuery(queries.analytics),
    recommendations: useQuery(queries.recommendations),
    prediction: useQuery(queries.prediction),
    notifications: useQuery(queries.notifications),
  };
}

export type DashboardData = ReturnType<typeof useDashboard>;
