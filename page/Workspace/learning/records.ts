/** One thing the user did, as the local database keeps it. */
export interface UsageEventInput {
  eventType: 'tab_switch' | 'agent_switch' | 'tool_use' | 'workflow_timing';
  solutionId: string;
  agentRole?: string | undefined;
  toolId?: string | undefined;
  tabId?: string | undefined;
  metadata?: Record<string, unknown> | undefined;
}

/** Counts by kind, largest first; a database that isn't open answers none of the lists. */
export interface UsageStats {
  agentStats?: { agent_role: string; count: number }[];
  toolStats?: { tool_id: string; count: number }[];
  tabStats?: { tab_id: string; count: number }[];
}

export interface FeedbackInput {
  solutionId: string;
  agentRole: string;
  feedbackType: 'positive' | 'negative' | 'switch' | 'timeout';
  queryText?: string | undefined;
  fromAgent?: string | undefined;
  toAgent?: string | undefined;
  responseTimeMs?: number | undefined;
}

export interface FeedbackStats {
  perAgent?: {
    agent_role: string;
    positive?: number;
    negative?: number;
    switches?: number;
    /** Every row of this agent, answers that came too late included. */
    total?: number;
  }[];
}

/** How well an agent answered so far, as this machine or the service counted it. */
export interface FeedbackScore {
  agentRole: string;
  score: number;
  confidence: number;
  totalInteractions: number;
}

/** The service's judgement of an agent. */
export interface ExpertRanking {
  score: number;
  confidence: number;
  sample_count: number;
}

/** What the service proposes for the work screen. */
export interface UiHints {
  tabOrder?: string[];
  defaultExpert?: number;
}
