/*
 * Describes four legal task pages as plain data, with no logic of its own. Each entry is keyed by
 * the id of a tab and gives the page its heading, the ids of the workflows, scenarios and
 * calculators it may offer, and ready-made questions for the chat. Those ids are plain strings, so
 * a misspelt one passes the type check, and so does a misspelt key. An icon is passed as the
 * component itself, not as an element, which leaves its size and look to whatever renders it.
 */
import {
  Calculator,
  CalendarClock,
  ChartColumn,
  FilePen,
  FileSearch,
  FileText,
  FolderPlus,
  Gavel,
  HandCoins,
  Hourglass,
  Mail,
  Mic,
  Receipt,
  Search,
  Shield,
  Speech,
} from 'lucide-react';
import type { TaskPageDefinitions } from './records.ts';

/**
 * The key also picks the panel in TaskOverview: cases, contracts and billing have one there and
 * legal-docs has none, so renaming a key here alone would silently drop its panel. An empty id
 * list leaves its section out. For law-firm, legal-docs names a scenario but no workflow or tool,
 * so its page has 我要... and 常用场景 and nothing for 完整流程 or 计算器. 新建案件 is the one action here that
 * must not continue the open conversation.
 */
export const legalTasks: TaskPageDefinitions = {
  cases: {
    title: '案件管理',
    description: '立案 → 举证 → 开庭 → 判决 → 执行，关键期限自动提醒',
    icon: Gavel,
    workflowIds: ['case_management'],
    scenarioIds: ['case_assess', 'statute_check'],
    toolIds: ['compensation', 'litigation-fee', 'statute-check'],
    quickActions: [
      {
        label: '新建案件',
        icon: FolderPlus,
        prompt:
          '我要新建一个案件。请先问清当事人、案由、诉讼请求、管辖法院和现有证据，再列出立案所需材料',
        isNewMatter: true,
      },
      {
        label: '分析案情',
        icon: Search,
        prompt: '分析本案的法律关系、争议焦点和举证责任，评估证据强弱并提出诉讼策略',
      },
      {
        label: '计算赔偿',
        icon: Calculator,
        prompt: '计算本案可主张的赔偿金额，逐项列明计算标准、计算过程和法律依据',
      },
      {
        label: '查诉讼时效',
        icon: Hourglass,
        prompt: '核查本案诉讼时效的起算日和届满日，并判断是否存在中止、中断事由',
      },
      {
        label: '庭审转写',
        icon: Mic,
        prompt: '帮我转写这场诉讼的庭审录音，区分发言人，并提取争议焦点、质证意见和对方自认的事实',
      },
    ],
  },
  contracts: {
    title: '合同管理',
    description: '合同审查 → 风险标注 → 修改建议 → 到期跟踪，高风险条款逐条标出',
    icon: FilePen,
    workflowIds: ['contract_lifecycle'],
    scenarioIds: [],
    toolIds: ['compensation', 'litigation-fee'],
    quickActions: [
      {
        label: '审查合同',
        icon: FileSearch,
        prompt: '帮我逐条审查这份合同，标出风险条款和缺失条款，并给出修改建议及法律依据',
      },
      {
        label: '起草合同',
        icon: FilePen,
        prompt: '帮我起草一份合同，请先向我确认合同类型、我方立场、标的、价款、履行期限和违约责任',
      },
      {
        label: '违约金计算',
        icon: Calculator,
        prompt: '根据合同约定计算违约金，并评估是否过分高于实际损失、有无被法院调减的可能',
      },
      {
        label: '合同到期提醒',
        icon: CalendarClock,
        prompt:
          '梳理合同的到期日、续约通知期限和付款节点，按时间先后列出提醒清单，并注明逾期的违约责任',
      },
    ],
  },
  'legal-docs': {
    title: '法律文书',
    description: '律师函、起诉状、答辩状、代理词 — AI 起草初稿，律师审核定稿',
    icon: FileText,
    workflowIds: [],
    scenarioIds: ['demand_letter'],
    toolIds: [],
    quickActions: [
      {
        label: '起草律师函',
        icon: Mail,
        prompt: '帮我起草一份律师函，写明事实经过、法律依据、我方要求和履行期限',
      },
      {
        label: '起诉状',
        icon: FileText,
        prompt: '起草一份民事起诉状，列明当事人信息、诉讼请求、事实与理由，并附证据清单',
      },
      {
        label: '答辩状',
        icon: Shield,
        prompt: '针对原告的诉讼请求起草一份民事答辩状，从程序、事实和法律适用三方面逐项答辩',
      },
      {
        label: '代理词',
        icon: Speech,
        prompt: '根据庭审情况撰写诉讼代理词，围绕争议焦点，结合证据和法律规定发表代理意见',
      },
    ],
  },
  billing: {
    title: '收费管理',
    description: '诉讼费计算、律师费报价、客户账单、代收代付台账，收支一目了然',
    icon: HandCoins,
    workflowIds: [],
    scenarioIds: ['case_cost'],
    toolIds: ['litigation-fee', 'compensation'],
    quickActions: [
      {
        label: '计算诉讼费',
        icon: Calculator,
        prompt: '根据诉讼标的额计算案件受理费和保全费，并列出分段计算过程',
      },
      {
        label: '律师费报价',
        icon: HandCoins,
        prompt:
          '请根据案件类型和标的额拟定含税的代理费报价，分列计时收费、按比例收费和风险代理三种方案，并提示不得风险代理的情形',
      },
      {
        label: '生成客户账单',
        icon: Receipt,
        prompt:
          '帮我生成含税的客户账单，分列律师费、工时明细、代垫费用、已开发票、已收款和应付余额',
      },
      {
        label: '本月创收统计',
        icon: ChartColumn,
        prompt: '按律师和案件类型统计本月营收，列出已开发票、已收、待收和逾期款项',
      },
    ],
  },
};
