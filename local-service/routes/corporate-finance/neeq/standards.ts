/*
 * Checks a company's figures against three sets of thresholds: for listing, for the innovation
 * layer and for readiness to move to the Beijing exchange. readFigures turns each form into the
 * same derived numbers, and the three assessments compare these with their limits. Where
 * conditions are keyed by text, a failed one supplies its own wording for the issues and the
 * action plan. One financial standard is enough, while the basic requirements must all hold.
 */
import {
  EXAMPLE,
  NOT_ENTERED,
  numbered,
  reaches,
  SIMPLIFIED,
  undecided,
  unmet,
  wan,
  type Conditions,
} from '../examples.ts';
import { figureOf, optionalFigure, requiredText } from '../fields.ts';

type Body = Record<string, unknown>;

/** What the three forms have in common, in 万元. */
function readFigures(body: Body) {
  // Fields left empty read as 0 here, so they fail a positive minimum instead of being reported as
  // missing; the market value is read separately for that reason.
  const of = (key: string) => figureOf(body[key]);
  const [before, revenue] = [of('revenue_y1'), of('revenue_y2')];
  // The earlier year is y1. Going from 4,000 to 5,200 gives 30. Without a positive earlier revenue
  // there is no meaningful rate, and the division is skipped.
  const growth = before > 0 ? Number((((revenue - before) / before) * 100).toFixed(2)) : undefined;
  return {
    company: requiredText(body['company_name'], '企业名称'),
    revenue,
    meanRevenue: (before + revenue) / 2,
    /** None is known from 0 on. */
    growth: growth ?? 0,
    growthText: growth === undefined ? '无法计算' : `${growth}%`,
    earlierProfit: of('net_profit_y1'),
    profit: of('net_profit_y2'),
    lowerProfit: Math.min(of('net_profit_y1'), of('net_profit_y2')),
    netAssets: of('net_assets'),
    capital: of('registered_capital'),
  };
}

const advice = (steps: string[]) => `${EXAMPLE}\n${numbered(steps)}\n\n${SIMPLIFIED}`;

export function assessListing(body: Body) {
  const {
    company,
    meanRevenue,
    growth,
    growthText,
    earlierProfit,
    profit,
    lowerProfit,
    netAssets,
    capital,
  } = readFigures(body);
  // Each text names a problem, while its value says whether that point is in order, so unmet
  // returns the problems. The qualifications need an explicit true, so a missing answer is an
  // issue, whereas a missing answer on violations counts as none.
  const issues = unmet({
    持续经营不足两年: figureOf(body['operating_years']) >= 2,
    '股本总额低于 500 万元': capital >= 500,
    '每股净资产低于 1 元': netAssets >= capital,
    尚未完成股份制改造: body['is_joint_stock'] === true,
    尚未委托符合要求的会计师事务所: body['has_qualified_auditor'] === true,
    尚未建立健全的公司治理机构: body['has_basic_governance'] === true,
    存在重大违法违规: body['has_major_violation'] !== true,
  });
  // One of the three is enough. Profits of 300 and 550 meet the first with a total of 850; a loss
  // of 100 followed by a profit of 650 meets it through the second branch.
  const financial_checks = [
    {
      condition_name: '两年均盈利且累计不低于 800 万元，或上年净利润不低于 600 万元',
      met: (lowerProfit > 0 && earlierProfit + profit >= 800) || profit >= 600,
      detail: `上上年净利润 ${wan(earlierProfit)}，上年 ${wan(profit)}`,
    },
    {
      condition_name: '两年平均营业收入不低于 3,000 万元，且增长率不低于 20%',
      met: meanRevenue >= 3000 && growth >= 20,
      detail: `平均 ${wan(meanRevenue)}，增长率：${growthText}`,
    },
    {
      condition_name: '两年平均营业收入不低于 5,000 万元',
      met: meanRevenue >= 5000,
      detail: `平均 ${wan(meanRevenue)}；经营活动现金流量另须为正`,
    },
  ].map((check, index) => ({ condition_id: index + 1, ...check }));
  const anyMet = financial_checks.some(({ met }) => met);
  const standing = issues.length > 0 ? `主体资格有 ${issues.length} 项待整改` : '主体资格未见问题';
  return {
    summary: `${EXAMPLE}${company}${anyMet ? '已满足' : '暂不满足'}财务条件，${standing}。`,
    any_financial_met: anyMet,
    basic_eligibility: issues.length === 0,
    basic_issues: issues,
    financial_checks,
    ai_remediation: advice([
      ...issues.map((issue) => `申报前解决：${issue}。`),
      ...(anyMet ? [] : ['对照差距最小的一项财务条件制定经营计划。']),
      ...(figureOf(body['shareholder_count']) > 200
        ? ['股东超过 200 人，须报中国证监会注册。']
        : []),
      '聘请主办券商开展尽职调查。',
    ]),
  };
}

