/*
 * Describes a solution that layers audits, contract scans, VAT drafts and payroll checks over an
 * existing ERP, as one data object built at module load. Small step builders fix who performs a
 * workflow step, so the workflows read as ordered lists of label and description. In each workflow
 * the specialists read and analyse first, then one human step comes just before the final output,
 * so a person has decided before the report or export is produced. Commands and quick actions
 * start these workflows by id. The minimum-wage table feeds the city choices of the payroll tool.
 */
import { MINIMUM_WAGES } from '#bridge/rules/minimum-wages.ts';
import { makeAgent } from '../../service/agents.ts';
import { field, optionalField, quickAction, select } from '../build.ts';
import type { SolutionDefinition } from '../records.ts';

/**
 * Returns a fresh step object for the finance agent's accountant on each call. The parentheses are
 * needed: without them the braces would be read as a function body instead of an object. as const
 * keeps agent and expert as literal types, so they are not widened to string when checked against
 * SolutionDefinition, while label and description stay ordinary strings.
 */
const byAccountant = (label: string, description: string) =>
  ({ agent: 'finance', expert: 'finance_accountant', label, description }) as const;

/**
 * Shares the finance agent with byAccountant and differs only in the expert, so one workflow can
 * move between the two without changing agent. The financial audit does this: its accountant steps
 * hand over to the tax adviser for comparing declared with booked tax, and the accountant later
 * writes the report.
 */
const byTaxAdviser = (label: string, description: string) =>
  ({ agent: 'finance', expert: 'tax_consultant', label, description }) as const;

/**
 * Covers the automated steps of the contract scan. Scoring must come before sorting, and sorting
 * before the push to legal, because each uses the previous result: RED contracts come first, and
 * within one level the larger amount leads, so a RED contract of 500,000 is listed ahead of a RED
 * one of 200,000.
 */
const byContractReviewer = (label: string, description: string) =>
  ({ agent: 'legal', expert: 'contract_reviewer', label, description }) as const;

/**
 * Used for the payroll check, where personal data is masked in the very first step, before later
 * steps work on the records. The individual income tax step in that workflow goes to byTaxAdviser
 * instead, so the workflow crosses from the hr agent to finance and back.
 */
const byHr = (label: string, description: string) =>
  ({ agent: 'hr', expert: 'hr_consultant', label, description }) as const;

/**
 * Marks a step that a person decides. It carries mode 'hitl' and deliberately has no agent or
 * expert key, unlike the other builders, so code reading these steps cannot assume that agent is
 * present. Keep such a step ahead of the final report or export; moved after it, the output would
 * be written before anyone had confirmed the findings.
 */
const byPerson = (label: string, description: string) =>
  ({ label, description, mode: 'hitl' }) as const;

/**
 * City options are computed once at load: an entry keyed 'a' with city 'A' and wage 2000 becomes
 * the value 'a' and the label 'A（最低工资 2000 元）', so wage changes made to the table later in the run
 * do not reach the labels. For VAT, output 130,000, input 100,000, carryover 10,000 and
 * transfer-out 5,000 leave 105,000 deductible and 25,000 payable by the usual arithmetic; the last
 * two inputs default to 0. 200 hours against 60 minutes gives 200x. The id salary-check names both
 * a tool and a quick action, so rename them separately.
 */
