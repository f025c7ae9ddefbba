/*
 * Answers the market outlook pages with fixed demo data. No handler reads the request or keeps any
 * state, so repeated calls give the same content. Related answers are written by hand and not
 * computed from one another: the fund consensus repeats what the fund list says of QLSM and
 * 07901.HK, and the accuracy of 0.625 over 16 predictions, which is 10 correct, does not come from
 * the three listed. Whoever edits one should edit its partner. The layer allocations add up to
 * 100%.
 */
import { routes } from '#local-service/http/routes.ts';

/**
 * The composite score is typed in, not calculated. It matches the plain average of the four
 * pillars, (62 + 81 + 73 + 46) / 4 = 65.5, rounded to 66, so a changed pillar calls for a new
 * composite. The signal groups play no part in that number.
 */
const FOUR_PILLARS = {
  quadrant: '复苏初期',
  summary: '流动性平稳、景气回升，宜先小仓位验证供给瓶颈环节。（演示数据）',
  composite_score: 66,
  confidence: '中等',
  pillars: [
    { name: '宏观', score: 62, direction: 'neutral', confidence: '置信度中' },
    { name: '热点', score: 81, direction: 'positive', confidence: '置信度高' },
    { name: '个股', score: 73, direction: 'positive', confidence: '置信度中' },
    { name: '操作', score: 46, direction: 'negative', confidence: '置信度低' },
  ],
  signal_groups: {
    leading: [{ name: '新订单指数', note: '连续两月回升，可逐步提高研究覆盖。' }],
    coincident: [{ name: '工业用电量', note: '同比持平，需求尚待确认。' }],
    lagging: [{ name: '产成品库存', note: '仍在去化，不宜追高。' }],
  },
};

/** The view of the market and of other investors: the same for every account. */
export const outlookRoutes = routes({
  'GET /api/invest/four-pillar/dashboard': () => ({ success: true, data: FOUR_PILLARS }),
  'GET /api/invest/bottleneck/latest': () => ({
    max_layer: '先进封装',
    pressure_index: '压力指数 82',
  }),
  'GET /api/invest/picker/hot-topics': () => ({
    topics: Object.entries({
      先进封装扩产: 92,
      数据中心液冷: 87,
      机器人减速器: 78,
      绿电直供: 71,
      '端侧 AI 换机': 66,
    }).map(([title, heat]) => ({ title, heat })),
  }),
  'GET /api/invest/picker/china-quadrant': () => ({
    quadrants: [
      { title: '澄芯科技', quadrant: '高景气 · 高估值' },
      { title: '青屿电力', quadrant: '稳增长 · 低估值' },
    ],
  }),
  'GET /api/invest/funds/13f': () => ({
    funds: [
      { name: '远汀资本', ticker: 'QLSM', summary: '本季增持 18%，升为第二大持仓。（虚构机构）' },
      { name: '松澜成长基金', ticker: 'QLSM', summary: '新建仓，占组合 3.2%。（虚构机构）' },
      {
        name: '北屿价值基金',
        ticker: '07901.HK',
        summary: '连续两季减持，已不足 1%。（虚构机构）',
      },
    ],
  }),
  'GET /api/invest/funds/13f/consensus': () => ({
    consensus: [
      { name: '启澜半导体', ticker: 'QLSM', signal: '两家机构同向增持，共识偏多。' },
      { name: '译桥服务', ticker: '07901.HK', signal: '无机构增持，共识偏空。' },
    ],
  }),
  'GET /api/invest/funds/13f/layers': () => ({
    layers: [
      { name: '芯片', allocation_pct: '46%', description: '持仓最集中，较上季提高 5 个百分点。' },
      { name: '基础设施', allocation_pct: '33%', description: '以液冷和供电为主。' },
      { name: '应用', allocation_pct: '21%', description: '持仓分散，分歧较大。' },
    ],
  }),
  'GET /api/invest/predictions': () => ({
    predictions: [
      { title: '先进封装交期超过 20 周', status: '已验证', thesis: '两家封装厂的交期均已延长。' },
      { title: '液冷渗透率年内过三成', status: '跟踪中', thesis: '等待运营商集采结果。' },
      { title: '减速器单价年内不降', status: '已证伪', thesis: '新产能投放后单价下降 8%。' },
    ],
  }),
  'GET /api/invest/predictions/accuracy': () => ({
    accuracy: 0.625,
    verified_count: 16,
    is_demo: true,
  }),
});
