/*
 * Sums eight symptom items, holding each between 0 and 5, and returns the tier texts for the
 * total, which therefore lies between 0 and 40.
 */
import { clamp, graded, item, type Params, type ScoreResult } from './items.ts';

const ITEMS = [
  'cough',
  'phlegm',
  'chest_tightness',
  'breathlessness',
  'activity_limit',
  'confidence_leaving',
  'sleep',
  'energy',
];

const TIERS = [
  {
    upTo: 9,
    risk_level: 'mild',
    interpretation: '轻度：症状轻微',
    recommendations: '维持治疗，戒烟，疫苗接种',
  },
  {
    upTo: 20,
    risk_level: 'moderate',
    interpretation: '中度：症状影响日常',
    recommendations: '优化吸入治疗，肺康复',
  },
  {
    upTo: 30,
    risk_level: 'severe',
    interpretation: '重度：明显限制活动',
    recommendations: '强化治疗，评估并发症，肺康复',
  },
  {
    upTo: Infinity,
    risk_level: 'very_severe',
    interpretation: '极重度：严重损害生活质量',
    recommendations: '多学科管理，考虑氧疗/无创通气',
  },
];

export function calcCAT(params: Params): ScoreResult {
  // An item left out counts as 0, while a value that can't be read as a number makes item throw.
  const points = ITEMS.map((name) => clamp(item(params, name), 0, 5));
  return graded(
    points.reduce((sum, value) => sum + value, 0),
    TIERS,
  );
}
