/*
 * Binds each engine call to its address, its parameters and the schema that its answer is read
 * with. Reads go through `engineJson`, changes whose answer is used through `engineChange`, and
 * changes that only have to succeed through `engineOk`. All of them end in `workflowOsFetch`,
 * which counts refusals per agent kind and throws a 503 without sending anything while that engine
 * is paused. Ids are put into addresses with the `path` tag, which escapes them, so a slash or
 * question mark in an id cannot lead to another address.
 */
import { path, requestFile, requestJson } from '#page/service/requests/request.ts';
import { anything, list, record } from '#page/service/requests/schema.ts';
import { parseAnalyticsOverview, parseRoiPrediction } from '../../shared/savings-records.ts';
import * as schemas from './records.ts';
import { engineChange, engineJson, engineOk, workflowOsFetch } from './request.ts';

// Every call begins with the agent kind whose engine is meant. A failure is thrown, for a query or a
// mutation to show: it must not pass for an empty list.

// Instances

export const fetchWorkflowDashboard = (agent: string, userId: string, signal?: AbortSignal) =>
  engineJson(agent, '/dashboard', schemas.workflowDashboard, {
    query: { user_id: userId },
    signal,
  });

/**
 * Aborting `signal` cancels the request; without one it runs to its end.
 */
export const fetchWorkflowInstance = (agent: string, instanceId: string, signal?: AbortSignal) =>
  engineJson(agent, path`/instances/${instanceId}`, schemas.workflowInstanceDetail, { signal });

/**
 * These words are sent unchanged as the `format` query value, so renaming one changes what the
 * engine is asked for.
 */
export type ExportFormat = 'html' | 'excel' | 'pdf' | 'zip' | 'markdown';

/** Fetched as the signed-in user: a plain link would carry no token. */
export const exportWorkflowInstance = (agent: string, instanceId: string, format: ExportFormat) =>
  workflowOsFetch(agent, path`/instances/${instanceId}/export`, (url) =>
    requestFile(url, { query: { format } }),
  );

/**
 * The second argument of `list` names the member of the answer that holds the array, here
 * `pending`; without it the answer itself is the array.
 */
export const fetchPendingStepApprovals = (agent: string) =>
  engineJson(agent, '/approvals/pending', list(schemas.pendingStepApproval, 'pending'));

/**
 * A rejection goes to the same `/approve` address: only `approved` in the body tells the two
 * apart.
 */
export const decideStepApproval = (
  agent: string,
  instanceId: string,
  stepId: string,
  approved: boolean,
  decidedBy = '',
  note = '',
) =>
  engineOk(agent, path`/instances/${instanceId}/steps/${stepId}/approve`, {
    body: { approved, decided_by: decidedBy, note },
  });

/**
 * An empty `userId` drops out of the query, so the engine is then asked without a user.
 */
export const fetchWorkflowRoi = (agent: string, userId = '') =>
  engineJson(agent, '/roi', schemas.workflowRoi, { query: { user_id: userId } });

export const fetchSlaDashboard = (agent: string) =>
  engineJson(agent, '/sla/dashboard', schemas.slaDashboard);

// Templates and schedules

export const fetchWorkflowTemplates = (agent: string) =>
  engineJson(agent, '/templates', list(schemas.workflowTemplate, 'templates'));

/**
 * `body` is sent as the caller built it; nothing here checks its members. The answer may lack an
 * instance id.
 */
export const startWorkflowTemplate = (agent: string, templateId: string, body: object) =>
  engineChange(agent, path`/templates/${templateId}/start`, schemas.startedInstance, { body });

/**
 * Sent as a POST without a body, the default of `engineOk`; success is told only by the promise
 * not rejecting.
 */
export const rollbackTemplate = (agent: string, templateId: string) =>
  engineOk(agent, path`/templates/${templateId}/rollback`);

export const promoteTemplate = (agent: string, templateId: string) =>
  engineOk(agent, path`/templates/${templateId}/promote`);

export const fetchWorkflowSchedules = (agent: string) =>
  engineJson(agent, '/schedules', list(schemas.templateSchedule, 'schedules'));

// Workflows across agents

export const fetchCrossAgentWorkflows = (agent: string, solutionId = '') =>
  engineJson(agent, '/cross-agent/workflows', list(schemas.crossAgentWorkflow, 'workflows'), {
    query: { solution_id: solutionId },
  });

/**
 * The solution comes before the workflow in the address. Both are plain strings, so swapping them
 * at a call would go unnoticed by the type checker.
 */
