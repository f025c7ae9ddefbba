/*
 * Serves the catalogue of what can be run and records the few choices made about it. Templates are
 * listed with those of the requested kind first, schedules get their next date, and market
 * listings are filtered, sorted and cut to a limit. The catalogue itself is never changed:
 * decisions on canaries and install counts lie on the service's shelf, keyed by id, and are merged
 * in when a list is read.
 */
import { routes } from '../../http/routes.ts';
import { crossWorkflows, listings, templates } from '../../scenes/data/workflows.ts';

/**
 * The schedules route relies on this filter when it asserts that schedule is present.
 */
const scheduled = (kind: string) => templates.filter((one) => one.schedule && one.kind === kind);

/** The first day of its month at which a schedule "0 9 5 * *" comes round again. */
function nextRun(cron: string): string {
  // Just the first three fields are used; the stars turn into NaN and are ignored.
  const [minute, hour, day] = cron.split(' ').map(Number) as [number, number, number];
  const next = new Date();
  next.setHours(hour, minute, 0, 0);
  next.setDate(day);
  // A moment that has passed, or is exactly now, moves on a month: asked on 10 March, "0 9 5 * *"
  // gives 5 April at 9:00 local time. This holds for days up to 28, which exist in each month.
  if (next.getTime() <= Date.now()) next.setMonth(next.getMonth() + 1);
  return next.toISOString();
}

/** What can be run: templates, schedules, workflows of several experts, the market. */
export const workflowLibraryRoutes = routes({
  'GET /api/{kind}/workflow-os/templates': ({ path, service }) => ({
    templates: templates
      .toSorted((a, b) => Number(b.kind === path.kind) - Number(a.kind === path.kind))
      .map(({ id, name, description, steps, deliverable, schedule, canary }) => {
        // Undefined until someone decides. Either decision ends the canary status, but just
        // "promoted" raises the version to 1.3.0.
        const decided = service.shelf.of<string>('canaries')[id];
        return {
          id,
          name,
          description,
          version: decided === 'promoted' ? '1.3.0' : '1.2.0',
          status: canary && !decided ? 'canary' : 'active',
          ...(canary && !decided && { canary_weight: canary }),
          deliverable_type: deliverable.type,
          ...(schedule && { schedule: schedule.cron }),
          steps,
        };
      }),
  }),
  'POST /api/{kind}/workflow-os/templates/{id}/promote': ({ service, path }) => {
    service.shelf.of<string>('canaries')[path.id] = 'promoted';
  },
  'POST /api/{kind}/workflow-os/templates/{id}/rollback': ({ service, path }) => {
    service.shelf.of<string>('canaries')[path.id] = 'rolled back';
  },
  'GET /api/{kind}/workflow-os/schedules': ({ path }) => ({
    schedules: scheduled(path.kind).map(({ id, name, schedule }) => ({
      template_id: id,
      name,
      schedule: schedule!.cron,
      schedule_description: schedule!.description,
      next_run: nextRun(schedule!.cron),
    })),
  }),
  'GET /api/{kind}/workflow-os/cross-agent/workflows': ({ query }) => {
    const solution = query.get('solution_id');
    return { workflows: crossWorkflows.filter((one) => !solution || one.solution_id === solution) };
  },
  'GET /api/{kind}/workflow-os/marketplace/search': (ask) => {
    const installed = ask.service.shelf.of<number>('installs');
    // Without a search text this is empty, and as each string includes the empty string, nothing
    // is filtered out.
    const wanted = (ask.query.get('q') ?? '').toLowerCase();
    const category = ask.query.get('category');
    const items = listings
      .filter((one) => `${one.title}${one.description}`.toLowerCase().includes(wanted))
      .filter((one) => !category || one.category === category)
      .map(({ installs, ...one }) => ({
        ...one,
        install_count: installs + (installed[one.listing_id] ?? 0),
      }));
    // Any value other than "rating" sorts by installs, which are the listed number plus those
    // counted here: 1260 and 2 give 1262.
    const sort = ask.query.get('sort_by') === 'rating' ? 'avg_rating' : 'install_count';
    return {
      items: items
        .toSorted((a, b) => b[sort] - a[sort])
        .slice(0, Number(ask.query.get('limit') ?? 12)),
    };
  },
  'POST /api/{kind}/workflow-os/marketplace/{id}/install': ({ service, path }) => {
    const installed = service.shelf.of<number>('installs');
    installed[path.id] = (installed[path.id] ?? 0) + 1;
  },
});
