/*
 * Builds the next team state from an event and the previous one, leaving the old object untouched.
 * A start event makes a new team whatever was there before; the other kinds need an existing team
 * and return an altered copy.
 */
import type { OrchestratedExpert, OrchestrationState } from '../../stores/records.ts';
import { isRecord, textOf, type Heard } from '../extras.ts';

/** The team after an event; undefined where the event is none of its business. */
export function teamAfter(
  event: Heard,
  team: OrchestrationState | undefined,
): OrchestrationState | undefined {
  if (event['type'] === 'orchestration_start') return teamOf(event);
  if (!team) return undefined;
  // An expert_id that matches nobody still gives a copy, with the experts as they were.
  const become = (status: OrchestratedExpert['status']): OrchestrationState => ({
    ...team,
    experts: team.experts.map((expert) =>
      expert.id === event['expert_id'] ? { ...expert, status, ...outcomeOf(event) } : expert,
    ),
  });
  switch (event['type']) {
    case 'expert_start':
      return become('working');
    case 'expert_done':
      return become('done');
    case 'expert_error':
      return become('error');
    case 'orchestration_done':
      return { ...team, active: false, ...timeOf(event, 'total_elapsed_ms') };
    default:
      return undefined;
  }
}

/**
 * Entries that aren't objects are dropped, and a missing list gives a team without experts.
 */
function teamOf(event: Heard): OrchestrationState {
  const experts = Array.isArray(event['experts']) ? event['experts'].filter(isRecord) : [];
  return {
    active: true,
    mode: textOf(event['mode']) || 'parallel',
    experts: experts.map(({ id, label }) => ({
      id: String(id),
      ...(textOf(label) && { label: textOf(label) }),
      status: 'idle',
    })),
  };
}

/**
 * Gives no key at all for a non-number, so that spreading it can't overwrite a time that is
 * already there.
 */
const timeOf = <Name extends string>(event: Heard, name: Name) =>
  (typeof event[name] === 'number' ? { [name]: event[name] } : {}) as { [Key in Name]?: number };

const outcomeOf = (event: Heard): Partial<OrchestratedExpert> => ({
  ...timeOf(event, 'elapsed_ms'),
  ...(textOf(event['error']) && { error: textOf(event['error']) }),
});
