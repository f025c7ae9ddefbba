/*
 * Checks the clinical scores through their common entry point, with flags as a caller would send
 * them. The tables sit close to the limits between risk levels and cover clamped, missing and
 * unreadable values. Most comparisons are partial, so further fields of an answer may change
 * freely; refusals are compared whole, which proves that no score comes along with an error.
 */
import { describe, expect, test } from 'vitest';
import { handleCalcClinicalScore } from './clinical-score.ts';

/**
 * Parameters travel as JSON text, so a null or a string in a table reaches the scorer as exactly
 * that.
 */
const score = (type: string, params: unknown) =>
  handleCalcClinicalScore(['--score_type', type, '--params', JSON.stringify(params)]);

/**
 * Gives all eight items the same value: 5 makes 40, the highest sum.
 */
const cat = (value: unknown): object =>
  Object.fromEntries(
    [
      'cough',
      'phlegm',
      'chest_tightness',
      'breathlessness',
      'activity_limit',
      'confidence_leaving',
      'sleep',
      'energy',
    ].map((name) => [name, value]),
  );

// Yes-or-no items count when truthy: urea 0 and age null add nothing, while 'yes' adds a point.
// Graded items are clamped and may be text: cough 7 counts as 5, phlegm -2 as 0 and sleep '4' as
// 4, which makes 9, one below 'moderate'. In the same way grade 9 becomes 4.
test.each([
  ['curb65', {}, 0, 'low'],
  ['curb65', { confusion: true, urea: 0, age: null }, 1, 'low'],
  ['curb65', { confusion: true, urea: 1 }, 2, 'moderate'],
  ['curb65', { confusion: true, urea: 1, age: 'yes' }, 3, 'high'],
  ['cat', cat(5), 40, 'very_severe'],
  ['cat', { cough: 7, phlegm: -2, sleep: '4' }, 9, 'mild'],
  ['cat', { cough: 5, phlegm: 5 }, 10, 'moderate'],
  ['cat', { ...cat(3), cough: 0 }, 21, 'severe'],
  ['cat', { ...cat(4), cough: 3 }, 31, 'very_severe'],
  ['mmrc', {}, 0, 'mild'],
  ['mmrc', { grade: 2 }, 2, 'moderate_severe'],
  ['mmrc', { grade: 9 }, 4, 'moderate_severe'],
  ['wells_pe', { hemoptysis: true }, 1, 'low'],
  ['wells_pe', { heart_rate_gt100: true }, 1.5, 'moderate'],
  ['wells_pe', { dvt_symptoms: true, pe_most_likely: true }, 6, 'moderate'],
  ['wells_pe', { dvt_symptoms: true, pe_most_likely: true, malignancy: true }, 7, 'high'],
])('%s of %j is %d, %s', (type, params, value, risk_level) => {
  expect(score(type, params)).toMatchObject({ score: value, risk_level });
});

describe('BODE', () => {
  // Each value is the last that still gives no point; the second row moves every one of them just
  // past its limit and gets one point each.
  const values = { bmi: 22, fev1_percent: 65, mmrc_grade: 1, walk_distance_6min: 350 };
  // The risk follows the sum of the four parts: 0, 4, 5, 7 and 10 in these rows. A walk of 0
  // metres is a real value with three points, not a missing one.
  test.each([
    [values, [0, 0, 0, 0], '~15%'],
    [{ bmi: 21, fev1_percent: 64, mmrc_grade: 2, walk_distance_6min: 349 }, [1, 1, 1, 1], '~30%'],
    [{ ...values, fev1_percent: 36, mmrc_grade: 3, walk_distance_6min: 250 }, [0, 2, 2, 1], '~40%'],
    [{ bmi: 20, fev1_percent: 45, mmrc_grade: 3, walk_distance_6min: 200 }, [1, 2, 2, 2], '~80%'],
    [{ bmi: '20', fev1_percent: 35, mmrc_grade: 4, walk_distance_6min: 0 }, [1, 3, 3, 3], '~80%'],
  ])('%j', (params, [bmi_score, fev1_score, mmrc_score, walk_score], risk_level) => {
    const breakdown = { bmi_score, fev1_score, mmrc_score, walk_score };
    expect(score('bode', params)).toMatchObject({ risk_level, breakdown });
  });
});

