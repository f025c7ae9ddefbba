/*
 * Answers the accounting forms by mapping request paths to handlers and handing that map to
 * `tools`. A handler reads its fields through the readers it is given, works out a few figures and
 * returns an object whose keys serve as labels. The calculators do arithmetic on the input,
 * whereas replies marked with `DEMO` wrap fixed example text around a few echoed fields. The
 * handlers share no changing state, so their order does not matter.
 */
import { DEMO, fixed, percent, tools } from './tool.ts';

const BENCHMARKS: Record<string, number> = {
  pretax_profit: 0.05,
  revenue: 0.005,
  total_assets: 0.005,
  equity: 0.01,
};

/** Sample size for no expected error at 95 % confidence. */
const FACTOR = 3;

export const accountingTools = tools({
  '/api/finance/calc/materiality': ({ number, text }) => {
    // An unlisted benchmark falls back to 5 %, the same share as `pretax_profit`. A profit of 1000
    // gives 50 overall, then 37.5 and 2.5 as the lower thresholds.
    const share = BENCHMARKS[text('benchmark_type', 'pretax_profit')] ?? 0.05;
    const whole = number('benchmark_amount') * share;
    return {
      整体重要性: `${fixed(whole)} 万元`,
      实际执行的重要性: `${fixed(whole * 0.75)} 万元`,
      明显微小错报: `${fixed(whole * 0.05)} 万元`,
      formula: `基准金额 × ${percent(share)}，再取 75% 和 5%`,
      legal_basis: '《中国注册会计师审计准则第 1221 号》',
    };
  },
  '/api/finance/calc/audit-sampling': ({ number, text }) => {
    const [population, error] = [number('population_size'), number('tolerable_error')];
    // For attribute sampling the tolerable error is itself a rate; otherwise it is an amount and
    // is divided by the population, so 100 out of 2000 gives 0.05.
    const isRate = text('sampling_method', 'attribute') === 'attribute';
    // A rate may be written as 0.05 or as 5.
    const rate = isRate
      ? error >= 1
        ? error / 100
        : error
      : population > 0
        ? error / population
        : 0;
    // A rate of 0.05 asks for 3 / 0.05 = 60 items, capped at the population. A zero rate cannot be
    // divided by, so the whole population is taken.
    const size = rate > 0 ? Math.min(population, Math.ceil(FACTOR / rate)) : population;
    return {
      样本量: `${size} 项`,
      可容忍比例: percent(rate),
      置信水平: '95%',
      提示: '按预计没有错报计算',
    };
  },
  '/api/finance/calc/ratio': ({ number, signed }) => {
    const [revenue, profit, assets] = [
      number('revenue'),
      signed('net_profit'),
      number('total_assets'),
    ];
    const equity = number('total_equity');
    // The first four figures fit the formula: revenue 1000, profit 50, assets 500 and equity 250
    // give 5 % × 2 × 2 = 20 %. Zero assets or equity show '-' instead of a division by zero.
    return {
      净资产收益率: percent(profit, equity),
      销售净利率: percent(profit, revenue),
      总资产周转率: assets ? `${fixed(revenue / assets)} 次` : '-',
      权益乘数: equity ? fixed(assets / equity) : '-',
      资产负债率: percent(number('total_liability'), assets),
      formula: '净资产收益率 = 净利率 × 周转率 × 权益乘数',
    };
  },
  '/api/finance/bank/feed-reconcile': ({ text }) => ({
    对账期间: text('period', '本月'),
    已匹配: '86 笔',
    待确认: '4 笔：金额相同，日期差 1 到 3 天',
    未匹配: '2 笔：建议计入手续费',
    说明: DEMO,
  }),
  '/api/finance/vouchers/recurring': ({ text, number }) => ({
    模板: text('template_name', '房租'),
    周期:
      { monthly: '每月', quarterly: '每季', yearly: '每年' }[text('recurrence', 'monthly')] ??
      '每月',
    amount: number('amount'),
    分录: '借：管理费用　贷：银行存款',
    说明: DEMO,
  }),
  '/api/finance/companies/coa-init': ({ text }) => ({
    一级科目: '62 个',
    行业科目:
      { manufacturing: '生产成本、制造费用', construction: '合同履约成本、合同结算' }[
        text('industry')
      ] ?? '主营业务成本按业务类型细分',
    应交税费:
      text('taxpayer_type', 'general') === 'small'
        ? '应交增值税（不设专栏）'
        : '应交增值税（进项、销项、转出等专栏）',
    说明: DEMO,
  }),
  '/api/finance/audit/readonly-view': ({ text }) => ({
    审计师: text('auditor_name', '-'),
    范围: `${text('period', '本年度')} 的凭证、报表和余额表`,
    权限: '只读，审计结束后收回',
    说明: DEMO,
  }),
  '/api/finance/dashboard/pnl-by-client': ({ text }) => ({
    期间: text('period', '本季度'),
    利润最高: '示例制造有限公司，毛利率 58%',
    利润最低: '青禾贸易，工时超出合同 40%',
    建议: '和青禾贸易重新议价，或者减少上门次数',
    说明: DEMO,
  }),
  '/api/finance/ai/confirmation-gen': ({ text }) => ({
    函证:
      { ar: '应收账款', ap: '应付账款', bank: '银行存款', related: '关联方往来' }[
        text('confirm_type', 'ar')
      ] ?? '往来款项',
    正文: `贵公司截至资产负债表日的余额列示如下。${text('style', 'positive') === 'positive' ? '无论是否相符，请盖章后直接寄回会计师事务所。' : '如果不符，请列明差额并寄回；相符则无须回复。'}`,
    提示: '由会计师事务所直接收发，不经过被审计单位',
  }),
  '/api/finance/ai/fraud-screening': ({ text }) => ({
    期间: text('period', '本年度'),
    月末大额整数: '3 笔',
    节假日制单: '2 笔',
    摘要为空: '5 笔',
    结论: '没有发现重大异常，建议抽查上面 10 笔',
    说明: DEMO,
  }),
  '/api/finance/esop/plan': ({ number }) => {
    const pool = number('total_shares') * (number('pool_pct', 10) / 100);
    const years = number('vesting_years', 4);
    return {
      期权池: `${fixed(pool)} 万股`,
      期权池价值: `${fixed(number('latest_valuation') * (number('pool_pct', 10) / 100))} 万元`,
      归属安排: `满 ${number('cliff_months', 12)} 个月归属第一批，其余按月归属，共 ${years} 年`,
      每年归属: years ? `${fixed(pool / years)} 万股` : '-',
    };
  },
  '/api/finance/calc/tuition-refund': ({ number }) => {
    const [fee, hours, used] = [
      number('total_fee'),
      number('total_hours'),
      number('consumed_hours'),
    ];
    // Lessons used beyond the total would make this negative, hence the floor of zero. A fee of
    // 6000 with 15 of 60 hours used leaves 4500; a 10 % penalty takes 450 and 4050 is refunded.
    const left = hours ? Math.max(0, fee * (1 - used / hours)) : 0;
    const penalty = left * (number('penalty_rate', 10) / 100);
    return {
      应退金额: fixed(left - penalty),
      未上课时对应学费: fixed(left),
      违约金: fixed(penalty),
      提示: '合同没有约定违约金，或者机构违约的，不能扣违约金',
    };
  },
  '/api/finance/calc/course-pricing': ({ number }) => {
    const cost =
      (number('teacher_cost') * number('total_hours')) / Math.max(1, number('class_size', 1));
    // The margin is a share of the price, not a markup on cost: 800 at 40 % becomes 800 / 0.6 =
    // 1333.33. The cap of 0.95 keeps the divisor below from reaching zero.
    const margin = Math.min(0.95, number('target_margin', 40) / 100);
    return {
      建议学费: fixed(cost / (1 - margin)),
      每位学员成本: fixed(cost),
      formula: '教师成本 ÷ 人数 ÷ (1 − 目标利润率)',
      提示: '没有计入场地和招生费用',
    };
  },
  '/api/finance/calc/commission': ({ number }) => {
    const gmv = number('gmv');
    // The fixed fee counts towards the overall rate: 10 % of 100,000 plus 2000 is 12,000, or 12 %.
    // The platform's cut is reported separately and not deducted here.
    const earned = gmv * (number('commission_rate') / 100) + number('fixed_fee');
    return {
      应收服务费: fixed(earned),
      平台扣费: fixed(gmv * (number('platform_rate') / 100)),
      综合费率: percent(earned, gmv),
    };
  },
});
