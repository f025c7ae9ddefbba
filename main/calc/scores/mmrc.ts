/*
 * Holds the grade between 0 and 4 and returns the texts of its tier; a grade left out counts as 0.
 */
import { clamp, graded, item, type Params, type ScoreResult } from './items.ts';

const TIERS = [
  {
    upTo: 1,
    risk_level: 'mild',
    interpretation: '轻度呼吸困难',
    recommendations: '维持治疗，肺康复可获益',
  },
  {
    upTo: Infinity,
    risk_level: 'moderate_severe',
    interpretation: '中重度呼吸困难',
    recommendations: '优化支气管扩张剂，肺康复，评估氧疗',
  },
];

export const calcMMRC = (params: Params): ScoreResult =>
  graded(clamp(item(params, 'grade'), 0, 4), TIERS);
