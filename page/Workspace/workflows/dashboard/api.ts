/*
 * Describes how the dashboard's data is fetched and under which keys it is cached; a request is
 * made only once a query hook uses one of these descriptions. Keys go from the general to the
 * particular: a common first word, the part, the agent, then the user, the instance or the search
 * text. Code that rewrites or reloads an entry builds its key with the same keyOf, so the order of
 * the values must stay the same everywhere.
 */
import { keepPreviousData, queryOptions } from '#page/service/queries/query.ts';
import * as engine from '../engine/client.ts';

/** The engine wants this name in whatever is started or decided; it knows the user by the token. */
export const ACTING_USER = 'current_user';

type Part =
  | 'dashboard'
  | 'instance'
  | 'templates'
  | 'schedules'
  | 'approvals'
  | 'cross-agent'
  | 'roi'
  | 'webhooks'
  | 'audit'
  | 'members'
  | 'sla'
  | 'marketplace'
  | 'analytics'
  | 'recommendations'
  | 'prediction'
  | 'notifications';

/**
 * The query library matches filters by prefix: keyOf('webhooks', 'finance') also finds the entry
 * made with 'finance' and '7'. Setting a single entry takes the full key.
 */
export const keyOf = (part: Part, ...values: string[]) => ['workflow-engine', part, ...values];

/** What the tab asks for when it opens. */
export function dashboardQueries(agent: string, userId: string) {
  // The user id is in each of these keys, even where the request does not send it, so that two
  // users do not share an entry. Loaders that pass the signal on can be aborted; the others run to
  // their end.
  const query = <Data>(part: Part, load: (signal: AbortSignal) => Promise<Data>) =>
    queryOptions({ queryKey: keyOf(part, agent, userId), queryFn: ({ signal }) => load(signal) });
  return {
    dashboard: query('dashboard', (signal) => engine.fetchWorkflowDashboard(agent, userId, signal)),
    templates: query('templates', () => engine.fetchWorkflowTemplates(agent)),
    schedules: query('schedules', () => engine.fetchWorkflowSchedules(agent)),
    approvals: query('approvals', () => engine.fetchPendingStepApprovals(agent)),
    crossWorkflows: query('cross-agent', () => engine.fetchCrossAgentWorkflows(agent)),
    roi: query('roi', () => engine.fetchWorkflowRoi(agent)),
    webhooks: query('webhooks', () => engine.fetchWebhooks(agent)),
    auditLogs: query('audit', () => engine.fetchAuditLogs(agent, userId, 10)),
    members: query('members', () => engine.fetchRbacMembers(agent, userId)),
    sla: query('sla', () => engine.fetchSlaDashboard(agent)),
    analytics: query('analytics', () => engine.fetchAnalyticsOverview(agent, 30)),
    recommendations: query('recommendations', () => engine.fetchAnalyticsRecommendations(agent, 4)),
    prediction: query('prediction', () => engine.fetchRoiPrediction(agent)),
    notifications: query('notifications', (signal) =>
      engine.fetchWorkflowNotifications(agent, userId, 15, signal),
    ),
  };
}

export const instanceQuery = (agent: string, instanceId: string) =>
  queryOptions({
    queryKey: keyOf('instance', agent, instanceId),
    queryFn: ({ signal }) => engine.fetchWorkflowInstance(agent, instanceId, signal),
  });

/**
 * Each search text has its own entry, so a late answer to an older search cannot replace the newer
 * one. The last hits stay on show while the next ones load.
 */
export const marketplaceQuery = (agent: string, search: string) =>
  queryOptions({
    queryKey: keyOf('marketplace', agent, search),
    queryFn: async () => (await engine.searchMarketplace(agent, search, '', 'popular', 8)).items,
    placeholderData: keepPreviousData,
  });
