/*
 * Grades six organ systems with 0 to 4 points each and returns the tier texts for the sum, 0 to
 * 24. measured insists on six numbers first; ventilation and vasopressors are optional and alter
 * the respiration and cardiovascular points.
 */
import { rowOf } from '../../support/values/row-of.ts';
import { below, graded, measured, reaching, yes, type Params, type ScoreResult } from './items.ts';

/** Vincent et al., Intensive Care Med 1996;22:707-710; doses in µg/kg/min. */
const VASOPRESSORS = {
  none: 0,
  /** ≤5 */
  low_dopamine: 2,
  dobutamine: 2,
  /** >5 */
  high_dopamine: 3,
  /** ≤0.1 */
  epinephrine: 3,
  norepinephrine: 3,
  /** >15 */
  very_high_dopamine: 4,
  /** >0.1 */
  high_epinephrine: 4,
  high_norepinephrine: 4,
};

const GENERAL = '根据各系统分数针对性器官支持';
const SEPSIS = `${GENERAL}；感染 + SOFA≥2 提示脓毒症`;

/**
 * Only the first tier gets the general advice alone; the others add the sepsis hint.
 */
const TIERS = [
  { upTo: 1, risk_level: '<5%', interpretation: 'SOFA 0-1：病死率 <5%' },
  { upTo: 6, risk_level: '<10%', interpretation: 'SOFA 2-6：病死率 <10%' },
  { upTo: 9, risk_level: '15-20%', interpretation: 'SOFA 7-9：病死率 15-20%' },
  { upTo: 12, risk_level: '40-50%', interpretation: 'SOFA 10-12：病死率 40-50%' },
  { upTo: 14, risk_level: '50-60%', interpretation: 'SOFA 13-14：病死率 50-60%' },
  { upTo: Infinity, risk_level: '>80%', interpretation: 'SOFA ≥15：病死率 >80%' },
].map((tier) => ({ ...tier, recommendations: tier.upTo < 2 ? GENERAL : SEPSIS }));

/**
 * Nothing given means 'none' and 0 points. A name without a row, or a truthy value that isn't
 * text, throws instead of lowering the score unnoticed.
 */
function vasopressorPoints(params: Params): number {
  const given = params['vasopressors'] || 'none';
  const points = typeof given === 'string' ? rowOf(VASOPRESSORS, given) : undefined;
  if (points !== undefined) return points;
  throw new Error(
    `无法识别的升压药（vasopressors），可选: ${Object.keys(VASOPRESSORS).join(', ')}`,
  );
}

export function calcSOFA(params: Params): ScoreResult {
  const values = measured(params, {
    pao2_fio2: '氧合指数 PaO2/FiO2',
    platelets: '血小板',
    bilirubin: '胆红素',
    map: '平均动脉压',
    gcs: 'GCS 评分',
    creatinine: '肌酐',
  });
  // A ratio of 150 is below 400, 300 and 200, which makes 3 points, cut to 2 without ventilation.
  const respiration = below(values.pao2_fio2, [400, 300, 200, 100]);
  // A vasopressor settles the cardiovascular points; only its 0 falls through to the pressure,
  // where a map below 70 gives 1.
  const breakdown = {
    // The two highest grades are for patients on respiratory support only.
    respiration: yes(params, 'mechanical_ventilation') ? respiration : Math.min(respiration, 2),
    coagulation: below(values.platelets, [150, 100, 50, 20]),
    liver: reaching(values.bilirubin, [1.2, 2, 6, 12]),
    cardiovascular: vasopressorPoints(params) || below(values.map, [70]),
    cns: below(values.gcs, [15, 13, 10, 6]),
    renal: reaching(values.creatinine, [1.2, 2, 3.5, 5]),
  } satisfies ScoreResult['breakdown'];
  const score = Object.values(breakdown).reduce((sum, points) => sum + points, 0);
  return { ...graded(score, TIERS), breakdown };
}
