/*
 * Counts which of five findings are present, one point for each, and returns the tier texts for
 * that count.
 */
import { graded, yes, type Params, type ScoreResult } from './items.ts';

const ITEMS = ['confusion', 'urea', 'respiratory_rate', 'blood_pressure', 'age'];

const TIERS = [
  {
    upTo: 1,
    risk_level: 'low',
    interpretation: '低危：30 天病死率 <3%，门诊治疗',
    recommendations: '门诊口服抗生素，2-3 天后随访',
  },
  {
    upTo: 2,
    risk_level: 'moderate',
    interpretation: '中危：30 天病死率约 9%，建议短期住院',
    recommendations: '考虑住院或家庭医疗，密切随访',
  },
  {
    upTo: Infinity,
    risk_level: 'high',
    interpretation: '高危：30 天病死率 15-40%，需住院',
    recommendations: '住院治疗，部分需 ICU',
  },
];

/**
 * Any truthy value counts as present; a left-out finding or a 0 gives no point.
 */
export const calcCURB65 = (params: Params): ScoreResult =>
  graded(ITEMS.filter((name) => yes(params, name)).length, TIERS);
