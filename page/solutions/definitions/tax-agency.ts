/*
 * Describes the solution for tax agencies, which works through two calculators and two scenarios
 * rather than workflows. A filing question goes to the finance agent's tax consultant, and a tax
 * bureau inquiry goes to the legal agent's lawyer. The slash commands open the calculators, which
 * come ready-made from the shared tools, so the toolId values have to match the ids set there.
 */
import { makeAgent } from '../../service/agents.ts';
import { avoids, command, saves, scenario } from '../build.ts';
import type { SolutionDefinition } from '../records.ts';
import { incomeTaxCalculator, vatCalculator } from '../shared/tools.ts';

/**
 * With workflows empty, this solution adds a row to the generated solutions table but none to the
 * workflows table. It also declares no safety rules, so its third derived badge is "QA Loop"
 * instead of "合规护栏", and its two kinds of agent give "2 Agent 协作". The theme colours are bare hue,
 * saturation and lightness values, kept apart from the hex color; only the latter reaches the
 * generated table.
 */
export default {
  id: 'tax-agency',
  name: '税务代理方案',
  icon: '🧾',
  color: '#b45309',
  tagline: '税务师人效翻 3 倍，涉税风险零遗漏',
  description: '代理记账 + 纳税申报 + 汇算清缴 + 税务稽查应对 + 税务筹划全链路。',
  entrepreneurPurpose: '同样团队服务 3 倍客户，每个客户税务风险零遗漏',
  profitMetrics: ['申报效率翻 3 倍', '汇算清缴 3 天→半天', '稽查风险提前预警'],
  localScripts: ['calc_iit', 'calc_vat'],
  knowledgeCache: ['tax_law_basics'],
  theme: { primary: '28 80% 35%', accent: '28 80% 35%' },
  enabledTabs: ['chat', 'tools', 'workflows', 'dashboard', 'knowledge-graph'],

  agents: [
    makeAgent('finance', 8002, '税务代理专家', '纳税申报、汇算清缴、税务筹划、稽查应对'),
    makeAgent('legal', 8003, '税法合规专家', '税务行政复议、税务争议、合规审查'),
  ],

  tools: [incomeTaxCalculator(), vatCalculator()],

  workflows: [],

  scenarios: [
    scenario('tax_filing', '纳税申报', '📊', {
      expert: 'finance.tax_consultant',
      prompt: '客户这个季度要申报哪些税？请按纳税人身份、开票额和员工人数来算，缺什么先问我。',
      expectedOutcome: '税种和税额 + 能享受的减免 + 申报截止日',
      profitImpact: saves('50 户的季度申报，省 8-10 个工作日'),
    }),
    scenario('audit_defense', '稽查应对', '🛡️', {
      expert: 'legal.civil_lawyer',
      prompt: '税务局来询问，客户该怎么回复？请按通知书列的疑点和账上的情况分析，缺什么先问我。',
      expectedOutcome: '疑点核查 + 情况说明 + 补税和滞纳金测算',
      profitImpact: avoids('立案前查清补税，一户少罚 2-20 万'),
    }),
  ],

  slashCommands: [
    command('/个税', '个税计算', '🧾', { toolId: 'iit' }),
    command('/VAT', 'VAT 計算', '📊', { toolId: 'vat' }),
  ],
} satisfies SolutionDefinition;
