/*
 * Keeps an account's investment opportunities and its portfolios. Opportunities start from
 * samples, can be listed or searched, and grow when a refresh finds a title not yet held in that
 * category. Listing, searching and refreshing go through one category filter, so they agree on
 * what a category contains. Portfolios are separate records that can be listed and created, while
 * the suggestion route returns a fixed answer and stores nothing.
 */
import { accountRecords, newId } from '#local-service/core/records.ts';
import { HttpError, routes, textOf, type ApiRequest } from '#local-service/http/routes.ts';
import { COMPANIES, scoreOf } from '../market.ts';

const SAMPLES = [
  [
    'bottleneck_shift',
    'AI 算力供给瓶颈转向先进封装',
    '609101',
    '晶圆产能缓解后，封装交期成为出货的约束，议价能力向封装厂转移。',
  ],
  [
    'bottleneck_shift',
    '机器人产业链卡在精密减速器',
    '609303',
    '整机厂扩产快于减速器产能，已通过验证的供应商有望先拿到长单。',
  ],
  [
    'disruption_alpha',
    '端侧 AI 换机带动推理芯片',
    'QLSM',
    '本地推理成为旗舰机标配，单机芯片价值量上升。',
  ],
  [
    'asset_revalue',
    '电力资产重估：绿电直供数据中心',
    '609404',
    '长期购电协议让现金流更可预期，估值有望向基础设施靠拢。',
  ],
  [
    'disruption_alpha',
    '按人头计费的外包服务被替代',
    '',
    '客户改按结果付费，受益与受损的上市公司尚待梳理。',
  ],
] as const;

/**
 * Without a ticker the confidence is 待验证 and no ticker is related. Otherwise a title score of 70
 * or more gives 高置信, and a lower one 中置信.
 */
const opportunity = (category: string, title: string, ticker: string, description: string) => ({
  id: newId('opportunity'),
  category,
  title,
  description: `${description}（演示）`,
  confidence_level: ticker ? (scoreOf(title) >= 70 ? '高置信' : '中置信') : '待验证',
  related_tickers: ticker ? [ticker] : [],
  macro_score: 62,
  hotspot_score: scoreOf(title),
  stock_score: scoreOf(ticker),
});

const opportunities = accountRecords('invest-opportunities', {
  key: 'id',
  missing: '机会不存在',
  seed: () =>
    SAMPLES.map(([category, title, ticker, text]) => opportunity(category, title, ticker, text)),
});

/**
 * An absent or empty category lets everything through.
 */
const inCategory = (request: ApiRequest, category: unknown) =>
  opportunities(request).all.filter((one) => !category || one.category === category);

interface Portfolio {
  id: string;
  name: string;
  strategy: string;
  risk_level: string;
  initial_capital: number;
  /**
   * Tickers. The create route starts a portfolio with none.
   */
  holdings: string[];
}

const portfolios = accountRecords<Portfolio>('invest-portfolios', {
  key: 'id',
  missing: '组合不存在',
  seed: () => [
    {
      id: 'portfolio-1',
      name: '算力瓶颈组合（演示）',
      strategy: 'long_short',
      risk_level: 'moderate',
      initial_capital: 5_000_000,
      holdings: ['609101', '609202', 'QLSM'],
    },
  ],
});

/**
 * The category filter runs before the limit, so the default of 20 counts matching records.
 */
export const opportunityRoutes = routes({
  'GET /api/invest/discovery/opportunities': (request) => ({
    opportunities: inCategory(request, request.query.get('category')).slice(
      0,
      Number(request.query.get('limit') ?? 20),
    ),
  }),
  'POST /api/invest/discovery/search': (request) => {
    // Upper case lets a search for "ai" find "AI" in the samples. Spaces, the Chinese marks and
    // the plain comma all separate words.
    const words = textOf(request.body.keywords)
      .toUpperCase()
      .split(/[\s、，,]+/);
    const all = inCategory(request, request.body.category);
    const hits = all.map(
      ({ title, description }) =>
        words.filter((word) => (title + description).includes(word)).length,
    );
    // Just the records with the highest count are returned, ties included: counts of 2, 1 and 2
    // give the first and third. The floor of 1 keeps a search with no hit from returning
    // everything. An empty search string splits into one empty word, which any text contains, so
    // all records come back.
    const most = Math.max(1, ...hits);
    return { results: all.filter((_, index) => hits[index] === most) };
  },
  'POST /api/invest/discovery/research-loop/refresh': (request) => {
    const keywords = textOf(request.body.keywords);
    const category = textOf(request.body.category) || 'bottleneck_shift';
    // The remainder keeps the index within the list, which is what the assertion relies on.
    const { ticker, name, trade } = COMPANIES[scoreOf(keywords + category) % COMPANIES.length]!;
    const title = `${keywords}：${trade}`;
    // Looking for the title first means that repeating a refresh returns the stored record. The
    // right side of ?? runs on a miss alone, so no id is drawn and nothing is added otherwise.
    const found =
      inCategory(request, category).find((one) => one.title === title) ??
      opportunities(request).add(
        opportunity(category, title, ticker, `多份虚构研报同时提到${name}的订单变化，值得核实。`),
      );
    return { items: [found], total: 1 };
  },
  'GET /api/invest/portfolio': (request) => ({ portfolios: portfolios(request).all }),
  'POST /api/invest/portfolio': (request) => {
    const { name, strategy, risk_level, initial_capital = 1_000_000 } = request.body;
    if (!textOf(name)) throw new HttpError(422, '请填写组合名称');
    // The default applies when the field is absent. Null or a numeric string is refused, and 0 is
    // allowed.
    if (typeof initial_capital !== 'number' || initial_capital < 0)
      throw new HttpError(422, '初始资金不能为负数');
    return portfolios(request).add({
      id: newId('portfolio'),
      name: textOf(name),
      strategy: textOf(strategy),
      risk_level: textOf(risk_level),
      initial_capital,
      holdings: [],
    });
  },
  'POST /api/invest/portfolio/suggest': () => ({
    is_demo: true,
    long_positions: [
      { ticker: '609101', reason: '封装交期仍在延长' },
      { ticker: '609202', reason: '液冷订单兑现' },
    ],
    short_positions: [{ ticker: '07901.HK', reason: '续约单价下滑' }],
  }),
});
