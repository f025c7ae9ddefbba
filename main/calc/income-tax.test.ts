/*
 * Checks the yearly income tax and the separate bonus tax through the handler that takes the
 * command-line words. Most tables stand on the bracket borders: the last amount of one bracket and
 * one just above it, where a wrong comparison or a wrong quick deduction would show. The clock is
 * held still because the handler takes the current year when no `--year` is given, and that year
 * decides how a bonus is taxed.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { handleCalcIIT } from './income-tax.ts';

// Some reliefs end with 2027: the figures are those of a day before.
beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-12-28'), toFake: ['Date'] }));
// Gives the real clock back, so the fixed date ends with each test.
afterEach(() => vi.useRealTimers());

// 120000 - 60000 - 12000 leaves 48000; 48000 × 0.1 - 2520 is 2280, which is 1.9% of the whole
// income, not of the taxable part.
test('a year with deductions', () => {
  const args = ['--annual-income', '120000', '--special-deduction', '12000'];
  expect(handleCalcIIT(args)).toEqual({
    annual_income: '120000',
    basic_deduction: '60000',
    special_deduction: '12000',
    special_additional_deduction: '0',
    other_deduction: '0',
    taxable_income: '48000',
    tax_rate: '0.1',
    quick_deduction: '2520',
    tax: '2280',
    effective_rate: '1.9%',
    after_tax_income: '105720',
    formula: '(120000 - 60000 - 12000 - 0 - 0) × 0.1 - 2520',
    legal_basis: '《个人所得税法》第3条、第6条',
  });
});

// Taxable income is what goes over 60,000.
test.each([
  [96_000, '0.03', '1080'],
  [96_000.01, '0.1', '1080'],
  [204_000, '0.1', '11880'],
  [204_001, '0.2', '11880.2'],
  [360_000, '0.2', '43080'],
  [360_001, '0.25', '43080.25'],
  [480_000, '0.25', '73080'],
  [480_001, '0.3', '73080.3'],
  [720_000, '0.3', '145080'],
  [720_001, '0.35', '145080.35'],
  [1_020_000, '0.35', '250080'],
  [1_020_001, '0.45', '250080.45'],
])('%d a year falls under %s: tax %s', (income, tax_rate, tax) => {
  // 96000.01 leaves 36000.01 taxable: already the 10% bracket, though the tax of 1080.001 still
  // rounds to 1080.
  expect(handleCalcIIT(['--annual-income', `${income}`])).toMatchObject({ tax_rate, tax });
});

// Exactly the basic deduction, no income at all, and a remainder that is zero once rounded to
// cents.
test.each([
  [['--annual-income', '60000']],
  [[]],
  // 60000.3 - 0.1 - 0.2 leaves a speck above 60000 in binary.
  [['--annual-income', '60000.3', '--special-deduction', '0.1', '--special-additional', '0.2']],
])('nothing is due on %j', (args) => {
  expect(handleCalcIIT(args)).toMatchObject({
    tax: '0',
    taxable_income: '0',
    formula: '应纳税所得额 ≤ 0，无需缴税',
  });
});

test.each([
  ['0', '0.03', '0', '0%'],
  ['36000', '0.03', '1080', '3%'],
  ['36000.05', '0.1', '3390.01', '9.42%'],
  ['36001', '0.1', '3390.1', '9.42%'],
  ['144000', '0.1', '14190', '9.85%'],
  ['144001', '0.2', '27390.2', '19.02%'],
  ['300000', '0.2', '58590', '19.53%'],
  ['300001', '0.25', '72340.25', '24.11%'],
  ['420000', '0.25', '102340', '24.37%'],
  ['420001', '0.3', '121590.3', '28.95%'],
  ['660000', '0.3', '193590', '29.33%'],
  ['660001', '0.35', '223840.35', '33.92%'],
  ['960000', '0.35', '328840', '34.25%'],
  ['960001', '0.45', '416840.45', '43.42%'],
])('a bonus of %s falls under %s: tax %s', (bonus, tax_rate, tax, effective_rate) => {
  // The annual income has no part in these figures: in 2026 the bonus is taxed apart. 36000.05 is
  // the narrow case, as its twelfth rounds to 3000.00 but still lies above the 3000 border.
  const result = handleCalcIIT(['--bonus', bonus, '--annual-income', '500000']);
  expect(result).toMatchObject({ bonus, tax_rate, tax, effective_rate });
});

test.each(['--annual-income', '--bonus'])('a negative %s is refused', (flag) => {
  expect(handleCalcIIT([flag, '-1'])).toEqual({ error: '收入不能为负数' });
});
