/*
 * Turns untyped data that comes with an answer into the shapes of `records.ts`, through schemas
 * that nest in one another. An optional member is either well formed or undefined, so whoever
 * draws it needs no check of its own. Actions get a second step after their members are read,
 * because leaving out a bad member would change what they do.
 */
import {
  flag,
  isRecord,
  list,
  number,
  optional,
  record,
  text,
  type Schema,
} from '#page/service/requests/schema.ts';
import type {
  AnswerSource,
  AnswerWorkflowInstance,
  LocalAction,
  WorkflowSuggestion,
} from './records.ts';

// What comes with an answer, from the service or from the database, passes these before it is drawn.

export const answerSource: Schema<AnswerSource> = record({
  title: optional(text),
  ref: optional(text),
  url: optional(text),
  reliability: optional(text),
  confidence: optional(number),
  expired: optional(flag),
  source_type: optional(text),
  file_path: optional(text),
  retrieval_method: optional(text),
  authority: optional(text),
});

export const workflowSuggestion: Schema<WorkflowSuggestion> = record({
  suggested_task_type: text,
  workflow_name: text,
  workflow_description: optional(text),
  message: optional(text),
  confidence: optional(text),
  steps: optional(list(record({ id: text, name: text }))),
});

export const workflowInstance: Schema<AnswerWorkflowInstance> = record({
  instance_id: text,
  workflow_name: text,
  status: text,
  progress_percent: optional(number),
  total_steps: optional(number),
  steps: optional(list(record({ id: text, name: text, status: optional(text) }))),
});

const actionMembers = record({
  type: text,
  label: text,
  target: optional(text),
  // Whatever is inside stays unchecked; only the outer shape counts.
  params: (params) => (isRecord(params) ? params : undefined),
  depends_on: optional(number),
  security_level: optional(number),
  // Only a literal `true` counts: "true" or 1 leaves the action without it.
  auto_execute: (value) => (value === true ? true : undefined),
});

export const localAction: Schema<LocalAction> = (value) => {
  // The raw value and the result are compared: a member that was given but came out undefined is
  // malformed. Missing, null and '' count as not given. So `params: 5` yields `malformed:
  // 'params'`, and of several bad members the first in the list is named.
  const action = actionMembers(value);
  // Dropped in silence, any of these would turn it into another action than was meant.
  const malformed = (['target', 'params', 'depends_on', 'security_level'] as const).find(
    (name) => isRecord(value) && (value[name] ?? '') !== '' && action[name] === undefined,
  );
  return { ...action, ...(malformed && { malformed }) };
};
