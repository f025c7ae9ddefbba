import { useEffect, useRef } from 'react';
import { queryClient, reload, useQuery } from '#page/service/queries/query.ts';
import { dashboardQueries, keyOf } from './api.ts';
import { useWorkflowEvents } from './use-workflow-events.ts';

const DASHBOARD_POLL_MS = 5000;
/** While nothing is expected: a run may begin by itself, and a socket may have died in silence. */
const QUIET_POLL_MS = 60_000;
const APPROVAL_EVENTS = new Set(['workflow.approval_requested', 'workflow.approval_resolved']);

/** The list first: once it says that nothing runs any more, the rest is loaded for the last time. */
async function loadWhatRuns(): Promise<void> {
  const load = (...parts: ('dashboard' | 'approvals' | 'instance')[]) =>
    Promise.all(
      parts.map((part) =>
        queryClient.refetchQueries(
          { queryKey: keyOf(part), type: 'active' },
          { cancelRefetch: false },
        ),
      ),
    );
  await load('dashboard');
  await load('approvals', 'instance');
}

/** What only changes when a run begins, waits for a person or ends. */
const FIGURES = ['roi', 'sla', 'analytics', 'prediction', 'notifications', 'audit'] as const;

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
  const dashboard = useQuery(queries.dashboard);
  const runs = dashboard.data && JSON.stringify(dashboard.data.summary);
  const before = useRef(runs);
  useEffect(() => {
    if (runs && before.current && runs !== before.current)
      void reload(...FIGURES.map((part) => keyOf(part)));
    before.current = runs;
  }, [runs]);
  const isWatching = !live && (dashboard.data?.summary.active ?? 0) > 0;
  useEffect(() => {
    const period = isWatching ? DASHBOARD_POLL_MS : QUIET_POLL_MS;
    const timer = setInterval(() => void loadWhatRuns(), period);
    return () => clearInterval(timer);
  }, [isWatching]);

  return {
    live,
    dashboard,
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