describe('SOFA', () => {
  // Every organ system scores 0 here, so a row that changes one system shows that system's points
  // alone.
  const well = {
    pao2_fio2: 400,
    platelets: 150,
    bilirubin: 1.1,
    map: 70,
    gcs: 15,
    creatinine: 1.1,
  };
  // The lowest two respiration limits count only under ventilation: a ratio of 99 gives 4 with it
  // and 2 without. A vasopressor replaces the points for pressure instead of adding to them:
  // dobutamine with a map of 65 stays at 2, not 3.
  test.each([
    [{}, 'respiration', 0],
    [{ mechanical_ventilation: true }, 'respiration', 0],
    [{ pao2_fio2: 399 }, 'respiration', 1],
    [{ pao2_fio2: 250, mechanical_ventilation: true }, 'respiration', 2],
    [{ pao2_fio2: 150 }, 'respiration', 2],
    [{ pao2_fio2: 199, mechanical_ventilation: true }, 'respiration', 3],
    [{ pao2_fio2: 99, mechanical_ventilation: true }, 'respiration', 4],
    [{ pao2_fio2: 99 }, 'respiration', 2],
    [{ platelets: 149 }, 'coagulation', 1],
    [{ platelets: 99 }, 'coagulation', 2],
    [{ platelets: 49 }, 'coagulation', 3],
    [{ platelets: 19 }, 'coagulation', 4],
    [{ bilirubin: 1.2 }, 'liver', 1],
    [{ bilirubin: 2 }, 'liver', 2],
    [{ bilirubin: 6 }, 'liver', 3],
    [{ bilirubin: 12 }, 'liver', 4],
    [{ map: 69 }, 'cardiovascular', 1],
    [{ vasopressors: 'low_dopamine' }, 'cardiovascular', 2],
    [{ vasopressors: 'dobutamine', map: 65 }, 'cardiovascular', 2],
    [{ vasopressors: 'high_dopamine' }, 'cardiovascular', 3],
    [{ vasopressors: 'norepinephrine' }, 'cardiovascular', 3],
    [{ vasopressors: 'high_norepinephrine' }, 'cardiovascular', 4],
    [{ gcs: 14 }, 'cns', 1],
    [{ gcs: 12 }, 'cns', 2],
    [{ gcs: 9 }, 'cns', 3],
    [{ gcs: 5 }, 'cns', 4],
    [{ creatinine: 1.2 }, 'renal', 1],
    [{ creatinine: 2 }, 'renal', 2],
    [{ creatinine: 3.5 }, 'renal', 3],
    [{ creatinine: 5 }, 'renal', 4],
  ])('%j gives %s %d', (change, system, points) => {
    // The total must equal the points of the one system, so a change that leaked into another
    // system would fail as well.
    expect(score('sofa', { ...well, ...change })).toMatchObject({
      score: points,
      breakdown: { [system]: points },
    });
  });

  test('from two points on, an infection suggests sepsis', () => {
    const general = '根据各系统分数针对性器官支持';
    // A gcs of 14 gives one point, 12 gives two: the two sides of the limit for the added advice.
    expect(score('sofa', { ...well, gcs: 14 })).toMatchObject({
      risk_level: '<5%',
      recommendations: general,
    });
    expect(score('sofa', { ...well, gcs: 12 })).toMatchObject({
      risk_level: '<10%',
      recommendations: `${general}；感染 + SOFA≥2 提示脓毒症`,
    });
  });

  test('a missing or unreadable value is no healthy and no failing organ', () => {
    const error =
      '无效的 JSON 参数: 缺少数值或数值无效: 血小板（platelets）、GCS 评分（gcs）、肌酐（creatinine）';
    // None of these may pass as a number: '' would otherwise become 0 and true become 1. All three
    // are named in one message, not just the first.
    const params = { ...well, platelets: '', gcs: 'E4V5M6', creatinine: true };
    expect(score('sofa', params)).toEqual({ error });
    // The drug's name needs its dose level, as in 'low_dopamine', because the points depend on it.
    expect(score('sofa', { ...well, vasopressors: 'dopamine' })).toEqual({
      error: expect.stringContaining('无法识别的升压药'),
    });
  });
});

// Each exudate row meets just one criterion: the fluid's own LDH of 134, the protein ratio 3.6 /
// 7, or the LDH ratio 121 / 200. A missing serum LDH shows as ratio 0.
test.each([
  // Half is not more than half; 134 is just above two thirds of 200.
  [{ pleural_protein: 3.5, serum_protein: 7, pleural_ldh: 134 }, 'exudate', 0.5, 0],
  [
    { pleural_protein: 3.5, serum_protein: 7, pleural_ldh: 120, serum_ldh: 200 },
    'transudate',
    0.5,
    0.6,
  ],
  [
    { pleural_protein: 3.6, serum_protein: 7, pleural_ldh: 90, serum_ldh: 200 },
    'exudate',
    0.514,
    0.45,
  ],
  [
    { pleural_protein: 2, serum_protein: 7, pleural_ldh: 121, serum_ldh: 200 },
    'exudate',
    0.286,
    0.605,
  ],
])('Light: %j is an %s', (params, risk_level, protein_ratio, ldh_ratio) => {
  expect(score('light', params)).toMatchObject({
    score: null,
    risk_level,
    breakdown: { protein_ratio, ldh_ratio },
  });
});

// Protein alone can't rule out an exudate, so a low ratio without any LDH is refused rather than
// called a transudate.
test.each([
  ['bode', {}, '体重指数（bmi）'],
  ['bode', { bmi: 20, fev1_percent: 45, mmrc_grade: 3, walk_distance_6min: '远' }, '6 分钟步行'],
  ['cat', { cough: 'much' }, 'cough 不是数字'],
  ['light', { pleural_protein: 2, serum_protein: 7 }, '不能判为漏出液'],
  ['curb65', null, 'JSON 对象'],
])('%s refuses %j', (type, params, reason) => {
  // The reasons enter the pattern unescaped; their brackets are full-width and match as plain
  // characters.
  expect(score(type, params)).toEqual({
    error: expect.stringMatching(new RegExp(`^无效的 JSON 参数: .*${reason}`)),
  });
});

test('an unknown score and unreadable JSON are refused', () => {
  // Names must match exactly, and the list follows the order of the handler table.
  expect(score('CURB-65', {})).toEqual({
    error: '不支持的评分类型: CURB-65，可选: curb65, cat, mmrc, bode, wells_pe, sofa, light',
  });
  // The wording after the prefix comes from the JavaScript engine, so only its presence is
  // checked.
  expect(handleCalcClinicalScore(['--score_type', 'cat', '--params', '{cough'])).toEqual({
    error: expect.stringMatching(/^无效的 JSON 参数: ./),
  });
});
