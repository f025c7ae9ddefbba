import { field, optionalField, select } from '../build.ts';
import type { ToolDefinition, ToolField } from '../tool-records.ts';

// Tools that several solutions offer alike: a change of law is made here, once. Commands refer to them by
// their id.

/** Tax on a month's salary. Further deductions are asked for after the social insurance. */
export const incomeTaxCalculator = (...deductions: ToolField<'deduction'>[]): ToolDefinition => ({
  id: 'iit',
  type: 'calculator',
  name: '个税计算器',
  icon: '🧾',
  agent: 'finance',
  apiPath: '/api/finance/calc/iit',
  localScript: 'calc_iit',
  fields: [
    field('currency', 'salary', '税前月薪（元）'),
    optionalField('currency', 'insurance', '五险一金（元）', { default: 0 }),
    ...deductions,
  ],
});

/** `smallTaxpayers` is added to the name of the rate that applies to them. */
export const vatCalculator = ({ smallTaxpayers = '' } = {}): ToolDefinition => ({
  id: 'vat',
  type: 'calculator',
  name: 'VAT 計算器',
  icon: '📊',
  agent: 'finance',
  apiPath: '/api/finance/calc/vat',
  localScript: 'calc_vat',
  fields: [
    field('currency', 'amount', '含税金额（元）'),
    select('rate', '税率', [
      ['0.13', '13%'],
      ['0.09', '9%'],
      ['0.06', '6%'],
      ['0.03', `3%${smallTaxpayers}`],
    ]),
    // Up to a limit a small taxpayer's sales of a period are exempt; one invoice says nothing of them.
    select('period', '金额是', [
      ['invoice', '一张发票的'],
      ['monthly', '一个月的全部销售额'],
      ['quarterly', '一个季度的全部销售额'],
    ]),
    // What small taxpayers are spared ends with a year, and is settled after it.
    optionalField('number', 'year', '所属年份', { placeholder: '默认为本期' }),
  ],
});

/** What the court charges for a claim of this amount. */
export const litigationFeeCalculator = (
  more: Pick<ToolDefinition, 'description'> = {},
): ToolDefinition => ({
  id: 'litigation-fee',
  type: 'calculator',
  name: '诉讼费计算器',
  icon: '⚖️',
  agent: 'legal',
  apiPath: '/api/legal/calc/litigation-fee',
  localScript: 'calc_litigation_fee',
  ...more,
  fields: [field('currency', 'amount', '标的额（元）')],
});
