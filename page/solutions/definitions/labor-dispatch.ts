/*
 * Builds the labour-dispatch solution as a single data object, with no logic beyond the helper
 * calls that run once when the module loads. Tools and workflows form its core, and scenarios,
 * slash commands and quick actions are entry points that refer to them by id string. Each workflow
 * step names its worker as role.expert, and that role has to be one of the three in agents.
 * Workflows pass from one specialist to the next in array order, for instance from facts to
 * amounts to strategy in a dispute, since later steps build on earlier results.
 */
import { makeAgent } from '../../service/agents.ts';
import {
  avoids,
  command,
  field,
  optionalField,
  quickAction,
  rule,
  saves,
  scenario,
  select,
  step,
} from '../build.ts';
import type { SolutionDefinition } from '../records.ts';
import { litigationFeeCalculator } from '../shared/tools.ts';

/**
 * Ids are joined by plain strings, so renaming a workflow or tool means updating the commands,
 * quick actions and scenarios that carry its id. '/诉讼费' depends on the id litigation-fee, which
 * litigationFeeCalculator supplies rather than a literal here. A scenario gives either an expert
 * or a workflowId with an agentRole, and agentRole repeats an agent's display name exactly.
 * acceleration is derived by hand: 40 hours is 2400 minutes, divided by 5 gives 480x. The
 * dispatch-ratio total includes dispatched staff, so 90 direct and 10 dispatched workers are
 * entered as 100 and 10, exactly the 10% limit.
 */
