/** What the workflow engine sends; the fields are those that the panels read. */
export type InstanceStatus =
  | 'draft'
  | 'running'
  | 'paused'
  | 'awaiting_approval'
  | 'completed'
  | 'failed'
  | 'cancelled';

export interface WorkflowInstanceSummary {
  instance_id: string;
  workflow_name: string;
  status: InstanceStatus;
  completed_steps: number;
  total_steps: number;
  progress_percent: number;
  total_elapsed_ms: number;
  deliverable_count: number;
}

export interface Deliverable {
  deliverable_id: string;
  type: string;
  title: string;
  description?: string;
  billable: boolean;
  billable_amount: number;
}

export interface WorkflowDashboard {
  summary: { active: number; completed_today: number; pending_approval: number };
  active_instances: WorkflowInstanceSummary[];
  recent_completed: WorkflowInstanceSummary[];
  recent_deliverables: Deliverable[];
  data_flywheel: {
    total_instances: number;
    total_deliverables: number;
    total_steps_executed: number;
    avg_completion_ms: number;
    total_hours_saved: number;
  };
}

export interface WorkflowInstanceDetail {
  instance_id: string;
  status: InstanceStatus;
  steps: { step_id: string; step_name: string; status: InstanceStatus; elapsed_ms: number }[];
  deliverables: Deliverable[];
  error?: string;
  total_elapsed_ms: number;
}

export interface PendingStepApproval {
  instance_id: string;
  step_id: string;
  workflow_name: string;
  step_name: string;
  created_at?: string;
}

export interface WorkflowTemplate {
  id: string;
  name: string;
  description?: string;
  version?: string;
  /** "canary": on trial with `canary_weight` percent of the runs. */
  status?: string;
  canary_weight?: number;
  deliverable_type?: string;
  schedule?: string;
  steps: { id: string; name: string }[];
}

export interface TemplateSchedule {
  template_id: string;
  name: string;
  schedule: string;
  schedule_description?: string;
  next_run?: string;
}

export interface CrossAgentWorkflow {
  id: string;
  solution_id: string;
  name: string;
  description?: string;
  mode: string;
  steps: { agent: string }[];
}

/** The answer to a start: which instance now runs. */
export interface StartedInstance {
  instance_id?: string;
}

export interface WorkflowRoi {
  headline?: string;
  total_workflows_completed: number;
  total_human_hours_saved: number;
  total_cost_saved_yuan: number;
  avg_acceleration_ratio: number;
  solution_breakdown?: Record<
    string,
    { workflows: number; hours_saved: number; cost_saved: number }
  >;
}

export interface CanvasNode {
  node_id: string;
  node_type: string;
  label: string;
  agent: string;
  expert: string;
  description: string;
  /** The upper left corner. */
  x: number;
  y: number;
  sla_minutes: number;
  requires_approval: boolean;
}

export interface CanvasEdge {
  edge_id: string;
  source: string;
  target: string;
  label: string;
  condition: string;
}

export interface DesignerCanvas {
  canvas_id: string;
  name: string;
  nodes: CanvasNode[];
  edges: CanvasEdge[];
}

/** In the list a canvas only tells how many nodes it has. */
export interface CanvasListEntry {
  canvas_id: string;
  name: string;
  nodes: number;
}

export interface CanvasValidation {
  valid: boolean;
  errors: string[];
  warnings: string[];
}

export interface WorkflowRecommendation {
  rec_id: string;
  title: string;
  description: string;
  impact: string;
}

export interface MarketplaceListing {
  listing_id: string;
  icon?: string;
  title: string;
  description: string;
  avg_rating: number;
  install_count: number;
  is_fork: boolean;
}

export interface SlaDashboard {
  active_trackers: number;
  active_breaches: number;
  health: { green: number; yellow: number; red: number; black: number };
  trackers: {
    instance_id: string;
    step_id: string;
    health: string;
    elapsed_minutes: number;
    deadline_minutes: number;
    circuit_broken: boolean;
  }[];
}

export interface WorkflowNotification {
  notification_id: string;
  type: string;
  priority: string;
  title: string;
  body?: string;
  created_at: string;
  read: boolean;
}

export interface WorkflowNotifications {
  notifications: WorkflowNotification[];
  unread: number;
}

export interface AuditEntry {
  entry_id: string;
  action: string;
  description?: string;
  actor_id: string;
  resource_type: string;
  resource_id: string;
  timestamp: string;
}

export interface RbacMember {
  assignment_id: string;
  user_id: string;
  role: string;
  permissions: string[];
}

export interface Webhook {
  hook_id: string;
  name: string;
  source?: string;
  endpoint: string;
  template_id: string;
  trigger_count: number;
  enabled: boolean;
}
