import type { AgentKind } from '#page/service/agents.ts';
export type KeywordWeights = Record<string, number>;
/** Words that speak for an expert, and how strongly. Letter case counts. */
export declare const DOMAIN_KEYWORD_WEIGHTS: Partial<Record<AgentKind, KeywordWeights>>;
