/*
 * Checks the tools through the same route table that serves them, so reading the form, calculating
 * and labelling are tested together. The helper run looks up a route and hands it a body; the
 * tests compare worked examples, key order, untouched forms and refusals. Band edges are tested on
 * courtFee and yearlyTax directly. The clock stands still during a test, because reliefs and
 * limitation periods depend on the current day.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { toolRoutes } from './index.ts';
import { courtFee, yearlyTax } from './rates.ts';

// Some reliefs end with 2027: the figures are those of a day before.
beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-12-28'), toFake: ['Date'] }));
// The real clock comes back after each test, so the frozen date does not leak into whatever runs
// next.
afterEach(() => vi.useRealTimers());

/**
 * Handlers get just a body and an empty account, and the cast hides the rest of the request from
 * the type check. A tool that starts to read another request field needs it added here. An unknown
 * path fails with a TypeError, since find returns undefined.
 */
const run = (path: string, body: object) =>
  toolRoutes
    .find(({ address }) => address === `POST ${path}`)!
    .handle({ body, account: {} } as never);

// Several figures sit on a rounding or a limit on purpose to catch small slips: 3.5 years count as
// 4 months and 3.2 years as 3.5, stamp tax of 3.705 becomes 3.71, and 21 dispatched of 200 is just
// over a tenth. With an average wage of 10,000, a salary of 50,000 counts as 30,000, and 12 months
// of it make 360,000.
test('the tools agree with worked examples', () => {
  // The tuple type is needed for the loop below: without it, the elements of a row would be
  // inferred as one mixed union.
  const cases: [path: string, form: object, result: object][] = [
    [
      '/api/legal/calc/compensation',
      { monthly_salary: 10_000, work_years: 3.5, dismissal_type: 'N+1' },
      { compensation: 50_000, n_value: 4 },
    ],
    [
      '/api/legal/calc/compensation',
      { monthly_salary: 10_000, work_years: 3.2 },
      { compensation: 35_000 },
    ],
    [
      '/api/legal/calc/severance',
      { monthly_salary: 8000, work_years: 2, termination_type: '2n' },
      { compensation: 32_000 },
    ],
    [
      '/api/legal/calc/severance',
      { monthly_salary: 50_000, work_years: 20, termination_type: 'n', average: 10_000 },
      { compensation: 360_000 },
    ],
    [
      '/api/finance/calc/cit-quarterly',
      { quarterly_profit: 3_000_001, is_small_profit: 'true' },
      { 实际税负: '25%', 提示: '利润超过 300 万元，不符合小型微利企业条件，按 25% 计算' },
    ],
    ['/api/finance/calc/stamp-tax', { amount: 12_350 }, { 应纳税额: 3.71 }],
    ['/api/legal/calc/litigation-fee', { amount: 200_000 }, { fee: 4300, 简易程序减半: 2150 }],
    [
      '/api/legal/calc/statute',
      { case_type: 'labor', start_date: '2024-02-29' },
      { 时效届满日: '2025-02-28', 状态: '已经届满' },
    ],
    [
      '/api/hr/calc/overtime',
      { monthly_salary: 8700, hours: 8, overtime_type: 'weekend' },
      { 加班费: 800 },
    ],
    [
      '/api/hr/calc/dispatch-ratio',
      { total_employees: 200, dispatched_count: 21 },
      { 派遣比例: '10.5%', 结论: '超过 10% 的上限' },
    ],
    [
      '/api/hr/calc/injury-compensation',
      { monthly_salary: 6000, disability_level: '10' },
      { 一次性伤残补助金: 42_000 },
    ],
    [
      '/api/hr/calc/salary-compliance',
      { city: 'shenzhen', base_salary: 2400, si_base: 2400 },
      {
        最低工资: '低于深圳 2520 元的标准',
        legal_basis: '深圳最低工资标准：广东省人民政府公布，2025-03-01 起执行',
      },
    ],
    [
      '/api/finance/calc/iit',
      { salary: 10_000, insurance: 1000 },
      { taxable_income: 48_000, tax: 2280, monthly_tax: 190 },
    ],
    ['/api/finance/calc/vat', { amount: 113 }, { price_without_tax: 100, vat_amount: 13 }],
    [
      '/api/finance/calc/vat',
      { output_tax: 100, input_tax: 130, transfer_out: 10 },
      { 应纳税额: 0, 留抵税额: 20 },
    ],
    [
      '/api/finance/calc/stamp-tax',
      { contract_type: 'loan', amount: 1_000_000 },
      { 应纳税额: 50, rate: '0.005%' },
    ],
    [
      '/api/finance/calc/export-rebate',
      { export_amount: 1000, input_tax: 90, non_deductible: 10 },
      { 应退税额: 80 },
    ],
    // Taxed at 13% and refunded at 9%, 4% of the exports are lost: 480,000 − 200,000
    [
      '/api/finance/calc/export-rebate',
      { export_amount: 5_000_000, rebate_rate: '0.09', input_tax: 480_000, non_deductible: 0 },
      { 应退税额: 280_000, 提示: expect.stringContaining('应退 450,000 元') },
    ],
    [
      '/api/finance/calc/export-rebate',
      { export_amount: 5_000_000, rebate_rate: '0.09', input_tax: 480_000, non_deductible: 100 },
      { 应退税额: 450_000 },
    ],
    // Only the profit is there to be deducted from; the rest waits for later years.
    [
      '/api/finance/calc/rd-deduction',
      { rd_expense: 3_000_000, profit_amount: 1_000_000, enterprise_type: 'general' },
      { 加计扣除额: 3_000_000, 少缴所得税: 250_000, 结转以后年度的亏损额: 2_000_000 },
    ],
    [
      '/api/finance/calc/rd-deduction',
      { rd_expense: 300, profit_amount: -100, enterprise_type: 'hnte' },
      { 加计扣除额: 300, 少缴所得税: 0, 结转以后年度的亏损额: 400 },
    ],
    [
      '/api/finance/calc/rd-deduction',
      { rd_expense: 300, company_type: 'general', cit_rate: 25 },
      { 加计扣除额: '300 万元', 少缴所得税: '75 万元' },
    ],
    ['/api/cost/calc/estimate', { area: 3000, structure: 'frame' }, { total_cost: 12_000_000 }],
    ['/api/cost/calc/fee', { base_cost: 1_000_000 }, { 管理费: 80_000, total_cost: 1_348_330 }],
    [
      '/api/finance/hk/profits-tax/quick-estimate',
      { accounting_profit: 8_000_000 },
      { 應繳利得稅: 'HK$1,155,000' },
    ],
    // A loss is an everyday entry.
    [
      '/api/finance/calc/cit-quarterly',
      { quarterly_profit: -12_000.5, is_small_profit: 'true' },
      { 本季应预缴: 0 },
    ],
    [
      '/api/finance/hk/profits-tax/quick-estimate',
      { accounting_profit: -50_000 },
      { 應繳利得稅: 'HK$0' },
    ],
    ['/api/finance/calc/ratio', { revenue: 1000, net_profit: -50 }, { 销售净利率: '-5%' }],
    [
      '/api/finance/calc/audit-sampling',
      { population_size: 1000, tolerable_error: 5 },
      { 样本量: '60 项' },
    ],
    [
      '/api/finance/calc/tuition-refund',
      { total_fee: 9800, total_hours: 48, consumed_hours: 12 },
      { 应退金额: 6615 },
    ],
    [
      '/api/finance/ipo/board-match',
      {
        net_profit_3y: '3000, 4000，5000',
        revenue_3y: '30000,40000,50000',
        market_cap_estimate: 90_000,
      },
      { 可以考虑: '创业板、北交所' },
    ],
    ['/api/cost/calc/tax', { amount: 100, tax_rate: '0.03' }, { tax_amount: 3, total_cost: 103 }],
    [
      '/api/pulmonary/calc/heart-rate-zone',
      { age: 40, resting_hr: 60 },
      { 目标心率: '每分钟 120 到 144 次' },
    ],
    [
      '/api/education/calc/score-convert',
      { exam_type: 'toefl', score: 93 },
      { 雅思: '约 6.5', 托福: '93' },
    ],
    [
      '/api/growth/ai/extreme-words',
      { text: '全国最佳，行业第一，第一时间发货，最大承重 150 公斤' },
      { 问题词: '最佳、第一（绝对化用语，也很难证明）' },
    ],
    [
      '/api/insurance_cs/consult/calculate/claims',
      { loss_amount: 300_000, liability_ratio: '0.7' },
      { 赔付金额: 270_000 },
    ],
    [
      '/api/insurance_cs/consult/calculate/claims',
      { total_medical: 20_000, deductible: 5000 },
      { 赔付金额: 12_000 },
    ],
  ];
  // Just the listed fields are compared, so a tool may add hints without breaking a case. The path
  // serves as the failure message, and the loop stops at the first mismatch.
  for (const [path, form, result] of cases) expect(run(path, form), path).toMatchObject(result);
});