export const executeCrossAgentWorkflow = (
  agent: string,
  solutionId: string,
  workflowId: string,
  userId: string,
  userContext: object = {},
) =>
  engineChange(
    agent,
    path`/cross-agent/${solutionId}/${workflowId}/execute`,
    schemas.startedInstance,
    { body: { user_id: userId, user_context: userContext } },
  );

// Designer

export const createDesignerCanvas = (agent: string, name: string) =>
  engineChange(agent, '/designer/canvas', schemas.designerCanvas, { body: { name } });

export const fetchDesignerCanvas = (agent: string, canvasId: string) =>
  engineJson(agent, path`/designer/canvas/${canvasId}`, schemas.designerCanvas);

/**
 * Entries carry a node count instead of nodes, so a canvas has to be fetched by
 * `fetchDesignerCanvas` before it can be drawn.
 */
export const listDesignerCanvases = (agent: string) =>
  engineJson(agent, '/designer/canvases', list(schemas.canvasListEntry));

/**
 * A read, unlike the export below: it names no method and sends no canvas content, only the id.
 */
export const validateDesignerCanvas = (agent: string, canvasId: string) =>
  engineJson(agent, path`/designer/canvas/${canvasId}/validate`, schemas.canvasValidation);

/**
 * The method must be given because `engineJson` sets none. The answer is not fitted to a record:
 * it is a document to be passed on whole, and a schema would have to know all its members.
 */
export const exportDesignerCanvas = (agent: string, canvasId: string) =>
  engineJson(agent, path`/designer/canvas/${canvasId}/export`, anything, { method: 'POST' });

// Analytics

export const fetchAnalyticsOverview = (agent: string, days = 30) =>
  engineJson(agent, '/analytics/overview', parseAnalyticsOverview, { query: { days } });

/**
 * `limit` travels to the engine; the answer is not cut to that length here.
 */
export const fetchAnalyticsRecommendations = (agent: string, limit = 5) =>
  engineJson(
    agent,
    '/analytics/recommendations',
    list(schemas.workflowRecommendation, 'recommendations'),
    { query: { limit } },
  );

/**
 * The parser is passed as the schema itself, since a schema is just a function from the raw answer
 * to a filled record.
 */
export const fetchRoiPrediction = (agent: string) =>
  engineJson(agent, '/analytics/roi-prediction', parseRoiPrediction);

// Marketplace

const foundListings = record({ items: list(schemas.marketplaceListing) });

/** Asked at every letter: were its refusals counted, one word would pause the whole engine. */
export const searchMarketplace = (
  agent: string,
  query = '',
  category = '',
  sortBy = 'popular',
  limit = 12,
) =>
  workflowOsFetch(
    agent,
    '/marketplace/search',
    (url) =>
      requestJson(url, foundListings, {
        query: { q: query, category, sort_by: sortBy, limit },
      }),
    { counted: false },
  );

/**
 * Organisation and user go into the query, not the body. A caller that leaves them out installs
 * for the literal ids 'default' and 'default_user'.
 */
export const installMarketplaceListing = (
  agent: string,
  listingId: string,
  orgId = 'default',
  userId = 'default_user',
) =>
  engineOk(agent, path`/marketplace/${listingId}/install`, {
    query: { org_id: orgId, user_id: userId },
  });

// Notifications

export const fetchWorkflowNotifications = (
  agent: string,
  userId: string,
  limit = 20,
  signal?: AbortSignal,
) =>
  engineJson(agent, '/notifications', schemas.workflowNotifications, {
    query: { user_id: userId, limit },
    signal,
  });

export const markNotificationRead = (agent: string, notificationId: string) =>
  engineOk(agent, path`/notifications/${notificationId}/read`);

/**
 * One request for the whole user, so no ids need to be collected from a list that `limit` may have
 * shortened.
 */
export const markAllNotificationsRead = (agent: string, userId: string) =>
  engineOk(agent, '/notifications/read-all', { query: { user_id: userId } });

// Governance

export const fetchAuditLogs = (agent: string, orgId: string, limit = 20) =>
  engineJson(agent, '/audit/logs', list(schemas.auditEntry, 'entries'), {
    query: { org_id: orgId, limit },
  });

export const fetchRbacMembers = (agent: string, orgId: string) =>
  engineJson(agent, '/rbac/members', list(schemas.rbacMember, 'members'), {
    query: { org_id: orgId },
  });

/**
 * No member name is given to `list`: this answer is a bare array, like that of the canvases.
 */
export const fetchWebhooks = (agent: string) =>
  engineJson(agent, '/webhooks', list(schemas.webhook));

/**
 * The given method replaces the POST of `engineOk`, because the options are spread after that
 * default.
 */
export const deleteWebhook = (agent: string, hookId: string) =>
  engineOk(agent, path`/webhooks/${hookId}`, { method: 'DELETE' });
