/*
 * Derives figures, deadlines, notices, logs and webhooks from the workflow runs and templates of
 * an account. Almost everything is worked out anew on each request. Only two marks are stored per
 * account: which notices were read and which webhooks were removed. Some texts and figures are
 * fixed, and several say themselves that they are for show.
 */
import { accountMap } from '#local-service/core/records.ts';
import { routes, type ApiRequest } from '#local-service/http/routes.ts';
import { namedAccounts } from '#local-service/core/named-accounts.ts';
import { runsOf, statusOf, templateOf } from './run.ts';
import { templatesFor } from './templates.ts';
import { gainsOf } from './views.ts';

/**
 * Keyed by notification id; that a key is present is what counts, so nothing is stored for an
 * unread notice.
 */
const readNotices = accountMap<true>('workflow-read');
const removedHooks = accountMap<true>('webhooks-removed');

const runs = ({ service, account, path }: ApiRequest<'kind'>) =>
  runsOf(service, account.id, path.kind);
/**
 * The usual number holds when the query names no limit.
 */
const limit = (request: ApiRequest, usual: number) => Number(request.query.get('limit') ?? usual);

/** How the workflows do: figures, deadlines, notices, who did what and who may. */
export const monitoringRoutes = routes({
  'GET /api/{kind}/workflow-os/analytics/overview': (request) => {
    const all = runs(request);
    const done = all.filter((run) => statusOf(run) === 'completed');
    const failed = all.filter((run) => statusOf(run) === 'cancelled').length;
    // Only ended runs count for the rate: 3 completed and 1 cancelled give 0.75, whatever is still
    // open. With none completed it is 0, which also avoids 0 / 0. Drafts and waiting runs count as
    // active.
    return {
      period_days: Number(request.query.get('days') ?? 30),
      total_executions: all.length,
      success_rate: done.length ? done.length / (done.length + failed) : 0,
      avg_duration_ms: 42_000,
      total_roi_saved: gainsOf(all).total_cost_saved_yuan,
      active_workflows: all.length - done.length - failed,
      recommendations_count: 2,
    };
  },
  'GET /api/{kind}/workflow-os/analytics/recommendations': (request) => ({
    recommendations: [
      ['high', '把例行的人工确认改成抽查', '最近 20 次都没有改动，每次平均等待 3 小时（演示）'],
      ['medium', '把同类任务合并成一批', '上周有 6 次相隔不到十分钟（演示）'],
    ]
      .map(([impact, title, description], i) => ({
        rec_id: `rec-${i + 1}`,
        impact,
        title,
        description,
      }))
      .slice(0, limit(request, 5)),
  }),
  'GET /api/{kind}/workflow-os/analytics/roi-prediction': (request) => {
    const saved = gainsOf(runs(request)).total_cost_saved_yuan;
    // Savings of 1000 give 1120 for next month and 3360 for the quarter, which is three equal
    // months without further growth. The factor and the growth_rate below state the same 12 % and
    // must change together.
    const next = Math.round(saved * 1.12);
    return {
      current_monthly_savings: saved,
      predicted_next_month: next,
      predicted_quarterly: next * 3,
      growth_rate: 0.12,
      confidence: 0.7,
    };
  },
  'GET /api/{kind}/workflow-os/sla/dashboard': (request) => {
    const deadline = 60;
    const trackers = runs(request).flatMap((run) => {
      // A step that has begun and has no duration yet is the open one. A run without such a step
      // returns an empty list, which flatMap drops.
      const open = run.steps.find(({ began, took }) => began !== undefined && took === undefined);
      if (!open) return [];
      const elapsed = Math.round((Date.now() - open.began!) / 60_000);
      // Minutes are whole numbers here: up to 30 is green, 31 to 60 yellow, from 61 red. Exactly
      // 60 is therefore not yet a breach.
      const health = elapsed > deadline ? 'red' : elapsed > deadline / 2 ? 'yellow' : 'green';
      return [
        {
          instance_id: run.id,
          step_id: open.id,
          health,
          elapsed_minutes: elapsed,
          deadline_minutes: deadline,
          circuit_broken: false,
        },
      ];
    });
    const count = (health: string) => trackers.filter((one) => one.health === health).length;
    return {
      active_trackers: trackers.length,
      active_breaches: count('red'),
      health: { green: count('green'), yellow: count('yellow'), red: count('red'), black: 0 },
      trackers,
    };
  },
  'GET /api/{kind}/workflow-os/notifications': (request) => {
    const read = readNotices(request);
    // The id joins run and status, so a run whose waiting notice was read turns up unread again
    // once it is completed. Runs in other states give no notice, and they are filtered out before
    // the limit is applied.
    const notifications = runs(request)
      .map((run) => ({ run, status: statusOf(run) }))
      .filter(({ status }) => status === 'completed' || status === 'awaiting_approval')
      .slice(0, limit(request, 20))
      .map(({ run, status }) => ({
        notification_id: `${run.id}-${status}`,
        type: status === 'completed' ? 'workflow_completed' : 'approval_pending',
        priority: status === 'completed' ? 'normal' : 'high',
        title: status === 'completed' ? `「${run.name}」已完成` : `「${run.name}」等你确认`,
        body: templateOf(run)?.description ?? '',
        created_at: new Date(run.created).toISOString(),
        read: `${run.id}-${status}` in read,
      }));
    // Counts only the notices in this answer, not those beyond the limit.
    return { notifications, unread: notifications.filter((one) => !one.read).length };
  },
  'POST /api/{kind}/workflow-os/notifications/{id}/read': (request) => {
    readNotices(request)[request.path.id] = true;
  },
  'POST /api/{kind}/workflow-os/notifications/read-all': (request) => {
    const read = readNotices(request);
    // Marks each run in its present status, also those beyond the limit of the list. A later
    // change of status makes a new key and so a new unread notice.
    for (const run of runs(request)) read[`${run.id}-${statusOf(run)}`] = true;
  },
  'GET /api/{kind}/workflow-os/audit/logs': (request) => ({
    entries: runs(request)
      .slice(0, limit(request, 20))
      .map((run) => ({
        entry_id: `log-${run.id}`,
        action: 'workflow.created',
        description: `启动「${run.name}」`,
        actor_id: request.account.email,
        resource_type: 'workflow',
        resource_id: run.id,
        timestamp: new Date(run.created).toISOString(),
      })),
  }),
  'GET /api/{kind}/workflow-os/rbac/members': () => ({
    members: Object.entries(namedAccounts)
      .filter(([, one]) => !one?.refusal)
      .map(([email, one], i) => ({
        assignment_id: `member-${i + 1}`,
        user_id: email,
        role: one?.role === 'admin' ? 'admin' : 'operator',
        permissions: one?.role === 'admin' ? ['run', 'approve', 'manage'] : ['run', 'approve'],
      })),
  }),
  'GET /api/{kind}/workflow-os/webhooks': (request) => {
    const gone = removedHooks(request);
    // Webhooks are made up from the first two templates of the kind. Removed ones are filtered out
    // last, so the third template does not move up into a gap and the other hook keeps its name
    // and figures.
    return templatesFor(request.path.kind)
      .slice(0, 2)
      .map(({ id }, i) => ({
        hook_id: `hook-${id}`,
        name: i === 0 ? '收到新文件（演示）' : '登记新事项（演示）',
        source: i === 0 ? '文件柜' : '业务系统',
        endpoint: `/hooks/${id}`,
        template_id: id,
        trigger_count: i === 0 ? 18 : 3,
        enabled: true,
      }))
      .filter(({ hook_id }) => !(hook_id in gone));
  },
  'DELETE /api/{kind}/workflow-os/webhooks/{id}': (request) => {
    // Only the mark is stored; the template behind the hook stays as it is.
    removedHooks(request)[request.path.id] = true;
  },
});
