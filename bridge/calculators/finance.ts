import { calculator, code, share, WAGE, yuan, type Entered } from './define.ts';

const year = { label: '年份', unit: 'year' } as const;

/** Wages are entered by the month and taxed by the year. */
const aYear = (monthly: string | number | undefined): number | undefined =>
  monthly === undefined || monthly === '' ? undefined : Math.round(Number(monthly) * 1200) / 100;

const SOCIAL_INSURANCES = '养老保险|医疗保险|失业保险|医保';
const INSURANCES = `社保|社会保险|公积金|住房公积金|${SOCIAL_INSURANCES}`;
const ALL_INSURANCES = '专项扣除|五险一金|三险一金|社保公积金|社保和公积金';
const DEDUCTIONS = '赡养老人|子女教育|继续教育|住房贷款利息|婴幼儿照护';
const ALL_DEDUCTIONS = '专项附加扣除|专项附加|附加扣除';

export const calc_iit = calculator({
  title: '个人所得税计算结果',
  inputs: {
    salary: {
      label: '月薪',
      words: `月薪|月薪税前|月入|月工资|月收入|税前月薪|每月收入|每个月收入|一个月收入|${WAGE}`,
      monthly: true,
    },
    yearly: {
      label: '年收入',
      words: '年薪|年入|年收入|年工资|年工资收入|全年工资|全年收入|一年收入|税前年薪',
    },
    bonus: {
      label: '年终奖',
      words:
        '年终奖|年终奖金|十三薪|13薪|年底双薪|年底奖金|年终一次性奖金|一次性年终奖|一次性年终奖金|全年一次性奖金',
    },
    insurance: {
      label: '五险一金',
      words: `${ALL_INSURANCES}|${INSURANCES}`,
      monthly: true,
      adds: true,
      sums: { [ALL_INSURANCES]: INSURANCES, '社保|社会保险': SOCIAL_INSURANCES },
    },
    deduction: {
      label: '专项附加扣除',
      words: `${ALL_DEDUCTIONS}|${DEDUCTIONS}`,
      monthly: true,
      adds: true,
      sums: { [ALL_DEDUCTIONS]: DEDUCTIONS },
    },
    year,
  },
  flags: {
    year: 'year',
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

/** Who pays 3% is a small-scale taxpayer unless said otherwise, and exempt up to a limit. */
const isSmall = ({ rate, taxpayer }: Entered): boolean =>
  taxpayer === 'small' || (taxpayer !== 'general' && rate === '0.03');

export const calc_vat = calculator({
  title: 'VAT 計算結果',
  // `amount` includes the tax, `sales` and `purchases` don't.
  inputs: {
    amount: {
      label: '含税销售额',
      words: '含税销售额|含税收入|含税金额|含税价|价税合计|开票金额|发票|普通发票|普票|流水',
      verbs: '开票|开|开了|开具|开出',
    },
    sales: {
      label: '不含税销售额',
      words: '不含税销售额|不含税收入|不含税金额|不含税价|不含税价款|销售额|销项金额',
    },
    turnover: {
      label: '收入',
      words:
        '收入|营业收入|销售收入|营业额|营收|生意额|服务费|咨询服务费|技术服务费|咨询费|设计费|广告费|加工费|运费|货款|工程款|金额',
      verbs: '卖|卖了|做了|销售|销售货物',
    },
    annual: {
      label: '全年销售额',
      words:
        '年收入|年销售额|年营业额|全年收入|全年销售额|全年营业额|一年收入|一年销售额|一年营业额',
    },
    /** Said beside an amount: 服务费 106 万含税 */
    taxed: { label: '金额', options: { with: '含税', without: '不含税' }, ofAmount: true },
    purchases: { label: '不含税采购额', words: '不含税采购额|采购额|采购金额|采购|进项金额' },
    output: { label: '销项税额', words: '销项税额|销项税|销项' },
    input: { label: '进项税额', words: '进项税额|进项税' },
    purchased: { label: '进项', words: '进项' },
    credit: { label: '上期留抵', words: '上期留抵税额|上期留抵|留抵税额|留抵' },
    rate: {
      label: '税率',
      words: '税率|适用税率|增值税率|增值税税率|征收率',
      unit: 'share',
      options: { '0.13': '', '0.09': '', '0.06': '', '0.03': '', '0.01': '' },
    },
    taxpayer: {
      label: '纳税人类型',
      options: {
        small: '小规模纳税人|小规模公司|小规模企业|小规模',
        general: '一般纳税人|一般计税',
      },
    },
    /** Special invoices are exempt for nobody. */
    invoice: { label: '发票', options: { special: '专票|专用发票|增值税专用发票|增值税专票' } },
    period: {
      label: '申报期',
      options: {
        quarterly:
          '季度|本季度|本季|这个季度|上个季度|上季度|一个季度|每季|每季度|每个季度|一季度|二季度|三季度|四季度|第一季度|第二季度|第三季度|第四季度|按季申报|按季',
        monthly: '按月申报|按月|每月|每个月|一个月|月',
        invoice: '一张发票',
      },
    },
    paid: {
      label: '已缴增值税',
      words:
        '增值税|实缴增值税|缴纳增值税|交增值税|缴增值税|交了增值税|缴了增值税|已交增值税|已缴增值税',
    },
    location: {
      label: '所在地',
      options: { city: '市区', county: '县城|镇上', other: '农村|乡下' },
    },
    year,
  },
  flags: {
    'output-amount': (told) =>
      isSmall(told) || told.output
        ? undefined
        : (told.sales ?? (told.amount && Number(told.amount) / (1 + Number(told.rate)))),
    'input-amount': 'purchases',
    'output-tax': 'output',
    'input-tax': ({ input, purchased }) => input ?? purchased,
    'prior-credit': 'credit',
    revenue: (told) =>
      isSmall(told)
        ? (told.amount ?? (told.sales && Number(told.sales) * (1 + Number(told.rate ?? 0))))
        : undefined,
    rate: 'rate',
    period: 'period',
    'vat-paid': 'paid',
    location: 'location',
    // A box that was emptied counts as 0.
    year: ({ year: period }) => Number(period) || undefined,
  },
  mode: (has) => {
    if (has('output-amount') || has('output-tax')) return 'general';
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
