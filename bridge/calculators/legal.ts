/*
 * Describes three legal calculators as data: what each takes in, how its flags are derived from
 * those inputs, and how the fields of its result are labelled. `resultRows` looks a result's
 * fields up here before it turns to the service's names, formats the value, and only then hands
 * the text to a field's `read`. The first of `answers` that the data holds becomes the row marked
 * as asked.
 */
import { calculator, code, WAGE, yuan } from './define.ts';

export const calc_litigation_fee = calculator({
  title: '诉讼费计算结果',
  inputs: {
    amount: {
      label: '标的额',
      words: [
        '标的额|标的|诉讼标的|诉讼标的额|金额|本金|欠款|欠条|借款|借条|货款|尾款|预付款|应付款|应收款|应收账款|合同金额|合同款',
        '工程款|材料款|设备款|加工款|装修款|转让款|投资款|垫付款|赔偿款|购房款',
        '服务费|加工费|设计费|代理费|咨询费|广告费|维修费|物业费|运费|佣金|租金|房租|押金|定金|保证金',
      ].join('|'),
      verbs: '欠|欠钱|欠债|欠账|差|借|借给|借给了|借出|借出去|借走|拖欠|应付',
    },
    interest: { label: '利息、违约金', words: '利息|违约金|滞纳金|逾期利息', adds: true },
    repaid: { label: '已还', words: '已还|还了|已经还了|已经还|已付|已经付了', adds: true },
  },
  flags: {
    // The claim is principal plus interest less what was repaid: 10000, 500 and 2000 give 8500.
    // `Number` keeps `+` from joining texts. A missing amount is returned as it is, so interest
    // alone makes no claim.
    amount: ({ amount, interest = 0, repaid = 0 }) =>
      amount && Number(amount) + Number(interest) - Number(repaid),
  },
  result: {
    claim_amount: yuan('标的额'),
    litigation_fee: yuan('受理费'),
    litigation_fee_half: yuan('减半后受理费'),
    formula: '计算公式',
    matched_segment: {
      label: '适用分段',
      // Only the top segment has no upper bound: `≤∞元，费率0.005` reads `最高一档，费率0.005`. Other
      // segments pass unchanged.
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

/**
 * The label of `total_compensation` depends on its neighbours: the mere presence of an `uncapped`
 * key in the same record makes it say that no cap was applied.
 */
export const calc_labor_compensation = calculator({
  title: '经济补偿金计算结果',
  inputs: {
    monthly_salary: {
      label: '月工资',
      words: `月工资|平均工资|月平均工资|月均工资|平均月薪|平均月工资|月薪|月薪税前|月收入|税前月薪|每月收入|每个月收入|一个月收入|${WAGE}`,
      monthly: true,
    },
    yearly: { label: '年薪', words: '年薪|年收入|年工资|税前年薪' },
    work_years: {
      label: '工作年限',
      words: '工作年限|工龄|司龄|服务年限|工作时间|在职',
      verbs:
        '在公司|在单位|在厂里|工作|工作了|工作满|打工|打工了|任职|任职了|干|干了|干满|做|做了|做满|上班|上了|入职|入职了|待了|呆了|服务了|来了|来公司|进公司',
      unit: 'years',
    },
    dismissal_type: {
      label: '解除类型',
      options: {
        'N+1': 'n+1|和n+1|n加1|n加一',
        '2N': '2n|和2n|双倍赔偿|违法辞退|违法解除|违法解除合同|违法解除劳动合同|违法解雇|违法开除|违法裁员|非法辞退',
        N: 'n|给n',
        expiry_not_renew: '公司不续签|单位不续签|公司不续约|单位不续约',
      },
    },
    average: {
      label: '当地月平均工资',
      words: '当地月平均工资|当地平均工资|当地职工月平均工资|社平工资|当地社平工资',
    },
  },
  flags: {
    // A yearly wage wins over a monthly one when both are given: 120000 a year counts as 10000 a
    // month.
    salary: ({ monthly_salary: monthly, yearly }) =>
      yearly === undefined ? monthly : Number(yearly) / 12,
    years: 'work_years',
    // `N+1` becomes `no_fault`, while a type without an entry, such as `expiry_not_renew`, goes on
    // as it is. The template makes a missing type the key `undefined`, which finds nothing, so the
    // flag stays undefined. `proxy-notice` below compares the type as entered, not the mapped one.
    type: ({ dismissal_type: type }) => TERMINATION_TYPES[`${type}`] ?? type,
    'proxy-notice': ({ dismissal_type: type }) => type === 'N+1',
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

/**
 * `case_type` is shown only while `case_type_label` is absent or empty, so a result with both
 * gives one row, with the readable name.
 */
export const calc_statute = calculator({
  title: '诉讼时效查询结果',
  inputs: { case_type: { label: '案件类型' }, start_date: { label: '起算日期' } },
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
