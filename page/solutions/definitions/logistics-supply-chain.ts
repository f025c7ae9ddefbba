/*
 * Describes a logistics solution as one data object with legal, finance and customer-service
 * agents, whose single scenario sends a cargo-damage claim to the legal agent's civil_lawyer
 * expert.
 */
import { makeAgent } from '../../service/agents.ts';
import { avoids, scenario } from '../build.ts';
import type { SolutionDefinition } from '../records.ts';

/**
 * The prompt names the inputs a claim depends on, the waybill, declared value and loss, and asks
 * for missing ones first, so an amount is not worked out from guesses. The prefix of expert must
 * stay equal to a role in agents.
 */
export default {
  id: 'logistics-supply-chain',
  name: '物流与供应链管理方案',
  icon: '🚛',
  color: '#0f766e',
  tagline: '物流成本降 15%，供应链可视化实时追踪',
  description: '运输合同审查 + 物流成本核算 + 供应链合规 + 货损索赔全链路。',
  entrepreneurPurpose: '降低物流成本、提升供应链可视性、减少货损纠纷',
  profitMetrics: ['运输成本降低 15%', '合同审查自动化', '货损索赔处理 3 天→3 小时'],

  agents: [
    makeAgent('legal', 8003, '物流法务专家', '运输合同、货损索赔、国际贸易法'),
    makeAgent('finance', 8002, '物流财务专家', '运费核算、关税计算、成本分析'),
    makeAgent('cs', 8004, '物流客服专家', '货物追踪、异常处理、客户沟通'),
  ],

  localScripts: ['calc_iit', 'calc_vat', 'calc_litigation_fee'],
  knowledgeCache: [],
  theme: { primary: '173 80% 26%', accent: '173 80% 26%' },
  enabledTabs: ['chat', 'tools', 'workflows', 'dashboard', 'knowledge-graph'],
  tools: [],
  slashCommands: [],
  workflows: [],

  scenarios: [
    scenario('damage_claim', '货损索赔', '📦', {
      expert: 'legal.civil_lawyer',
      prompt: '货在路上损坏了，能向承运人要多少？请按运单、保价情况和损失金额来算，缺什么先问我。',
      expectedOutcome: '责任归谁 + 按到货地市价算的赔款 + 索赔函',
      profitImpact: avoids('签收时留好证据，一车追回 1-10 万'),
    }),
  ],
} satisfies SolutionDefinition;
