export interface Source {
  title: string;
  authority?: string;
  ref?: string;
  url?: string;
  source_type?:
    | 'law'
    | 'regulation'
    | 'standard'
    | 'rule'
    | 'case'
    | 'guideline'
    | 'research'
    | 'custom';
  reliability?: 'high' | 'medium' | 'low';
  /** How near it is to the question, 0 to 1. */
  confidence?: number;
  retrieval_method?: 'vector' | 'keyword' | 'rule' | 'hybrid';
  expired?: boolean;
  file_path?: string;
}

export interface Team {
  mode: 'parallel' | 'sequential' | 'fan_out' | 'single';
  /** `ms` is how long an expert takes; one with `error` fails after it. */
  experts: { id: string; label: string; ms: number; error?: string }[];
}

export interface WorkflowSuggestion {
  suggested_task_type: string;
  workflow_name: string;
  workflow_description: string;
  message: string;
  confidence: 'high' | 'medium';
  steps: { id: string; name: string }[];
}

export interface LocalAction {
  type: string;
  label: string;
  target?: string;
  params?: Record<string, unknown>;
  depends_on?: number;
  security_level?: 0 | 1 | 2 | 3;
  auto_execute?: boolean;
}

/** What an expert says, and what comes with it. */
export interface Scene {
  text: string;
  sources?: Source[];
  confidence?: number;
  /** Written in Traditional Chinese. */
  traditional?: true;
  /** Where it comes from, when it is no demonstration. */
  note?: string;
  team?: Team;
  workflow?: WorkflowSuggestion;
  actions?: LocalAction[];
}

/** A worked example. It is always the same: the figures of the user's question are not read. */
export interface Example extends Scene {
  /** The kind of expert that gives it. */
  kind: string;
  /** The question that it really answers, and the only one. */
  question: string;
}
