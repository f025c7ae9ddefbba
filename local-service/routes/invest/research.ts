/*
 * Serves invented research as Markdown in JSON or as a file to download. The same report text
 * feeds the four-pillar views, the chain spectrum and the second half of the exported deck.
 */
import { pdfFile, powerPointFile } from '#local-service/files/download.ts';
import { HttpError, routes } from '#local-service/http/routes.ts';
import { isTicker, nameOf, scoreOf } from './market.ts';

const VIEWS: Record<string, string> = {
  macro: '宏观环境',
  'macro-report': '宏观环境报告',
  hotspot: '市场热点',
  stock: '个股分析',
  operation: '操作建议',
};

/**
 * An empty subject drops its whole line, since the && then yields the empty string.
 */
const report = (name: string, about: string) => `## ${name}

${about && `标的：${about}\n\n`}本机服务没有行情数据，下面的内容是虚构的，用来体验版式和流程。

| 信号 | 方向 | 依据 |
|---|---|---|
| 流动性 | 中性 | 演示指标 A 连续两月持平 |
| 景气度 | 向上 | 演示指标 B 回到 50 以上 |
| 估值 | 偏高 | 高于虚构样本的七成 |

**怎么用**：先写下能推翻判断的条件，再决定仓位。`;

/**
 * The first pair of rules encloses the title data, and the later one parts the conclusion from the
 * evidence. The score comes from the ticker alone, so repeated exports agree.
 */
const deck = (ticker: string) => `---
title: ${ticker} 深度研究
subtitle: 虚构数据，仅用于演示
---
# 结论

- 综合评分 ${scoreOf(ticker)} 分
- 先核实应收账款，再谈估值

---
${report('依据', ticker)}`;

/**
 * Any well-formed ticker has a report, listed or not. It hands the ticker back so that callers can
 * check it in place.
 */
function reported(ticker: string): string {
  if (!isTicker(ticker)) throw new HttpError(404, '没有这只股票的研报');
  return ticker;
}

/**
 * In the export, arguments are evaluated before the call, so a malformed ticker ends in 404 before
 * a file is begun. Any format other than pptx gives a PDF.
 */
export const researchRoutes = routes({
  'GET /api/invest/four-pillar/{view}': ({ path, query }) => {
    const name = VIEWS[path.view];
    if (!name) throw new HttpError(404, '没有这项研究');
    return { success: true, data: { report: report(name, query.get('stock_query') ?? '') } };
  },
  'GET /api/invest/chain/spectrum': ({ query }) => ({
    success: true,
    data: { report: report('产业链光谱', query.get('stock_query') ?? '') },
  }),
  'POST /api/invest/four-pillar/macro/refresh': () => ({ success: true }),
  'GET /api/invest/torva/report/{ticker}/summary': ({ path }) => ({
    company_name: nameOf(reported(path.ticker)),
  }),
  'GET /api/invest/torva/report/{ticker}/export': ({ path, query }) =>
    (query.get('format') === 'pptx' ? powerPointFile : pdfFile)(
      path.ticker,
      deck(reported(path.ticker)),
    ),
});
