/*
 * Adds up the weights of the findings that are present and returns the tier texts for the sum,
 * which lies between 0 and 12.5.
 */
import { round } from '../money.ts';
import { graded, yes, type Params, type ScoreResult } from './items.ts';

const WEIGHTS = {
  dvt_symptoms: 3,
  pe_most_likely: 3,
  heart_rate_gt100: 1.5,
  immobilization_surgery: 1.5,
  previous_dvt_pe: 1.5,
  hemoptysis: 1,
  malignancy: 1,
};

const TIERS = [
  {
    upTo: 1,
    risk_level: 'low',
    interpretation: '低危：PE 可能性低',
    recommendations: '可考虑 D-dimer 排除，若阴性则无需进一步影像',
  },
  {
    upTo: 6,
    risk_level: 'moderate',
    interpretation: '中危：PE 需考虑',
    recommendations: '建议 CT 肺动脉造影或核素通气灌注扫描',
  },
  {
    upTo: Infinity,
    risk_level: 'high',
    interpretation: '高危：PE 可能性高',
    recommendations: '建议 CT 肺动脉造影，考虑抗凝',
  },
];

/**
 * Rounding to one decimal keeps the half points: heart_rate_gt100 alone makes 1.5, which is
 * already past the first tier's limit of 1.
 */
export function calcWellsPE(params: Params): ScoreResult {
  const weights = Object.entries(WEIGHTS).map(([name, weight]) => (yes(params, name) ? weight : 0));
  return graded(
    round(
      weights.reduce((sum, weight) => sum + weight, 0),
      1,
    ),
    TIERS,
  );
}
