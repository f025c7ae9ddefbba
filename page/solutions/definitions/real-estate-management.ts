/*
 * Describes the real estate and property solution as plain data: three agents, display texts, and
 * one lease review scenario that goes straight to legal.civil_lawyer. Tools, slash commands and
 * workflows are empty lists rather than left out, because resolveOrchestrationProfile and the
 * generated-table test call array methods on tools and workflows without a check.
 */
import { makeAgent } from '../../service/agents.ts';
import { avoids, scenario } from '../build.ts';
import type { SolutionDefinition } from '../records.ts';

/**
 * page/solutions/index.ts finds this default export by its path, so the file name must equal an
 * entry in ORDER; a definition without such an entry is dropped silently. With three kinds of
 * agent, no tools and no safety rules, the derived badges are "3 Agent 协作", "模型路由", "QA Loop" and
 * "审计轨迹".
 */
export default {
  id: 'real-estate-management',
  name: '房地产经纪与物业方案',
  icon: '🏘️',
  color: '#9333ea',
  tagline: '经纪人产能翻 3 倍，物业投诉处理效率提升 80%',
  description: '房产交易合规 + 租赁管理 + 物业收费核算 + 业主纠纷处理，一站式服务。',
  entrepreneurPurpose: '提升经纪人人效和物业服务满意度，降低纠纷成本',
  profitMetrics: ['合同审查 2h→5min', '物业投诉响应提速 80%', '纠纷赔偿降低 50%'],

  agents: [
    makeAgent('legal', 8003, '房产法务专家', '买卖合同、租赁纠纷、物业管理法'),
    makeAgent('finance', 8002, '房产财务专家', '佣金结算、物业收费、税务处理'),
    makeAgent('cs', 8004, '物业客服专家', '业主投诉、报修工单、满意度管理'),
  ],

  localScripts: ['calc_iit', 'calc_litigation_fee'],
  knowledgeCache: [],
  theme: { primary: '270 70% 55%', accent: '270 70% 55%' },
  enabledTabs: ['chat', 'tools', 'workflows', 'dashboard', 'knowledge-graph'],
  tools: [],
  slashCommands: [],
  workflows: [],

  scenarios: [
    scenario('lease_review', '租赁合同审查', '📋', {
      expert: 'legal.civil_lawyer',
      prompt: '我要签的租约有哪些风险？请审查我上传的合同，还没上传的话先提醒我。',
      expectedOutcome: '押金与免租期 + 提前退租责任 + 改法',
      profitImpact: avoids('退租时少争押金和装修费 1-10 万'),
    }),
  ],
} satisfies SolutionDefinition;
