/** How well an agent has answered so far, as this machine or the service counted it. */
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
