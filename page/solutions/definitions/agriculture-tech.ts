/*
 * Describes a small advisory service for farming as plain data: two agents, for finance and for
 * legal matters, and one ready-made question about subsidies. With no workflows to name, the
 * scenario goes straight to an expert, "finance.tax_consultant", whose first half matches the
 * finance agent.
 */
import { makeAgent } from '../../service/agents.ts';
import { earns, scenario } from '../build.ts';
import type { SolutionDefinition } from '../records.ts';

/**
 * `tools`, `slashCommands` and `workflows` are written out as empty lists, while `quickActions`,
 * `safetyRules` and `valueEquivalent` are left out altogether; `satisfies` accepts that, so code
 * reading those three must cope with undefined. Finance stands first among the agents and is
 * therefore what `getPrimaryAgent` returns.
 */
export default {
  id: 'agriculture-tech',
  name: '农业技术服务方案',
  icon: '🌾',
  color: '#15803d',
  tagline: '农技推广效率翻 3 倍，补贴申报零遗漏',
  description: '种养技术咨询 + 补贴政策匹配 + 农产品合规 + 财务核算，一站式服务。',
  entrepreneurPurpose: '扩大服务覆盖面、提高补贴获取率、降低合规风险',
  profitMetrics: ['技术咨询效率翻 3 倍', '补贴命中率提升 40%', '合规审查自动化'],

  agents: [
    makeAgent('finance', 8002, '农业财税专家', '农产品税收优惠、补贴申报、成本核算'),
    makeAgent('legal', 8003, '农业合规专家', '土地法、农产品质量安全、合同管理'),
  ],

  localScripts: ['calc_iit', 'calc_vat'],
  knowledgeCache: [],
  theme: { primary: '142 72% 29%', accent: '142 72% 29%' },
  enabledTabs: ['chat', 'tools', 'workflows', 'knowledge-graph'],
  tools: [],
  slashCommands: [],
  workflows: [],

  scenarios: [
    scenario('subsidy_match', '补贴政策匹配', '💰', {
      expert: 'finance.tax_consultant',
      prompt: '我能领哪些农业补贴？请按种养品种、面积和所在县市来查，缺什么先问我。',
      expectedOutcome: '可申报的补贴 + 每项金额 + 申报截止日',
      profitImpact: earns('种粮、农机补贴报全，多领 1-5 万'),
    }),
  ],
} satisfies SolutionDefinition;
