/*
 * Checks `resultRows` against a table of cases, each with a calculator's name or undefined, the
 * data, and the expected rows as text. Cases without a name cover the service's fields and the
 * guesses from a field's name; the named ones show that a calculator's own labels come first.
 */
import { expect, test } from 'vitest';
import { resultRows } from './rows.ts';

// In the first case `fee` 1.005 must give ¥1.01: its binary value lies just under the half cent,
// so it is rounded from decimal text. `_trace`, the null, the list and the record with no known
// parts leave no row. Further down, 风险 stays a plain 3 while 交强险 is money, and `amount` is 金额
// without a name but 含税金额 for `calc_cost_tax`.
test.each<[string | undefined, object, string[]]>([
  [
    undefined,
    {
      litigation_fee: '50.01250000000002',
      fee: 1.005,
      remaining_days: 120,
      expired: false,
      formula: '12345 × 费率 + 偏移',
      some_rate: '1.9%',
      tax_rate: '0.035',
      加班费: 1234.5,
      _trace: 'x',
      unknown: { base_N: '4' },
      list: [1],
      nothing: null,
    },
    [
      '受理费 ¥50.01',
      '受理费 ¥1.01',
      '剩余天数 120',
      '是否过期 否',
      '计算公式 12,345 × 费率 + 偏移',
      'some rate 1.9%',
      '税率 3.5%',
      '加班费 ¥1,234.50',
    ],
  ],
  [
    undefined,
    { risk_level: 'high', pattern: 'mixed', case_type: '劳动争议', termination_type: 'illegal' },
    ['风险等级 高', '类型 混合型', '案件类型 劳动争议', '解除类型 违法解除'],
  ],
  [undefined, { case_type: 'general', case_type_label: '一般民事' }, ['案件类型 一般民事']],
  [undefined, { rate: '0.0003' }, ['税率 0.03%']],
  [undefined, { rate: '0.03%' }, ['税率 0.03%']],
  [undefined, { 估值: 53, 净资产估值: 53 }, ['估值 53', '净资产估值 ¥53.00']],
  // One form for all money in a result.
  [undefined, { 交强险: 200000, 风险: 3 }, ['交强险 ¥200,000.00', '风险 3']],
  [undefined, { 单方造价: '3200 元/㎡' }, ['单方造价 ¥3,200.00/㎡']],
  [undefined, { 参考价格: '6048000.5 万元' }, ['参考价格 6,048,000.5 万元']],
  [undefined, { rate: '0.5‰' }, ['税率 0.5‰']],
  // The same name may mean different amounts.
  [undefined, { amount: '100' }, ['金额 ¥100.00']],
  ['calc_cost_tax', { amount: '100' }, ['含税金额 ¥100.00']],
  ['calc_iit', { annual_income: '1', tax: '0' }, ['年收入 ¥1.00', '全年应纳税额 ¥0.00']],
  ['calc_iit', { bonus: '1', tax: '0.03' }, ['年终奖 ¥1.00', '应纳税额 ¥0.03']],
  [
    'calc_litigation_fee',
    { matched_segment: '≤∞元，费率0.005，偏移41800' },
    ['适用分段 最高一档，费率0.005，偏移41,800'],
  ],
  ['calc_vat', { note: 'quarterly销售额≤300000元' }, ['说明 季度销售额≤300000元']],
  ['calc_vat', { legal_basis: 'VAT Law Art. 5' }, ['法律依据 《增值税法》第 8、11 条']],
  ['calc_ventilator', { peep_range: [5, 8] }, ['PEEP（cmH₂O） 5–8']],
  [
    'calc_labor_compensation',
    { termination_type: 'mutual', termination_label: '协商解除 (N)', breakdown: { base_N: '4' } },
    ['解除类型 协商解除 (N)', '计算明细 经济补偿（N） ¥4.00'],
  ],
  [
    'calc_cost_tax',
    { surcharges: { urban: { name: '城建税', rate: '0.07（城市）', amount: '1.005' } } },
    ['附加税费 城建税 × 7%（城市） ¥1.01'],
  ],
])('%s: %j reads %j', (calculator, data, texts) => {
  // `toEqual` on the whole list also fixes the order and number of rows. `asked` and `detail` are
  // not compared, and `trim` removes the blank that a row without `partOf` starts with.
  const rows = resultRows(data as Record<string, unknown>, calculator);
  expect(rows.map(({ partOf = '', label, value }) => `${partOf} ${label} ${value}`.trim())).toEqual(
    texts,
  );
});
