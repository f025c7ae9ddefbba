/*
 * Describes the three answers as schemas and derives the types from them, so that reading and
 * typing change together.
 */
import {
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
 * Optional, so that a missing figure stays distinct from a real 0: it becomes a dash or a gap.
 */
const figure = optional(number);

export const bottleneck = record({
  layers: list(
    record({ layer: text, name: text, name_cn: text, score: figure, is_bottleneck: flag }),
  ),
  current_bottleneck: text,
});
export type Bottleneck = Infer<typeof bottleneck>;

/**
 * Keyed by industry; the keys themselves are shown as row names.
 */
export const chainHeatmap = record({
  heatmap: dictionary(
    record({
      avg_impact: figure,
      max_impact: figure,
      min_impact: figure,
      high_impact_count: figure,
      opportunity_count: figure,
    }),
  ),
  industries_count: figure,
});
export type ChainHeatmap = Infer<typeof chainHeatmap>;

/**
 * `percent` counts to 100, unlike an item's `score` below.
 */
const share = record({ count: number, percent: number });

export const contractRisk = record({
  total_clauses: number,
  risk_distribution: record({ high: share, medium: share, low: share, safe: share }),
  high_risk_items: list(record({ index: number, title: text, score: number, issues: list(text) })),
});
export type ContractRisk = Infer<typeof contractRisk>;
