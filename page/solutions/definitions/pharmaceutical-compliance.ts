/*
 * Builds one static solution definition, in which a single scenario goes straight to a legal
 * expert because no workflows are declared.
 */
import { makeAgent } from '../../service/agents.ts';
import { avoids, scenario } from '../build.ts';
import type { SolutionDefinition } from '../records.ts';

/**
 * `satisfies` checks the object's shape but keeps its own inferred type. The part before the dot
 * in `legal.civil_lawyer` matches the `legal` agent declared here, so the two change together.
 * With `workflows` empty, a scenario here has no local workflow id to name.
 */
export default {
  id: 'pharmaceutical-compliance',
  name: '医药合规方案',
  icon: '💊',
  color: '#059669',
  tagline: '注册申报效率翻 3 倍，GMP 合规零死角',
  description: '药品注册 + GMP 合规 + 药物警戒 + 医药财税 + 合同审查全链路。',
  entrepreneurPurpose: '加速药品注册上市、确保合规零失误、降低监管风险',
  profitMetrics: ['注册文件编写加速 3 倍', 'GMP 偏差处理效率提升 70%', '合规审查自动化'],

  agents: [
    makeAgent('legal', 8003, '医药法规专家', '药品注册法、GMP 合规、药物警戒、临床试验法规'),
    makeAgent('finance', 8002, '医药财务专家', '研发费加计扣除、药品定价、成本核算'),
  ],

  localScripts: ['calc_iit', 'calc_vat'],
  knowledgeCache: [],
  theme: { primary: '160 84% 39%', accent: '160 84% 39%' },
  enabledTabs: ['chat', 'tools', 'documents', 'workflows', 'knowledge-graph'],
  tools: [],
  slashCommands: [],
  workflows: [],

  scenarios: [
    scenario('gmp_check', 'GMP 合规检查', '✅', {
      expert: 'legal.civil_lawyer',
      prompt: '我们的 GMP 整改过得了复查吗？请按缺陷清单和整改记录核对，缺什么先问我。',
      expectedOutcome: '缺陷分级 + 对应的 GMP 条款 + CAPA 整改表',
      profitImpact: avoids('少一次停产整改，避免损失 50-300 万'),
    }),
  ],
} satisfies SolutionDefinition;
