import { calculator, code, yuan } from './define.ts';

export const calc_litigation_fee = calculator({
  title: '诉讼费计算结果',
  inputs: ['amount'],
  flags: { amount: 'amount' },
  result: {
    claim_amount: yuan('标的额'),
    litigation_fee: yuan('受理费'),
    litigation_fee_half: yuan('减半后受理费'),
    formula: '计算公式',
    matched_segment: {
      label: '适用分段',
      read: (text) => text.replace('≤∞元', '最高一档'),
    },
    legal_basis: '法律依据',
    note: '说明',
  },
  answers: ['litigation_fee'],
});

const TERMINATION_TYPES: Readonly<Record<string, string>> = {
  N: 'mutual',
  'N+1': 'no_fault',
  '2N': 'illegal',
};

export const calc_labor_compensation = calculator({
  title: '经济补偿金计算结果',
  inputs: ['monthly_salary', 'yearly', 'work_years', 'dismissal_type', 'formula', 'average'],
  flags: {
    salary: ({ monthly_salary: monthly, yearly }) =>
      yearly === undefined ? monthly : Number(yearly) / 12,
    years: 'work_years',
    type: ({ dismissal_type: reason, formula = reason }) =>
      TERMINATION_TYPES[`${formula}`] ?? formula,
    'proxy-notice': ({ dismissal_type: reason, formula = reason }) => formula === 'N+1',
    'avg-salary-3x': ({ average }) => average && Number(average) * 3,
  },
  result: {
    termination_type: code(
      '解除类型',
      { mutual: '协商解除', no_fault: '无过失性辞退', layoff: '经济性裁员', illegal: '违法解除' },
      'termination_label',
    ),
    termination_label: '解除类型',
    total_compensation: yuan((result) =>
      'uncapped' in result ? '补偿金额（没有封顶）' : '补偿金额',
    ),
    formula: {
      label: '计算公式',
      // A twelfth of a year's wage
      read: (text) => text.replace(/\d+\.\d{3,}/g, (number) => Number(number).toFixed(2)),
    },
    breakdown: {
      label: '计算明细',
      detail: true,
      parts: {
        monthly_salary: yuan('月工资'),
        salary_for_calc: yuan('计算基数'),
        salary_capped: '工资按三倍封顶',
        // 43 months are 3.5833333333333335 years.
        years_worked: { label: '工作年限', read: (years) => `${Number(Number(years).toFixed(2))}` },
        n_months: '补偿月数',
        years_cap_applied: '年限按 12 年封顶',
        factor: '倍数',
        base_N: yuan('经济补偿（N）'),
        proxy_notice_pay: yuan('代通知金'),
      },
    },
    legal_basis: '法律依据',
    uncapped: '说明',
    note: '说明',
  },
  answers: ['total_compensation'],
});

export const calc_statute = calculator({
  title: '诉讼时效查询结果',
  inputs: ['case_type', 'start_date'],
  flags: {
    'case-type': ({ case_type: type }) => (type === 'injury' ? 'body_injury' : type),
    'start-date': 'start_date',
  },
  result: {
    case_type: { label: '案件类型', unless: 'case_type_label' },
    case_type_label: '案件类型',
    start_date: '起算日期',
    expire_date: '届满日期',
    today: '今天',
    remaining_days: '剩余天数',
    status: '状态',
    expired: '是否过期',
    statute_years: '时效（年）',
    legal_basis: '法律依据',
    note: '说明',
  },
  answers: ['expire_date'],
});
