import { isRecord, list } from '#page/service/requests/schema.ts';
import {
  answerSource,
  localAction,
  workflowInstance,
  workflowSuggestion,
} from '../stores/schemas.ts';
import type { Changes } from './answer.ts';

/** An event or an answer of the service, unchecked. */
export type ServiceEvent = Record<string, unknown>;

/** Far more than anybody goes through; the answer says how many it leaves out. Thousands of buttons would hold the window for seconds. */
const MOST_ACTIONS = 200;

/** What belongs to an answer beside its text, checked and under the names of its message. */
export function extrasOf(event: ServiceEvent, sources: unknown): Changes {
  const { confidence, workflow_suggestion: suggestion, workflow_instance: instance } = event;
  const actions = event['local_actions'];
  return {
    ...(Array.isArray(sources) && { sources: list(answerSource)(sources) }),
    ...(typeof confidence === 'number' && { confidence }),
    ...(isRecord(suggestion) && { workflowSuggestion: workflowSuggestion(suggestion) }),
    ...(isRecord(instance) && { workflowInstance: workflowInstance(instance) }),
    // None is left out in between: `depends_on` names them by position.
    ...(Array.isArray(actions) &&
      actions.length > 0 && { localActions: actions.slice(0, MOST_ACTIONS).map(localAction) }),
    ...(Array.isArray(actions) &&
      actions.length > MOST_ACTIONS && { localActionsLeftOut: actions.length - MOST_ACTIONS }),
  };
}
