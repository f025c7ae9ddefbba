/*
 * Checks the court fee at both sides of each band border, the wording of the matched band and the
 * refusal of amounts that are not positive.
 */
import { expect, test } from 'vitest';
import { handleCalcLitigationFee } from './litigation-fee.ts';

/**
 * The cast lets tests read fields by name, whether the answer is a fee or a refusal.
 */
const fee = (amount: number) =>
  handleCalcLitigationFee(['--amount', `${amount}`]) as Record<string, string>;

// Added up band by band after the schedule: 50, then 2.5%, 2%, 1.5%, 1%, 0.9%, 0.8%, 0.7%, 0.6%, 0.5%.
test.each([
  [1, 50],
  [10_000, 50],
  [10_001, 50.025],
  [100_000, 2_300],
  [100_001, 2_300.02],
  [200_000, 4_300],
  [200_001, 4_300.015],
  [500_000, 8_800],
  [500_001, 8_800.01],
  [1_000_000, 13_800],
  [1_000_001, 13_800.009],
  [2_000_000, 22_800],
  [2_000_001, 22_800.008],
  [5_000_000, 46_800],
  [5_000_001, 46_800.007],
  [10_000_000, 81_800],
  [10_000_001, 81_800.006],
  [20_000_000, 141_800],
  [20_000_001, 141_800.005],
  [30_000_000, 191_800],
])('on %d the fee is %d', (amount, expected) => {
  // Compared to six decimals, since the unrounded fee can carry binary noise.
  expect(Number(fee(amount)['litigation_fee'])).toBeCloseTo(expected, 6);
});

test('the texts name the band; the fee itself is not rounded', () => {
  expect(fee(10_000)).toMatchObject({
    litigation_fee_half: '25',
    formula: '10000 × 费率 + 偏移',
    matched_segment: '≤10000元，固定50元',
  });
  // 12345 × 0.025 - 200 is 108.625; its half, 54.3125, is rounded to cents.
  expect(fee(12_345)).toMatchObject({
    litigation_fee: '108.625',
    litigation_fee_half: '54.31',
    matched_segment: '≤100000元，费率0.025，偏移-200',
  });
  expect(fee(10_000.5)).toMatchObject({ litigation_fee: '50.01250000000002' });
  expect(fee(3e7)).toMatchObject({ matched_segment: '≤∞元，费率0.005，偏移41800' });
});

// Zero must not fall into the lowest band and cost 50.
test.each([0, -5])('an amount of %d is refused', (amount) => {
  expect(fee(amount)).toEqual({ error: '标的额必须大于 0' });
});
