/*
 * Describes the records that the service sends, as schemas from which the TypeScript types are
 * inferred, so that a field is added or changed in one place for both. What is only sent, such as
 * the request bodies, has plain interfaces and no check at run time. Statuses, frequencies and
 * times are kept as text, so code that compares them has to cope with values it doesn't know.
 */
import {
  anything,
  dictionary,
  flag,
  isRecord,
  list,
  number,
  record,
  text,
  type Infer,
} from '#page/service/requests/schema.ts';

export const workflowSchedule = record({
  schedule_id: text,
  name: text,
  description: text,
  prompt: text,
  status: text,
  frequency: text,
  cron_expr: text,
  /** 0 is Monday; in a cron expression 0 is Sunday. */
  weekdays: list(number),
  monthdays: list(number),
  preferred_hour: number,
  preferred_minute: number,
  total_runs: number,
  self_healed_runs: number,
  last_run_at: text,
});
export type WorkflowSchedule = Infer<typeof workflowSchedule>;

/** Writes the result of an execution to a local file. */
export interface AutoFillAction {
  action_type: 'write_text' | 'write_csv' | 'write_excel' | 'fill_template';
  /**
   * Belongs to the action, not to the schedule: one request can carry several actions, each with a
   * target of its own.
   */
  target_path: string;
  data: Record<string, string>;
}

/**
 * Hour and minute are required whatever the frequency, while the weekdays, the days of the month,
 * the cron expression and the watched path may be left out.
 */
export interface ScheduleRequest {
  agent_name: string;
  expert_id: string;
  name: string;
  prompt: string;
  frequency: string;
  preferred_hour: number;
  preferred_minute: number;
  weekdays?: number[];
  monthdays?: number[];
  cron_expr?: string;
  watch_path?: string;
  watch_file_types?: string[];
  auto_fill_actions?: AutoFillAction[];
}

export const schedulePreset = record({ id: text, name: text, description: text, frequency: text });

export const scheduleExecution = record({
  execution_id: text,
  status: text,
  triggered_at: text,
  trigger_source: text,
  attempt_number: number,
  result_summary: text,
  error: text,
  heal_chain: list(record({ attempt: number, strategy: text, action: text })),
  tokens_in: number,
  tokens_out: number,
  cost_rmb: number,
  deliverables: list(anything),
});
export type ScheduleExecution = Infer<typeof scheduleExecution>;

/**
 * A run that was healed on the way counts as a success. False does not mean failed: 'pending' and
 * 'awaiting_user' give false as well, so ask for those first where it matters.
 */
export const isSuccessful = ({ status }: ScheduleExecution): boolean =>
  status === 'completed' || status === 'self_healed';

/**
 * `m` holds numbers by metric name. Snapshots need not have the same names, so a metric can be
 * absent from some of them.
 */
const memorySnapshot = record({ ts: text, m: dictionary(number) });
export type MemorySnapshot = Infer<typeof memorySnapshot>;

/**
 * Description, action and title are alternatives for display: the list shows the first of them
 * that isn't empty.
 */
const pendingAction = record({
  status: text,
  description: text,
  action: text,
  title: text,
  created_at: text,
});
export type PendingAction = Infer<typeof pendingAction>;

export const businessMemoryState = record({
  // Anything but an object becomes an empty one, so `buildMemoryCards` can go through the entries
  // without a check. The values stay unknown and are sorted out there by type.
  accumulated_context: (value): Record<string, unknown> => (isRecord(value) ? value : {}),
  /** Oldest first. */
  snapshots: list(memorySnapshot),
  pending_actions: list(pendingAction),
  last_result_summary: text,
});
export type BusinessMemoryState = Infer<typeof businessMemoryState>;

const agentPipelineStep = record({
  agent_name: text,
  expert_id: text,
  prompt: text,
  inject_prev_result: flag,
  failure_policy: text,
});
export type AgentPipelineStep = Infer<typeof agentPipelineStep>;

export const agentPipeline = record({
  pipeline_id: text,
  name: text,
  description: text,
  steps: list(agentPipelineStep),
  total_runs: number,
  success_runs: number,
  last_run_at: text,
});
export type AgentPipeline = Infer<typeof agentPipeline>;

/**
 * A step that was received has no `order`, as its schema doesn't name one; it has to be added
 * before steps are sent back.
 */
export interface PipelineRequest {
  name: string;
  description: string;
  steps: (AgentPipelineStep & { order: number })[];
}

/**
 * Of the steps only the agent names are read, too little to build a pipeline from. Creating one
 * from a preset therefore sends just the preset's id.
 */
export const pipelinePreset = record({
  id: text,
  name: text,
  description: text,
  steps: list(record({ agent_name: text })),
});

export const agentPipelineRun = record({
  run_id: text,
  status: text,
  triggered_at: text,
  completed_at: text,
  error: text,
  step_results: list(
    record({ agent_name: text, expert_id: text, status: text, summary: text, error: text }),
  ),
  total_tokens_in: number,
  total_tokens_out: number,
  total_cost_rmb: number,
});
export type AgentPipelineRun = Infer<typeof agentPipelineRun>;

/**
 * `type` is compared with 'pipeline' and 'schedule' in the market. The name sits inside `data`,
 * and the market falls back to other fields where it is empty.
 */
export const marketTemplate = record({
  template_id: text,
  type: text,
  agent_name: text,
  author: text,
  data: record({ name: text }),
  description: text,
  tags: list(text),
  installs: number,
});
export type MarketTemplate = Infer<typeof marketTemplate>;
