/*
 * Serves fixed demonstration figures for staff screens: scores of supply layers, impact by
 * industry, risks in a contract, and a health check. The tables at the top are turned into named
 * fields on each request, and the bottleneck and clause total are worked out once at load. Only
 * the health check reads live state, namely the list of faults waiting in the service.
 */
import { routes } from '#local-service/http/routes.ts';

const layers = [
  ['L1', 'Energy', '能源/电力', 3.4],
  ['L2', 'Chips', '芯片/算力', 4.1],
  ['L3', 'Infrastructure', '基础设施', 4.4],
  ['L4', 'Models', '模型/算法', 3.1],
  ['L5', 'Applications', '应用层', 2.3],
  ['L6', 'Safety', '安全/合规', 3.6],
] as const;
/**
 * The highest score is the tightest layer, here Infrastructure with 4.4. On a tie the earlier
 * layer stays, because the comparison is strict.
 */
const bottleneck = layers.reduce((worst, layer) => (layer[3] > worst[3] ? layer : worst));

/** Industry → average, highest, lowest impact, number of high impacts, number of opportunities. */
const impacts: Record<string, [number, number, number, number, number]> = {
  金融: [4, 4.8, 2.4, 7, 11],
  法律: [3.8, 4.6, 2.1, 6, 9],
  医疗: [3.3, 4.2, 1.6, 4, 10],
  教育: [3.5, 4.4, 1.8, 5, 8],
  制造: [2.9, 4, 1.3, 3, 12],
  零售: [3.1, 3.9, 1.5, 4, 7],
};

/**
 * The percentages follow from these counts: 2 of 22 clauses is 9.09 percent, which is rounded to
 * 9.1. Changing one count therefore moves the share of each level.
 */
const clauses = { high: 2, medium: 5, low: 6, safe: 9 };
/**
 * Comes to 22.
 */
const total = Object.values(clauses).reduce((a, b) => a + b, 0);

/** For staff: where the chain is tight, whom it hits, what contracts hide. */
export const heatMapRoutes = routes({
  'GET /api/invest/bottleneck/heatmap': () => ({
    is_demo: true,
    layers: layers.map(([layer, name, name_cn, score]) => ({
      layer,
      name,
      name_cn,
      score,
      is_bottleneck: name === bottleneck[1],
    })),
    current_bottleneck: bottleneck[1],
  }),
  'GET /api/invest/chain/heatmap': () => ({
    is_demo: true,
    data: {
      heatmap: Object.fromEntries(
        Object.entries(impacts).map(([industry, [avg, max, min, high, chances]]) => [
          industry,
          {
            avg_impact: avg,
            max_impact: max,
            min_impact: min,
            high_impact_count: high,
            opportunity_count: chances,
          },
        ]),
      ),
      industries_count: Object.keys(impacts).length,
    },
  }),
  'POST /api/legal/ai/contract-review-parallel': () => ({
    is_demo: true,
    risk_heatmap: {
      total_clauses: total,
      risk_distribution: Object.fromEntries(
        Object.entries(clauses).map(([level, count]) => [
          level,
          { count, percent: Math.round((count / total) * 1000) / 10 },
        ]),
      ),
      high_risk_items: [
        { index: 6, title: '付款条件', score: 0.83, issues: ['没有验收期限', '没有逾期付款责任'] },
        { index: 14, title: '责任限制', score: 0.77, issues: ['免除了重大过失的责任，条款无效'] },
      ],
    },
  }),
  'GET /api/{kind}/doctor': ({ path, service }) => {
    // Each row is name, status, milliseconds and message, in the order that the map below unpacks.
    // The drill turns to warn as soon as one fault is waiting.
    const checks = [
      ['专家服务', 'ok', 12, '已就绪'],
      ['知识库', 'ok', 31, '演示资料已载入'],
      [
        '故障演练',
        service.faults.list().length > 0 ? 'warn' : 'ok',
        1,
        `${service.faults.list().length} 项待触发`,
      ],
      ['外部模型', 'warn', 0, '本机服务不使用外部模型'],
    ].map(([name, status, duration_ms, message]) => ({ name, status, duration_ms, message }));
    // The overall state can be fixed at warn because the row for external models always warns. The
    // 44 ms are the sum of the rows, 12 + 31 + 1 + 0, and must be changed along with them.
    return {
      agent: path.kind,
      overall: 'warn',
      duration_ms: 44,
      checks,
      summary: '本机演示服务运行正常，回答来自内置场景。',
    };
  },
});
