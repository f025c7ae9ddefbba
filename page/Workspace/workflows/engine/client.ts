import type { ServiceInit } from '#page/service/client.ts';
import {
  parseAnalyticsOverview,
  parseRoiPrediction,
  type AnalyticsOverview,
  type RoiPrediction,
} from './checked.ts';
import type {
  AuditEntry,
  CanvasListEntry,
  CanvasValidation,
  CrossAgentWorkflow,
  DesignerCanvas,
  MarketplaceListing,
  PendingStepApproval,
  RbacMember,
  SlaDashboard,
  StartedInstance,
  TemplateSchedule,
  Webhook,
  WorkflowDashboard,
  WorkflowInstanceDetail,
  WorkflowNotifications,
  WorkflowRecommendation,
  WorkflowRoi,
  WorkflowTemplate,
} from './records.ts';
import { at, post, readEngine, tellEngine, workflowOsUrl } from './request.ts';

// Every call begins with the agent kind whose engine is meant. None of them fails: a panel shows its
// empty state when it gets null, an empty list or false.

const record = <Answer>(agent: string, path: string, init?: ServiceInit) =>
  readEngine<Answer, Answer | null>(agent, path, (answer) => answer, null, init);

const list = <Item>(agent: string, path: string, member: string) =>
  readEngine<Record<string, Item[] | null>, Item[]>(agent, path, (all) => all[member] ?? [], []);

const bareList = <Item>(agent: string, path: string) =>
  readEngine<Item[], Item[]>(agent, path, (items) => items, []);

// Instances

export const fetchWorkflowDashboard = (agent: string, userId: string, signal?: AbortSignal) =>
  record<WorkflowDashboard>(agent, at`/dashboard?user_id=${userId}`, { signal });

export const fetchWorkflowInstance = (agent: string, instanceId: string, signal?: AbortSignal) =>
  record<WorkflowInstanceDetail>(agent, at`/instances/${instanceId}`, { signal });

/** For a link: the service makes the file when it is opened. */
export const workflowInstanceExportUrl = (
  agent: string,
  instanceId: string,
  format: 'html' | 'excel' | 'pdf' | 'zip' | 'markdown' = 'html',
): string => workflowOsUrl(agent, at`/instances/${instanceId}/export?format=${format}`);

export const fetchPendingStepApprovals = (agent: string) =>
  list<PendingStepApproval>(agent, '/approvals/pending', 'pending');

export const decideStepApproval = (
  agent: string,
  instanceId: string,
  stepId: string,
  approved: boolean,
  decidedBy = '',
  note = '',
) =>
  tellEngine(
    agent,
    at`/instances/${instanceId}/steps/${stepId}/approve`,
    post({ approved, decided_by: decidedBy, note }),
  );

export const fetchWorkflowRoi = (agent: string, userId = '') =>
  record<WorkflowRoi>(agent, userId ? at`/roi?user_id=${userId}` : '/roi');

export const fetchSlaDashboard = (agent: string) => record<SlaDashboard>(agent, '/sla/dashboard');

// Templates and schedules

export const fetchWorkflowTemplates = (agent: string) =>
  list<WorkflowTemplate>(agent, '/templates', 'templates');

export const startWorkflowTemplate = (agent: string, templateId: string, body: object) =>
  record<StartedInstance>(agent, at`/templates/${templateId}/start`, post(body));

export const rollbackTemplate = (agent: string, templateId: string) =>
  tellEngine(agent, at`/templates/${templateId}/rollback`, post());

export const promoteTemplate = (agent: string, templateId: string) =>
  tellEngine(agent, at`/templates/${templateId}/promote`, post());

export const fetchWorkflowSchedules = (agent: string) =>
  list<TemplateSchedule>(agent, '/schedules', 'schedules');

// Workflows across agents

export const fetchCrossAgentWorkflows = (agent: string, solutionId = '') =>
  list<CrossAgentWorkflow>(
    agent,
    solutionId ? at`/cross-agent/workflows?solution_id=${solutionId}` : '/cross-agent/workflows',
    'workflows',
  );

