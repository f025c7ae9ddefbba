/*
 * Holds the fixed table from which the graph and both agent lists are made. buildKnowledgeGraph
 * turns each entry into an agent node with its categories, linked rules and solutions, while
 * agentSummaries uses the counts as they stand. The order of the entries is the order of the rows
 * on the page and of the nodes in the graph. Colours come from AGENT_COLORS, which the canvas
 * reads too, so a list row and its agent's node match.
 */
import { AGENT_COLORS } from './canvas/graph.ts';

/**
 * The counts are written by hand and not derived from the lists below them. Adding a link or a
 * category therefore changes the graph but none of the totals on the page.
 */
interface AgentKnowledgeEntry {
  /**
   * Has to be unique, as it is part of every node id and decides which nodes are dimmed. It is
   * also the key by which the canvas finds the agent's colour: renamed here but not in
   * AGENT_COLORS, the agent's node falls back to the general agent colour.
   */
  id: string;
  /**
   * Labels the agent's node and its rows, and begins the label of its solution node, as in '财务方案'.
   */
  name: string;
  /**
   * Used by the lists only; the canvas looks the colour up by id instead of reading this field.
   */
  color: string;
  /** Knowledge documents. */
  mdCount: number;
  /**
   * May exceed the number of linked rules: finance counts 19 but links 5, and only those 5 become
   * nodes. The agent's node takes mdCount + ruleCount as its refCount, 122 for finance.
   */
  ruleCount: number;
  /**
   * With 0, as for hr, no solution node is made. Any higher number still gives a single node, with
   * the count as its refCount.
   */
  solutionCount: number;
  /**
   * Each becomes a knowledge node, even if no file refers to it. A name may recur under another
   * agent but not within one entry, where the repeat would add a second edge to the same node.
   */
  categories: string[];
  /**
   * File names serve only to find a category through matchKnowledgeCategory; they never become
   * nodes. A file listed under two rules counts for both, as '02_corporate_income_tax' does. A
   * rule's name has to be unique within its entry because its node id is built from it, and it
   * normally starts with the agent's id, which is cut from the label.
   */
  ruleKnowledgeLinks: { rule: string; knowledgeFiles: string[] }[];
}

