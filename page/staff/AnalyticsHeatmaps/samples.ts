/*
 * Supplies stand-by data for the three analyses, used one by one when an answer can't be had. The
 * figures are written out by hand, so those that depend on each other have to be changed together.
 */
import type { Bottleneck, ChainHeatmap, ContractRisk } from './records.ts';

/**
 * `current_bottleneck` has to equal the `name` of a layer, here the one that is also flagged, or
 * its Chinese name isn't found.
 */
export const SAMPLE_BOTTLENECK: Bottleneck = {
  layers: [
    { layer: 'L1', name: 'Energy', name_cn: '能源/电力', score: 3.2, is_bottleneck: false },
    { layer: 'L2', name: 'Chips', name_cn: '芯片/算力', score: 4.5, is_bottleneck: true },
    { layer: 'L3', name: 'Infrastructure', name_cn: '基础设施', score: 2.8, is_bottleneck: false },
    { layer: 'L4', name: 'Models', name_cn: '模型/算法', score: 3.7, is_bottleneck: false },
    { layer: 'L5', name: 'Applications', name_cn: '应用层', score: 2.1, is_bottleneck: false },
    { layer: 'L6', name: 'Safety', name_cn: '安全/合规', score: 3.9, is_bottleneck: false },
  ],
  current_bottleneck: 'Chips',
};

/**
 * Five bare numbers in a row are easy to swap: 金融 has average 4.2, maximum 5, minimum 2.5, 8 high
 * impacts and 12 opportunities.
 */
const impact = (average: number, max: number, min: number, high: number, chances: number) => ({
  avg_impact: average,
  max_impact: max,
  min_impact: min,
  high_impact_count: high,
  opportunity_count: chances,
});

/**
 * `industries_count` repeats the number of entries above it.
 */
export const SAMPLE_CHAIN_HEATMAP: ChainHeatmap = {
  heatmap: {
    金融: impact(4.2, 5, 2.5, 8, 12),
    法律: impact(3.8, 4.5, 2, 6, 9),
    医疗: impact(3.5, 4.8, 1.8, 5, 11),
    教育: impact(3.2, 4, 1.5, 4, 8),
    制造: impact(2.8, 3.5, 1.2, 3, 5),
    零售: impact(3, 3.8, 1.4, 4, 7),
  },
  industries_count: 6,
};

/**
 * The counts 3, 7, 6 and 8 add up to 24, and 3 of 24 is 12.5%. The list holds as many items as the
 * high level counts.
 */
export const SAMPLE_CONTRACT_RISK: ContractRisk = {
  total_clauses: 24,
  risk_distribution: {
    high: { count: 3, percent: 12.5 },
    medium: { count: 7, percent: 29.2 },
    low: { count: 6, percent: 25 },
    safe: { count: 8, percent: 33.3 },
  },
  high_risk_items: [
    { index: 5, title: '违约金条款', score: 0.85, issues: ['违约金比例过高', '未约定违约金上限'] },
    { index: 12, title: '知识产权归属', score: 0.78, issues: ['合作成果的权属约定不明'] },
    { index: 18, title: '免责条款', score: 0.72, issues: ['免责范围过宽，可能被认定无效'] },
  ],
};
