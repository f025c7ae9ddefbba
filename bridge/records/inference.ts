import type { AgentKind } from './agents.ts';

/** What offline answers, knowledge snippets and text analysis say. */

/** Whom a question can be meant for that this machine answers. */
export type OfflineAgent = Exclude<AgentKind, 'transcribe'>;

export type MetaIntent = 'greeting' | 'farewell' | 'thanks' | 'help' | 'status';

export interface IntentResult {
  intent: OfflineAgent | MetaIntent | 'unknown';
  agentId: OfflineAgent | '__meta__' | '__unknown__';
  confidence: number;
  subIntent?: string;
  localHandleable: boolean;
  matchedKeywords: string[];
}

export interface OfflineAnswer {
  /** Markdown */
  text: string;
  source: 'pattern' | 'calc' | 'knowledge' | 'memory' | 'fallback';
  confidence: number;
  /** The calculator or snippet that answered. */
  references: string[];
  suggestOnline: boolean;
  calcResult?: { scriptName: string; output: string };
}

export interface InferenceStatus {
  available: boolean;
  snippetCount: number;
  calcEngines: string[];
  version: string;
}

export interface SnippetPersistRequest {
  id: string;
  /** Sources of regular expressions; letter case is ignored. */
  patterns: string[];
  answer: string;
  category?: string;
  confidence: number;
  solutionId: string;
  ttlHours?: number;
}

export type EntityType =
  | 'money'
  | 'percentage'
  | 'date'
  | 'duration'
  | 'person'
  | 'company'
  | 'law'
  | 'phone'
  | 'email';

export interface TextEntity {
  type: EntityType;
  value: string;
  start: number;
  end: number;
}

export interface TextAnalysis {
  keywords: string[];
  entities: TextEntity[];
  language: 'zh' | 'en' | 'mixed';
  category: IntentResult['agentId'];
  sentiment: 'positive' | 'negative' | 'neutral';
  keySentences: string[];
}
