import { calculator, code, share, yuan, type Entered } from './define.ts';

/** Wages are entered by the month and taxed by the year. */
const aYear = (monthly: string | number | undefined): number | undefined =>
  monthly === undefined || monthly === '' ? undefined : Math.round(Number(monthly) * 1200) / 100;

export const calc_iit = calculator({
  title: '个人所得税计算结果',
  inputs: ['salary', 'yearly', 'bonus', 'insurance', 'deduction'],
  flags: {
    'annual-income': ({ salary, yearly }) => yearly ?? aYear(salary),
    'special-deduction': ({ insurance }) => aYear(insurance),
    'special-additional': ({ deduction }) => aYear(deduction),
    'other-deduction': null,
    bonus: 'bonus',
  },
  result: {
    annual_income: yuan('年收入'),
    basic_deduction: yuan('基本减除费用'),
    special_deduction: yuan('专项扣除（五险一金）'),
    special_additional_deduction: yuan('专项附加扣除'),
    other_deduction: yuan('其他扣除'),
    bonus: yuan('年终奖'),
    monthly_average: yuan('折合每月'),
    taxable_income: yuan('应纳税所得额'),
    tax_rate: share('税率'),
    quick_deduction: yuan('速算扣除数'),
    // Wages are entered by the month: nobody should take a year's tax for a month's.
    tax: yuan((result) => ('annual_income' in result ? '全年应纳税额' : '应纳税额')),
    effective_rate: '实际税率',
    after_tax_income: yuan('税后收入'),
    after_tax_bonus: yuan('税后年终奖'),
    formula: '计算公式',
    legal_basis: '法律依据',
    note: '说明',
  },
  answers: ['tax'],
});

/** The articles as they are numbered since 2026. */
const VAT_LAW = {
  'VAT Law Art. 4 & 11': '《增值税法》第 8、10、14 条',
  'VAT Law Art. 5': '《增值税法》第 8、11 条',
  'VAT Law Art. 5, STA Notice': '《增值税法》第 23 条；财政部 税务总局公告 2023 年第 19 号',
};

const PERIODS = { quarterly: '季度', monthly: '月度' };

/** Only small-scale taxpayers pay 3%, and they are exempt up to a limit. */
const isSmall = ({ rate, taxpayer }: Entered): boolean => taxpayer === 'small' || rate === '0.03';

export const calc_vat = calculator({
  title: 'VAT 计算结果',
  // `amount` includes the tax, `sales` and `purchases` don't.
  inputs: [
    'amount',
    'sales',
    'purchases',
    'rate',
    'goods',
    'levy',
    'general',
    'taxpayer',
    'period',
  ],
  flags: {
    'output-amount': (told) =>
      isSmall(told)
        ? undefined
        : (told.sales ?? Number(told.amount) / (1 + Number(told.rate ?? told.goods))),
    'input-amount': 'purchases',
    'prior-credit': null,
    revenue: (told) =>
      isSmall(told)
        ? (told.amount ?? Number(told.sales) * (1 + Number(told.levy ?? 0)))
        : undefined,
    // What is sold decides the rate of a general taxpayer only.
    rate: (told) => told.levy ?? told.rate ?? (isSmall(told) ? undefined : told.goods),
    period: 'period',
    'vat-paid': null,
    location: null,
  },
  mode: (has) => {
    if (has('output-amount')) return 'general';
    return has('revenue') ? 'small' : 'surcharge';
  },
  result: {
    taxpayer_type: '纳税人类型',
    output_amount: yuan('销售额（不含税）'),
    output_tax: yuan('销项税额'),
    input_amount: yuan('进项金额（不含税）'),
    input_tax: yuan('进项税额'),
    prior_credit: yuan('上期留抵'),
    revenue: yuan('销售额（含税）'),
    period: code('申报期', PERIODS),
    exempt_threshold: yuan('免征额度'),
    revenue_incl_tax: yuan('销售额（含税）'),
    revenue_excl_tax: yuan('销售额（不含税）'),
    vat_payable: yuan('应纳增值税'),
    carried_forward_credit: yuan('留抵下期'),
    effective_rate: '实际税率',
    tax_rate: share('税率'),
    vat_paid: yuan('已缴增值税'),
    location: code('所在地', { city: '市区', county: '县城、镇', other: '其他' }),
    city_maintenance_tax: yuan('城市维护建设税'),
    city_maintenance_rate: share('城建税税率'),
    education_surcharge: yuan('教育费附加'),
    education_rate: share('教育费附加费率'),
    local_education_surcharge: yuan('地方教育附加'),
    local_education_rate: share('地方教育附加费率'),
    total_surcharge: yuan('附加税费合计'),
    total_with_vat: yuan('税费合计'),
    formula: '计算公式',
    // quarterly销售额≤300000元: the sentence begins with a code.
    note: {
      label: '说明',
      read: (text) =>
        text.replace(/^(?:quarterly|monthly)/, (word) => PERIODS[word as keyof typeof PERIODS]),
    },
    legal_basis: code('法律依据', VAT_LAW),
  },
  answers: ['vat_payable', 'total_surcharge'],
});
