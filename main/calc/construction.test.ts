/*
 * Checks the three construction calculators by their rounded text amounts, as a user would see
 * them. The rows cover default options, unknown words that fall back to a default, and sums in
 * which a half cent decides.
 */
import { expect, test } from 'vitest';
import { handleCalcCostEstimate } from './cost-estimate.ts';
import { handleCalcCostFee } from './cost-fee.ts';
import { handleCalcCostTax } from './cost-tax.ts';

/**
 * Relies on the order of the record's keys, which is that of the rate tables; reordering a table
 * breaks the expected lists.
 */
const amounts = (items: unknown): string[] =>
  Object.values(items as Record<string, { amount: string }>).map(({ amount }) => amount);

// 'villa' has no price and 'constructor' is a name every object inherits: both must get the
// building price of 4000.
test.each([
  ['--area 100', '4000', '400000', ['100000', '220000', '48000', '32000']],
  ['--area 100 --quality premium', '5600', '560000', ['140000', '308000', '67200', '44800']],
  ['--area 100 --quality economy', '3000', '300000', ['75000', '165000', '36000', '24000']],
  ['--area 90.5 --project_type decoration', '800', '72400', ['18100', '39820', '8688', '5792']],
  ['--area 10 --project_type villa', '4000', '40000', ['10000', '22000', '4800', '3200']],
  ['--area 10 --project_type constructor', '4000', '40000', ['10000', '22000', '4800', '3200']],
])('estimate %s', (words, unit_cost, total_cost, parts) => {
  const result = handleCalcCostEstimate(words.split(' '));
  expect(result).toMatchObject({ unit_cost, total_cost });
  expect(amounts((result as { composition: unknown }).composition)).toEqual(parts);
});

// Arguments are lists here because 'measure_fee, profit' holds a space. A bare --items selects no
// fee at all, so only the base is taxed: 500000 + 45000.
test.each([
  [
    ['--base_amount', '1000000'],
    ['30000', '15000', '80000', '50000', '40000', '20000', '2000'],
    ['1237000', '111330', '1348330'],
  ],
  [
    ['--base_amount', '500000', '--items', 'measure_fee, profit'],
    ['15000', '25000'],
    ['540000', '48600', '588600'],
  ],
  [['--base_amount', '500000', '--items'], [], ['500000', '45000', '545000']],
  // 11 × 1.5% is 0.165, a true half cent
  [
    ['--base_amount', '11', '--tax_rate', '3'],
    ['0.33', '0.17', '0.88', '0.55', '0.44', '0.22', '0.02'],
    ['13.61', '0.41', '14.02'],
  ],
])('fees %j', (args, fees, [subtotal_before_tax, tax, grand_total]) => {
  const result = handleCalcCostFee(args);
  expect(amounts((result as { fees: unknown }).fees)).toEqual(fees);
  expect(result).toMatchObject({ subtotal_before_tax, tax, grand_total });
});

// In the last row 109 contains 9 of VAT. The unknown region keeps its own word but takes the
// city's 7%: 0.63, and the total is 9 + 0.63 + 0.27 + 0.18 = 10.08.
test.each([
  [
    '--amount 1000000',
    { method: '一般计税', region: '城市', vat: '82568.81', vat_rate: '0.09' },
    ['5779.82', '2477.06', '1651.38'],
    ['92477.07', '917431.19'],
  ],
  [
    '--amount 1000000 --method simple --region town',
    { method: '简易计税', region: '县城/镇', vat: '29126.21', vat_rate: '0.03' },
    ['1456.31', '873.79', '582.52'],
    ['32038.83', '970873.79'],
  ],
  [
    '--amount 109 --region village',
    { region: 'village', surcharges: { urban_construction: { rate: '0.07（village）' } } },
    ['0.63', '0.27', '0.18'],
    ['10.08', '100'],
  ],
])('tax %s', (words, expected, surcharges, [total_tax, after_tax_amount]) => {
  const result = handleCalcCostTax(words.split(' '));
  expect(result).toMatchObject({ ...expected, total_tax, after_tax_amount });
  expect(amounts((result as { surcharges: unknown }).surcharges)).toEqual(surcharges);
});
