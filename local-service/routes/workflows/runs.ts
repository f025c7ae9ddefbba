/*
 * Lets a client begin workflows, follow them, answer their approval steps and export them, and
 * reports changes over a socket. A run begun from a template or a cross-agent workflow starts at
 * once, whereas one posted to instances stays unstarted until its start route is called. Requests
 * for a single run go through runOf, which brings it up to date before it is read or changed. The
 * socket has no events to listen to, so it compares the runs with what it saw last.
 */
import { Refusal, routes, sockets, textOf, type Ask } from '../../http/routes.ts';
import { crossWorkflows, templates } from '../../scenes/data/workflows.ts';
import type { Service } from '../../service.ts';
import { exportRun } from '../../workflow/export.ts';
import {
  addRun,
  advance,
  decide,
  runsOf,
  statusOf,
  type Run,
  type RunStep,
} from '../../workflow/runs.ts';
import { dashboardOf, detailOf, gainsOf } from '../../workflow/views.ts';

/**
 * Needs a signed-in account; the assertion makes no check of its own.
 */
const mine = ({ service, account, path }: Ask<'kind'>) => runsOf(service, account!.id, path.kind);

function runOf(service: Service, id: string): Run {
  const run = service.shelf.of<Run>('runs')[id];
  if (!run) throw new Refusal(404, '工作流不存在');
  return advance(run);
}

function stepsFrom(value: unknown): RunStep[] {
  // Anything but an array counts as no steps and yields the single step "执行", so a run has at
  // least one. Gaps are filled by position: [{name: "起草"}, {id: "x"}] becomes step-1 "起草" and x
  // "步骤 2".
  const steps = Array.isArray(value) ? (value as Record<string, unknown>[]) : [];
  if (steps.length === 0) return [{ id: 'run', name: '执行' }];
  return steps.map((step, i) => ({
    id: textOf(step.id) || `step-${i + 1}`,
    name: textOf(step.name) || `步骤 ${i + 1}`,
  }));
}

/** What runs: begun in the chat or from a template, followed step by step, approved by people. */
export const workflowRunRoutes = routes({
  'GET /api/{kind}/workflow-os/dashboard': (ask) => dashboardOf(mine(ask)),
  'GET /api/{kind}/workflow-os/roi': (ask) => gainsOf(mine(ask)),
  'POST /api/{kind}/workflow-os/instances': ({ service, account, path, body }) =>
    detailOf(
      addRun(service, account!.id, path.kind, {
        name: textOf(body.workflow_name) || '未命名工作流',
        type: textOf(body.workflow_type),
        solution: textOf(body.solution_id) || path.kind,
        steps: stepsFrom(body.steps),
      }),
    ),
  'GET /api/{kind}/workflow-os/instances/{id}': ({ service, path }) =>
    detailOf(runOf(service, path.id)),
  'POST /api/{kind}/workflow-os/instances/{id}/start': ({ service, path }) => {
    const run = runOf(service, path.id);
    // A repeated start keeps the first time, so the run's clock isn't reset.
    run.started ??= Date.now();
    // The advance inside runOf came before the start time was set, so a new run needs another one
    // here.
    return detailOf(advance(run));
  },
  'POST /api/{kind}/workflow-os/instances/{id}/steps/{step}/approve': ({ service, path, body }) => {
    const step = runOf(service, path.id).steps.find(({ id }) => id === path.step);
    if (!step) throw new Refusal(404, '步骤不存在');
    // A step can be answered once; a second answer gets 409 and leaves the first in place.
    if (step.took !== undefined || step.refused) throw new Refusal(409, '这一步已经处理过');
    // Just the boolean true approves. A missing value or the text "true" counts as a refusal.
    decide(step, body.approved === true);
  },
  'GET /api/{kind}/workflow-os/approvals/pending': (ask) => ({
    pending: mine(ask).flatMap((run) =>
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
  'POST /api/{kind}/workflow-os/templates/{id}/start': ({ service, account, path, body }) => {
    const template = templates.find(({ id }) => id === path.id);
    if (!template) throw new Refusal(404, '模板不存在');
    const run = addRun(service, account!.id, path.kind, {
      name: template.name,
      type: template.id,
      solution: textOf(body.solution_id) || path.kind,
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
    if (!workflow) throw new Refusal(404, '工作流不存在');
    // Each agent becomes one step with the agent as its id, so the approve route finds that step
    // under the agent's name.
    const run = addRun(service, account!.id, path.kind, {
      name: workflow.name,
      type: workflow.id,
      solution: path.solution,
      steps: workflow.steps.map(({ agent }) => ({ id: agent, name: `${agent} 专家分析` })),
      started: Date.now(),
    });
    return { instance_id: run.id };
  },
});

/** Opened as a link, which carries no sign-in: the run's own id is the key. */
export const workflowExportRoutes = routes({
  'GET /api/{kind}/workflow-os/instances/{id}/export': ({ service, path, query }) =>
    exportRun(runOf(service, path.id), query.get('format') ?? 'html'),
});

const LOOK_EVERY_MS = 500;

export const workflowSockets = sockets({
  '/ws/{kind}/events': ({ service, path, query, socket }) => {
    // The token comes in the query and is looked up here; without an account the socket is closed
    // before any timer exists.
    const account = service.accounts.find(query.get('token') ?? '');
    if (!account) {
      socket.close(4001, '请先登录');
      return;
    }
    // Holds for each run its status and number of finished steps as last seen, such as "running
    // 1".
    const known = new Map<string, string>();
    const look = (tell: boolean) => {
      for (const run of runsOf(service, account.id, path.kind)) {
        const status = statusOf(run);
        const before = known.get(run.id);
        // The count is needed because the status alone can stay the same: going from "running 1"
        // to "running 2" is a change worth telling.
        known.set(run.id, `${status} ${run.steps.filter(({ took }) => took !== undefined).length}`);
        if (!tell || before === known.get(run.id)) continue;
        const asked = status === 'awaiting_approval';
        const answered = before?.startsWith('awaiting_approval');
        // A waiting approval takes precedence, so if one is answered and the next is already open
        // at the same look, just approval_requested is sent. Going from "awaiting_approval 3" to
        // "completed 4" sends approval_resolved, not step_completed.
        const change = asked
          ? 'approval_requested'
          : answered
            ? 'approval_resolved'
            : `step_${status}`;
        socket.send(JSON.stringify({ type: `workflow.${change}`, data: { instance_id: run.id } }));
      }
    };
    // The first look records the present state silently. Without it, each existing run would be
    // announced as changed on the first tick.
    look(false);
    // The last argument is handed to look as tell, so these later looks do send.
    const timer = setInterval(look, LOOK_EVERY_MS, true);
    // Without this the timer would go on polling for a socket that has closed.
    socket.on('close', () => clearInterval(timer));
  },
});
