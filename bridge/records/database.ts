/**
 * What the local database hands out and takes. Rows keep the names of their columns; their times are the database's
 * own text, UTC as `YYYY-MM-DD HH:MM:SS`.
 */

type MessageRole = 'user' | 'assistant' | 'system';
type TaskPriority = 'high' | 'medium' | 'low';
type TaskState = 'pending' | 'in_progress' | 'done';
type FeedbackType = 'positive' | 'negative' | 'switch' | 'timeout';

export interface ConversationRow {
  id: string;
  solution_id: string;
  agent_role: string | null;
  title: string | null;
  created_at: string;
  updated_at: string;
}

/** So many come at a time; a list that is shorter ends there. */
export const CONVERSATIONS_AT_ONCE = 50;

export interface NewConversation {
  id: string;
  solutionId: string;
  agentRole?: string;
  title?: string;
}

export interface MessageRow {
  id: string;
  conversation_id: string;
  role: MessageRole;
  content: string;
  agent_role: string | null;
  sources: string | null;
  cut_off: string | null;
  created_at: string;
}

export interface NewMessage {
  id: string;
  conversationId: string;
  role: MessageRole;
  content: string;
  agentRole?: string;
  /** As JSON text. */
  sources?: string;
  /** Half an answer: where it broke off and why, as JSON text. */
  cutOff?: string;
}

export interface CalcHistoryRow {
  id: string;
  solution_id: string;
  tool_id: string;
  input_json: string;
  output_json: string;
  confidence: number | null;
  source: 'local' | 'remote' | null;
  conversation_id: string | null;
  created_at: string;
}

export interface NewCalcRecord {
  id: string;
  solutionId: string;
  toolId: string;
  inputJson: string;
  outputJson: string;
  source: 'local' | 'remote';
  confidence?: number;
  conversationId?: string;
}

export interface TaskRow {
  id: string;
  solution_id: string;
  type: string;
  title: string;
  priority: TaskPriority;
  status: TaskState;
  due_date: string | null;
  related_conversation_id: string | null;
  related_calc_id: string | null;
  metadata_json: string | null;
  created_at: string;
  updated_at: string;
}

export interface NewTask {
  id: string;
  solutionId: string;
  type: string;
  title: string;
  priority?: TaskPriority;
  dueDate?: string;
  relatedConversationId?: string;
}

export interface TaskUpdate {
  status?: TaskState;
  title?: string;
  priority?: TaskPriority;
}

export interface UsageEventInput {
  eventType: string;
  solutionId?: string;
  agentRole?: string;
  toolId?: string;
  tabId?: string;
  metadata?: unknown;
}

export interface UsageStats {
  agentStats: { agent_role: string; count: number }[];
  toolStats: { tool_id: string; count: number }[];
  tabStats: { tab_id: string; count: number }[];
  /** The busiest hours, "00" to "23" in UTC. */
  hourStats: { hour: string; count: number }[];
}

export interface ExpertFeedbackRow {
  id: number;
  solution_id: string;
  agent_role: string;
  feedback_type: FeedbackType;
  query_text: string | null;
  from_agent: string | null;
  to_agent: string | null;
  response_time_ms: number | null;
  created_at: string;
}

export interface FeedbackInput {
  solutionId: string;
  agentRole: string;
  feedbackType: FeedbackType;
  queryText?: string;
  fromAgent?: string;
  toAgent?: string;
  responseTimeMs?: number;
}

export interface FeedbackStats {
  perAgent: {
    agent_role: string;
    positive: number;
    negative: number;
    switches: number;
    avg_response_ms: number | null;
    total: number;
  }[];
  switchPairs: { from_agent: string | null; to_agent: string | null; count: number }[];
}

export interface CacheEntryRow {
  cache_key: string;
  solution_id: string;
  content_json: string;
  hit_count: number;
  priority: number;
  expires_at: string | null;
  created_at: string;
  last_hit_at: string | null;
}

export interface CacheEntryInput {
  cacheKey: string;
  solutionId: string;
  contentJson: string;
  priority?: number;
  /** ISO time. */
  expiresAt?: string;
}

export interface ConfigSnapshotRow {
  solution_id: string;
  version: number;
  snapshot_json: string;
  applied_at: string;
}

export type SnapshotHistoryItem = Omit<ConfigSnapshotRow, 'snapshot_json'>;

export type BackupCreateResult =
  | { ok: false }
  | { ok: true; path: string; /** Kept nowhere else. */ password: string };

/** What a restore would do for the signed-in account. */
export interface BackupContents {
  account: string | null;
  /** What the account has, and what the backup holds of it: rows by table. */
  now: Record<string, number>;
  held: Record<string, number>;
  /** Who made the backup, where its user has another account now: what it holds of that one becomes this one's. */
  maker?: string | undefined;
  /** When the account was last active in the backup. */
  lastUse?: string | undefined;
  /** The titles of entries that the service doesn't know yet. Restored, they are sent when the user says so. */
  unsent?: string[];
  /** Whose data it holds too. Nobody else gets to see that. */
  others: string[];
}

export type BackupLook = ({ ok: true } & BackupContents) | { ok: false; error: string };

export type BackupRestoreResult =
  | { ok: false; filePath?: undefined; error?: string }
  /** A file has been chosen; some open without a password of the user's. */
  | { ok: false; needPassword: boolean; filePath: string }
  | {
      ok: true;
      preRestoreBackup: string;
      tables?: string[];
      account: string | null;
      held: Record<string, number>;
      /** The labels of its jobs: none runs before the user wants it. */
      pausedJobs: string[];
    };

export interface DbStats {
  /** Rows of each table; -1 where they could not be counted. */
  tables: Record<string, number>;
  dbSizeBytes: number;
}
