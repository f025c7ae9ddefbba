/*
 * Turns runs into the plain objects that the API returns: a summary, a detail with steps and
 * deliverables, a dashboard and a tally of gains. Everything is computed from the marks on the
 * steps, chiefly took, and from the template a run came from. Nothing here moves a run forward, so
 * callers have to pass runs that were already advanced, or the status will lag behind the clock.
 */
import { roleOf } from '#local-service/chat/scenes/roles.ts';
import { statusOf, stepStatus, templateOf, type Run } from './run.ts';

/**
 * A step that is open or refused has no took and counts as 0. Three steps of 2500 ms and an
 * approval of 40,000 ms give 47,500.
 */
const elapsed = ({ steps }: Run) => steps.reduce((sum, { took = 0 }) => sum + took, 0);
const done = ({ steps }: Run) => steps.filter(({ took }) => took !== undefined).length;

function deliverablesOf(run: Run) {
  if (statusOf(run) !== 'completed') return [];
  // A run whose type matches no template still gets a deliverable: the empty object leaves price
  // at 0, and the type and title use their fallbacks.
  const { deliverable, price = 0 } = templateOf(run) ?? {};
  return [
    {
      deliverable_id: `${run.id}-result`,
      type: deliverable?.type ?? 'document',
      title: `${deliverable?.title ?? run.name}（演示）`,
      description: `由「${run.name}」生成`,
      billable: price > 0,
      billable_amount: price,
    },
  ];
}

/**
 * Three of four steps done gives 75 percent, and Math.max keeps a run without steps at 0 instead
 * of dividing by zero. The completed_at field is present just for completed runs, since spreading
 * false adds nothing.
 */
const summaryOf = (run: Run) => ({
  instance_id: run.id,
  workflow_name: run.name,
  status: statusOf(run),
  completed_steps: done(run),
  total_steps: run.steps.length,
  progress_percent: Math.round((done(run) / Math.max(1, run.steps.length)) * 100),
  total_elapsed_ms: elapsed(run),
  started_at: new Date(run.started ?? run.created).toISOString(),
  ...(statusOf(run) === 'completed' && {
    completed_at: new Date((run.started ?? run.created) + elapsed(run)).toISOString(),
  }),
  deliverable_count: deliverablesOf(run).length,
});

/** The chat reads `id` and `name` of a step, the dashboard `step_id` and `step_name`. */
export const detailOf = (run: Run) => ({
  ...summaryOf(run),
  steps: run.steps.map((step) => ({
    id: step.id,
    name: step.name,
    step_id: step.id,
    step_name: step.name,
    status: stepStatus(step),
    elapsed_ms: step.took ?? 0,
  })),
  deliverables: deliverablesOf(run),
});

const is = (status: string) => (run: Run) => statusOf(run) === status;
const sum = (values: number[]) => values.reduce((a, b) => a + b, 0);

/**
 * Expects the newest run first, because the slices of ten simply take the front of the list.
 */
export function dashboardOf(runs: Run[]) {
  const finished = runs.filter(is('completed'));
  // Includes refused runs, so recent_completed can show cancelled ones, while deliverables and
  // averages use finished runs alone.
  const ended = runs.filter((run) => is('completed')(run) || is('cancelled')(run));
  const active = runs.filter((run) => is('running')(run) || is('awaiting_approval')(run));
  const today = new Date().toDateString();
  return {
    summary: {
      active: active.length,
      completed_today: finished.filter((run) => new Date(run.created).toDateString() === today)
        .length,
      pending_approval: runs.filter(is('awaiting_approval')).length,
    },
    active_instances: active.map(summaryOf),
    recent_completed: ended.slice(0, 10).map(summaryOf),
    recent_deliverables: finished.slice(0, 10).flatMap(deliverablesOf),
    data_flywheel: {
      total_instances: runs.length,
      total_deliverables: finished.length,
      total_steps_executed: sum(runs.map(done)),
      avg_completion_ms: finished.length
        ? Math.round(sum(finished.map(elapsed)) / finished.length)
        : 0,
      total_hours_saved: sum(finished.map((run) => templateOf(run)?.humanHours ?? 1)),
    },
  };
}

const HOURLY_COST = 120;

export function gainsOf(runs: Run[]) {
  const finished = runs.filter((run) => statusOf(run) === 'completed');
  const hours = sum(finished.map((run) => templateOf(run)?.humanHours ?? 1));
  // Milliseconds become hours to match humanHours. One finished vat_return of 47,500 ms saves 4
  // hours, so the ratio is 4 / 0.0132, rounded to 303.
  const took = sum(finished.map(elapsed)) / 3600_000;
  const bySolution: Record<string, { workflows: number; hours_saved: number; cost_saved: number }> =
    {};
  for (const run of finished) {
    const saved = templateOf(run)?.humanHours ?? 1;
    // Creates the entry on first use; kinds whose roles share a name are added up in one entry.
    const entry = (bySolution[roleOf(run.kind).name] ??= {
      workflows: 0,
      hours_saved: 0,
      cost_saved: 0,
    });
    entry.workflows++;
    entry.hours_saved += saved;
    entry.cost_saved += saved * HOURLY_COST;
  }
  return {
    headline: `已完成 ${finished.length} 个工作流，省下 ${hours} 小时（演示）`,
    total_workflows_completed: finished.length,
    total_human_hours_saved: hours,
    total_cost_saved_yuan: hours * HOURLY_COST,
    avg_acceleration_ratio: took > 0 ? Math.round(hours / took) : 0,
    solution_breakdown: bySolution,
  };
}
