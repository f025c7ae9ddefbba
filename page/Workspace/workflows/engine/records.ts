/*
 * Describes the engine's answers as schemas and derives the TypeScript types from them with
 * `Infer`, so the check at run time and the type at compile time cannot drift apart. The client
 * passes these schemas with its requests, and the panels work with the inferred types. A missing
 * member gets a default, and a member of the wrong kind resets its record to defaults, so a reader
 * never has to test for a missing list or number. Only members marked `optional` may be absent.
 * Small records are nested in larger ones, so a change to one reaches each answer that holds it.
 */
import {
  dictionary,
  flag,
  list,
  number,
  oneOf,
  optional,
  record,
  text,
  type Infer,
} from '#page/service/requests/schema.ts';

// What the workflow engine sends; the members are those that the panels read.

const instanceStatus = oneOf(
  ['draft', 'running', 'paused', 'awaiting_approval', 'completed', 'failed', 'cancelled'],
  'draft',
);
/**
 * A union of the seven words. A new one has to be added to the table in display.ts as well, or
 * that no longer compiles.
 */
export type InstanceStatus = Infer<typeof instanceStatus>;

/**
 * Progress is taken as the engine sends it; nothing here derives it from the completed and total
 * steps or keeps them in agreement.
 */
const workflowInstanceSummary = record({
  instance_id: text,
  workflow_name: text,
  status: instanceStatus,
  completed_steps: number,
  total_steps: number,
  progress_percent: number,
  total_elapsed_ms: number,
  deliverable_count: number,
});
export type WorkflowInstanceSummary = Infer<typeof workflowInstanceSummary>;

/**
 * `type` is free text, so a kind that nobody foresaw is kept; `deliverableIcon` then falls back to
 * a parcel.
 */
const deliverable = record({
  deliverable_id: text,
  type: text,
  title: text,
  description: optional(text),
  billable: flag,
  billable_amount: number,
});
export type Deliverable = Infer<typeof deliverable>;

/**
 * Running and finished instances share one shape. If `summary` is missing or not an object, it
 * still comes out as a full record of zeros.
 */
export const workflowDashboard = record({
  summary: record({ active: number, completed_today: number, pending_approval: number }),
  active_instances: list(workflowInstanceSummary),
  recent_completed: list(workflowInstanceSummary),
  recent_deliverables: list(deliverable),
  data_flywheel: record({
    total_instances: number,
    total_deliverables: number,
    total_steps_executed: number,
    avg_completion_ms: number,
    total_hours_saved: number,
  }),
});
export type WorkflowDashboard = Infer<typeof workflowDashboard>;

/**
 * A step's `status` is plain text, unlike the instance's: the engine's own word is kept, and
 * `stepStatusStyle` shows an unknown one as not begun.
 */
export const workflowInstanceDetail = record({
  instance_id: text,
  status: instanceStatus,
  steps: list(record({ step_id: text, step_name: text, status: text, elapsed_ms: number })),
  deliverables: list(deliverable),
  error: optional(text),
  total_elapsed_ms: number,
});
export type WorkflowInstanceDetail = Infer<typeof workflowInstanceDetail>;

/**
 * `instance_id` and `step_id` belong together: `decideStepApproval` needs both to address the
 * step.
 */
export const pendingStepApproval = record({
  instance_id: text,
  step_id: text,
  workflow_name: text,
  step_name: text,
  created_at: optional(text),
});
export type PendingStepApproval = Infer<typeof pendingStepApproval>;

/**
 * The order of `steps` carries meaning: `layOutTemplate` links each step to the next, so four
 * steps give three edges.
 */
export const workflowTemplate = record({
  id: text,
  name: text,
  description: optional(text),
  version: optional(text),
  /** "canary": on trial with `canary_weight` percent of the runs. */
  status: optional(text),
  canary_weight: optional(number),
  deliverable_type: optional(text),
  schedule: optional(text),
  steps: list(record({ id: text, name: text })),
});
export type WorkflowTemplate = Infer<typeof workflowTemplate>;

export const templateSchedule = record({
  template_id: text,
  name: text,
  schedule: text,
  schedule_description: optional(text),
  next_run: optional(text),
});
export type TemplateSchedule = Infer<typeof templateSchedule>;

/**
 * `id` alone does not address a workflow: executing it takes `solution_id` too.
 */
export const crossAgentWorkflow = record({
  id: text,
  solution_id: text,
  name: text,
  description: optional(text),
  mode: text,
  steps: list(record({ agent: text })),
});
export type CrossAgentWorkflow = Infer<typeof crossAgentWorkflow>;

/** The answer to a start: which instance now runs. */
export const startedInstance = record({
  instance_id: optional(text),
});
export type StartedInstance = Infer<typeof startedInstance>;

