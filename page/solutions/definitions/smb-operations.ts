/*
 * Describes the solution for small businesses: four agents (legal, finance, sales, customer
 * service) and the workflows that pass work between their experts. The workflows are the centre,
 * and slash commands and quick actions start them by workflowId, so an id renamed in one list has
 * to be renamed in the others. Scenarios take another path here: each sends a ready prompt to one
 * expert and starts no workflow. Experts are written as "agent.expert", where the first part is
 * the id of an agent in this definition and the second an id that agent-names.ts can turn into a
 * title.
 */
import { makeAgent } from '../../service/agents.ts';
import { avoids, command, earns, quickAction, rule, saves, scenario, step } from '../build.ts';
import type { SolutionDefinition } from '../records.ts';
import { incomeTaxCalculator, litigationFeeCalculator } from '../shared/tools.ts';

/**
 * The 320x is written by hand from the two numbers beside it: 160 hours are 9600 minutes, and 9600
 * / 30 = 320. Likewise, the times in estimatedTime are repeated at the end of that workflow's
 * description, so change both together. The scenario contract_review shares its id with a workflow
 * but asks the lawyer directly, and the rule complaint-escalation is not tied by id to the
 * workflow complaint_escalation. The command "/合同" is also the beginning of "/合同审查", so only the
 * whole text tells them apart. Changing a workflow name, step label or expert alters the generated
 * service table.
 */
