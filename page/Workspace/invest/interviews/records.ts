/*
 * Describes the records the interview services answer with, and derives the panel's TypeScript
 * types from the same descriptions. The small schemas for sources, nodes, edges, signals and
 * candidates are built first, then combined into the two larger answers, the graph and the
 * evidence search. Since the types are inferred, changing a field here changes both the reading of
 * an answer and what the compiler lets the panel use.
 */
import {
  anything,
  dictionary,
  flag,
  list,
  number,
  optional,
  record,
  text,
  type Infer,
} from '#page/service/requests/schema.ts';

/**
 * Scores and counts may be missing from an answer, so code that uses them has to handle the absent
 * case.
 */
const figure = optional(number);
const texts = list(text);

const source = record({
  source_name: text,
  host_or_author: text,
  platform: text,
  quality_score: figure,
  why_relevant: text,
  suggested_seed_type: text,
  suggested_seed: text,
  url: text,
});

const node = record({
  node_name: text,
  node_type: text,
  organization: text,
  why_relevant: text,
  value_chain_layer: text,
  value_chain_position: text,
  source_url: text,
});

/**
 * A plain map of fields, not a record, so that it can be spread into both edge and searchTask. A
 * field added here appears in graph edges and in evidence tasks alike.
 */
const relation = {
  from: text,
  to: text,
  relation: text,
  relation_label: text,
  verification_metric: text,
};

const edge = record({
  ...relation,
  evidence_sources: list(record({ source_name: text, verification_hint: text })),
});

const signal = record({
  signal_id: text,
  value_chain_layer: text,
  signal_grade: text,
  consensus_status: text,
  core_claim: text,
  investment_implication: text,
});

const verification = record({ signal_id: text, verification_metric: text, pass_condition: text });

const position = record({
  value_chain_layer: text,
  layer_label: text,
  relation_count: figure,
  position_summary: text,
  nodes: texts,
  listed_company_links: texts,
});

const candidate = record({
  ticker: text,
  company_name: text,
  market: text,
  relevance_score: figure,
  rationale: text,
  related_layers: texts,
});

const searchTask = record({ ...relation, queries: texts, search_urls: texts });

const page = record({
  url: text,
  title: text,
  ok: flag,
  description: text,
  excerpt: text,
  error: text,
});

export const discoveredSources = list(source, 'sources');

/**
 * Serves twice: as the schema for a candidate list on its own and as the stock_candidates field of
 * a graph, so the panel can swap one for the other.
 */
export const stockCandidates = list(candidate, 'candidates');

export const graphResult = record({
  nodes: list(node),
  edges: list(edge),
  signals: list(signal),
  verification_plan: list(verification),
  value_chain_positions: list(position),
  stock_candidates: stockCandidates,
  source_quality: dictionary(anything),
});

export const evidenceResult = record({
  note: text,
  search_tasks: list(searchTask),
  fetched_pages: list(page),
});

export type DiscoveredSource = Infer<typeof source>;
export type InterviewGraphNode = Infer<typeof node>;
export type InterviewGraphEdge = Infer<typeof edge>;
export type InterviewSignal = Infer<typeof signal>;
export type VerificationItem = Infer<typeof verification>;
export type ValueChainPosition = Infer<typeof position>;
export type InterviewStockCandidate = Infer<typeof candidate>;
export type EvidenceSearchTask = Infer<typeof searchTask>;
export type EvidencePage = Infer<typeof page>;
export type InterviewGraphResult = Infer<typeof graphResult>;
export type EvidenceDiscoveryResult = Infer<typeof evidenceResult>;
