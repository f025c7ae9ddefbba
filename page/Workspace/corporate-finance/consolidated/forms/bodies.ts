export const blankProject = () => ({
  name: '',
  group_name: '',
  reporting_currency: 'CNY',
  reporting_standard: 'CAS',
  period_year: String(new Date().getFullYear()),
  period_month: '',
  period_label: '',
  notes: '',
});

export const BLANK_ENTITY = {
  entity_name: '',
  entity_code: '',
  entity_type: 'subsidiary',
  ownership_pct: '100',
  total_assets: '',
  total_liabilities: '',
  equity: '',
  revenue: '',
  net_profit: '',
};

export const FIGURE_LABELS = {
  total_assets: '总资产',
  total_liabilities: '总负债',
  equity: '股东权益',
  revenue: '营业收入',
  net_profit: '净利润',
};
export type FigureKey = keyof typeof FIGURE_LABELS;

/** Commas count only between groups of three: "1,5" may have meant one and a half. */
const FIGURE = /^[+-]?((\d+|\d{1,3}(,\d{3})+)(\.\d*)?|\.\d+)$/;

/** A Chinese keyboard writes digits and signs in full width. */
const narrow = (typed: string) => typed.normalize('NFKC').replace('−', '-').trim();

/** An empty field is 0. What is no number is refused: as 0 it would falsify the group's accounts. */
function readFigure(label: string, typed: string): number {
  const text = narrow(typed);
  if (text && !FIGURE.test(text)) throw new Error(`${label}不是有效的数字：${typed}`);
  return Number(text.replaceAll(',', ''));
}

/** What is sent of the project form. Throws what is wrong with it. */
export function projectBody(values: ReturnType<typeof blankProject>) {
  if (!values.name.trim() || !values.group_name.trim())
    throw new Error('项目名称和集团名称不能为空');
  const year = narrow(values.period_year);
  const month = values.period_month.trim() ? readFigure('报告月份', values.period_month) : null;
  return {
    ...values,
    period_year: Number(year),
    period_month: month,
    period_label:
      values.period_label.trim() || (month === null ? `${year}年度` : `${year}年${month}月`),
  };
}

/** The same of the entity form; its figures stay in 万元. */
export function entityBody(values: typeof BLANK_ENTITY) {
  const { entity_name, entity_code, entity_type } = values;
  if (!entity_name.trim() || !entity_code.trim()) throw new Error('主体名称和代码不能为空');
  const figures = (...keys: FigureKey[]) =>
    Object.fromEntries(keys.map((key) => [key, readFigure(FIGURE_LABELS[key], values[key])]));
  return {
    entity_name,
    entity_code,
    entity_type,
    ownership_pct: readFigure('持股比例', values.ownership_pct),
    reporting_currency: 'CNY',
    balance_sheet: figures('total_assets', 'total_liabilities', 'equity'),
    income_statement: figures('revenue', 'net_profit'),
  };
}
