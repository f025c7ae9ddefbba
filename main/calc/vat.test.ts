/*
 * Checks the three modes of the VAT calculator from the command words to the returned strings. The
 * date is faked before each test and released after it, because the small taxpayer's result
 * depends on which reliefs are in force; only Date is replaced, so timers stay real.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { handleCalcVAT } from './vat.ts';

// Some reliefs end with 2027: the figures are those of a day before.
beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-12-28'), toFake: ['Date'] }));
afterEach(() => vi.useRealTimers());

const vat = (words: string): object => handleCalcVAT(words.split(' '));

// The second row has more input than output tax: 13,000 − 26,000 leaves 0 to pay and 13,000 to
// carry forward, not a negative payment.
test.each([
  [
    'general --output-amount 1000000 --input-amount 600000 --prior-credit 10000',
    { output_tax: '130000', input_tax: '78000', vat_payable: '42000', effective_rate: '4.2%' },
  ],
  [
    'general --output-amount 100000 --input-amount 200000',
    { vat_payable: '0', carried_forward_credit: '13000' },
  ],
  [
    // 1250.50 × 6% = 75.03, 100.75 × 6% = 6.045
    'general --output-amount 1250.5 --input-amount 100.75 --rate 0.06',
    { output_tax: '75.03', input_tax: '6.05', vat_payable: '68.98', tax_rate: '0.06' },
  ],
])('%s', (words, expected) => {
  expect(vat(words)).toMatchObject(expected);
});

// Past the limit the whole base is taxed, not just the excess: 309,001 ÷ 1.03 is 300,000.97, and
// 3% of that is 9,000.03.
test.each([
  ['small --revenue 300000', '0', 'quarterly销售额≤300000元，免征VAT'],
  // The threshold counts before tax: 309,000 ÷ 1.03 = 300,000.
  [
    'small --revenue 309000',
    '0',
    'quarterly销售额≤300000元，免征VAT；减按 1% 开票的，不含税销售额是 305940.59 元，超过免征额度，应纳 3059.41 元',
  ],
  ['small --revenue 309001', '9000.03', undefined],
  ['small --revenue 400000', '11650.49', undefined],
  ['small --revenue 101000 --period monthly', '0', 'monthly销售额≤100000元，免征VAT'],
  ['small --revenue 103001 --period monthly', '3000.03', undefined],
  [
    'small --revenue 103000 --period invoice',
    '3000',
    '2027 年底前减按 1% 征收的，应纳 1019.80 元；季度销售额不超过 30 万元（按月申报的，每月 10 万元）的，普通发票的部分免征',
  ],
  ['small --revenue 150000 --period monthly --rate 0.01', '1485.15', undefined],
])('%s: VAT %s', (words, vat_payable, note) => {
  // Rows without a note compare the amount only and leave open whether a note came back.
  expect(vat(words)).toEqual(
    expect.objectContaining(note ? { vat_payable, note } : { vat_payable }),
  );
});

// toString stands for a name that every object inherits: it must not be found as a location, so
// the city amounts are expected.
test.each([
  ['surcharge --vat-paid 10000', ['700', '300', '200', '1200', '11200']],
  ['surcharge --vat-paid 10000 --location county', ['500', '300', '200', '1000', '11000']],
  ['surcharge --vat-paid 10000 --location other', ['100', '300', '200', '600', '10600']],
  ['surcharge --vat-paid 10000 --location toString', ['700', '300', '200', '1200', '11200']],
  // 33.50 × 3% is 1.005: a cent more than the binary product says
  ['surcharge --vat-paid 33.5', ['2.35', '1.01', '0.67', '4.03', '37.53']],
  // A flag in the place of the mode is taken for it.
  ['--vat-paid 10000', ['0', '0', '0', '0', '0']],
])('%s', (words, amounts) => {
  const result = vat(words) as Record<string, string>;
  expect([
    result['city_maintenance_tax'],
    result['education_surcharge'],
    result['local_education_surcharge'],
    result['total_surcharge'],
    result['total_with_vat'],
  ]).toEqual(amounts);
});