export default {
  id: 'smb-operations',
  name: '中小企业运营方案',
  icon: '🏢',
  color: '#8b5cf6',
  tagline: '四个人的活一个老板搞定，年省 40 万人力成本',
  description:
    '请齐法务、会计、销售和客服四个人，一年工资加社保要 40 万元以上。Kiv 派出四位 AI 专家分担这些日常工作，费用还不到十分之一。',
  entrepreneurPurpose: '一个人管好法务+财务+销售+客服，省下 40 万/年投入业务增长',
  profitMetrics: ['省下 4 个岗位 ≈ 40 万/年', '合同审查避免纠纷损失', '税务筹划年省 3-10 万'],
  valueEquivalent: { humanHours: 160, kivMinutes: 30, acceleration: '320x' },
  localScripts: ['calc_iit', 'calc_vat', 'calc_litigation_fee'],
  knowledgeCache: ['labor_law_basics', 'tax_law_basics'],
  theme: { primary: '263 70% 66%', accent: '263 70% 66%', sidebarBg: '263 15% 7%' },
  enabledTabs: ['chat', 'tools', 'workflows', 'dashboard', 'knowledge-graph'],

  shortName: '中小企业',
  keywords: ['中小企业', '老板', '企业运营', '经营', '行政', '销售客服'],
  agents: [
    makeAgent('legal', 8003, '企业法务专家', '合同审查、劳动法咨询、风险防控'),
    makeAgent('finance', 8002, '企业财务专家', '记账报税、发票管理、财务分析'),
    makeAgent('sales', 8008, '销售顾问', '客户分析、商机评估、话术推荐'),
    makeAgent('cs', 8004, '客服主管', '工单管理、FAQ 维护、满意度提升'),
  ],

  tools: [incomeTaxCalculator(), litigationFeeCalculator()],

  workflows: [
    {
      id: 'monthly_checkup',
      name: '月度经营体检',
      icon: '📊',
      description: '财务、法务、销售、客服四位专家依次检查当月的账目、合同、商机和投诉',
      mode: 'sequential',
      deliverable: '月度经营体检报告：四项结论、问题清单和下月先办的事',
      successCriteria: [
        '收入、毛利和现金余额与上月逐项对比',
        '逾期应收款列到客户和天数',
        '60 天内到期的合同和证照全部列出',
        '每个问题写明负责人和完成日期',
      ],
      steps: [
        step('finance_review', 'finance.finance_accountant', '财务健康诊断', {
          goal: '查清当月利润、现金和应收款的变化',
          successCriteria: [
            '账面余额与银行对账单一致',
            '应收款按 30、60、90 天分段',
            '比上月多花一成以上的费用有说明',
          ],
          profitImpact: saves('砍掉重复和闲置开支，每年约省 2-5 万'),
        }),
        step('legal_review', 'legal.civil_lawyer', '法律风险扫描', {
          goal: '找出合同、用工和证照上的漏洞',
          successCriteria: [
            '没签或已到期的劳动合同逐人列出',
            '对方逾期未履行的合同标出催告期限',
            '许可证到期日和工商年报已核对',
          ],
          profitImpact: avoids('一起用工或合同纠纷，通常要赔 3-20 万'),
        }),
        step('sales_review', 'sales.sales_strategist', '销售漏斗分析', {
          goal: '看清商机卡在哪一步、先跟哪些客户',
          successCriteria: [
            '线索、报价、成交各阶段有转化率',
            '两周没联系的报价客户逐个列出',
            '下月预计成交额写明依据',
          ],
          profitImpact: earns('重新跟进搁置的报价，每月多成交 2-5 万'),
        }),
        step('cs_review', 'cs.cs_consultant', '客服满意度总结', {
          goal: '归纳投诉原因，找出可能流失的客户',
          successCriteria: [
            '投诉按质量、物流、服务归类',
            '首次回复时长与上月对比',
            '两次以上投诉的客户安排回访',
          ],
          profitImpact: earns('留住 3-5 个老客户，一年多收 5-10 万'),
        }),
      ],
      triggerPhrases: ['月度体检', '经营月报', '经营分析'],
    },
    {
      id: 'contract_lifecycle',
      name: '合同全流程',
      icon: '📝',
      description: '法务专家逐条审合同，财务专家再算税负、毛利和回款，决定签不签',
      mode: 'sequential',
      deliverable: '合同审查意见书：风险条款、替换条文和对利润回款的影响',
      successCriteria: [
        '风险条款分高、中、低三级并注明条号',
        '高风险条款都附可直接替换的条文',
        '税率、开票时间和付款节点已核对',
      ],
      steps: [
        step('review', 'legal.civil_lawyer', '合同条款审查', {
          goal: '逐条核对权利义务，标出不利条款',
          successCriteria: [
            '对方营业执照和签字权限已核实',
            '付款、验收、违约三类条款齐全',
            '争议由哪家法院或仲裁委处理已写明',
          ],
          profitImpact: avoids('尾款收不回或被扣违约金，一单 5-20 万'),
        }),
        step('financial_impact', 'finance.finance_accountant', '财务影响分析', {
          goal: '算清这单的税负、毛利和垫资',
          successCriteria: [
            '含税价、不含税价和税率分别列明',
            '扣除税费和账期成本后的毛利率',
            '垫资最多的月份和金额',
          ],
          profitImpact: saves('报价前算准税点和垫资，一单少亏 1-3 万'),
        }),
      ],
      triggerPhrases: ['签合同', '合同全流程', '合同能不能签'],
    },
    {
      id: 'contract_review',
      name: '合同签约审查',
      icon: '📋',
      description: '要素检查→风险条款→财税影响→修改建议（3 天→5 分钟）',
      mode: 'sequential',
      deliverable: '签约审查报告：缺漏要素、高风险条款、税务影响和替代条文',
      steps: [
        step('completeness', 'legal.civil_lawyer', '合同要素完整性检查'),
        step('risk_scan', 'legal.civil_lawyer', '高风险条款识别'),
        step('tax_impact', 'finance.tax_consultant', '财税影响分析'),
        step('suggestions', 'legal.civil_lawyer', '修改建议与替代条款'),
      ],
      triggerPhrases: ['审查合同', '合同风险', '签约前审查'],
      estimatedTime: { human: '3 天', ai: '5 分钟' },
      aiRate: 0.85,
    },
    {
      id: 'monthly_accounting',
      name: '月度记账报税',
      icon: '🧾',
      description: '票据归集→记账凭证→税额计算→申报表（2 天→30 分钟）',
      mode: 'sequential',
      deliverable: '当月记账凭证、科目余额表和增值税、所得税申报表草稿',
      steps: [
        step('collect', 'finance.finance_accountant', '票据归集与分类'),
        step('voucher', 'finance.finance_accountant', '凭证生成'),
        step('tax_calc', 'finance.tax_consultant', '税额计算'),
        step('declaration', 'finance.tax_consultant', '申报表生成'),
      ],
      triggerPhrases: ['记账', '报税', '做账', '增值税申报'],
      estimatedTime: { human: '2 天', ai: '30 分钟' },
      aiRate: 0.8,
    },
    {
      id: 'employee_termination',
      name: '员工辞退方案',
      icon: '🚪',
      description: '合法性评估→补偿金额→通知与交接步骤（2 天→15 分钟）',
      mode: 'parallel',
      deliverable: '辞退方案：解除依据、补偿金计算表、通知书和交接清单',
      steps: [
        step('legality', 'legal.civil_lawyer', '辞退合法性评估'),
        step('compensation', 'legal.civil_lawyer', '补偿金额计算（N/2N）'),
        step('process', 'legal.civil_lawyer', '操作流程建议'),
      ],
      triggerPhrases: ['辞退员工', '开除', '解除劳动合同', '经济补偿金'],
      estimatedTime: { human: '2 天', ai: '15 分钟' },
      aiRate: 0.7,
    },
    {
      id: 'complaint_escalation',
      name: '客诉升级处理',
      icon: '📢',
      description: '投诉分级→法律风险→回复话术和赔付方案（1 天→20 分钟）',
      mode: 'sequential',
      deliverable: '客诉处理方案：责任判断、赔付上限、回复话术和跟进时限',
      steps: [
        step('classify', 'cs.cs_consultant', '投诉分类与严重度评估'),
        step('legal_risk', 'legal.civil_lawyer', '法律风险分析'),
        step('solution', 'cs.cs_consultant', '话术与解决方案生成'),
      ],
      triggerPhrases: ['客户投诉', '12315', '退一赔三', '差评处理'],
      estimatedTime: { human: '1 天', ai: '20 分钟' },
      aiRate: 0.75,
    },
  ],

  scenarios: [
    scenario('contract_review', '合同快审', '📋', {
      expert: 'legal.civil_lawyer',
      prompt: '我要签的合同有哪些风险、哪里要改？请审查我上传的合同，还没上传的话先提醒我。',
      expectedOutcome: '风险条款及条号 + 替换条文 + 签字前要核实的事项',
      profitImpact: avoids('避开合同纠纷，一单 5-20 万'),
    }),
    scenario('tax_question', '税务快问', '🧾', {
      expert: 'finance.tax_consultant',
      prompt: '我公司这个季度要交哪些税？请按纳税人身份、开票收入和员工人数来算，缺什么先问我。',
      expectedOutcome: '税种和计算过程 + 可享受的小微优惠 + 申报截止日',
      profitImpact: saves('用足小微优惠，年省 1-5 万'),
    }),
    scenario('dismiss_plan', '辞退方案', '🚪', {
      expert: 'legal.civil_lawyer',
      prompt: '想辞退一名员工，要赔多少？请按入职时间、月工资和辞退原因来算，缺什么先问我。',
      expectedOutcome: '解除理由是否成立 + 补偿金算式 + 通知和离职手续',
      profitImpact: avoids('避免违法辞退，不必赔双倍补偿'),
    }),
    scenario('customer_value', '客户价值分析', '👤', {
      expert: 'sales.sales_strategist',
      prompt: '客户要求降价，该不该让？请按近一年的销售额、毛利和回款判断，缺什么先问我。',
      expectedOutcome: '近一年毛利和回款 + 让价底线 + 可交换的条件',
      profitImpact: earns('让价有底线，成交率提高一两成'),
    }),
  ],

  slashCommands: [
    command('/个税', '个税计算', '🧾', { toolId: 'iit' }),
    command('/诉讼费', '诉讼费', '⚖️', { toolId: 'litigation-fee' }),
    command('/月报', '月度经营体检', '📊', { workflowId: 'monthly_checkup' }),
    command('/合同', '合同全流程', '📝', { workflowId: 'contract_lifecycle' }),
    command('/辞退', '辞退方案', '🚪', { workflowId: 'employee_termination' }),
    command('/记账报税', '月度记账报税', '🧾', { workflowId: 'monthly_accounting' }),
    command('/合同审查', '合同签约审查', '📋', { workflowId: 'contract_review' }),
    command('/客诉', '客诉升级处理', '📢', { workflowId: 'complaint_escalation' }),
  ],

  quickActions: [
    quickAction('monthly-checkup', '月度体检', '📊', '查账目、合同、商机和投诉，出体检报告', {
      workflowId: 'monthly_checkup',
      cta: '开始体检',
    }),
    quickAction('contract-check', '合同全流程', '📋', '上传合同，得到风险条款和替换条文', {
      workflowId: 'contract_lifecycle',
      cta: '上传审查',
    }),
    quickAction('monthly-tax', '月度记账报税', '🧾', '上传当月票据，生成凭证和申报表草稿', {
      workflowId: 'monthly_accounting',
      cta: '开始报税',
    }),
    quickAction('fire-plan', '辞退方案', '🚪', '填工龄和月薪，算出补偿并列好手续', {
      workflowId: 'employee_termination',
      cta: '生成方案',
    }),
    quickAction('complaint-handle', '客诉处理', '📢', '粘贴投诉内容，得到回复话术和赔付建议', {
      workflowId: 'complaint_escalation',
      cta: '处理投诉',
    }),
  ],

  safetyRules: [
    rule(
      'tax-deadline-guard',
      '报税截止预警',
      '距申报截止日只剩 3 天以内，仍未申报',
      '红色弹窗并推送给老板，报税任务置顶',
    ),
    rule(
      'contract-amount-alert',
      '重大合同警告',
      '合同金额超过月均营收的 50%',
      '标为重大合同，须法务和财务都审过',
    ),
    rule(
      'labor-violation-block',
      '违法辞退拦截',
      '辞退方案的补偿低于法定标准',
      '提示属于违法解除，并给出合法方案',
    ),
    rule(
      'invoice-mismatch',
      '发票差异警告',
      '账面收入与开票金额相差超过 10%',
      '提示发票风险，建议核对进销存',
    ),
    rule(
      'complaint-escalation',
      '客诉升级',
      '投诉涉及市场监管部门、12315 或诉讼',
      '自动升级，由法务和客服共同处理',
    ),
  ],
} satisfies SolutionDefinition;
