// The Chinese for a calculator's result, alike in the tools tab and in offline answers.

/** Fields that hold yuan; the same names come from the calculators and from the service. */
const MONEY: Record<string, string> = {
  annual_income: '年收入',
  taxable_income: '应纳税所得额',
  tax: '应纳税额',
  after_tax: '税后收入',
  monthly_tax: '月应纳税额',
  net_salary: '税后月薪',
  deduction: '速算扣除数',
  compensation: '补偿金额',
  fee: '受理费',
  amount: '金额',
  vat_amount: 'VAT 稅額',
  price_without_tax: '不含税金额',
  surcharge: '附加税额',
  direct_cost: '直接费',
  indirect_cost: '间接费',
  profit: '利润',
  tax_amount: '税金',
  total_cost: '总造价',
  total: '合计',

  basic_deduction: '基本减除费用',
  special_deduction: '专项扣除（五险一金）',
  special_additional_deduction: '专项附加扣除',
  other_deduction: '其他扣除',
  quick_deduction: '速算扣除数',
  after_tax_income: '税后收入',
  bonus: '年终奖',
  monthly_average: '折合每月',
  after_tax_bonus: '税后年终奖',

  output_amount: '销售额（不含税）',
  output_tax: '销项税额',
  input_amount: '进项金额（不含税）',
  input_tax: '进项税额',
  prior_credit: '上期留抵',
  vat_payable: '应纳增值税',
  carried_forward_credit: '留抵下期',
  revenue: '销售额（含税）',
  exempt_threshold: '免征额度',
  revenue_incl_tax: '销售额（含税）',
  revenue_excl_tax: '销售额（不含税）',
  vat_paid: '已缴增值税',
  city_maintenance_tax: '城市维护建设税',
  education_surcharge: '教育费附加',
  local_education_surcharge: '地方教育附加',
  total_surcharge: '附加税费合计',
  total_with_vat: '税费合计',

  total_compensation: '补偿金额',
  monthly_salary: '月工资',
  salary_for_calc: '计算基数',
  base_N: '经济补偿（N）',
  proxy_notice_pay: '代通知金',
  claim_amount: '标的额',
  litigation_fee: '受理费',
  litigation_fee_half: '减半后受理费',

  base_amount: '直接费',
  subtotal_before_tax: '税前造价',
  grand_total: '总造价',
  vat: '增值税',
  total_tax: '税金合计',
  after_tax_amount: '不含税金额',
  ref_price: '参考单价（元/㎡）',
  unit_cost: '单方造价（元/㎡）',
};

/**
 * Fields whose values are no yuan amounts. They stand apart because `isMoney` looks names up in
 * `MONEY` alone: an amount that is listed here gets its label but doesn't count as money, since no
 * English name matches `NAMES_MONEY`.
 */
const OTHERS: Record<string, string> = {
  effective_rate: '实际税率',
  formula: '计算公式',
  legal_basis: '法律依据',
  rate: '税率',
  n_value: 'N 值',
  result: '计算结果',
  score: '评分结果',
  grade: '等级',
  interpretation: '解读',

  tax_rate: '税率',
  vat_rate: '增值税税率',
  taxpayer_type: '纳税人类型',
  period: '申报期',
  location: '所在地',
  city_maintenance_rate: '城建税税率',
  education_rate: '教育费附加费率',
  local_education_rate: '地方教育附加费率',
  note: '说明',
  error: '无法计算',
  notes: '说明',

  termination_type: '解除类型',
  termination_label: '解除类型',
  breakdown: '计算明细',
  salary_capped: '工资按三倍封顶',
  years_worked: '工作年限',
  n_months: '补偿月数',
  years_cap_applied: '年限按 12 年封顶',
  factor: '倍数',
  matched_segment: '适用分段',
  case_type: '案件类型',
  case_type_label: '案件类型',
  start_date: '起算日期',
  expire_date: '届满日期',
  today: '今天',
  remaining_days: '剩余天数',
  status: '状态',
  expired: '是否过期',
  statute_years: '时效（年）',

  project_type: '工程类型',
  area: '建筑面积（㎡）',
  quality: '建造标准',
  quality_coeff: '标准系数',
  method: '计税方法',
  region: '所在地',
  fees: '各项费用',
  surcharges: '附加税费',
  composition: '造价构成',

  recommendations: '建议',
  risk_level: '风险等级',
  pattern: '类型',
  gold_stage: 'GOLD 分级',
  dlco_grade: '弥散功能',
  fev1_fvc_ratio: 'FEV1/FVC',
  positive: '舒张试验阳性',
  absolute_increase_ml: 'FEV1 增加（mL）',
  percent_increase: 'FEV1 增加（%）',
  ibw: '理想体重（kg）',
  tidal_volume: '潮气量（mL）',
  respiratory_rate_range: '呼吸频率（次/分）',
  peep_range: 'PEEP（cmH₂O）',
  minute_ventilation_range: '分钟通气量（L/分）',
  diagnosis: '诊断',

  respiration: '呼吸',
  coagulation: '凝血',
  liver: '肝脏',
  cardiovascular: '循环',
  cns: '神经',
  renal: '肾脏',
  bmi_score: 'BMI 得分',
  fev1_score: 'FEV1 得分',
  mmrc_score: 'mMRC 得分',
  walk_score: '步行得分',
  protein_ratio: '胸水/血清蛋白',
  ldh_ratio: '胸水/血清 LDH',
  pleural_ldh_gt_2_3_upper: '胸水 LDH 超过上限 2/3',
};

