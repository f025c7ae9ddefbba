/*
 * Turns four patient measurements into points and returns the tier texts for their sum. measured
 * reads all four first and throws when one is missing, so no partial score comes back; the points
 * are then both summed and handed out as the breakdown.
 */
import { below, clamp, graded, measured, type Params, type ScoreResult } from './items.ts';

const TIERS = [
  {
    upTo: 2,
    risk_level: '~15%',
    interpretation: 'BODE 0-2：4 年病死率约 15%',
    recommendations: '维持治疗，肺康复，戒烟',
  },
  {
    upTo: 4,
    risk_level: '~30%',
    interpretation: 'BODE 3-4：4 年病死率约 30%',
    recommendations: '强化治疗，肺康复，评估肺减容/移植',
  },
  {
    upTo: 6,
    risk_level: '~40%',
    interpretation: 'BODE 5-6：4 年病死率约 40%',
    recommendations: '多学科管理，姑息与预后讨论',
  },
  {
    upTo: Infinity,
    risk_level: '~80%',
    interpretation: 'BODE ≥7：4 年病死率约 80%',
    recommendations: '姑息治疗，氧疗，讨论生命末期意愿',
  },
];

export function calcBODE(params: Params): ScoreResult {
  const values = measured(params, {
    bmi: '体重指数',
    fev1_percent: 'FEV1 占预计值百分比',
    mmrc_grade: 'mMRC 分级',
    walk_distance_6min: '6 分钟步行距离',
  });
  // Grades 0 and 1 both give 0 points and grade 4 gives 3, so the total stays within 0 to 10.
  const breakdown = {
    bmi_score: values.bmi <= 21 ? 1 : 0,
    fev1_score: below(values.fev1_percent, [65, 50, 36]),
    mmrc_score: Math.max(clamp(values.mmrc_grade, 0, 4) - 1, 0),
    walk_score: below(values.walk_distance_6min, [350, 250, 150]),
  } satisfies ScoreResult['breakdown'];
  const { bmi_score: bmi, fev1_score: fev1, mmrc_score: mmrc, walk_score: walk } = breakdown;
  return { ...graded(bmi + fev1 + mmrc + walk, TIERS), breakdown };
}
