/*
 * Describes three answers of the sales service and requests each. The pipeline answer is joined
 * with the stage table and renamed, the dashboard answer becomes one flat feed of events, and the
 * call figures keep the service's names. The reshaping sits in the schemas, so the exported types
 * are inferred from their results. Each fetch takes an abort signal and leaves failures to its
 * caller.
 */
import { requestJson } from '#page/service/requests/request.ts';
import {
  dictionary,
  flag,
  list,
  mapped,
  member,
  number,
  record,
  text,
  withDefault,
  type Infer,
} from '#page/service/requests/schema.ts';
import { formatRelativeTime } from '#page/ui/format/index.ts';
import { classifyWorkflowEvent, PIPELINE_STAGES, type SalesEventType } from './tables.ts';

/**
 * Goes through PIPELINE_STAGES and not the answer's keys: the stages keep the table's order, one
 * without a figure counts 0, and a key that the table lacks is dropped.
 */
export const pipelineSummary = mapped(
  record({
    stage_distribution: dictionary(number),
    stage_amounts: dictionary(number),
    total_value: number,
    total_count: number,
    ai_tasks_week: withDefault(number, 12),
    human_tasks_week: withDefault(number, 3),
    won_month: number,
    won_amount_month: number,
    is_demo: flag,
  }),
  (health) => ({
    stages: PIPELINE_STAGES.map((stage) => ({
      ...stage,
      count: health.stage_distribution[stage.stage] ?? 0,
      amount: health.stage_amounts[stage.stage] ?? 0,
    })),
    total_open_amount: health.total_value,
    total_open_count: health.total_count,
    ai_tasks_this_week: health.ai_tasks_week,
    human_interventions_this_week: health.human_tasks_week,
    won_this_month: health.won_month,
    won_amount_this_month: health.won_amount_month,
    is_demo: health.is_demo,
  }),
);

export interface SalesAutomationEvent {
  type: SalesEventType;
  company?: string;
  description: string;
  time: string;
  status: 'success' | 'running' | 'waiting';
}

/**
 * Finished runs tell when they ended, active ones when they began, hence the two parameters. A run
 * that awaits approval becomes 'waiting' whichever list it came in.
 */
const events = (status: SalesAutomationEvent['status'], time: 'completed_at' | 'started_at') =>
  list(
    mapped(
      record({
        workflow_name: text,
        input_params: member(text, 'company_name'),
        completed_at: text,
        started_at: text,
        status: text,
      }),
      (instance): SalesAutomationEvent => ({
        type: classifyWorkflowEvent(instance.workflow_name),
        company: instance.input_params,
        description: instance.workflow_name,
        time: formatRelativeTime(instance[time]),
        status: instance.status === 'awaiting_approval' ? 'waiting' : status,
      }),
    ),
  );

/**
 * Cuts each list by itself, so many finished runs can't crowd out the active ones: 9 finished and
 * 6 active give 5 + 3 = 8 events.
 */
const feed = mapped(
  record({
    recent_completed: events('success', 'completed_at'),
    active_instances: events('running', 'started_at'),
  }),
  ({ recent_completed, active_instances }) => [
    ...recent_completed.slice(0, 5),
    ...active_instances.slice(0, 3),
  ],
);

const callStats = record({
  total_calls: number,
  today_calls: number,
  connect_rate: withDefault(text, '—'),
  positive_rate: withDefault(text, '—'),
  top_outcomes: dictionary(number),
  is_demo: flag,
});

export type SalesPipelineSummary = Infer<typeof pipelineSummary>;
export type SalesCallStats = Infer<typeof callStats>;

export const fetchSummary = (signal: AbortSignal) =>
  requestJson('/api/sales/pipeline/health', pipelineSummary, { signal });

export const fetchEvents = (signal: AbortSignal) =>
  requestJson('/api/sales/workflow-os/dashboard', feed, { signal });

export const fetchCallStats = (signal: AbortSignal) =>
  requestJson('/api/sales/calls/stats', callStats, { query: { days: 7 }, signal });