/**
 * The later spread wins: a name in both tables would take its label from `OTHERS` and still count
 * as money.
 */
const CALC_RESULT_LABELS: Record<string, string> = { ...MONEY, ...OTHERS };

/**
 * Looks at own keys only, so that a field called "constructor" doesn't find what each object
 * inherits. An unknown name comes back with blanks for its underscores, "net_area" as "net area";
 * a Chinese name without underscores stays as it is.
 */
const labelOf = (field: string): string =>
  Object.hasOwn(CALC_RESULT_LABELS, field)
    ? CALC_RESULT_LABELS[field]!
    : field.replaceAll('_', ' ');

/** Some names mean more beside others. */
export function labelIn(data: object, field: string): string {
  // Wages are entered by the month: nobody should take a year's tax for a month's.
  if (field === 'tax' && 'annual_income' in data) return '全年应纳税额';
  // Beside the amount without tax, a bare 金额 would leave open which of the two includes it. Only
  // the presence of the other field counts, even if its value is null.
  if (field === 'amount' && 'after_tax_amount' in data) return '含税金额';
  return labelOf(field);
}

/**
 * From the field with the code to the one with its words. The code counts as said only when that
 * other field holds something: with an empty or absent `termination_label`, `isSaidInWords` is
 * false, and `wordFor` can still turn "illegal" into 违法解除.
 */
const CODE_IN_WORDS = new Map([
  ['termination_type', 'termination_label'],
  ['case_type', 'case_type_label'],
]);

/** A code that the result also gives in words would make the same row twice. */
export const isSaidInWords = (data: Record<string, unknown>, field: string): boolean =>
  Boolean(data[CODE_IN_WORDS.get(field) ?? '']);

/**
 * Matches whole names only, such as `rate`, `vat_rate` or `local_education_rate`. `effective_rate`
 * and `respiratory_rate_range` fall through, so `wordFor` gives no percentage for them; a new rate
 * field has to be added here to get one.
 */
const RATE = /^(?:tax_|vat_|city_maintenance_|(?:local_)?education_)?rate$/;

/** A rate as people say it: 0.2 is 20%, "0.07（城市）" 7%（城市）; "0.03%" is said so already. */
export const shareText = (rate: string): string =>
  rate.replace(
    /^0\.\d+(?!\d|\s*[%％‰])/,
    (share) => `${Number((Number(share) * 100).toPrecision(12))}%`,
  );

/** What the calculators say in a word of their own. */
const WORDS: Record<string, Record<string, string>> = {
  period: { quarterly: '季度', monthly: '月度' },
  location: { city: '市区', county: '县城、镇', other: '其他' },
  project_type: {
    building: '建筑工程',
    municipal: '市政工程',
    rail: '轨道交通工程',
    decoration: '装修工程',
    installation: '安装工程',
  },
  quality: { economy: '经济', standard: '标准', premium: '高档' },
  risk_level: {
    low: '低',
    medium: '中',
    moderate: '中',
    high: '高',
    mild: '轻度',
    moderate_severe: '中重度',
    severe: '重度',
    very_severe: '极重度',
    exudate: '渗出液',
    transudate: '漏出液',
  },
  pattern: { obstructive: '阻塞性', restrictive: '限制性', mixed: '混合型', normal: '正常' },
  termination_type: {
    mutual: '协商解除',
    no_fault: '无过失性辞退',
    layoff: '经济性裁员',
    illegal: '违法解除',
  },
  dlco_grade: {
    normal: '正常',
    mild_reduction: '轻度下降',
    moderate_reduction: '中度下降',
    severe_reduction: '重度下降',
  },
};

/**
 * Undefined means that there is no word for the value, and the caller has to show it in its own
 * way. Rates and notes always come back as text, changed or not.
 */
export function wordFor(field: string, value: unknown): string | undefined {
  // 0.07 becomes "7%": times 100 it is 7.000000000000001, and the rounding to 12 digits in
  // `shareText` removes that tail. The `\d` in its lookahead keeps "0.03%" whole; without it the
  // match could shrink to "0.0" and give "0%3%". A rate that doesn't begin with "0.", such as 3,
  // stays unchanged.
  if (RATE.test(field)) return shareText(String(value));
  // quarterly销售额≤300000元: the sentence begins with such a word.
  if (field !== 'note') return WORDS[field]?.[String(value)];
  // Only the leading word is replaced, as the lookahead leaves 销售额 in place:
  // "quarterly销售额≤300000元" becomes "季度销售额≤300000元". A word that `period` doesn't know stays. The
  // call to itself goes one level deep, because its field is no longer `note`.
  return String(value).replace(/^[a-z]+(?=销售额)/, (word) => wordFor('period', word) ?? word);
}

/** Also by a Chinese name that the service gives: 加班费, 应退金额. */
const NAMES_MONEY = /[额费金款税]$|[应预]缴$|(?:成本|收入|工资|利润|收益)(?:下限)?$/;

/**
 * Listed names count first, then Chinese endings: 加班费 matches by 费 and 利润下限 by 利润 with its
 * optional 下限, while 税率 doesn't match, as the sign must be the last one. An English name that
 * isn't in `MONEY` is never money.
 */
export const isMoney = (field: string): boolean =>
  Object.hasOwn(MONEY, field) || NAMES_MONEY.test(field);