/**
 * The keys of `solution_breakdown` are not fixed in advance, hence a dictionary; its values are
 * filled like other records.
 */
export const workflowRoi = record({
  headline: optional(text),
  total_workflows_completed: number,
  total_human_hours_saved: number,
  total_cost_saved_yuan: number,
  avg_acceleration_ratio: number,
  solution_breakdown: dictionary(
    record({ workflows: number, hours_saved: number, cost_saved: number }),
  ),
});
export type WorkflowRoi = Infer<typeof workflowRoi>;

/**
 * No member is optional, so whoever builds a node on the page, as `layOutTemplate` does, must
 * spell out the empty ones too. `x` and `y` are the engine's; `placed` overrides them with a
 * position the user has chosen.
 */
const canvasNode = record({
  node_id: text,
  node_type: text,
  label: text,
  agent: text,
  expert: text,
  description: text,
  /** The upper left corner. */
  x: number,
  y: number,
  sla_minutes: number,
  requires_approval: flag,
});
export type CanvasNode = Infer<typeof canvasNode>;

/**
 * `source` and `target` hold `node_id` values. Nothing checks that such nodes exist, so an edge
 * may point to a missing one and drawing has to allow for that.
 */
const canvasEdge = record({
  edge_id: text,
  source: text,
  target: text,
  label: text,
  condition: text,
});
export type CanvasEdge = Infer<typeof canvasEdge>;

/**
 * Serves both the answer to a creation and that to a fetch, so a new canvas can be used without
 * asking again.
 */
export const designerCanvas = record({
  canvas_id: text,
  name: text,
  nodes: list(canvasNode),
  edges: list(canvasEdge),
});
export type DesignerCanvas = Infer<typeof designerCanvas>;

/** In the list a canvas only tells how many nodes it has. */
export const canvasListEntry = record({
  canvas_id: text,
  name: text,
  nodes: number,
});

/**
 * `valid` is the engine's own verdict and is not worked out from `errors` being empty.
 */
export const canvasValidation = record({
  valid: flag,
  errors: list(text),
  warnings: list(text),
});
export type CanvasValidation = Infer<typeof canvasValidation>;

export const workflowRecommendation = record({
  rec_id: text,
  title: text,
  description: text,
  impact: text,
});
export type WorkflowRecommendation = Infer<typeof workflowRecommendation>;

/**
 * `listing_id` is what `installMarketplaceListing` takes.
 */
export const marketplaceListing = record({
  listing_id: text,
  icon: optional(text),
  title: text,
  description: text,
  avg_rating: number,
  install_count: number,
  is_fork: flag,
});
export type MarketplaceListing = Infer<typeof marketplaceListing>;

/**
 * The outer `health` counts by colour, while a tracker's `health` is a single word that is not
 * restricted to those four.
 */
export const slaDashboard = record({
  active_trackers: number,
  active_breaches: number,
  health: record({ green: number, yellow: number, red: number, black: number }),
  trackers: list(
    record({
      instance_id: text,
      step_id: text,
      health: text,
      elapsed_minutes: number,
      deadline_minutes: number,
      circuit_broken: flag,
    }),
  ),
});
export type SlaDashboard = Infer<typeof slaDashboard>;

const workflowNotification = record({
  notification_id: text,
  type: text,
  priority: text,
  title: text,
  body: optional(text),
  created_at: text,
  read: flag,
});
export type WorkflowNotification = Infer<typeof workflowNotification>;

/**
 * `unread` is sent by the engine, not counted from the list. As the list is requested with a
 * limit, the two need not agree.
 */
export const workflowNotifications = record({
  notifications: list(workflowNotification),
  unread: number,
});
export type WorkflowNotifications = Infer<typeof workflowNotifications>;

/**
 * `timestamp` stays text as sent; it is not checked to be a date, so formatting must cope with an
 * odd value.
 */
export const auditEntry = record({
  entry_id: text,
  action: text,
  description: optional(text),
  actor_id: text,
  resource_type: text,
  resource_id: text,
  timestamp: text,
});
export type AuditEntry = Infer<typeof auditEntry>;

export const rbacMember = record({
  assignment_id: text,
  user_id: text,
  role: text,
  permissions: list(text),
});
export type RbacMember = Infer<typeof rbacMember>;

/**
 * `hook_id` identifies the entry for `deleteWebhook`; `template_id` is a reference that is not
 * checked against the templates.
 */
export const webhook = record({
  hook_id: text,
  name: text,
  source: optional(text),
  endpoint: text,
  template_id: text,
  trigger_count: number,
  enabled: flag,
});
export type Webhook = Infer<typeof webhook>;
