/*
 * Builds the chat questions that depend on a stock. The addition starts with a comma, so a quick
 * action's prompt should not end in a full stop.
 */
import type { SelectedStock } from '../../shared/navigation/nav-store.ts';

/**
 * Keyed by the market codes of a selected stock.
 */
export const MARKET_NAMES = { A: 'A股', HK: '港股', US: '美股' };

/** A quick action's question; the investment tasks add the stock that is being researched. */
export function withStock(prompt: string, taskId: string, stock: SelectedStock | null): string {
  if (!stock) return prompt;
  const { ticker, name, market } = stock;
  if (taskId === 'research')
    return `${prompt}，标的：${ticker} ${name}（${MARKET_NAMES[market]}）。请先确认该公司主营业务，再选用合适分析框架`;
  if (taskId === 'portfolio' || taskId === 'macro') return `${prompt}，参考标的：${ticker} ${name}`;
  return prompt;
}

/**
 * The blank lines between the three parts are checked by a test.
 */
export const deepResearchQuestion = (ticker: string): string =>
  [
    `请对 ${ticker} 进行深度投资研究分析。`,
    '⚠️ 重要：请先通过搜索或知识库确认该公司的主营业务（行业分类、产品线），再选择与之匹配的分析框架，例如制造业看成本结构和供应链，消费品看品牌和渠道，科技看研发投入和护城河。不得对 AI 和科技行业以外的公司套用 AI 产业链模型。',
    '分析结构：①主营业务确认（引用公告或招股说明书） ②行业竞争格局 ③近三年财务健康度评分 ④合理估值区间 ⑤风险提示 ⑥投资建议',
  ].join('\n\n');
