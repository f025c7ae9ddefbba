import type {
  AnswerSource,
  AnswerWorkflowInstance,
  LocalAction,
  WorkflowSuggestion,
} from '../stores/records.ts';
import type { Changes } from './answer.ts';

/** An event or an answer of the service, unchecked. */
export type Heard = Record<string, unknown>;

export const isRecord = (value: unknown): value is Heard =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export const textOf = (value: unknown): string => (typeof value === 'string' ? value : '');

/** The first of some texts that isn't empty. */
export const firstText = (...values: unknown[]): string => values.map(textOf).find(Boolean) ?? '';

/** A list with something in it. */
const filledList = (value: unknown): unknown[] | undefined =>
  Array.isArray(value) && value.length > 0 ? value : undefined;

/** What belongs to an answer beside its text, under the names of its message. */
export function extrasOf(heard: Heard, sources: unknown): Changes {
  const { confidence, workflow_suggestion: suggestion, workflow_instance: instance } = heard;
  const actions = filledList(heard['local_actions']);
  return {
    ...(Array.isArray(sources) && { sources: sources as AnswerSource[] }),
    ...(typeof confidence === 'number' && { confidence }),
    ...(isRecord(suggestion) && {
      workflowSuggestion: suggestion as unknown as WorkflowSuggestion,
    }),
    ...(isRecord(instance) && { workflowInstance: instance as unknown as AnswerWorkflowInstance }),
    ...(actions && { localActions: actions as LocalAction[] }),
  };
}
