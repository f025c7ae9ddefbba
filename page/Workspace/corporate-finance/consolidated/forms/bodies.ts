/*
 * Holds the starting values of the two consolidation forms and turns filled-in values into request
 * bodies, throwing a message for the user when something required is empty.
 */
import type { NumberValue } from '#page/ui/fields/NumberField.tsx';

/**
 * A function because the default year depends on the day it is called.
 */
export const blankProject = () => ({
  name: '',
  group_name: '',
  reporting_currency: 'CNY',
  reporting_standard: 'CAS',
  period_year: new Date().getFullYear() as NumberValue,
  period_month: '' as NumberValue,
  period_label: '',
  notes: '',
});

export const BLANK_ENTITY = {
  entity_name: '',
  entity_code: '',
  entity_type: 'subsidiary',
  ownership_pct: 100 as NumberValue,
  total_assets: '' as NumberValue,
  total_liabilities: '' as NumberValue,
  equity: '' as NumberValue,
  revenue: '' as NumberValue,
  net_profit: '' as NumberValue,
};

/**
 * Drives the entity form's number fields and the workbook's entity columns, in this order.
 */
export const FIGURE_LABELS = {
  total_assets: '总资产',
  total_liabilities: '总负债',
  equity: '股东权益',
  revenue: '营业收入',
  net_profit: '净利润',
};
export type FigureKey = keyof typeof FIGURE_LABELS;

/** What is sent of the project form. Throws what is wrong with it. */
export function projectBody(values: ReturnType<typeof blankProject>) {
  if (!values.name.trim() || !values.group_name.trim())
    throw new Error('项目名称和集团名称不能为空');
  const { period_year: year, period_month: month, period_label } = values;
  if (year === '') throw new Error('请填写报告年度');
  // The later keys override the spread ones. Year 2024 with month 3 and no label gives 2024年3月;
  // without a month it gives 2024年度 and a null month.
  return {
    ...values,
    period_month: month === '' ? null : month,
    period_label: period_label.trim() || (month === '' ? `${year}年度` : `${year}年${month}月`),
  };
}

/** The same of the entity form; its figures stay in 万元. */
export function entityBody(values: typeof BLANK_ENTITY) {
  const { entity_name, entity_code, entity_type } = values;
  if (!entity_name.trim() || !entity_code.trim()) throw new Error('主体名称和代码不能为空');
  // An emptied one is no holding of 0.
  if (values.ownership_pct === '') throw new Error('请填写持股比例');
  // An empty figure counts as 0: revenue 500 and an empty net_profit give { revenue: 500,
  // net_profit: 0 }.
  const figures = (...keys: FigureKey[]) =>
    Object.fromEntries(keys.map((key) => [key, values[key] || 0]));
  return {
    entity_name,
    entity_code,
    entity_type,
    ownership_pct: values.ownership_pct,
    reporting_currency: 'CNY',
    balance_sheet: figures('total_assets', 'total_liabilities', 'equity'),
    income_statement: figures('revenue', 'net_profit'),
  };
}
