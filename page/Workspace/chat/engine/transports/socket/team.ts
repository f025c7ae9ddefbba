/*
 * Works out the state of a team of experts from the service's events, one event at a time. A start
 * event builds the team afresh, whatever was there before; later ones give a changed copy and
 * leave the team passed in as it was. Nothing is kept here, so the caller has to hand in the last
 * state with the next event.
 */
import { isRecord, number, optional, record, text } from '#page/service/requests/schema.ts';
import type {
  OrchestratedExpert,
  OrchestrationState,
} from '#page/Workspace/chat/stores/records.ts';
import type { ServiceEvent } from '../../extras.ts';

/** The team after an event; undefined for an event of another kind. */
export function teamAfter(
  event: ServiceEvent,
  team: OrchestrationState | undefined,
): OrchestrationState | undefined {
  if (event['type'] === 'orchestration_start') return teamOf(event);
  if (!team) return undefined;
  // An `expert_id` that no expert has changes no status, yet the result is still a new team and
  // not undefined.
  const withStatus = (status: OrchestratedExpert['status']): OrchestrationState => ({
    ...team,
    experts: team.experts.map((expert) =>
      expert.id === text(event['expert_id']) ? { ...expert, status, ...outcomeOf(event) } : expert,
    ),
  });
  switch (event['type']) {
    case 'expert_start':
      return withStatus('working');
    case 'expert_done':
      return withStatus('done');
    case 'expert_error':
      return withStatus('error');
    case 'orchestration_done':
      return { ...team, active: false, ...timeOf(event, 'total_elapsed_ms') };
    default:
      return undefined;
  }
}

function teamOf(event: ServiceEvent): OrchestrationState {
  // Entries that aren't records are dropped; without an array the team starts with no experts.
  const experts = Array.isArray(event['experts']) ? event['experts'].filter(isRecord) : [];
  return {
    active: true,
    mode: text(event['mode']) || 'parallel',
    experts: experts.map(({ id, label }) => ({
      id: text(id),
      ...(text(label) && { label: text(label) }),
      status: 'idle',
    })),
  };
}

const timeOf = <Name extends string>(event: ServiceEvent, name: Name) =>
  record({ [name]: optional(number) })(event) as { [Key in Name]?: number };

const outcomeOf = (event: ServiceEvent): Partial<OrchestratedExpert> => ({
  ...timeOf(event, 'elapsed_ms'),
  ...(text(event['error']) && { error: text(event['error']) }),
});
