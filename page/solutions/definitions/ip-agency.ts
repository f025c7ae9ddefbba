/*
 * Describes an IP agency solution as one plain data object: two agents built by makeAgent and a
 * single prior-art scenario addressed to the legal agent's civil_lawyer expert, while tools,
 * commands and workflows are empty lists.
 */
import { makeAgent } from '../../service/agents.ts';
import { earns, scenario } from '../build.ts';
import type { SolutionDefinition } from '../records.ts';

/**
 * The scenario's expert string begins with a role from agents, so renaming 'legal' means changing
 * both. color and theme.primary are the same blue in two notations, #0369a1 and HSL 201 96% 32%,
 * so edit them together.
 */
export default {
  id: 'ip-agency',
  name: '知识产权代理方案',
  icon: '💡',
  color: '#0369a1',
  tagline: '专利代理效率翻 5 倍，驳回率降到最低',
  description: '专利检索 + 撰写辅助 + 商标注册 + 侵权分析 + 年费管理，一站式代理。',
  entrepreneurPurpose: '提高代理人产能和客户服务质量，降低驳回率',
  profitMetrics: ['专利检索 2 天→30min', '权利要求撰写效率翻 5 倍', '驳回率降低 30%'],

  agents: [
    makeAgent('legal', 8003, '专利代理专家', '前案检索、可专利性评估、权利要求撰写、FTO 分析'),
    makeAgent('finance', 8002, '代理财务专家', '代理费核算、年费管理、发票处理'),
  ],

  localScripts: ['calc_litigation_fee', 'calc_iit'],
  knowledgeCache: [],
  theme: { primary: '201 96% 32%', accent: '201 96% 32%' },
  enabledTabs: ['chat', 'tools', 'documents', 'workflows', 'knowledge-graph'],
  tools: [],
  slashCommands: [],
  workflows: [],

  scenarios: [
    scenario('patent_search', '前案检索', '🔍', {
      expert: 'legal.civil_lawyer',
      prompt: '我的技术方案有人申请过专利吗？请按要解决的问题和关键结构检索，缺什么先问我。',
      expectedOutcome: '对比文件 + 新颖性判断 + 权利要求建议',
      profitImpact: earns('检索缩到半小时，每月多接 3-5 件'),
    }),
  ],
} satisfies SolutionDefinition;
