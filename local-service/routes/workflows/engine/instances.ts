/*
 * Makes, starts, approves and exports workflow runs, and reports their changes over a socket. Runs
 * come from a list of steps, a template or a workflow of several experts, and all are added to the
 * same store. Before a single run is read or changed it is advanced to the present, so its steps
 * show what time has done since the last request. The socket compares the account's runs with what
 * it saw before and sends an event for each difference.
 */
import { roleOf } from '#local-service/chat/scenes/roles.ts';
import { HttpError, routes, sockets, textOf, type ApiRequest } from '#local-service/http/routes.ts';
import { crossWorkflows, templates } from './templates.ts';
import { exportRun } from './export.ts';
import {
  addRun,
  advance,
  decide,
  runsOf,
  statusOf,
  stepStatus,
  type Run,
  type RunStep,
} from './run.ts';
import { dashboardOf, detailOf, gainsOf } from './views.ts';

const mine = ({ service, account, path }: ApiRequest<'kind'>) =>
  runsOf(service, account.id, path.kind);

/**
 * A run that is missing and one that belongs to another account fail the same test, so both give
 * 404.
 */
function runOf({ service, account, path }: ApiRequest<'id'>): Run {
  const run = service.store.of<Run>('runs')[path.id];
  if (run?.account !== account.id) throw new HttpError(404, '工作流不存在');
  return advance(run);
}

/**
 * Anything but a filled array becomes a single step named 执行. Missing ids and names are numbered
 * from 1: [{}, {id: 'b'}] gives the ids step-1 and b.
 */
function stepsFrom(value: unknown): RunStep[] {
  const steps = Array.isArray(value) ? (value as Record<string, unknown>[]) : [];
  if (steps.length === 0) return [{ id: 'run', name: '执行' }];
  return steps.map((step, i) => ({
    id: textOf(step.id) || `step-${i + 1}`,
    name: textOf(step.name) || `步骤 ${i + 1}`,
  }));
}

/** What runs: begun in the chat or from a template, followed step by step, approved by people. */
export const instanceRoutes = routes({
  'GET /api/{kind}/workflow-os/dashboard': (request) => dashboardOf(mine(request)),
  'GET /api/{kind}/workflow-os/roi': (request) => gainsOf(mine(request)),
  'POST /api/{kind}/workflow-os/instances': ({ service, account, path, body }) =>
    detailOf(
      addRun(service, account.id, path.kind, {
        name: textOf(body.workflow_name) || '未命名工作流',
        type: textOf(body.workflow_type),
        steps: stepsFrom(body.steps),
      }),
    ),
  'GET /api/{kind}/workflow-os/instances/{id}': (request) => detailOf(runOf(request)),
  'GET /api/{kind}/workflow-os/instances/{id}/export': (request) =>
    exportRun(runOf(request), request.query.get('format') ?? 'html'),
  'POST /api/{kind}/workflow-os/instances/{id}/start': (request) => {
    const run = runOf(request);
    // Keeps the first start, so starting again does not reset the time.
    run.started ??= Date.now();
    // runOf advanced the run while it had no start yet; this second call is what lets the answer
    // say running.
    return detailOf(advance(run));
  },
  'POST /api/{kind}/workflow-os/instances/{id}/steps/{step}/approve': (request) => {
    const step = runOf(request).steps.find(({ id }) => id === request.path.step);
    if (!step) throw new HttpError(404, '步骤不存在');
    // Since runOf has just advanced the run, a step that began to wait a moment ago can be
    // decided, and one already decided gets 409.
    if (stepStatus(step) !== 'awaiting_approval') throw new HttpError(409, '这一步不在等待审批');
    // Only a literal true approves; a missing or different value counts as a no.
    decide(step, request.body.approved === true);
  },
  'GET /api/{kind}/workflow-os/approvals/pending': (request) => ({
    pending: mine(request).flatMap((run) =>
      detailOf(run)
        .steps.filter(({ status }) => status === 'awaiting_approval')
        .map(({ step_id, step_name }) => ({
          instance_id: run.id,
          step_id,
          workflow_name: run.name,
          step_name,
          created_at: new Date(run.created).toISOString(),
        })),
    ),
  }),
  'POST /api/{kind}/workflow-os/templates/{id}/start': ({ service, account, path }) => {
    const template = templates.find(({ id }) => id === path.id);
    if (!template) throw new HttpError(404, '模板不存在');
    // With started set, the run begins at once and needs no start request.
    const run = addRun(service, account.id, path.kind, {
      name: template.name,
      type: template.id,
      steps: template.steps,
      started: Date.now(),
    });
    return { instance_id: run.id };
  },
  'POST /api/{kind}/workflow-os/cross-agent/{solution}/{id}/execute': ({
    service,
    account,
    path,
  }) => {
    const workflow = crossWorkflows.find(({ id }) => id === path.id);
    if (!workflow) throw new HttpError(404, '工作流不存在');
    // The agent serves as step id, so the approve address of such a run names the agent.
    const run = addRun(service, account.id, path.kind, {
      name: workflow.name,
      type: workflow.id,
      steps: workflow.steps.map(({ agent }) => ({ id: agent, name: `${roleOf(agent).name}分析` })),
      started: Date.now(),
    });
    return { instance_id: run.id };
  },
});

const LOOK_EVERY_MS = 500;

export const instanceSockets = sockets({
  '/ws/{kind}/events': ({ service, path, query, socket }) => {
    // Browsers cannot set an Authorization header on a WebSocket, so the token comes in the query.
    const account = service.accounts.find(query.get('token') ?? '');
    if (!account) {
      socket.close(4001, '请先登录');
      return;
    }
    // The last seen state of each run, by id: its status and the number of finished steps, such as
    // "running 1". The number makes a finished step count as a change while the status stays the
    // same.
    const known = new Map<string, string>();
    const look = (tell: boolean) => {
      for (const run of runsOf(service, account.id, path.kind)) {
        const status = statusOf(run);
        const before = known.get(run.id);
        known.set(run.id, `${status} ${run.steps.filter(({ took }) => took !== undefined).length}`);
        if (!tell || before === known.get(run.id)) continue;
        const asked = status === 'awaiting_approval';
        // Read from the state before. Going from "awaiting_approval 1" to "completed 2" is told as
        // approval_resolved, not step_completed. If the next step waits for approval too,
        // approval_requested wins.
        const answered = before?.startsWith('awaiting_approval');
        const change = asked
          ? 'approval_requested'
          : answered
            ? 'approval_resolved'
            : `step_${status}`;
        socket.send(JSON.stringify({ type: `workflow.${change}`, data: { instance_id: run.id } }));
      }
    };
    // The first look only fills the map, so runs from before the connection are not announced as
    // new.
    look(false);
    // The last argument is passed to look as tell, so from now on changes are sent.
    const timer = setInterval(look, LOOK_EVERY_MS, true);
    // Without this the timer would go on looking and sending for a closed socket.
    socket.on('close', () => clearInterval(timer));
  },
});
