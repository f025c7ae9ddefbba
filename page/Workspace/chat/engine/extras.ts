import { isRecord, number, optional } from '#page/service/requests/schema.ts';
import { localAction, workflowInstance } from '../stores/schemas.ts';
import type { Changes } from './answer.ts';

/** An event or an answer of the service, unchecked. */
export type ServiceEvent = Record<string, unknown>;

/** Far more than anybody goes through; the answer says how many it leaves out. Thousands of buttons would hold the window for seconds. */
const MOST_ACTIONS = 200;

const isFilled = (value: unknown): value is unknown[] => Array.isArray(value) && value.length > 0;

/**
 * What belongs to an answer beside its text, under the names of its message. Of several lists of sources the first that
 * holds any counts; an empty one takes nothing back.
 */
export function extrasOf(event: ServiceEvent, ...sources: unknown[]): Changes {
  const { workflow_suggestion: suggestion, workflow_instance: instance } = event;
  const confidence = optional(number)(event['confidence']);
  const actions = event['local_actions'];
  const found = sources.find(isFilled);
  return {
    ...(found && { sources: found }),
    ...(confidence !== undefined && { confidence }),
    ...(isRecord(suggestion) && { workflowSuggestion: suggestion }),
    ...(isRecord(instance) && { workflowInstance: workflowInstance(instance) }),
    // None is left out in between: `depends_on` names them by position.
    ...(isFilled(actions) && { localActions: actions.slice(0, MOST_ACTIONS).map(localAction) }),
    ...(isFilled(actions) &&
      actions.length > MOST_ACTIONS && { localActionsLeftOut: actions.length - MOST_ACTIONS }),
  };
}
