/** A stretch of time in one application, which the user then left; or something done in this program. */
export interface BehaviorEvent {
  id?: number;
  eventType: 'app_switch' | 'kiv_action';
  appName: string;
  /** The last title of the stretch, or the action's label. */
  windowTitle: string;
  filePath: string | null;
  solutionId: string | null;
  expertId: string | null;
  durationMs: number;
  /** When it began, as ISO text. */
  timestamp: string;
}

export interface AppUsageSummary {
  appName: string;
  totalMs: number;
  sessionCount: number;
  avgSessionMs: number;
}

/** Words in names and titles that point to work which a solution's workflow could take over. */
export interface SolutionPatternRule {
  patternKeywords: string[];
  solutionId: string;
  workflowId: string;
  label: string;
  estimatedManualMin: number;
  estimatedAiMin: number;
}

export type PatternStatus = 'new' | 'accepted' | 'dismissed' | 'automated';

export interface DetectedPattern {
  id: string;
  type: 'frequent_sequence' | 'time_routine';
  label: string;
  description: string;
  apps: string[];
  /** Of a sequence in 7 days, of a routine in 30. */
  frequency: number;
  avgDurationMs: number;
  confidence: number;
  suggestedSolution?: string;
  suggestedWorkflow?: string;
  estimatedManualMinutes: number;
  estimatedAiMinutes: number;
  status: PatternStatus;
  firstSeenAt: string;
  lastSeenAt: string;
}

export interface PatternAnalysisResult {
  /** Each with the status `new`, whatever the user has decided on it. */
  patterns: DetectedPattern[];
  newCount: number;
}