export default {
  id: 'legacy-erp-ai',
  name: '遗留系统 AI 化',
  icon: '🔌',
  color: '#475569',
  tagline: '给用了多年的国产 ERP 加一层 AI，从老数据里查出错账和风险，系统不用换',
  description:
    '用只读连接器接上三种常用 ERP，由财务、法务、人力三方专家一起判断，做好账务审计、合同批量扫描、增值税申报底稿和薪酬合规核查；ERP 本身不作任何改动，三天的活两小时做完。',
  entrepreneurPurpose: 'ERP 的代码一行不改，上面加一层 AI，替你查账、审合同、核工资',
  profitMetrics: [
    '财务审计：3 天→2 小时，每次少付外聘审计费 3-8 万',
    '合同扫描：5 天→30 分钟，高风险合同漏检降到 0',
    '增值税底稿：1 天→20 分钟，差错率低于 0.5%',
    '薪酬核查：2 天→15 分钟，不因少发加班费输掉仲裁',
  ],
  valueEquivalent: { humanHours: 200, kivMinutes: 60, acceleration: '200x' },

  agents: [
    makeAgent('finance', 8002, '企业财务', '财务审计 / 增值税申报 / 成本核算 / 税务分析'),
    makeAgent('legal', 8003, '企业法务', '合同风险评分 / 合规审查 / 纠纷处理'),
    makeAgent('hr', 8010, '人力资源', '薪酬合规 / 社保核查 / 加班费审查'),
    makeAgent('cost', 8007, '造价成本', '工程成本审计 / 采购价格分析'),
  ],

  tools: [
    {
      id: 'vat-calc',
      type: 'calculator',
      name: '增值税应纳税额计算',
      icon: '🧾',
      agent: 'finance',
      apiPath: '/api/finance/calc/vat',
      description: '算出本期应纳税额、实际抵扣的进项税和期末留抵税额',
      fields: [
        field('currency', 'output_tax', '销项税额（元）'),
        field('currency', 'input_tax', '可抵扣进项税额（元）'),
        optionalField('currency', 'carryover', '上期留抵税额（元）', { default: 0 }),
        optionalField('currency', 'transfer_out', '进项税额转出（元）', { default: 0 }),
      ],
    },
    {
      id: 'salary-check',
      type: 'calculator',
      name: '薪酬合规快查',
      icon: '💰',
      agent: 'hr',
      apiPath: '/api/hr/calc/salary-compliance',
      description: '核对月薪是否够最低工资、社保基数是否足额，并算出应付加班费',
      fields: [
        select(
          'city',
          '所在城市',
          Object.entries(MINIMUM_WAGES).map(([value, { city, wage }]) => [
            value,
            `${city}（最低工资 ${wage} 元）`,
          ]),
        ),
        field('currency', 'base_salary', '基本月薪（元）'),
        optionalField('number', 'overtime_h', '本月加班小时数', { default: 0 }),
        field('currency', 'si_base', '社保缴费基数（元）'),
      ],
    },
  ],

  workflows: [
    {
      id: 'finance_smart_audit',
      name: '财务智能审计',
      description: '从 ERP 读凭证和余额→找异常→核准则→对税务→财务总监批准→出审计底稿',
      steps: [
        byAccountant('ERP 数据拉取', '从 ERP 读出本期记账凭证和科目余额表'),
        byAccountant('异常检测', '找出异常大额、账账不符的科目和长期未核销的往来款'),
        byAccountant('合规核查', '对照企业会计准则，检查收入确认、费用跨期和减值计提'),
        byTaxAdviser('税务分析', '核对增值税、企业所得税的申报数与账面数'),
        byPerson('人工审批', '财务总监逐条批准审计结论'),
        byAccountant('报告生成', '生成审计底稿（XLSX 和 PDF），每条结论注明凭证号'),
      ],
    },
    {
      id: 'contract_risk_scan',
      name: '合同风险批量扫描',
      description: '从 ERP 读合同清单→逐份打分→按等级排序→法务审批→出风险报告',
      steps: [
        byContractReviewer('合同列表拉取', '从 ERP 读出本期签订的采购和销售合同清单'),
        byContractReviewer('批量风险评分', '所有合同同时审查，按付款、违约和担保条款打分'),
        byContractReviewer('风险排序', '按 RED、YELLOW、GREEN 三级排序，同级的金额大者在前'),
        byContractReviewer('高风险推送', '把 RED 合同推送到法务审批队列，附问题条款的条号'),
        byPerson('法务审批', '法务逐份确认高风险合同改条款、签补充协议还是停止履行'),
        byContractReviewer('汇总报告', '出具本期合同风险报告，列明各级份数和涉及金额'),
      ],
    },
    {
      id: 'vat_return_draft',
      name: '增值税申报底稿生成',
      description: '从 ERP 读销项和进项→核算税额→标出异常发票→财务确认→导出申报底稿',
      steps: [
        byTaxAdviser('销项数据拉取', '读取本期开出的发票，查出税率用错、红字未冲完等异常'),
        byTaxAdviser('进项数据拉取', '读取已勾选确认的进项发票，核对发票状态和抵扣用途'),
        byTaxAdviser('申报数据核算', '算出应纳税额、进项抵扣额和结转下期的留抵税额'),
        byAccountant('异常标注', '标出异常扣税凭证、迟迟没有勾选的进项等风险'),
        byPerson('财务确认', '财务对照应交税费明细账，核对底稿数据'),
        byTaxAdviser('申报数据包导出', '导出 XLSX 申报底稿和按申报表栏次排好的数据包'),
      ],
    },
    {
      id: 'salary_compliance_check',
      name: '薪酬合规审查',
      description: '从 ERP 读工资表→查最低工资、社保、加班费和个税→人事确认→出整改清单',
      steps: [
        byHr('薪酬数据拉取', '从 ERP 读出当月工资明细，个人信息先打码'),
        byHr('最低工资核查', '逐人对照当地最低工资标准，加班费和高温、夜班津贴不计入'),
        byHr('社保/公积金', '核对每人的缴费基数是否在当地上下限之内'),
        byHr('加班费审查', '核对工作日 1.5 倍、休息日 2 倍、法定节假日 3 倍是否发足'),
        byTaxAdviser('个税代扣校验', '用累计预扣法重算个税，与 ERP 里的代扣数逐人比对'),
        byPerson('合规报告 HITL', '人事确认 RED 和 YELLOW 两级的整改名单'),
        byHr('整改清单导出', '导出合规报告和整改清单（XLSX 和 PDF），写明每人应补金额'),
      ],
    },
  ],

  slashCommands: [
    { command: '/audit', label: '财务智能审计', workflowId: 'finance_smart_audit' },
    { command: '/contracts', label: '合同风险批量扫描', workflowId: 'contract_risk_scan' },
    { command: '/vat', label: '增值税申报底稿', workflowId: 'vat_return_draft' },
    { command: '/salary', label: '薪酬合规审查', workflowId: 'salary_compliance_check' },
    { command: '/erp-connect', label: '配置 ERP 连接器', workflowId: 'finance_smart_audit' },
    { command: '/cost-alert', label: '成本超支预警', workflowId: 'finance_smart_audit' },
  ],

  quickActions: [
    quickAction(
      'start-audit',
      '开始财务审计',
      '🔍',
      '读取本期凭证和余额表，交出异常清单和审计底稿',
      {
        workflowId: 'finance_smart_audit',
      },
    ),
    quickAction(
      'scan-contracts',
      '扫描合同风险',
      '⚖️',
      '读取本期合同，按 RED、YELLOW、GREEN 三级排出先后',
      { workflowId: 'contract_risk_scan' },
    ),
    quickAction(
      'vat-return',
      '准备增值税申报',
      '🧾',
      '读取销项和进项发票，算好税额并生成申报底稿',
      {
        workflowId: 'vat_return_draft',
      },
    ),
    quickAction(
      'salary-check',
      '薪酬合规检查',
      '💰',
      '读取当月工资表，列出少发工资、少缴社保的人',
      {
        workflowId: 'salary_compliance_check',
      },
    ),
  ],

  safetyRules: [
    {
      id: 'readonly_erp',
      label: 'ERP 只读',
      level: 'hard',
      description: '不写入 ERP 的业务数据，只允许写备注和自定义字段',
    },
    {
      id: 'pii_masking',
      label: 'PII 脱敏',
      level: 'hard',
      description: '员工姓名、身份证号和银行卡号自动打码',
    },
    {
      id: 'large_hitl',
      label: '大额 HITL',
      level: 'hard',
      description: '单张凭证超过 100 万元，必须由人确认',
    },
    {
      id: 'audit_trail',
      label: '审计追踪',
      level: 'hard',
      description: '每次调用 ERP 接口，都完整记入治理日志',
    },
    {
      id: 'no_tax_submit',
      label: '不直连税务',
      level: 'hard',
      description: '申报数据只做成底稿，不直接连接税务系统',
    },
    {
      id: 'data_ttl',
      label: '数据 TTL',
      level: 'soft',
      description: '从 ERP 读出的数据在会话结束时清除，员工明细不留存',
    },
  ],
} satisfies SolutionDefinition;