export const executeCrossAgentWorkflow = (
  agent: string,
  solutionId: string,
  workflowId: string,
  userId: string,
  userContext: object = {},
) =>
  record<StartedInstance>(
    agent,
    at`/cross-agent/${solutionId}/${workflowId}/execute`,
    post({ user_id: userId, user_context: userContext }),
  );

// Designer

export const createDesignerCanvas = (agent: string, name: string) =>
  record<DesignerCanvas>(agent, '/designer/canvas', post({ name }));

export const fetchDesignerCanvas = (agent: string, canvasId: string) =>
  record<DesignerCanvas>(agent, at`/designer/canvas/${canvasId}`);

export const listDesignerCanvases = (agent: string) =>
  bareList<CanvasListEntry>(agent, '/designer/canvases');

export const validateDesignerCanvas = (agent: string, canvasId: string) =>
  record<CanvasValidation>(agent, at`/designer/canvas/${canvasId}/validate`);

export const exportDesignerCanvas = (agent: string, canvasId: string) =>
  record<Record<string, unknown>>(agent, at`/designer/canvas/${canvasId}/export`, post());

// Analytics

export const fetchAnalyticsOverview = (agent: string, days = 30) =>
  readEngine<unknown, AnalyticsOverview | null>(
    agent,
    at`/analytics/overview?days=${days}`,
    parseAnalyticsOverview,
    null,
  );

export const fetchAnalyticsRecommendations = (agent: string, limit = 5) =>
  list<WorkflowRecommendation>(
    agent,
    at`/analytics/recommendations?limit=${limit}`,
    'recommendations',
  );

export const fetchRoiPrediction = (agent: string) =>
  readEngine<unknown, RoiPrediction | null>(
    agent,
    '/analytics/roi-prediction',
    parseRoiPrediction,
    null,
  );

// Marketplace

export const searchMarketplace = (
  agent: string,
  query = '',
  category = '',
  sortBy = 'popular',
  limit = 12,
) => {
  const wanted = new URLSearchParams({
    ...(query && { q: query }),
    ...(category && { category }),
    sort_by: sortBy,
    limit: String(limit),
  });
  return record<{ items?: MarketplaceListing[] }>(agent, `/marketplace/search?${wanted}`);
};

export const installMarketplaceListing = (
  agent: string,
  listingId: string,
  orgId = 'default',
  userId = 'default_user',
) =>
  tellEngine(
    agent,
    at`/marketplace/${listingId}/install?org_id=${orgId}&user_id=${userId}`,
    post(),
  );

// Notifications

export const fetchWorkflowNotifications = (
  agent: string,
  userId: string,
  limit = 20,
  signal?: AbortSignal,
) =>
  readEngine<WorkflowNotifications, WorkflowNotifications>(
    agent,
    at`/notifications?user_id=${userId}&limit=${limit}`,
    (answer) => answer,
    { notifications: [], unread: 0 },
    { signal },
  );

export const markNotificationRead = (agent: string, notificationId: string) =>
  tellEngine(agent, at`/notifications/${notificationId}/read`, post());

export async function markAllNotificationsRead(agent: string, userId: string): Promise<void> {
  await tellEngine(agent, at`/notifications/read-all?user_id=${userId}`, post());
}

// Governance

export const fetchAuditLogs = (agent: string, orgId: string, limit = 20) =>
  list<AuditEntry>(agent, at`/audit/logs?org_id=${orgId}&limit=${limit}`, 'entries');

export const fetchRbacMembers = (agent: string, orgId: string) =>
  list<RbacMember>(agent, at`/rbac/members?org_id=${orgId}`, 'members');

export const fetchWebhooks = (agent: string) => bareList<Webhook>(agent, '/webhooks');

export const deleteWebhook = (agent: string, hookId: string) =>
  tellEngine(agent, at`/webhooks/${hookId}`, { method: 'DELETE' });