/** What stands behind each kind of agent. */
export const agentKnowledgeCatalog: AgentKnowledgeEntry[] = [
  {
    id: 'finance',
    name: '财务',
    color: AGENT_COLORS.finance,
    mdCount: 103,
    ruleCount: 19,
    solutionCount: 2,
    categories: ['VAT', '企业所得税', '个税', '会计准则', '审计', '税务筹划', '社保', '发票'],
    ruleKnowledgeLinks: [
      {
        rule: 'finance_tax_rates',
        knowledgeFiles: [
          '01_vat_rules',
          '02_corporate_income_tax',
          '04_iit_rules',
          '09_tax_planning_part1',
        ],
      },
      {
        rule: 'finance_deduction_limits',
        knowledgeFiles: [
          '02_corporate_income_tax',
          '09_tax_planning_part1',
          '10_tax_planning_part2',
        ],
      },
      {
        rule: 'finance_social_insurance',
        knowledgeFiles: ['06_social_insurance', '07_housing_fund'],
      },
      {
        rule: 'finance_voucher_workflow',
        knowledgeFiles: ['11_accounting_standards', '12_financial_statements'],
      },
      {
        rule: 'finance_financial_ratios',
        knowledgeFiles: ['12_financial_statements', '13_financial_analysis'],
      },
    ],
  },
  {
    id: 'legal',
    name: '法律',
    color: AGENT_COLORS.legal,
    mdCount: 79,
    ruleCount: 12,
    solutionCount: 2,
    categories: ['合同', '劳动', '侵权', '婚姻', '交通', '刑事', '行政', '诉讼程序'],
    ruleKnowledgeLinks: [
      {
        rule: 'legal_litigation_fee',
        knowledgeFiles: ['05_litigation_procedures', '31_litigation_practice'],
      },
      { rule: 'legal_labor_calc', knowledgeFiles: ['03_labor_law', '42_labor_nonlitigation'] },
      { rule: 'legal_compensation', knowledgeFiles: ['03_labor_law', '04_tort_liability'] },
      {
        rule: 'legal_statute_of_limitations',
        knowledgeFiles: ['01_civil_code_general', '05_litigation_procedures'],
      },
    ],
  },
  {
    id: 'cost',
    name: '造价',
    color: AGENT_COLORS.cost,
    mdCount: 15,
    ruleCount: 7,
    solutionCount: 1,
    categories: ['定额', '取费', '清单', '材料调差', '变更签证'],
    ruleKnowledgeLinks: [
      { rule: 'cost_fee_rates', knowledgeFiles: ['01_gb50500', '02_quota_rules'] },
      { rule: 'cost_tax_calc', knowledgeFiles: ['03_construction_tax', '01_gb50500'] },
    ],
  },
  {
    id: 'pulmonary',
    name: '肺科',
    color: AGENT_COLORS.pulmonary,
    mdCount: 12,
    ruleCount: 7,
    solutionCount: 1,
    categories: ['COPD', '哮喘', '肺炎', '肺功能', '呼吸机', '药物'],
    ruleKnowledgeLinks: [
      { rule: 'pulmonary_scoring', knowledgeFiles: ['01_copd_guidelines', '02_asthma_guidelines'] },
      {
        rule: 'pulmonary_drug_dosing',
        knowledgeFiles: ['05_pharmacology', '06_drug_interactions'],
      },
    ],
  },
  {
    id: 'cs',
    name: '客服',
    color: AGENT_COLORS.cs,
    mdCount: 32,
    ruleCount: 10,
    solutionCount: 2,
    categories: ['工单', 'SLA', '质检', 'AI分类', '投诉', '话术'],
    ruleKnowledgeLinks: [
      { rule: 'cs_sla_standards', knowledgeFiles: ['01_sla_design', '02_ticket_workflow'] },
      {
        rule: 'cs_quality_scoring',
        knowledgeFiles: ['03_quality_management', '04_ai_classification'],
      },
    ],
  },
  {
    id: 'hr',
    name: '人力',
    color: AGENT_COLORS.hr,
    mdCount: 10,
    ruleCount: 6,
    solutionCount: 0,
    categories: ['招聘', '绩效', '薪酬', '劳动法', '培训'],
    ruleKnowledgeLinks: [
      { rule: 'hr_compensation_rules', knowledgeFiles: ['01_labor_law_basics', '03_compensation'] },
    ],
  },
  {
    id: 'invest',
    name: '投资',
    color: AGENT_COLORS.invest,
    mdCount: 32,
    ruleCount: 12,
    solutionCount: 1,
    categories: ['宏观', '行业', '个股', '估值', '风控', 'AI产业链'],
    ruleKnowledgeLinks: [
      { rule: 'invest_torva_factors', knowledgeFiles: ['01_torva_framework', '02_valuation'] },
      { rule: 'invest_risk_control', knowledgeFiles: ['03_risk_management', '04_portfolio'] },
      { rule: 'invest_signal_fusion', knowledgeFiles: ['05_quant_signals', '01_torva_framework'] },
    ],
  },
  {
    id: 'sales',
    name: '销售',
    color: AGENT_COLORS.sales,
    mdCount: 8,
    ruleCount: 7,
    solutionCount: 1,
    categories: ['线索', 'Pipeline', '报价', '异议处理', 'CRM'],
    ruleKnowledgeLinks: [
      { rule: 'sales_lead_scoring', knowledgeFiles: ['01_qualification', '02_pipeline'] },
    ],
  },
  {
    id: 'growth',
    name: '增长',
    color: AGENT_COLORS.growth,
    mdCount: 11,
    ruleCount: 10,
    solutionCount: 1,
    categories: ['激活', '留存', 'A/B测试', '内容', '渠道', 'ROI'],
    ruleKnowledgeLinks: [
      { rule: 'growth_activation_triggers', knowledgeFiles: ['01_activation', '02_retention'] },
      { rule: 'growth_campaign_rules', knowledgeFiles: ['03_campaigns', '04_channels'] },
    ],
  },
  {
    id: 'education',
    name: '教育',
    color: AGENT_COLORS.education,
    mdCount: 36,
    ruleCount: 14,
    solutionCount: 2,
    categories: ['留学', 'K12', '考试', '备考', '职业资格', '培训'],
    ruleKnowledgeLinks: [
      { rule: 'edu_exam_score_conversion', knowledgeFiles: ['01_ielts', '02_toefl'] },
      { rule: 'edu_cert_requirements', knowledgeFiles: ['05_certifications', '06_med_education'] },
    ],
  },
  {
    id: 'insurance_cs',
    name: '保险',
    color: AGENT_COLORS.insurance_cs,
    mdCount: 10,
    ruleCount: 6,
    solutionCount: 1,
    categories: ['理赔', '核赔', '合规', '续保', '车险'],
    ruleKnowledgeLinks: [
      { rule: 'claims_workflow', knowledgeFiles: ['01_claims_process', '02_assessment'] },
      { rule: 'compliance_rules', knowledgeFiles: ['03_regulatory', '04_anti_fraud'] },
    ],
  },
];