export function scoreInnovation(body: Body) {
  const { meanRevenue, growth, growthText, lowerProfit, netAssets, capital } = readFigures(body);
  const value = optionalFigure(body['avg_market_cap_3m']);
  // Share capital is tested first in the third standard: too little gives false even when the
  // market value is empty, and only with enough capital can the result be undefined.
  const standards: [name: string, met: boolean | undefined, required: string, details: object][] = [
    [
      '盈利型',
      lowerProfit >= 1000 && capital >= 2000,
      '两年净利润均不低于 1,000 万元，股本不少于 2,000 万元',
      { 两年中较低的净利润: wan(lowerProfit) },
    ],
    [
      '成长型',
      meanRevenue >= 8000 && growth >= 30 && capital >= 2000,
      '两年平均营业收入不低于 8,000 万元，增长率不低于 30%，股本不少于 2,000 万元',
      { 两年平均营业收入: wan(meanRevenue), 增长率: growthText },
    ],
    [
      '市值型',
      capital >= 5000 && reaches(value, 30_000),
      '日均市值不低于 3 亿元，股本不少于 5,000 万元',
      { 日均市值: value === undefined ? NOT_ENTERED : wan(value) },
    ],
  ];
  const eligible = standards.filter(([, met]) => met).map(([name]) => name);
  // Empty net assets read as 0 and pass; only a negative figure blocks. The current layer then
  // decides which of the two flags can be true, never both.
  const qualifies = eligible.length > 0 && netAssets >= 0;
  return {
    can_enter_innovation: qualifies && body['current_layer'] !== 'innovation',
    can_maintain_innovation: qualifies && body['current_layer'] === 'innovation',
    eligible_standards: eligible,
    standard_checks: standards.map(([standard_name, met, required, details], index) => ({
      standard_id: index + 1,
      standard_name,
      eligible: met === true,
      details: { ...details, 股本总额: wan(capital), required },
    })),
    recommendation: advice([
      ...(netAssets < 0 ? ['期末净资产不得为负。'] : []),
      ...standards.map(
        ([name, met, required]) => `${name}${met ? '已达到' : '须达到'}：${required}。`,
      ),
    ]),
  };
}

export function assessBseReadiness(body: Body) {
  const { revenue, meanRevenue, growth, profit, lowerProfit, netAssets } = readFigures(body);
  // Left empty it comes as 0, which no company is worth.
  const value = figureOf(body['avg_market_cap_wan']) || undefined;
  const months = figureOf(body['months_in_innovation_layer']);
  // Takes 亿元 and converts to 万元, the unit of the form: 2 becomes 20,000. An empty market value
  // leaves the condition undecided.
  const worth = (yi: number): Conditions => ({
    [`市值须达到 ${yi} 亿元`]: reaches(value, yi * 10_000),
  });
  const standards: Record<string, Conditions> = {
    '标准一：市值 + 净利润': {
      ...worth(2),
      '净利润须两年均达到 1,500 万元，或上年达到 2,500 万元': lowerProfit >= 1500 || profit >= 2500,
    },
    '标准二：市值 + 收入增长': {
      ...worth(4),
      '两年平均营收须达到 1 亿元': meanRevenue >= 10_000,
      '营收增长率须达到 30%': growth >= 30,
    },
    '标准三：市值 + 收入（研发占比另行核对）': {
      ...worth(8),
      '上年营收须达到 2 亿元': revenue >= 20_000,
    },
    '标准四：市值（研发投入另行核对）': worth(15),
  };
  // Only the market value can be undecided here, so an undecided condition gets a fixed note in
  // place of its own text. A standard with one counts as not met.
  const standard_results = Object.entries(standards).map(([standard_name, conditions], index) => ({
    standard_id: index + 1,
    standard_name,
    met: [...unmet(conditions), ...undecided(conditions)].length === 0,
    gap_description: [
      ...unmet(conditions),
      ...undecided(conditions).map(() => `市值${NOT_ENTERED}`),
    ].join('；'),
  }));
  // The month count is part of the text, so with 5 months the issue itself tells how far the
  // company has come.
  const issues = unmet({
    [`挂牌仅 ${months} 个月，须满 12 个月`]: months >= 12,
    '净资产低于 5,000 万元': netAssets >= 5000,
    尚未出具内控评价报告: body['has_internal_control_report'] === true,
    存在重大违规: body['major_violations'] !== true,
  });
  const anyMet = standard_results.some(({ met }) => met);
  // Five months in the layer with a standard met gives max(7, 0) = 7; without one, max(7, 12) =
  // 12. After 20 months with a standard met, max(-8, 0) keeps the estimate at 0.
  return {
    overall_ready: anyMet && issues.length === 0,
    any_standard_met: anyMet,
    // A financial standard takes at least another year's accounts.
    estimated_gap_months: Math.max(12 - months, anyMet ? 0 : 12),
    base_condition_issues: [
      ...issues,
      ...(value === undefined ? ['市值未填写，各套财务标准均按未满足计'] : []),
    ],
    standard_results,
    ai_action_plan: advice([
      ...issues.map((issue) => `申报前解决：${issue}。`),
      ...(anyMet ? [] : ['选定差距最小的一套财务标准，据此制定经营计划。']),
      body['is_zhuangjingtexin'] === true
        ? '在申报材料中以专精特新认定说明创新属性。'
        : '可申请专精特新认定，以说明创新属性。',
      '聘请保荐机构，办理辅导备案。',
    ]),
  };
}
