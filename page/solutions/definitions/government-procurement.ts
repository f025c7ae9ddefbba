/*
 * Supplies a small solution record for public procurement and bidding, made of three agents and a
 * single bid review scenario, with no tools, commands or workflows of its own.
 */
import { makeAgent } from '../../service/agents.ts';
import { avoids, scenario } from '../build.ts';
import type { SolutionDefinition } from '../records.ts';

/**
 * With `workflows` empty, the scenario has no `workflowId` to quote and names its specialist
 * through `expert` instead. The part before the dot, `legal`, matches the first agent's key, so
 * the two must change together. Empty arrays let code loop over these lists without a null check.
 */
export default {
  id: 'government-procurement',
  name: '政府采购与招投标方案',
  icon: '🏛️',
  color: '#1e40af',
  tagline: '采购合规零失误，标书效率翻 5 倍',
  description: '采购文件审查 + 标书编制 + 报价分析 + 废标风险排查，一站式办完。',
  entrepreneurPurpose: '提高中标率、消除合规风险、缩短投标周期',
  profitMetrics: ['标书编制 3 天→半天', '合规审查自动化', '中标率提升 20%'],

  agents: [
    makeAgent('legal', 8003, '采购合规专家', '招投标法审查、合同条款、质疑投诉'),
    makeAgent('cost', 8007, '造价审核专家', '工程量清单、控制价审核、投标报价分析'),
    makeAgent('finance', 8002, '财务核算专家', '预算编制、资金审核、税务处理'),
  ],

  localScripts: ['calc_cost_estimate', 'calc_cost_fee', 'calc_litigation_fee'],
  knowledgeCache: [],
  theme: { primary: '224 76% 48%', accent: '224 76% 48%' },
  enabledTabs: ['chat', 'tools', 'documents', 'workflows', 'knowledge-graph'],
  tools: [],
  slashCommands: [],
  workflows: [],

  scenarios: [
    scenario('bid_review', '标书审查', '📋', {
      expert: 'legal.civil_lawyer',
      prompt:
        '我们的投标文件会不会被废标？请对照我上传的招标文件和投标文件，还没上传的话先提醒我。',
      expectedOutcome: '实质性条款核对 + 缺漏材料 + 改法',
      profitImpact: avoids('少废一次标，不白花编标费 1-5 万'),
    }),
  ],
} satisfies SolutionDefinition;
