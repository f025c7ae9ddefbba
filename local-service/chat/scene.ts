/** What a question is about, as a scene sees it. */
export interface Question {
  kind: string;
  text: string;
  /** What was typed just now, when `text` repeats the question that it goes on from. */
  own?: string;
}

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

/** One subject that the experts can speak about. */
export interface Scene {
  /** Whose trade it is; these experts are asked first, the others may still answer. */
  kinds: string[];
  /** Words with blanks between: the more and the longer ones a question holds, the better it fits. */
  words: string;
  /** Whether what was typed is about this whatever words it holds, as a pasted contract is. */
  fits?: (typed: string) => boolean;
  /** Its answer is a sum. Who neither states a figure nor asks for one wants to know something else. */
  reckons?: true;
  answer: (question: Question) => string;
  sources?: Source[];
  confidence?: number;
  /** Written in Traditional Chinese. */
  traditional?: true;
  team?: Team;
  workflow?: WorkflowSuggestion;
  actions?: LocalAction[] | ((question: Question) => LocalAction[]);
}

/** Markdown as it will be sent: backslashes stay (formulas), only \` becomes a backquote. */
export function prose(parts: TemplateStringsArray, ...values: unknown[]): string {
  return String.raw(parts, ...values)
    .replaceAll('\\`', '`')
    .trim();
}
