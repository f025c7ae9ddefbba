export interface JobAction {
  /** `notify`, `agent_query`, `pipeline`, `open_app` or `custom_ipc`; any other fails each run. */
  type: string;
  params?: Record<string, unknown>;
}

/** The file that a job opens by itself. Its label is the answer's own wording, and may not say so. */
export const openedBy = ({ type, params }: JobAction): string | undefined =>
  type === 'open_app' && typeof params?.['target'] === 'string' ? params['target'] : undefined;

export interface CreateJobRequest {
  type: 'cron' | 'watch' | 'once';
  label: string;
  /** Read in Asia/Shanghai. */
  cronExpr?: string;
  watchPath?: string;
  /** Extensions, with or without the dot; none means every file. */
  watchFileTypes?: string[];
  /** Counts from the job's creation, also where it was paused meanwhile. */
  delayMs?: number;
  action: JobAction;
  solutionId?: string;
  conversationId?: string;
}

export interface ScheduledJob extends CreateJobRequest {
  id: string;
  status: 'active' | 'paused' | 'completed' | 'failed';
  runCount: number;
  lastRunAt?: string;
  createdAt: string;
  updatedAt: string;
}

/** A job that could not start is created all the same: its status is `failed`, and `error` says why. */
export type CreateJobResult =
  | { success: true; job: ScheduledJob; error?: string }
  | { success: false; error: string };

export interface JobRunResult {
  jobId: string;
  timestamp: string;
  success: boolean;
  output?: Record<string, unknown>;
  error?: string;
}

export interface NotificationClickAction {
  /** `open_url`, `open_file`, `navigate` or `focus_app`; any other brings the window forward. */
  type: string;
  target?: string;
}

export interface NotificationRequest {
  title: string;
  body: string;
  urgency?: 'low' | 'normal' | 'critical';
  onClick?: NotificationClickAction;
  alsoToast?: boolean;
}

export interface WatchTriggerData {
  event: 'file_added' | 'file_changed';
  filePath: string;
  fileName: string;
  dirPath: string;
}

interface JobEvent {
  jobId: string;
  label: string;
  triggerData?: WatchTriggerData;
}

export interface AgentQueryEvent extends JobEvent {
  agentBaseUrl: string;
  query: string;
  expert?: string;
  solutionId?: string;
  conversationId?: string;
}

export interface PipelineTriggerEvent extends JobEvent {
  /** As the job holds it: whoever runs it checks it. */
  pipelineConfig?: Record<string, unknown>;
  templateId?: string;
}

export interface CronPreset {
  id: string;
  label: string;
  cronExpr: string;
  description: string;
}