export default {
  id: 'labor-dispatch',
  name: '劳务派遣一站式方案',
  icon: '👷',
  color: '#f59e0b',
  tagline: '三个岗位的活一个老板管，人力成本省 60%',
  description:
    '过去要养法务、会计、人事三个全职岗位，现在由 Kiv 派出三位 AI 专家接手合规、算薪和劳动纠纷，成本只有三分之一，省下的钱用来开发新客户。',
  entrepreneurPurpose: '用 1/3 的人力成本完成合规+结算+纠纷全链路，释放利润空间',
  profitMetrics: [
    '省下法务+会计+HR 三岗 ≈ 年省 30-50 万',
    '合规检查 40h→5min',
    '纠纷赔偿零差错，避免多赔',
  ],
  valueEquivalent: { humanHours: 40, kivMinutes: 5, acceleration: '480x' },
  localScripts: [
    'calc_labor_compensation',
    'calc_litigation_fee',
    'calc_hr_overtime',
    'calc_hr_annual_leave',
  ],
  knowledgeCache: ['labor_law_basics', 'dispatch_regulations'],
  theme: { primary: '38 92% 50%', accent: '38 92% 50%' },
  enabledTabs: [
    'today',
    'employees',
    'payroll',
    'compliance',
    'disputes',
    'tools',
    'documents',
    'chat',
    'knowledge-graph',
  ],
  orchestrationProfile: {
    modelStrategy: 'cost_first_with_quality_gate',
    qaLoop: 'high_risk_steps',
    calculatorFirst: true,
    auditTrace: 'required',
    humanApproval: ['合同签署', '社保增员', '开票确认', '纠纷和解方案'],
    badges: ['Legal+Finance+HR 协作', '赔偿/税费计算优先', '高风险步骤复核', '审批留痕'],
  },
  onboarding: {
    questions: [
      {
        key: 'company_size',
        label: '公司规模',
        options: ['1-20人', '20-50人', '50-200人', '200人以上'],
      },
      {
        key: 'dispatch_count',
        label: '当前派遣人数',
        options: ['1-50人', '50-200人', '200-500人', '500人以上'],
      },
      {
        key: 'industry',
        label: '主要派遣行业',
        options: ['制造业', '物流仓储', '建筑工程', '互联网/IT', '餐饮服务', '综合'],
      },
    ],
  },

  hasAllTabs: true,
  shortName: '劳务派遣',
  knowledgeAgent: 'legal',
  homePage: 'staffing',
  keywords: ['劳务', '派遣', '人力', '用工', '社保', '薪资'],
  quickStart: [
    {
      icon: '👷',
      title: '员工花名册',
      desc: '在「员工」页查看派遣员工看板，掌握人员变动和合同续签提醒。',
    },
    {
      icon: '💰',
      title: '月度薪资结算',
      desc: '从「薪资」页发起结算并上传考勤表，AI 计算代扣的个税、社保和实发工资。',
    },
    {
      icon: '🛡️',
      title: '合规检查',
      desc: '在「合规」页检查派遣比例（不超过 10%）、岗位三性和同工同酬。',
    },
    {
      icon: '⚖️',
      title: '纠纷应对',
      desc: '从「纠纷」页进入对话并描述争议经过，AI 测算补偿或赔偿金额（N、N+1、2N）并给出应对策略。',
    },
  ],
  agents: [
    makeAgent('legal', 8003, '劳动法专家', '用工合规、合同审查、纠纷处理'),
    makeAgent('finance', 8002, '薪酬财税专家', '工资计算、社保代缴、差额征税'),
    makeAgent('hr', 8010, '人力资源专家', '招聘管理、考勤排班、入离职流程'),
  ],

  tools: [
    {
      id: 'labor-compensation',
      type: 'calculator',
      name: '经济补偿计算器',
      icon: '💰',
      agent: 'legal',
      apiPath: '/api/legal/calc/compensation',
      localScript: 'calc_labor_compensation',
      description: '按工龄和月工资算经济补偿，区分 N、N+1 和 2N',
      fields: [
        field('currency', 'monthly_salary', '月工资（元）'),
        field('number', 'work_years', '工作年限'),
        select('dismissal_type', '解除类型', [
          ['N', 'N（协商/裁员/客观变化）'],
          ['N+1', 'N+1（未提前30天通知）'],
          ['2N', '2N（违法解除）'],
        ]),
        optionalField('currency', 'average', '当地月平均工资（元）', {
          placeholder: '高薪时必填：三倍封顶',
        }),
      ],
    },
    litigationFeeCalculator({
      description: '按标的额分段计算财产案件的受理费；劳动争议每件 10 元',
    }),
    {
      id: 'salary-tax',
      type: 'calculator',
      name: '个税计算器',
      icon: '🧾',
      agent: 'finance',
      apiPath: '/api/finance/calc/salary-tax',
      localScript: 'calc_iit',
      description: '扣除五险一金和专项附加扣除后，算出工资应缴的个税',
      fields: [
        field('currency', 'salary', '税前月薪（元）'),
        optionalField('currency', 'insurance', '五险一金（元）', { default: 0 }),
        optionalField('currency', 'deduction', '专项附加扣除（元）', { default: 0 }),
      ],
    },
    {
      id: 'contract-review',
      type: 'document-ai',
      name: '劳动合同审查',
      icon: '📋',
      agent: 'legal',
      apiPath: '/api/legal/ai/contract-review',
      description: '上传劳动合同，逐条指出缺漏条款、违法约定和改法',
      acceptTypes: ['.txt', '.pdf', '.docx', '.jpg', '.png'],
    },
    {
      id: 'overtime-calc',
      type: 'calculator',
      name: '加班费计算器',
      icon: '⏰',
      agent: 'hr',
      apiPath: '/api/hr/calc/overtime',
      localScript: 'calc_hr_overtime',
      description: '工作日 1.5 倍、休息日 2 倍、法定节假日 3 倍',
      fields: [
        field('currency', 'monthly_salary', '月工资（元）'),
        field('number', 'hours', '加班小时数'),
        select('overtime_type', '加班类型', [
          ['weekday', '工作日延长（1.5倍）'],
          ['weekend', '休息日（2倍）'],
          ['holiday', '法定节假日（3倍）'],
        ]),
      ],
    },
    {
      id: 'annual-leave',
      type: 'calculator',
      name: '年假天数计算',
      icon: '🏖️',
      agent: 'hr',
      apiPath: '/api/hr/calc/annual-leave',
      localScript: 'calc_hr_annual_leave',
      description: '按累计工作年限算法定带薪年假：5、10 或 15 天',
      fields: [field('number', 'years', '累计工作年限')],
    },
    {
      id: 'probation-salary',
      type: 'calculator',
      name: '试用期工资下限',
      icon: '📊',
      agent: 'hr',
      apiPath: '/api/hr/calc/probation-salary',
      description: '《劳动合同法》第 20 条：不低于约定工资的 80%',
      fields: [field('currency', 'monthly_salary', '约定月工资（元）')],
    },
    {
      id: 'dispatch-ratio',
      type: 'calculator',
      name: '派遣比例合规检测',
      icon: '📊',
      agent: 'hr',
      apiPath: '/api/hr/calc/dispatch-ratio',
      description: '核对用工单位的派遣人数是否超过法定的 10%',
      fields: [
        field('number', 'total_employees', '用工总量（直雇+派遣，不含外包）'),
        field('number', 'dispatched_count', '被派遣劳动者数量'),
      ],
    },
  ],

  workflows: [
    {
      id: 'onboarding',
      name: '入职派遣流程',
      icon: '📋',
      description: '核对岗位和录用材料，审查劳动合同，再定工资、社保和个税方案',
      mode: 'sequential',
      deliverable: '派遣入职报告：用工合规结论、合同审查意见和薪税方案',
      successCriteria: [
        '劳动合同期限不少于 2 年（劳动合同法第 58 条）',
        '社保登记排在用工之日起 30 日内',
        '每人的实发工资和单位总成本算到元',
      ],
      steps: [
        step('recruitment', 'hr.hr_consultant', '招聘与录用评估', {
          goal: '确认岗位可以派遣、人选可以录用',
          successCriteria: ['岗位属于临时性、辅助性或替代性', '身份证、离职证明和资格证已核对'],
          profitImpact: avoids('误招未离职人员要连带赔偿，一人 1-5 万'),
        }),
        step('contract', 'legal.civil_lawyer', '劳动合同审查', {
          goal: '核对劳动合同与派遣协议是否一致',
          successCriteria: [
            '用工之日起 1 个月内签订书面合同',
            '岗位、地点和派遣期限与派遣协议相同',
            '试用期没有超过法定上限',
          ],
          profitImpact: avoids('漏签合同要付双倍工资，每人最多 11 个月'),
        }),
        step('tax', 'finance.tax_consultant', '薪税方案核算', {
          goal: '算准每人的工资、社保和个税',
          successCriteria: ['社保缴费基数在当地上下限之内', '代发工资和社保与服务费分开列示'],
          profitImpact: saves('50 人的薪税测算，从 1 天缩到 10 分钟'),
        }),
      ],
      triggerPhrases: ['新员工入职', '派遣入职', '入职流程'],
    },
    {
      id: 'dispute_resolution',
      name: '劳动纠纷处理',
      icon: '⚖️',
      description: '先查清事实和责任，再核算补偿金额，最后选定协商、仲裁或诉讼',
      mode: 'sequential',
      deliverable: '劳动纠纷处理方案：法律意见、补偿金额和行动清单',
      successCriteria: [
        '员工的每项请求都对应证据和法条',
        'N、N+1、2N 三种金额分别算到元',
        '标出 1 年仲裁时效和 15 日起诉期限',
      ],
      steps: [
        step('fact_finding', 'legal.civil_lawyer', '事实认定与法律分析', {
          goal: '理清解除或退回的经过，判断责任归谁',
          successCriteria: ['时间线附有考勤、通知和签收记录', '派遣单位与用工单位的责任分开列明'],
          profitImpact: avoids('划清责任，避免替用工单位多赔 2-10 万'),
        }),
        step('compensation', 'finance.tax_consultant', '补偿金额核算', {
          goal: '算出经济补偿、欠付工资和未休年假工资',
          successCriteria: [
            '月工资取解除前 12 个月的平均数',
            '高于社平工资 3 倍的按 3 倍封顶',
            '补偿金的个税免税额已扣除',
          ],
          profitImpact: avoids('工龄和基数算准，每案避免多付 1-5 万'),
        }),
        step('strategy', 'hr.hr_consultant', '应对策略与预防', {
          goal: '定下和解底线，补上引发纠纷的管理漏洞',
          successCriteria: ['和解金额与仲裁可能的结果逐项对照', '答辩和举证截止日已排进日程'],
          profitImpact: saves('协商了结一案，省律师费约 0.5-2 万'),
        }),
      ],
      triggerPhrases: ['劳动纠纷', '员工辞退', '劳动仲裁', 'N+1'],
    },
    {
      id: 'monthly_settlement',
      name: '月度薪资结算',
      icon: '💰',
      description: '汇总各用工单位的考勤，核算工资、社保和个税，发薪前再查一遍合规',
      mode: 'sequential',
      deliverable: '月度薪资结算单：逐人明细、合规确认和异常名单',
      successCriteria: [
        '应发减去代扣等于实发，合计差额为 0 元',
        '当月加班超过 36 小时的员工逐人列出',
        '剔除加班费后，低于当地最低工资的人数为 0',
      ],
      steps: [
        step('attendance', 'hr.hr_consultant', '考勤与工时汇总', {
          goal: '把各用工单位的考勤汇成一张工时表',
          successCriteria: ['与用工单位确认过的考勤表一致', '工作日、休息日和节假日加班分开统计'],
          profitImpact: saves('200 人的考勤汇总，从 2 天缩到 10 分钟'),
        }),
        step('payroll', 'finance.tax_consultant', '薪资与社保计算', {
          goal: '逐人算出工资、社保公积金和个税',
          successCriteria: [
            '加班费按 1.5、2、3 倍分别计算',
            '个税按累计预扣法计算',
            '单位和个人缴费分栏列出',
          ],
          profitImpact: saves('200 人算薪 16h→5min，每月省 3000-6000 元'),
        }),
        step('compliance', 'legal.civil_lawyer', '用工合规检查', {
          goal: '在发薪前找出工资和工时上的违法项',
          successCriteria: ['同岗位的派遣工与正式工同工同酬', '迟到、损坏等扣款有制度依据且不超限'],
          profitImpact: avoids('少发工资逾期不补，要加付 50%-100% 赔偿金'),
        }),
      ],
      triggerPhrases: ['薪资结算', '发工资', '社保核算'],
    },
    {
      id: 'compliance_audit',
      name: '合规自查审计',
      icon: '🔍',
      description: '派遣比例→合同要素→社保缴纳→整改报告，赶在劳动监察之前自查一遍',
      mode: 'sequential',
      deliverable: '合规自查报告：风险清单、整改先后次序和整改建议',
      steps: [
        step('ratio_check', 'hr.hr_consultant', '派遣比例检测'),
        step('contract_check', 'legal.civil_lawyer', '合同要素合规核查'),
        step('social_ins_check', 'finance.tax_consultant', '社保基数与缴纳审计'),
        step('report', 'legal.civil_lawyer', '合规报告与整改建议'),
      ],
      triggerPhrases: ['合规审计', '合规自查', '派遣合规', '合规检查'],
      estimatedTime: { human: '40 小时', ai: '5 分钟' },
      aiRate: 0.9,
    },
    {
      id: 'dispatch_vs_outsource',
      name: '派遣 vs 外包决策',
      icon: '🔄',
      description: '用工需求→法律责任→综合成本，帮客户判断该用派遣还是业务外包',
      mode: 'sequential',
      deliverable: '用工方式决策报告：法律对比、人均成本测算和推荐方案',
      steps: [
        step('needs_analysis', 'hr.hr_consultant', '用工需求与场景分析'),
        step('legal_comparison', 'legal.civil_lawyer', '法律结构与合规风险对比'),
        step('cost_analysis', 'finance.tax_consultant', '综合成本与税务测算'),
      ],
      triggerPhrases: ['派遣还是外包', '派遣 vs 外包', '用工方式选择', '外包对比'],
      estimatedTime: { human: '1 天', ai: '20 分钟' },
      aiRate: 0.85,
    },
  ],

  scenarios: [
    scenario('dismiss', '员工辞退方案', '🚪', {
      workflowId: 'dispute_resolution',
      agentRole: '劳动法专家',
      prompt:
        '想和一名派遣员工解除合同，要赔多少？请按入职时间、月工资和解除原因来算，缺什么先问我。',
      expectedOutcome: '能否解除的判断 + N、N+1、2N 三种金额 + 通知和离职手续',
      profitImpact: avoids('避免按违法解除多赔一倍，每人 2-5 万'),
    }),
    scenario('contract_check', '新合同审查', '📋', {
      expert: 'legal.civil_lawyer',
      prompt: '请审查我上传的劳务派遣协议，哪些条款会让我们多担责任？还没上传的话先提醒我。',
      expectedOutcome: '工伤、退回和欠费条款的风险 + 替换条文 + 谈判要点',
      profitImpact: avoids('写清工伤和退回责任，少赔 5-20 万'),
    }),
    scenario('overtime_risk', '加班费风险', '⏰', {
      expert: 'legal.civil_lawyer',
      prompt:
        '派遣员工的加班费该怎么付，会不会被处罚？请按工时制度、加班时数和月工资来算，缺什么先问我。',
      expectedOutcome: '应付加班费 + 超过 36 小时的法律后果 + 调班办法',
      profitImpact: avoids('避免补发加班费，每人每年 0.5-2 万'),
    }),
    scenario('social_insurance', '社保合规', '🏥', {
      expert: 'finance.tax_consultant',
      prompt:
        '我们的社保有没有漏缴、少缴？请按参保城市、人数、工资和现在的缴费基数核对，缺什么先问我。',
      expectedOutcome: '漏缴、少缴的人员 + 补缴金额和滞纳金 + 补办参保的步骤',
      profitImpact: avoids('避免补缴和经济补偿，每人 1-5 万'),
    }),
    scenario('batch_onboard', '批量入职', '👥', {
      workflowId: 'onboarding',
      agentRole: '人力资源专家',
      prompt:
        '有一批派遣员工要入职，手续怎么一次办完？请按人数、岗位和到岗日期安排，缺什么先问我。',
      expectedOutcome: '入职材料清单 + 合同签署安排 + 参保名单和薪税表',
      profitImpact: saves('50 人的入职手续，从 5 天缩到半天'),
    }),
  ],

  slashCommands: [
    command('/计算', '赔偿计算', '💰', { toolId: 'labor-compensation' }),
    command('/审查', '合同审查', '📋', { toolId: 'contract-review' }),
    command('/个税', '个税计算', '🧾', { toolId: 'salary-tax' }),
    command('/诉讼费', '诉讼费计算', '⚖️', { toolId: 'litigation-fee' }),
    command('/加班费', '加班费计算', '⏰', { toolId: 'overtime-calc' }),
    command('/年假', '年假天数', '🏖️', { toolId: 'annual-leave' }),
    command('/派遣比例', '派遣比例检测', '📊', { toolId: 'dispatch-ratio' }),
    command('/入职', '入职派遣流程', '📋', { workflowId: 'onboarding' }),
    command('/纠纷', '劳动纠纷处理', '⚖️', { workflowId: 'dispute_resolution' }),
    command('/合规审计', '合规审计', '🔍', { workflowId: 'compliance_audit' }),
    command('/派遣对比', '派遣 vs 外包', '🔄', { workflowId: 'dispatch_vs_outsource' }),
  ],

  quickActions: [
    quickAction('ratio-check', '合规比例检测', '📊', '查派遣占比、合同和社保，列出整改项', {
      workflowId: 'compliance_audit',
      cta: '立即检测',
    }),
    quickAction('salary-batch', '批量算薪', '💰', '导入考勤表，一次算出全员工资、社保和个税', {
      workflowId: 'monthly_settlement',
      cta: '开始算薪',
    }),
    quickAction('contract-gen', '生成派遣协议', '📄', '填写用工单位、岗位和人数，起草派遣协议', {
      cta: '生成协议',
    }),
    quickAction('dispute-calc', '补偿金计算', '⚖️', '按工龄和月工资算出 N、N+1、2N 三种金额', {
      workflowId: 'dispute_resolution',
      cta: '开始计算',
    }),
    quickAction('new-onboard', '新员工入职', '👤', '核对材料、审查合同、算好薪税，办完入职', {
      workflowId: 'onboarding',
      cta: '办理入职',
    }),
    quickAction('compare-mode', '派遣 vs 外包', '🔄', '比较两种用工方式的法律责任和人均成本', {
      workflowId: 'dispatch_vs_outsource',
      cta: '开始对比',
    }),
  ],

  safetyRules: [
    rule(
      'dispatch-ratio-alert',
      '派遣比例超标预警',
      '用工单位的派遣比例接近或超过 10% 上限',
      '红色预警，停止新签派遣合同，并给出降比例的办法',
    ),
    rule(
      'contract-expiry-guard',
      '合同到期提醒',
      '劳动合同或派遣协议 30 天内到期',
      '提醒续签，并起草续签方案',
    ),
    rule(
      'minimum-wage-check',
      '最低工资保障',
      '算出的工资低于当地最低工资标准',
      '不允许确认发薪，显示差额和法律风险',
    ),
    rule(
      'overtime-limit-alert',
      '加班超限预警',
      '员工当月加班超过法定的 36 小时',
      '橙色警告，通知人事调整排班',
    ),
    rule(
      'social-insurance-gap',
      '社保断缴检测',
      '社保或公积金未缴，或缴费基数异常',
      '红色预警，附补缴方案和法律后果',
    ),
    rule(
      'dispute-amount-review',
      '大额赔偿审核',
      '赔偿或补偿金额超过 10 万元',
      '暂停处理，总经理批准后才能继续',
    ),
  ],
} satisfies SolutionDefinition;
