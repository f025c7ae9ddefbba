/*
 * Lists what an account can run: templates with their trial versions, schedules, workflows of
 * several experts and a market of listings. The catalogue is fixed; per account only the decision
 * on a template and the number of installs are kept, and both are merged into the catalogue when
 * it is read.
 */
import { accountMap } from '#local-service/core/records.ts';
import { routes } from '#local-service/http/routes.ts';
import { crossWorkflows, listings, templatesFor } from './templates.ts';

/**
 * The keys are the decisions that can be stored for a template; untouched stands for no decision.
 */
const VERSIONS = { untouched: '1.2.0', promoted: '1.3.0', 'rolled back': '1.1.0' };

const canaries = accountMap<keyof typeof VERSIONS>('canaries');
const installCounts = accountMap<number>('installs');

const scheduled = (kind: string) => templatesFor(kind).filter((one) => one.schedule);

/** The first day of its month at which a schedule "0 9 5 * *" comes round again. */
function nextRun(cron: string): string {
  // Only minute, hour and day are used; the stars become NaN and are dropped. These three must be
  // plain numbers, or the date is invalid and toISOString throws.
  const [minute, hour, day] = cron.split(' ').map(Number) as [number, number, number];
  const next = new Date();
  next.setHours(hour, minute, 0, 0);
  next.setDate(day);
  // For "0 9 5 * *" on 3 March this leaves 5 March at 9:00; on 10 March that has passed, so it
  // becomes 5 April. The time is local, the result is in UTC.
  if (next.getTime() <= Date.now()) next.setMonth(next.getMonth() + 1);
  return next.toISOString();
}

/** What can be run: templates, schedules, workflows of several experts, the market. */
export const libraryRoutes = routes({
  'GET /api/{kind}/workflow-os/templates': (request) => ({
    templates: templatesFor(request.path.kind).map(
      ({ id, name, description, steps, deliverable, schedule, canary }) => {
        // While nothing is decided, a template with a canary weight shows as canary at 1.2.0.
        // Either decision makes it active without a weight, at 1.3.0 when promoted and 1.1.0 when
        // rolled back.
        const decided = canaries(request)[id];
        return {
          id,
          name,
          description,
          version: VERSIONS[decided ?? 'untouched'],
          status: canary && !decided ? 'canary' : 'active',
          ...(canary && !decided && { canary_weight: canary }),
          deliverable_type: deliverable.type,
          ...(schedule && { schedule: schedule.description }),
          steps,
        };
      },
    ),
  }),
  'POST /api/{kind}/workflow-os/templates/{id}/promote': (request) => {
    canaries(request)[request.path.id] = 'promoted';
  },
  'POST /api/{kind}/workflow-os/templates/{id}/rollback': (request) => {
    // Overwrites an earlier promotion: the last decision counts.
    canaries(request)[request.path.id] = 'rolled back';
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
  'GET /api/{kind}/workflow-os/cross-agent/workflows': ({ path, query }) => {
    const solution = query.get('solution_id');
    // A solution decides alone when it is given; otherwise a workflow is listed if the expert of
    // this kind has a step in it.
    return {
      workflows: crossWorkflows.filter((one) =>
        solution
          ? one.solution_id === solution
          : one.steps.some(({ agent }) => agent === path.kind),
      ),
    };
  },
  'GET /api/{kind}/workflow-os/marketplace/search': (request) => {
    const installed = installCounts(request);
    const wanted = (request.query.get('q') ?? '').toLowerCase();
    const category = request.query.get('category');
    // An empty search text is contained in every title, so it filters nothing. The listing's own
    // installs are replaced by a sum: 40 in the catalogue and 2 by this account give 42.
    const items = listings
      .filter((one) => `${one.title}${one.description}`.toLowerCase().includes(wanted))
      .filter((one) => !category || one.category === category)
      .map(({ installs, ...one }) => ({
        ...one,
        install_count: installs + (installed[one.listing_id] ?? 0),
      }));
    const sort = request.query.get('sort_by') === 'rating' ? 'avg_rating' : 'install_count';
    // Sorting comes before cutting, so the limit keeps the highest.
    return {
      items: items
        .toSorted((a, b) => b[sort] - a[sort])
        .slice(0, Number(request.query.get('limit') ?? 12)),
    };
  },
  'POST /api/{kind}/workflow-os/marketplace/{id}/install': (request) => {
    const installed = installCounts(request);
    // Each request counts, a repeated one too.
    installed[request.path.id] = (installed[request.path.id] ?? 0) + 1;
  },
});