// JavaScript puts integer-like keys first and in ascending order, so a bare 600036 would come
// before 600482. The word in front of the code keeps the order of insertion, and the input is
// given in descending order to show the difference.
test('a scan lists the stocks in the order that they were given in', () => {
  const found = run('/api/invest/workforce_ai/batch_scan', { tickers: '600482、600036, 000001' });
  expect(Object.keys(found as object)).toEqual([
    '共扫描',
    '股票 600482',
    '股票 600036',
    '股票 000001',
    '说明',
  ]);
});

test('an untouched form gets an answer too, and nonsense a refusal', () => {
  // Slicing off five characters removes "POST ", which run puts back. Newly added tools are
  // covered here without a case of their own.
  for (const { address } of toolRoutes) {
    const result = JSON.stringify(run(address.slice(5), {}));
    // JSON writes NaN and Infinity as null, so that word reveals a broken number. The other words
    // turn up when such a value was built into a text.
    expect(result, address).not.toMatch(/null|NaN|Infinity|undefined/);
  }
  // A refusal is thrown, not returned: text that is no number fails while the form is read, before
  // any arithmetic.
  expect(() => run('/api/finance/calc/vat', { amount: 'viel' })).toThrow('「viel」不是有效的数字');
  // A typed 0 is refused here, while the untouched form above must still get an answer.
  expect(() => run('/api/legal/calc/litigation-fee', { amount: 0 })).toThrow('标的额');
});

test('court fees and income tax are right at the edges of their bands', () => {
  const amounts = [5_000, 10_000, 100_000, 200_000, 500_000, 1_000_000, 2_000_000, 20_000_000];
  // Passing courtFee straight to map also hands it the index, so a second parameter added to it
  // would silently receive that.
  expect(amounts.map(courtFee)).toEqual([50, 50, 2_300, 4_300, 8_800, 13_800, 22_800, 141_800]);
  // One yuan above 36,000 adds 0.1, as the higher rate applies to the excess alone. Taking 10% of
  // the whole without the quick deduction would give 3,600.1.
  expect([36_000, 36_001, 960_000].map((taxable) => yearlyTax(taxable).tax)).toEqual([
    1_080, 1_080.1, 250_080,
  ]);
});
