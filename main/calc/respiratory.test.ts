/*
 * Checks the interpretation of lung function values and the ventilator settings, both fed with
 * command-line words. The rows sit on or next to the thresholds, and a separate test makes sure
 * that absent values give null or a refusal.
 */
import { expect, test } from 'vitest';
import { handleCalcPFT } from './lung-function.ts';
import { handleCalcVentilator } from './ventilator.ts';

// A ratio of 0.7 and an FVC of 80% still count as normal. A mixed pattern gets no stage, and
// neither does an obstructive one without an FEV1 percentage.
test.each([
  ['--fev1 2 --fvc 3.2 --fev1_percent 60 --fvc_percent 85', 'obstructive', 'GOLD2', 0.625],
  ['--fev1 2 --fvc 3.2 --fev1_percent 60 --fvc_percent 79', 'mixed', null, 0.625],
  ['--fev1 2.1 --fvc 3 --fev1_percent 60 --fvc_percent 80', 'normal', null, 0.7],
  ['--fev1 2.1 --fvc 3 --fev1_percent 60 --fvc_percent 79', 'restrictive', null, 0.7],
  ['--fev1 2 --fvc 3.2 --fev1_percent 80 --fvc_percent 85', 'obstructive', 'GOLD1', 0.625],
  ['--fev1 2 --fvc 3.2 --fev1_percent 49 --fvc_percent 85', 'obstructive', 'GOLD3', 0.625],
  ['--fev1 2 --fvc 3.2 --fev1_percent 29 --fvc_percent 85', 'obstructive', 'GOLD4', 0.625],
  ['--fev1 2 --fvc 3.2 --fvc_percent 85', 'obstructive', null, 0.625],
])('%s is %s, %s', (words, pattern, gold_stage, fev1_fvc_ratio) => {
  expect(handleCalcPFT(words.split(' '))).toMatchObject({ pattern, gold_stage, fev1_fvc_ratio });
});

// The second row gains exactly 200 ml and the third exactly 12%, and both are positive; the last
// gains 300 ml but only 10%, so it is not.
test.each([
  ['--fev1 2 --post_bd_fev1 2.3 --dlco_percent 80', true, 300, 15, 'normal'],
  // 1.7 - 1.5 falls short of 0.2 in binary.
  ['--fev1 1.5 --post_bd_fev1 1.7 --dlco_percent 79', true, 200, 13.3, 'mild_reduction'],
  ['--fev1 2.5 --post_bd_fev1 2.8 --dlco_percent 59', true, 300, 12, 'moderate_reduction'],
  ['--fev1 3 --post_bd_fev1 3.3 --dlco_percent 39', false, 300, 10, 'severe_reduction'],
])('%s: response %s', (words, positive, absolute_increase_ml, percent_increase, dlco_grade) => {
  // FVC and its percentage are added because the handler refuses input without them.
  const args = `${words} --fvc 4 --fvc_percent 90`.split(' ');
  const bd_response = { positive, absolute_increase_ml, percent_increase };
  expect(handleCalcPFT(args)).toMatchObject({ bd_response, dlco_grade });
});

test('what was not measured is neither graded nor made up', () => {
  // Ends with a flag that has no value, which must not be taken for a measurement.
  const rest = '--fev1 2 --fvc_percent 85 --dlco_percent 0 --post_bd_fev1'.split(' ');
  expect(handleCalcPFT(['--fvc', '3', ...rest])).toMatchObject({
    dlco_grade: null,
    bd_response: null,
  });
  for (const fvc of [[], ['--fvc', '0'], ['--fvc', 'three']]) {
    expect(handleCalcPFT([...fvc, ...rest])).toEqual({ error: expect.stringContaining('FVC') });
  }
  // `170cm` is refused like a missing height, not read as 170.
  for (const height of [[], ['--height_cm', '0'], ['--height_cm', '170cm']]) {
    expect(handleCalcVentilator(height)).toEqual({ error: expect.stringContaining('身高') });
  }
});

// Tidal volume is 7 ml per kg of `ibw`, 6 with ARDS in either case of letters, unless a target is
// given; a target of 0 counts as none. Minute volume is the rate range times that volume in
// litres: 12 × 0.462 is 5.54.
test.each([
  ['170 --gender male', 66, 462, [12, 20], [5, 8], [5.54, 9.24]],
  ['160 --gender Female --diagnosis ards', 52.4, 314, [20, 30], [8, 15], [6.28, 9.42]],
  ['170 --diagnosis ARDS --target_vt 4', 66, 264, [20, 30], [8, 15], [5.28, 7.92]],
  ['170 --target_vt 0', 66, 462, [12, 20], [5, 8], [5.54, 9.24]],
  ['120 --gender female', 30, 210, [12, 20], [5, 8], [2.52, 4.2]],
])('ventilator for %s', (words, ibw, tidal_volume, rates, peep_range, minutes) => {
  expect(handleCalcVentilator(`--height_cm ${words}`.split(' '))).toMatchObject({
    ibw,
    tidal_volume,
    respiratory_rate_range: rates,
    peep_range,
    minute_ventilation_range: minutes,
  });
});
