/*
 * Supplies the risk side of the research: a disruption assessment, short signals, long and short
 * candidates, and a deeper check of one ticker. The texts and most figures are fixed, while
 * scores, names and quotes are looked up for the company at hand. Candidates for both directions
 * come from one builder, which takes the wording from SIDES. Nothing is stored, so the routes can
 * be called in any order.
 */
import { HttpError, routes, textOf } from '#local-service/http/routes.ts';
import { nameOf, quoteOf, scoreOf, tickerIn } from '../market.ts';

/**
 * Shared by the assessment, the candidates and the ticker check, so an edit here shows in all of
 * them.
 */
const EVIDENCE = [
  { name: '公司定期报告', detail: '虚构', required: true },
  { name: '产业链访谈纪要', detail: '虚构' },
];

/**
 * The assessment's summary states one alarm and one item to verify. That text is fixed, so it has
 * to follow when a status here changes.
 */
const VALIDATION_ITEMS = [
  {
    label: 'AI 颠覆',
    conclusion: '主营依赖产能与工艺，短期难以被软件替代。',
    status: '初步通过',
    severity: 'low',
    key_metrics: ['可自动化收入占比', '研发费用率'],
    verification_questions: ['客户是否在自建同类能力？'],
  },
  {
    label: '估值',
    conclusion: '市盈率高于虚构样本的七成，已计入两年增长。',
    status: '待验证',
    severity: 'medium',
    key_metrics: ['前瞻市盈率', '市销率分位'],
    verification_questions: ['增速减半时估值还剩多少？'],
  },
  {
    label: '财务兑现',
    conclusion: '应收账款增速连续两季高于营收。',
    status: '风险警报',
    severity: 'high',
    key_metrics: ['应收账款周转天数', '经营现金流/净利润'],
    verification_questions: ['前五大客户的账期是否放宽？', '期后回款比例是多少？'],
  },
];

/**
 * The keys are the directions that candidate accepts. Its other choices test for short alone, so a
 * third direction would get the figures of a long one.
 */
const SIDES = {
  long: {
    direction_label: '做多验证',
    core_hypothesis: '供给短期难以扩张，提价与满产将同时体现在利润里。',
    disconfirming_conditions: ['交期连续两月缩短', '同行提前投产'],
    catalysts: ['季度业绩预告', '大客户长单落地'],
  },
  short: {
    direction_label: '做空验证',
    core_hypothesis: '客户改用 AI 自助处理，按人头计费的收入将持续流失。',
    disconfirming_conditions: ['续约单价止跌', '自研产品收入过两成'],
    catalysts: ['大客户合同到期', '下调全年指引'],
  },
};

/**
 * The direction leads the id, so the same ticker can stand on both sides without a clash. The
 * hypothesis appears twice, as the thesis and within the validation. For a long position the
 * borrow check is absent, not empty, because spreading false adds no field. The maximum position
 * is a fraction, 0.05 for 5%.
 */
const candidate = (ticker: string, direction: keyof typeof SIDES) => ({
  id: `${direction}-${ticker}`,
  ticker,
  company_name: nameOf(ticker),
  disruption_score: direction === 'short' ? 84 : 22,
  composite_score: scoreOf(ticker),
  thesis: SIDES[direction].core_hypothesis,
  trade_validation: {
    direction,
    ...SIDES[direction],
    verification_metrics: ['季度毛利率', '在手订单', '客户续约率'],
    valuation_status: { summary: '处于近三年中位附近', watch_metrics: ['前瞻市盈率', '市销率'] },
    position_risk: {
      suggested_max_position: 0.05,
      stop_loss: '反向波动 10% 即复核',
      ...(direction === 'short' && { borrow_check: '需先确认券源和融券成本' }),
    },
    live_validation: {
      status: '部分通过',
      summary: '行情与财务均为演示数据。',
      quote: quoteOf(ticker),
      valuation_snapshot: { summary: '前瞻市盈率 28 倍' },
      financial_quality: {
        summary: '现金流与利润基本匹配',
        ocf_to_profit_ratio: 0.94,
        revenue_growth_yoy: direction === 'short' ? -0.06 : 0.31,
      },
      news_evidence: [{ title: `${nameOf(ticker)}披露季度经营情况`, source: '演示财经' }],
      verification_gaps: ['缺少分客户收入'],
      ticker_specific_checks: [
        {
          topic: '订单',
          metric: '合同负债',
          status: '待验证',
          verify: '对照下一期财报',
          verification_gaps: ['订单金额未披露'],
        },
      ],
    },
    evidence_sources: EVIDENCE,
    not_investment_advice: true,
  },
});

export const riskRoutes = routes({
  'POST /api/invest/disruption/assess': ({ body }) => {
    // Trimmed before the check, so a name made of spaces is refused as well.
    const name = textOf(body.target_name).trim();
    if (!name) throw new HttpError(422, '请填写公司或业务名称');
    // Shifted down by 40: a name scoring 75 gets 35, and one scoring below 40 ends up negative.
    // The validation items do not depend on the name.
    return {
      disruption_score: scoreOf(name) - 40,
      risk_validation: {
        overall_status: '需继续验证',
        summary: `${name}有 1 项警报、1 项待验证（演示数据）`,
        position_guardrails: {
          suggested_max_position: 0.08,
          stop_loss_reference: '回撤 10% 即复核',
        },
        validation_items: VALIDATION_ITEMS.map((item) => ({ ...item, evidence_sources: EVIDENCE })),
      },
    };
  },
  'GET /api/invest/shorts/signals': () => ({
    signals: [
      {
        ticker: '609505',
        company_name: nameOf('609505'),
        signal_type: '存货积压',
        reason: '存货周转天数一年内增加 40 天，电芯价格仍在下跌。（演示）',
      },
    ],
  }),
  'GET /api/invest/disruption/short-candidates': () => ({
    short_candidates: [candidate('07901.HK', 'short')],
  }),
  'GET /api/invest/disruption/long-opportunities': () => ({
    long_opportunities: ['609101', 'QLSM'].map((ticker) => candidate(ticker, 'long')),
  }),
  'GET /api/invest/disruption/trade-validation/{ticker}': ({ path, query }) => {
    const ticker = tickerIn(path.ticker);
    // Any direction other than long, or none, gives the risk wording, and nothing else in the
    // answer depends on it. The gross margin stands here twice, as the fraction 0.342 and as 34.2
    // with a percent unit, so both need the same edit.
    return {
      ticker,
      scope: query.get('direction') === 'long' ? '做多深度复核' : '风险深度复核',
      summary: `${nameOf(ticker)}的盈利质量尚可，订单仍需核实。（演示数据）`,
      overall_status: '待验证',
      quote: quoteOf(ticker),
      fundamentals: {
        forward_pe: 28.4,
        price_to_sales_ttm: 4.6,
        gross_margin: 0.342,
        inventory: 486_000_000,
      },
      evidence_sources: EVIDENCE,
      checks: [
        {
          label: '盈利质量',
          metric: '毛利率趋势',
          status: '通过',
          conclusion: '毛利率连续三季稳定。',
          metrics: [{ name: '毛利率', value: 34.2, unit: '%' }],
          evidence_sources: EVIDENCE,
        },
        {
          label: '订单',
          metric: '合同负债',
          status: '待验证',
          conclusion: '增幅低于管理层的说法。',
          verification_gaps: ['缺少大客户确认'],
        },
      ],
      not_investment_advice: true,
    };
  },
});
