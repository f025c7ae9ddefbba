/*
 * Holds the investment tasks as plain data for the task pages: texts, icons, prompts and the ids
 * of what a solution offers for them. Prompts pass through `withStock` together with the task id
 * and the selected stock before they become chat questions. That is why they can speak of a given
 * stock or industry without naming one.
 */
import {
  ArrowLeftRight,
  ChartColumn,
  ChartPie,
  Compass,
  Cpu,
  Factory,
  FileCheck,
  FileSearch,
  FileText,
  Globe,
  ListChecks,
  RefreshCw,
  Scale,
  Search,
  ShieldAlert,
  Target,
} from 'lucide-react';
import type { TaskPageDefinitions } from './records.ts';

/**
 * Kept apart from the table because it runs over several lines. As a template literal it sends its
 * line breaks and blank lines as written, so indenting the text would put the spaces into the
 * prompt.
 */
const STOCK_ANALYSIS = `请对指定股票进行深度投资研究分析。

⚠️ 分析前置步骤（必须执行）：
1. 依据公司公告或招股说明书确认其实际主营业务，不得凭名称或股票代码推断所属行业。
2. 按业务类型选择分析框架：制造业看成本、产能和供应链；消费品看品牌、渠道和回款；科技看研发投入和护城河；金融看净资产收益率和资产质量。
3. 不得对 AI 和半导体行业以外的公司套用「AI产业链六层模型」。

分析结构：①主营业务确认 ②行业竞争格局 ③近三年财务健康度（净资产收益率、毛利率、现金流） ④合理估值区间 ⑤投资风险 ⑥操作建议`;

/**
 * The task page compares these keys by name: `research` brings up the stock entry, while
 * `portfolio`, `macro` and `compliance-pub` show the selected stock as a badge. Renaming one here
 * without changing the page would drop that part with no type error. `macro` names no workflows,
 * and `compliance-pub` names neither scenarios nor tools, so those sections stay off their pages.
 */
export const investTasks: TaskPageDefinitions = {
  research: {
    title: '研究',
    description: '行业研究 → 个股筛选 → 估值建模 → 投资建议，从发现到交付一站完成',
    icon: Search,
    workflowIds: ['deep_research', 'stock_screening'],
    scenarioIds: ['pillar_stock', 'ai_chain'],
    toolIds: ['torva-score', 'financial-ratio', 'valuation-calc'],
    quickActions: [
      { label: '个股深度分析', icon: Search, prompt: STOCK_ANALYSIS },
      {
        label: '行业深度研究',
        icon: Factory,
        prompt:
          '请对指定行业进行深度分析：①市场规模与增速 ②竞争格局与集中度 ③产业链结构 ④核心驱动因素 ⑤主要风险 ⑥代表性上市公司及入选理由',
      },
      {
        label: 'Torva 五维评分',
        icon: Target,
        prompt:
          '请先确认该公司的主营业务，再按 Torva 五个维度（市场、创新、可扩展性、护城河、安全边际）逐项打分，每项 0-10 分并说明评分依据，最后给出综合投资建议',
      },
      {
        label: 'AI 产业链分析',
        icon: Cpu,
        prompt:
          '请分析 AI 产业链（算力、基础设施、大模型、应用）的投资机会，列出每一层在 A 股、港股和美股的代表性公司，并指出当前最值得关注的环节及理由',
      },
    ],
  },
  portfolio: {
    title: '组合',
    description: '持仓检视 → 风险敞口 → 估值复核 → 调仓建议，让组合管理有纪律',
    icon: ChartPie,
    workflowIds: ['portfolio_review'],
    scenarioIds: ['pillar_operation', 'four_pillar_dashboard'],
    toolIds: ['financial-ratio', 'stamp-tax'],
    quickActions: [
      {
        label: '持仓检视',
        icon: ListChecks,
        prompt: '帮我检视当前持仓，逐一复核买入逻辑、基本面变化和估值水平',
      },
      {
        label: '调仓建议',
        icon: ArrowLeftRight,
        prompt: '根据当前市场环境和持仓估值给出调仓建议，说明增减仓的标的、比例和理由',
      },
      {
        label: '风险计算',
        icon: ShieldAlert,
        prompt: '计算当前持仓的波动率、最大回撤、在险价值（VaR）和行业集中度，并指出主要风险敞口',
      },
      {
        label: '收益归因',
        icon: ChartColumn,
        prompt: '对当前持仓本期的超额收益做归因分析，区分行业配置、个股选择和择时的贡献',
      },
    ],
  },
  macro: {
    title: '宏观',
    description: 'Veldscope 全球信号 + GEI/DPI/MEI 评分 + BUY/CASH 决策 + 行业轮动',
    icon: Globe,
    workflowIds: [],
    scenarioIds: ['pillar_macro', 'pillar_hotspot', 'macro_report'],
    toolIds: ['financial-ratio'],
    quickActions: [
      {
        label: '该不该买（BUY/CASH）',
        icon: Compass,
        prompt:
          '根据 Veldscope 全球信号和 GEI/DPI/MEI 评分，判断当前应买入（BUY）还是持币观望（CASH），并说明依据',
      },
      {
        label: '全球宏观报告',
        icon: Globe,
        prompt:
          '帮我撰写全球宏观报告，涵盖主要经济体的增长、通胀、利率和汇率，以及对大类资产的影响',
      },
      {
        label: '行业轮动',
        icon: RefreshCw,
        prompt: '分析当前宏观经济所处的周期阶段和资金流向，指出应超配和低配的行业',
      },
      {
        label: '地缘风险评估',
        icon: ShieldAlert,
        prompt: '评估当前主要地缘风险对能源、产业链和资本市场的影响，并给出对冲思路',
      },
    ],
  },
  'compliance-pub': {
    title: '合规发布',
    description: '内容审查 → 利益冲突 → 信息披露 → 免责声明 → 发布清单，先合规再发布',
    icon: FileCheck,
    workflowIds: ['report_compliance'],
    scenarioIds: [],
    toolIds: [],
    quickActions: [
      {
        label: '研报合规审查',
        icon: FileSearch,
        prompt:
          '帮我审查这份研报是否符合证券法律法规，标出来源不明的数据、夸大或承诺收益的表述和缺失的风险提示',
      },
      {
        label: '免责声明生成',
        icon: FileText,
        prompt: '按证券法律法规为这份研报撰写免责声明，涵盖信息来源、适用对象、风险提示和版权声明',
      },
      {
        label: '信息披露检查',
        icon: ListChecks,
        prompt:
          '按证券法律法规检查研报是否完整披露发布机构、分析师执业信息、发布时间、资料来源和评级标准',
      },
      {
        label: '利益冲突审查',
        icon: Scale,
        prompt:
          '按证券法律法规审查分析师及所在机构与研报标的之间是否存在持股、投行业务等利益冲突，并列出应披露的事项',
      },
    ],
  },
};
