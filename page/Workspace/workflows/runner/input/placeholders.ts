/*
 * Picks the hint text for the input from the current choice. A workflow gets its own examples or a
 * general list, joined into lines; a scenario gets a single sentence.
 */
import { lookUp } from '#page/ui/format/index.ts';
import { isPillar } from '../pillars.ts';
import type { Choice } from '../../runs/state.ts';

const WORKFLOW_EXAMPLES = {
  stock_screening: [
    '请输入筛选范围，例如：',
    '• LED 行业龙头标的',
    '• 半导体 高ROE 低估值',
    '• 港股医疗板块',
    '',
    '也可直接输入公司名，如：兆驰，系统自动扩展至所在行业',
  ],
  deep_research: [
    '请输入研究目标，例如：',
    '• LED 行业深度研究',
    '• 半导体设备板块投资价值分析',
    '• 兆驰股份（002429）全景研究',
  ],
  portfolio_review: [
    '请输入持仓信息，例如：',
    '• 兆驰 30%、宁德时代 20%、比亚迪 15%',
    '• 或描述你的持仓策略',
  ],
};

const ANY_WORKFLOW = '请输入分析对象或业务背景，例如：';
const ANY_RESEARCH = [ANY_WORKFLOW, '• 公司名称 / 股票代码', '• 行业范围 / 研究侧重点'];
const ANY_CASE = [
  ANY_WORKFLOW,
  '• 客户、项目或公司名称',
  '• 要解决的问题，以及已知的金额、日期和要求',
];

export function placeholderOf({ workflow, scenario }: Choice, isResearch: boolean): string {
  if (workflow) {
    const examples = lookUp(WORKFLOW_EXAMPLES, workflow.id);
    // A workflow without an entry falls back to one of two general lists, chosen by isResearch.
    return (examples ?? (isResearch ? ANY_RESEARCH : ANY_CASE)).join('\n');
  }
  // Has to come before isPillar, which matches each id starting with pillar_ and would give this
  // one the optional wording.
  if (scenario.id === 'pillar_stock')
    return '输入具体股票名称或代码，如：比亚迪 / 002594 / 宁德时代';
  return isPillar(scenario)
    ? '可输入关注的股票（如：比亚迪），分析将结合该股给出具体建议'
    : '补充说明（可选，场景已预设提问模板）';
}
