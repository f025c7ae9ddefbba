/*
 * Checks severance pay from the words of a command line to the total and its formula. The cases
 * cover the rounding of service years, the doubled factor, pay in lieu of notice, the cap on wage
 * and months, the cut-off for expired contracts and the refusals.
 */
import { expect, test } from 'vitest';
import { calcWorkYearsMonths, handleCalcLaborCompensation } from './labor-compensation.ts';

/**
 * Splits at single spaces, so no value in these tests may contain one.
 */
const compensation = (words: string): object => handleCalcLaborCompensation(words.split(' '));

// 0.1 and 3.49 lie in the half-month range, 3.5 is the first to count as a full year, and whole
// years add nothing.
test.each([
  [0, 0],
  [0.1, 0.5],
  [2.3, 2.5],
  [3, 3],
  [3.49, 3.5],
  [3.5, 4],
])('%d years count %d months', (years, months) => {
  expect(calcWorkYearsMonths(years)).toBe(months);
});

// Notice pay needs both `no_fault` and the bare flag; the word `true` after it makes a string,
// which does not count. A wage equal to the cap is not capped and keeps all 15 months, while one
// yuan more brings both limits. With 12.3 years, 12.5 months are cut to 12 and then doubled.
test.each([
  ['--salary 10000 --years 3.5 --type mutual', '40000', '10000 × 4 × 1'],
  ['--salary 10000 --years 3.5 --type mutual --proxy-notice', '40000', '10000 × 4 × 1'],
  ['--salary 10000 --years 3.5 --type illegal', '80000', '10000 × 4 × 2'],
  [
    '--salary 10000 --years 3.5 --type no_fault --proxy-notice',
    '50000',
    '10000 × 4 × 1 + 10000(代通知金)',
  ],
  ['--salary 10000 --years 3.5 --proxy-notice true --type no_fault', '40000', '10000 × 4 × 1'],
  // The cap: three times the local average, then no more than twelve months
  ['--salary 30000 --years 15 --type mutual --avg-salary-3x 30000', '450000', '30000 × 15 × 1'],
  ['--salary 30001 --years 15 --type mutual --avg-salary-3x 30000', '360000', '30000 × 12 × 1'],
  ['--salary 40000 --years 12.3 --type illegal --avg-salary-3x 30000', '720000', '30000 × 12 × 2'],
  [
    '--salary 40000 --years 2 --type no_fault --avg-salary-3x 30000 --proxy-notice',
    '100000',
    '30000 × 2 × 1 + 40000(代通知金)',
  ],
])('%s: %s', (words, total_compensation, formula) => {
  expect(compensation(words)).toMatchObject({ total_compensation, formula });
});

test('a high wage without the local average is said to be uncapped', () => {
  // Looks for the key itself, since the field is left out when there is nothing to say.
  const told = (words: string) => 'uncapped' in compensation(words);
  expect(told('--salary 50000 --years 20 --type layoff')).toBe(true);
  expect(told('--salary 50000 --years 20 --type layoff --avg-salary-3x 30000')).toBe(false);
  expect(told('--salary 8000 --years 20 --type layoff')).toBe(false);
});

// The fixed date makes the sum repeatable: from 2008 to December 2026 is about 18.9 years, which
// count as 19 months. A layoff keeps all 25.
test('for a contract that ran out no year before 2008 counts', () => {
  const owed = (type: string) =>
    handleCalcLaborCompensation(
      ['--salary', '10000', '--years', '25', '--type', type],
      new Date('2026-12-01'),
    );
  expect(owed('expiry_not_renew')).toMatchObject({
    total_compensation: '190000',
    note: expect.stringContaining('2008 年以前') as string,
  });
  expect(owed('layoff')).toMatchObject({ total_compensation: '250000' });
});

test('an unknown way of ending the contract is refused with the known ones', () => {
  const known = 'mutual, no_fault, layoff, illegal, constructive, expiry_not_renew';
  expect(compensation('--type N+1')).toEqual({ error: `不支持的解除类型: N+1，可选: ${known}` });
  // A missing type is refused before the wage is looked at.
  expect(compensation('--salary 1')).toEqual({ error: `不支持的解除类型: ，可选: ${known}` });
});

test('a negative wage, or length of service, is refused', () => {
  const error = '月工资和工作年限不能为负数';
  expect(compensation('--salary -10000 --years 3 --type illegal')).toEqual({ error });
  expect(compensation('--salary 10000 --years -3 --type mutual')).toEqual({ error });
  // A negative cap is refused too, not taken for a missing one.
  const average = '--avg-salary-3x -100';
  expect(compensation(`--salary 10000 --years 3 ${average} --type mutual`)).toEqual({ error });
});
