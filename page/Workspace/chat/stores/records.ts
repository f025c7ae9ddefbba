import type { ReplyStatus } from '#bridge/automation/ecommerce-cs.ts';

/** What a message of the chat carries; names with underscores are the service's. */

/** Evidence for an answer. */
export interface AnswerSource {
  title?: string;
  ref?: string;
  url?: string;
  reliability?: string;
  /** How near it is to the question, 0 to 1. */
  confidence?: number;
  expired?: boolean;
  source_type?: string;
  file_path?: string;
  retrieval_method?: string;
  authority?: string;
}

export interface OrchestratedExpert {
  id: string;
  label?: string;
  status: 'idle' | 'working' | 'done' | 'error';
  /** Only once the expert has finished. */
  elapsed_ms?: number;
  error?: string;
}

/** How far the experts are that the service asked for one answer. */
export interface OrchestrationState {
  active: boolean;
  /** "parallel", "sequential", "fan_out", "single" or a newer word of the service. */
  mode: string;
  experts: OrchestratedExpert[];
  total_elapsed_ms?: number;
}

export interface WorkflowSuggestion {
  suggested_task_type: string;
  workflow_name: string;
  workflow_description?: string;
  message?: string;
  /** "high" marks a strong match. */
  confidence?: string;
  steps?: { id: string; name: string }[];
}

export interface AnswerWorkflowInstance {
  instance_id: string;
  workflow_name: string;
  status: string;
  progress_percent?: number;
  total_steps?: number;
  steps?: { id: string; name: string; status?: string }[];
}

/** Something that an answer wants done on this computer. */
export interface LocalAction {
  type: string;
  label: string;
  target?: string;
  params?: Record<string, unknown>;
  /** Position of the action whose output this one works on. */
  depends_on?: number;
  security_level?: number;
  auto_execute?: boolean;
  /** The member that came in a shape that it can't have. Such an action fails when it is run. */
  malformed?: string;
}

/** Why an answer ended before its end. */
export type CutOffReason =
  | 'question'
  | 'closed'
  | 'sign-out'
  | 'connection'
  | 'service'
  | 'stopped';

export type LocalActionStatus = 'pending' | 'auto_done' | 'user_done' | 'failed';

export interface ChatMessage {
  id: string;
  role: 'user' | 'assistant' | 'system';
  /** Markdown */
  content: string;
  /** So much of `content` is the answer; notes on what was done with its actions follow. */
  answerLength?: number;
  /** Half an answer: so much of `content` had come. */
  cutOff?: { at: number; why: CutOffReason };
  agentRole?: string;
  /** Of the agent who answers: the only one that its actions may send files to. */
  agentBaseUrl?: string;
  /** The answer is still arriving. */
  streaming?: boolean;
  /** `AnswerSource`s as they came: they are stored whole. */
  sources?: unknown[];
  /** 0 to 1 */
  confidence?: number;
  orchestration?: OrchestrationState;
  /** A `WorkflowSuggestion` as it came: its steps go back whole. */
  workflowSuggestion?: Record<string, unknown>;
  workflowInstance?: AnswerWorkflowInstance;
  localActions?: LocalAction[];
  /** How many more the answer proposed than are kept. */
  localActionsLeftOut?: number;
  /** These four by the action's position in `localActions`. */
  localActionStatus?: Record<number, LocalActionStatus | undefined>;
  localActionResults?: Record<number, unknown>;
  localActionErrors?: Record<number, string | undefined>;
  localReplyStatus?: Record<number, ReplyStatus>;
  /** What the user has started and is not over; it goes on when the answer is out of view. */
  localActionRun?: { positions: number[]; all: boolean };
}

export type NewChatMessage = Omit<ChatMessage, 'id'>;

/** A file that goes with the next question. */
export interface ChatAttachment {
  file: File;
  name: string;
  type: string;
}
