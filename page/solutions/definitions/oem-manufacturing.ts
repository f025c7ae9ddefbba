/*
 * Assembles the OEM manufacturing solution as one data object, covering contracts, export rebates,
 * factory labour, R&D, equity, key accounts and listed-company duties. Helper calls build its
 * parts at load, and the links between them are id strings. Steps name their worker as
 * role.expert, drawing on all six agents, so a single workflow can cross several roles. Each
 * workflow ends in a step with mode 'human_in_loop', which leaves signing, filing or publishing to
 * a person. Scenarios go straight to an expert, while quick actions open workflows and slash
 * commands mostly open calculators.
 */
import { makeAgent } from '../../service/agents.ts';
import {
  avoids,
  command,
  earns,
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

/**
 * Quick actions reach six workflows; the others, such as esop_management, are tied here only to
 * their triggerPhrases, so removing those phrases drops their one entry in this object. Select
 * values are strings in the form the endpoint receives: rebate_rate is a fraction, '0.13' for 13%.
 * Under the exempt-credit-refund method, exports of 1,000,000 at 0.13 allow up to 130,000; with
 * 90,000 of unused credit, 90,000 is refunded and 40,000 is offset. R&D spending of 8 million at
 * 100% extra deduction and 15% tax saves 1.2 million. 240 hours over 15 minutes gives 960x.
 */
export default {
  id: 'oem-manufacturing',
  name: 'OEM 制造业方案',
  icon: '🏭',
  color: '#64748b',
  tagline: '从代工厂到上市公司，法务、财务、人事、销售、客服五个岗位交给 AI，合规风险降 80%',
  description:
    '接手法务、财务、人事、销售、客服五个岗位的日常工作，管好六件事：代工合同保护、出口退税、工厂用工、大客户、品质索赔和上市合规。',
  entrepreneurPurpose: '五个岗位的日常工作由 AI 接手，合规风险降 80%，人力成本省 60%',
  profitMetrics: [
    'OEM 合同审查 50 元/次（外部律师 3000 元），省 98%',
    '出口退税申报 100 元/次（代办 2000 元），省 95%',
    '研发加计扣除每年少缴税 20-80 万',
  ],
  valueEquivalent: { humanHours: 240, kivMinutes: 15, acceleration: '960x' },
  localScripts: ['calc_iit', 'calc_vat', 'calc_export_rebate', 'calc_litigation_fee'],
  knowledgeCache: ['oem_tax_export', 'oem_labor_rules'],
  theme: { primary: '215 16% 47%', accent: '215 16% 47%', sidebarBg: '215 10% 8%' },
  enabledTabs: ['chat', 'tools', 'workflows', 'dashboard', 'knowledge-graph'],
  onboarding: {
    questions: [
      {
        key: 'company_tier',
        label: '企业规模',
        options: [
          '中小代工厂（<100人）',
          '成长型制造企业（100-500人）',
          '上市制造企业（500人以上）',
        ],
      },
      {
        key: 'industry_sub',
        label: '细分行业',
        options: ['汽车零部件', '电子制造/EMS', '机械装备', '精密零件/模具', '其他 OEM/ODM'],
      },
      {
        key: 'export_ratio',
        label: '出口占比',
        options: ['<20%（以内销为主）', '20-60%（内外销并重）', '>60%（以出口为主）'],
      },
    ],
  },

  agents: [
    makeAgent('legal', 8003, '企业法务', 'OEM合同+供应商协议+IP保护+劳动法'),
    makeAgent('finance', 8002, '企业财务', '出口退税+研发加计扣除+成本核算+增值税'),
    makeAgent('hr', 8010, '人力资源', '工厂用工合规+工伤赔偿+绩效管理'),
    makeAgent('sales', 8008, '销售顾问', '大客户BANT+报价策略+竞品分析'),
    makeAgent('cs', 8004, '客服管理', '品质索赔+售后投诉+SLA管理'),
    makeAgent('invest', 8011, '投资分析', '关联交易合规+股权激励+AI披露+年报'),
  ],

  tools: [
    {
      id: 'export-rebate-calc',
      type: 'calculator',
      name: '出口退税计算器',
      icon: '🚢',
      agent: 'finance',
      apiPath: '/api/finance/calc/export-rebate',
      description: '按免抵退办法，算出当月的应退税额',
      fields: [
        field('currency', 'export_amount', '出口销售额（元）'),
        select('rebate_rate', '退税率（%）', [
          ['0.13', '13%（标准税率货物）'],
          ['0.09', '9%（农产品/部分机械）'],
          ['0.06', '6%（部分劳动密集型）'],
        ]),
        field('currency', 'input_tax', '进项税额（元）'),
        optionalField('currency', 'non_deductible', '不得抵扣进项税（元）', { default: 0 }),
      ],
    },
    {
      id: 'injury-compensation',
      type: 'calculator',
      name: '工伤赔偿计算',
      icon: '⛑️',
      agent: 'hr',
      apiPath: '/api/hr/calc/injury-compensation',
      description: '按伤残等级和月工资算工伤待遇，含社保基金支付的部分',
      fields: [
        field('currency', 'monthly_salary', '月工资（元）'),
        select('disability_level', '伤残等级', [
          ['1', '一级（最重）'],
          ['2', '二级'],
          ['3', '三级'],
          ['4', '四级'],
          ['5', '五级'],
          ['6', '六级'],
          ['7', '七级'],
          ['8', '八级'],
          ['9', '九级'],
          ['10', '十级（最轻）'],
        ]),
        field('number', 'work_years', '工作年限（年）'),
      ],
    },
    {
      id: 'overtime-calc',
      type: 'calculator',
      name: '加班费计算器',
      icon: '⏰',
      agent: 'hr',
      apiPath: '/api/hr/calc/overtime',
      description: '工作日、休息日和法定节假日的加班费，按 1.5、2、3 倍计算',
      fields: [
        field('currency', 'monthly_salary', '月工资（元）'),
        select('overtime_type', '加班类型', [
          ['workday', '工作日延长（1.5倍）'],
          ['weekend', '休息日（2倍）'],
          ['holiday', '法定节假日（3倍）'],
        ]),
        field('number', 'overtime_hours', '加班小时数'),
      ],
    },
    {
      id: 'severance-calc',
      type: 'calculator',
      name: '经济补偿金计算',
      icon: '💼',
      agent: 'legal',
      apiPath: '/api/legal/calc/severance',
      description: '按工作年限算出协商解除、代通知金和违法解除各要付多少',
      fields: [
        field('currency', 'monthly_salary', '月工资（元）'),
        field('number', 'work_years', '工作年限（年）'),
        select('termination_type', '离职类型', [
          ['n', 'N（协商解除/不可归责）'],
          ['n1', 'N+1（代通知金）'],
          ['2n', '2N（违法解除赔偿金）'],
        ]),
        optionalField('currency', 'average', '当地月平均工资（元）', {
          placeholder: '高薪时必填：三倍封顶',
        }),
      ],
    },
    {
      id: 'rd-deduction-calc',
      type: 'calculator',
      name: '研发加计扣除测算',
      icon: '🔬',
      agent: 'finance',
      apiPath: '/api/finance/calc/rd-deduction',
      description: '按 100% 的加计比例，算出多扣除的金额和少缴的企业所得税',
      fields: [
        field('currency', 'rd_expense', '符合条件的研发费用（元）'),
        select('enterprise_type', '企业类型', [
          ['general', '一般企业（加计100%）'],
          ['hnte', '高新技术企业（加计100%，税率15%）'],
          ['sme', '科技型中小企业（加计100%）'],
        ]),
        field('currency', 'profit_amount', '应纳税所得额（元）'),
      ],
    },
  ],

  workflows: [
    {
      id: 'oem_contract_review',
      name: 'OEM 代工协议审查',
      icon: '📋',
      description: '要素检查→模具和 IP→付款与违约→税务影响→管理层签约',
      mode: 'sequential',
      deliverable: 'OEM 协议审查报告（缺漏条款、模具与 IP、付款违约、税务影响）',
      successCriteria: [
        '每处风险注明条号，并附替换条文',
        '图纸、模具和改良成果各有归属约定',
        '最坏情况下的赔偿额算到万元',
      ],
      steps: [
        step('completeness', 'legal.contract_reviewer', 'OEM 合同要素完整性检查', {
          goal: '查出协议里缺漏的规格、交期和验收条款',
          successCriteria: ['图纸版本号和规格书列为合同附件', '验收写明抽样水平和判退条件'],
          profitImpact: avoids('验收标准含糊，一批退货要亏 5-20 万'),
        }),
        step('ip_review', 'legal.contract_reviewer', '模具费/IP 归属/保密条款', {
          goal: '确认模具、图纸和工艺改良各归谁所有',
          successCriteria: [
            '模具费由谁付、何时移交所有权已写明',
            '客户图纸与我方工艺分开约定归属',
            '保密期限和违约金对双方一样',
          ],
          profitImpact: avoids('模具被客户无偿提走，一套亏 10-50 万'),
        }),
        step('payment_risk', 'legal.contract_reviewer', '付款条款与违约责任', {
          goal: '核对账期和违约金，算出最多要赔多少',
          successCriteria: [
            '账期从交货日起算，不等客户收到下家货款',
            '迟交和质量索赔都有赔偿上限',
            '客户砍单时，专用料由谁承担已写明',
          ],
          profitImpact: avoids('砍单留下的呆滞料，一次常有 10-80 万'),
        }),
        step('tax_impact', 'finance.tax_consultant', '税务影响分析', {
          goal: '比较来料加工和进料加工，算出两种税负',
          successCriteria: [
            '加工费、料件款和模具费的税率分别列明',
            '出口部分写明免税还是免抵退税',
            '报价注明含税或不含税',
          ],
          profitImpact: saves('选对加工贸易方式，一年少负担 5-30 万'),
        }),
        step('confirm', 'legal.contract_reviewer', '管理层确认签约（HITL）', {
          goal: '由管理层决定签字、再谈还是放弃',
          mode: 'human_in_loop',
          profitImpact: avoids('必改条款没谈妥，不会先签字'),
        }),
      ],
      triggerPhrases: ['OEM 合同', '代工协议', '采购合同', '供应商合同'],
    },
    {
      id: 'export_tax_rebate',
      name: '出口退税申报',
      icon: '🚢',
      description: '出口明细核对→免抵退计算→进项转出→生成申报表→财务确认',
      mode: 'sequential',
      deliverable: '免抵退税申报资料（出口明细表、税额计算表、汇总表、单证清单）',
      successCriteria: [
        '每张报关单都对上出口发票和收汇记录',
        '应退税额、免抵税额和转出进项都有算式',
        '单证不齐的报关单另列，下期补报',
      ],
      steps: [
        step('export_check', 'finance.tax_consultant', '出口明细与退税率核对', {
          goal: '核对报关单、出口发票和商品编码的退税率',
          successCriteria: ['品名、数量和金额三处一致', '退税率按报关单上的出口日期查定'],
          profitImpact: earns('单证一次对齐，退税早到账 1-2 个月'),
        }),
        step('calc', 'finance.finance_accountant', '免抵退税额计算', {
          goal: '算出当期应退税额和免抵税额',
          successCriteria: ['出口额按离岸价折成人民币', '应退税额不超过期末留抵税额'],
          profitImpact: earns('月出口 500 万的工厂，每月退 20-50 万'),
        }),
        step('transfer_out', 'finance.finance_accountant', '进项税额转出处理', {
          goal: '把征退税率差对应的进项税转入成本',
          successCriteria: ['征税率与退税率相同的货物没有转出', '转出额与增值税申报表一致'],
          profitImpact: saves('避免多转进项，每月少进成本 1-5 万'),
        }),
        step('declaration', 'finance.finance_accountant', '申报表生成', {
          goal: '生成免抵退税申报明细表和汇总表',
          successCriteria: ['与当期增值税申报表的出口额相同', '合同和运输单据已归入备案单证'],
          profitImpact: saves('每月制表 2 天→30 分钟'),
        }),
        step('confirm', 'finance.finance_accountant', '财务确认申报（HITL）', {
          goal: '财务核对收汇情况，确认可以申报',
          mode: 'human_in_loop',
          profitImpact: avoids('逾期没收汇的先查明，避免退税款被追回'),
        }),
      ],
      triggerPhrases: ['出口退税', '免抵退', '进项转出', '退税申报'],
    },
    {
      id: 'workforce_compliance',
      name: '工厂用工合规审查',
      icon: '🏭',
      description: '劳动合同→倒班和加班→工伤赔偿→违规清单→人事确认整改',
      mode: 'parallel',
      deliverable: '用工合规报告（未签合同名单、工时分析、工伤测算、整改清单）',
      successCriteria: [
        '未签合同、超时加班和未参保的员工逐人列出',
        '每类违规估出最高赔偿额',
        '整改项都有负责人和完成日期',
      ],
      steps: [
        step('contract_check', 'hr.hr_consultant', '劳动合同签订合规检查', {
          goal: '找出没签、过期和代签的劳动合同',
          successCriteria: ['入职满 1 个月未签的逐人列出', '该签无固定期限合同的员工已标出'],
          profitImpact: avoids('漏签一人，最多多付 11 个月工资'),
        }),
        step('shift_check', 'hr.hr_consultant', '倒班/加班制度合法性', {
          goal: '核对两班倒、三班倒的工时和加班费',
          successCriteria: [
            '每月加班超过 36 小时的班组已标出',
            '综合计算工时制有人社部门的批文',
            '每周至少休息 1 天',
          ],
          profitImpact: avoids('200 人的厂补发加班费，常要 20-100 万'),
        }),
        step('injury_calc', 'legal.civil_lawyer', '工伤赔偿基数计算', {
          goal: '定准工伤职工的工资基数，算出单位应付额',
          successCriteria: [
            '基数取受伤前 12 个月的平均缴费工资',
            '基金支付和单位支付分栏列出',
            '停工留薪期的工资已计入',
          ],
          profitImpact: avoids('缴费基数不足，差额由单位补，一案 2-10 万'),
        }),
        step('risk_list', 'hr.hr_consultant', '违规风险清单与整改', {
          goal: '把违规项按人数和金额排出整改次序',
          successCriteria: [
            '每项写明依据和涉及人数',
            '派遣工超过用工总量 10% 的已提示',
            '30 天内能改完的先列',
          ],
          profitImpact: avoids('劳动监察上门前改完，免去罚款'),
        }),
        step('confirm', 'hr.hr_consultant', 'HR 负责人确认整改（HITL）', {
          goal: '人事负责人确认整改名单和期限',
          mode: 'human_in_loop',
          profitImpact: avoids('整改有人负责，同一问题不赔第二次'),
        }),
      ],
      triggerPhrases: ['用工合规', '工伤', '加班', '倒班', '劳动合规'],
    },
    {
      id: 'rd_expense_deduction',
      name: '研发费用加计扣除',
      icon: '🔬',
      description: '立项核查→费用归集→加计测算→建立台账→汇算清缴确认',
      mode: 'sequential',
      deliverable: '加计扣除资料（项目认定表、费用归集表、A107012 填报数、辅助账）',
      successCriteria: [
        '每个项目都有立项决议和单独的辅助账',
        '归集总额与 A107012 表的数字相同',
        '少缴的所得税写明税率和算式',
      ],
      steps: [
        step('project_qualify', 'finance.tax_consultant', '研发项目立项合规核查', {
          goal: '判断项目算不算税法认可的研发活动',
          successCriteria: ['立项决议、计划书和预算齐全', '常规升级和简单改型已剔除'],
          profitImpact: earns('多认定一个项目，多扣除 50-200 万'),
        }),
        step('expense_collection', 'finance.finance_accountant', '研发费用归集', {
          goal: '把人工、材料、折旧等支出归到各项目',
          successCriteria: ['研发和生产共用的人员有工时记录', '试制品已卖出的，材料费已剔除'],
          profitImpact: earns('归集不漏项，可扣除额多出一到三成'),
        }),
        step('deduction_calc', 'finance.tax_consultant', '加计扣除额测算', {
          goal: '算出加计扣除额和少缴的企业所得税',
          successCriteria: [
            '加计比例按 100% 计算',
            '其他相关费用没有超过 10% 的限额',
            '委托境内研发按 80% 计入',
          ],
          profitImpact: earns('研发投入 500 万，少缴所得税 75-125 万'),
        }),
        step('ledger', 'finance.finance_accountant', '台账建立与维护', {
          goal: '建好研发支出辅助账和留存资料目录',
          successCriteria: ['辅助账与研发支出科目余额一致', '资料按项目归档，保存 10 年'],
          profitImpact: avoids('核查时拿得出资料，避免补税和滞纳金'),
        }),
        step('confirm', 'finance.tax_consultant', '汇算清缴确认（HITL）', {
          goal: '财务负责人在 5 月 31 日前确认填报数',
          mode: 'human_in_loop',
          profitImpact: avoids('避免多扣除后更正申报、补缴税款'),
        }),
      ],
      triggerPhrases: ['研发加计', '研发费用', '加计扣除', '高新技术'],
    },
    {
      id: 'rd_project_initiation',
      name: '研发立项报告',
      icon: '📋',
      description: '技术可行性→研发预算和加计测算→合规与资本化判断',
      mode: 'sequential',
      deliverable: '研发立项报告（技术目标、分年预算、加计测算、资本化意见）',
      successCriteria: [
        '技术指标有数值和检测方法',
        '预算按人工、材料、设备和委外分列',
        '附立项决议和项目组名单',
      ],
      steps: [
        step('tech_feasibility', 'finance.tax_consultant', '技术可行性与目标设定', {
          goal: '写清要突破的指标，以及与现有水平的差距',
          profitImpact: earns('一份报告，加计扣除和高新认定都用得上'),
        }),
        step('budget_rd', 'finance.finance_accountant', '研发费用预算与加计测算', {
          goal: '编出分年预算，预估能加计扣除多少',
          profitImpact: earns('预算 300 万的项目，少缴税 45-75 万'),
        }),
        step('compliance', 'legal.civil_lawyer', '合规性与资本化判断（HITL）', {
          goal: '确认成果归属，判断支出从哪个阶段起资本化',
          mode: 'human_in_loop',
          profitImpact: avoids('避免过早资本化，被审计调减利润'),
        }),
      ],
      triggerPhrases: ['研发立项', '立项报告', '研发项目申请'],
    },
    {
      id: 'rd_tech_spec_generation',
      name: '技术规格书生成',
      icon: '📐',
      description: '客户需求解析→成本与质量条款→法律条款审查',
      mode: 'sequential',
      deliverable: '技术规格书（性能参数、检验标准、成本影响、责任条款）',
      successCriteria: [
        '尺寸、公差、材料和表面处理都有数值',
        '每项指标写明量具和判定标准',
        '版本号与客户图纸对应',
      ],
      steps: [
        step('requirement', 'sales.sales_consultant', '客户需求解析', {
          goal: '把图纸和口头要求整理成可以检测的指标',
          profitImpact: earns('规格先谈清，打样从 4 轮减到 2 轮'),
        }),
        step('cost_quality', 'finance.finance_accountant', '成本与质量条款', {
          goal: '算出每项公差和材料要求加多少成本',
          profitImpact: earns('过严的公差另行计价，毛利多 2%-5%'),
        }),
        step('legal_review', 'legal.contract_reviewer', '法律条款审查（HITL）', {
          goal: '核对规格书的质量承诺没有超出供货合同',
          mode: 'human_in_loop',
          profitImpact: avoids('多写一句保证，一次索赔 10-50 万'),
        }),
      ],
      triggerPhrases: ['技术规格书', '产品规格书', 'tech spec', '规格书生成'],
    },
    {
      id: 'esop_management',
      name: 'ESOP 期权池管理',
      icon: '💼',
      description: '期权池规模→归属计划→行权税务→授权协议→公允价值确认',
      mode: 'sequential',
      deliverable: '期权池方案（规模测算、归属时间表、税务安排、授予协议）',
      successCriteria: [
        '列出发放前后各股东的持股比例',
        '每人的授予数量、归属日和行权价成表',
        '离职、退休和身故时怎么处理都已写明',
      ],
      steps: [
        step('pool_sizing', 'finance.tax_consultant', '期权池规模设计', {
          goal: '按股本和用人计划，定出期权池占多少',
          profitImpact: earns('用期权招总工，现金年薪少付两三成'),
        }),
        step('vesting', 'legal.civil_lawyer', '归属计划制定', {
          goal: '定出分年归属的比例和离职回购价',
          profitImpact: earns('技术骨干多留 2-3 年，少丢工艺和客户'),
        }),
        step('tax_arrange', 'finance.tax_consultant', '行权税务安排（财税[2016]101号）', {
          goal: '安排授予和行权日期，满足递延纳税的持有年限',
          profitImpact: saves('税率从最高 45% 降到转让时的 20%'),
        }),
        step('grant_doc', 'legal.civil_lawyer', '授权协议生成', {
          goal: '起草授予协议、行权通知书和股东会决议',
          profitImpact: avoids('回购价没写清，一场股权官司 10-50 万'),
        }),
        step('valuation', 'finance.tax_consultant', '409A/公允价值确认（HITL）', {
          goal: '由财务负责人确认每股公允价值和依据',
          mode: 'human_in_loop',
          profitImpact: avoids('避免税务机关重新核定股价，补缴个税'),
        }),
      ],
      triggerPhrases: ['ESOP', '期权池', '股权激励', '归属计划', '期权授予'],
    },
    {
      id: 'equity_incentive_tax',
      name: '股权激励递延纳税',
      icon: '📊',
      description: '激励工具分类→资格核查→税额对比→税务备案→个税申报',
      mode: 'sequential',
      deliverable: '递延纳税方案（资格核查表、税额对比、备案表、逐人申报数）',
      successCriteria: [
        '激励人数不超过近 6 个月平均在职人数的 30%',
        '现在缴税与转让时缴税逐人对比',
        '备案表和年度报告表的报送日已排定',
      ],
      steps: [
        step('classify', 'finance.tax_consultant', '激励工具类型判断', {
          goal: '分清期权、限制性股票和股权奖励',
          profitImpact: saves('选对工具，个税推迟到卖出股权时再缴'),
        }),
        step('qualify', 'finance.tax_consultant', '递延纳税资格核查（财税101号）', {
          goal: '逐项核对激励对象、持有年限和行业限制',
          profitImpact: saves('条件齐全，行权当年不用掏钱缴税'),
        }),
        step('tax_calc', 'finance.tax_consultant', '税额对比测算', {
          goal: '比较行权时缴税和转让时缴税各要多少',
          profitImpact: saves('收益 200 万，个税从 72 万降到 40 万'),
        }),
        step('register', 'finance.tax_consultant', '主管税务机关备案', {
          goal: '在行权次月 15 日内报送递延纳税备案表',
          profitImpact: avoids('没有备案，不能享受递延纳税'),
        }),
        step('iit_declare', 'finance.tax_consultant', '员工个税申报（HITL）', {
          goal: '财务负责人逐人核对后确认申报',
          mode: 'human_in_loop',
          profitImpact: avoids('漏扣个税，单位可被罚税款的 50% 至 3 倍'),
        }),
      ],
      triggerPhrases: ['递延纳税', '财税101', '股权激励个税', '限制性股票', '期权行权税'],
    },
    {
      id: 'rd_failure_analysis_8d',
      name: '8D 失效分析报告',
      icon: '🔍',
      description: 'D1-D3 问题遏制→D4-D5 根因与纠正→索赔金额和责任',
      mode: 'sequential',
      deliverable: '8D 报告（遏制措施、根本原因、纠正措施、索赔核算）',
      successCriteria: [
        '不良品的批次、数量和所在地点全部列出',
        '产生原因和流出原因分别用 5Why 追到底',
        '客户索赔的挑选、返工和停线费逐项核过单据',
      ],
      steps: [
        step('problem_contain', 'cs.cs_consultant', 'D1-D3 问题收集与遏制措施', {
          goal: '圈定不良批次，先隔离库存和在途品',
          profitImpact: avoids('24 小时内遏制，少赔停线费 5-30 万'),
        }),
        step('root_cause', 'cs.cs_consultant', 'D4-D5 根因分析与纠正措施', {
          goal: '查明不良为何产生、为何没检出，定出改法',
          profitImpact: avoids('同一缺陷不再犯，一年少退货 10-50 万'),
        }),
        step('legal_liability', 'legal.civil_lawyer', '索赔金额与法律责任（HITL）', {
          goal: '对照合同的赔偿条款，确认该赔多少',
          mode: 'human_in_loop',
          profitImpact: avoids('按责任比例赔付，一次少付 10-100 万'),
        }),
      ],
      triggerPhrases: ['8D', '失效分析', '品质索赔', '不良品', '质量事故'],
    },
    {
      id: 'ka_customer_lifecycle',
      name: '大客户全生命周期',
      icon: '🤝',
      description: 'BANT 认定→竞品对比→报价和底价→异议处理→服务 SLA→负责人决策',
      mode: 'sequential',
      deliverable: '大客户方案（资格认定、竞品对比、报价底线、谈判话术、SLA）',
      successCriteria: [
        '定点日期、年用量和决策人都有出处',
        '底价按材料、加工、模具摊销和运费算出',
        'SLA 写明准时交付率和不良率（PPM）',
      ],
      steps: [
        step('bant', 'sales.sales_strategist', '客户 BANT 资格认定', {
          goal: '核实预算、决策人、需求和定点时间',
          profitImpact: earns('不陪只比价的询盘，中标率 15%→25%'),
        }),
        step('competitive', 'sales.sales_consultant', '竞品对比与差异化价值', {
          goal: '比较同行的价格、产能和体系认证',
          profitImpact: earns('说得清差别，报价可以高 2%-5%'),
        }),
        step('quote', 'finance.finance_accountant', '报价策略与底价边界', {
          goal: '算出不亏本的底价和首轮报价',
          profitImpact: earns('守住底价，年供 3000 万多留 60-150 万'),
        }),
        step('objection', 'sales.sales_consultant', '异议处理话术生成', {
          goal: '备好对年降、账期和独家供货要求的答复',
          profitImpact: earns('年降从 5% 谈到 3%，年供 3000 万多留 60 万'),
        }),
        step('sla', 'cs.cs_consultant', '合同签后服务 SLA 方案', {
          goal: '定出交付、品质和投诉响应的承诺',
          profitImpact: earns('供应商评级升一档，次年份额多一两成'),
        }),
        step('confirm', 'sales.sales_strategist', '销售负责人决策确认（HITL）', {
          goal: '销售负责人定下报价和让步底线',
          mode: 'human_in_loop',
          profitImpact: earns('低于底价的订单不接，保住毛利'),
        }),
      ],
      triggerPhrases: ['大客户', 'KA', '报价谈判', '宝马', '比亚迪', 'Tier-1'],
    },
    {
      id: 'listed_related_transaction',
      name: '关联交易合规审查',
      icon: '⚖️',
      description: '关联方认定→披露门槛→市场公允性→审批权限→公告草稿→董秘确认',
      mode: 'sequential',
      deliverable: '关联交易审查报告（关系图、门槛判断、公允性分析、公告草稿）',
      successCriteria: [
        '连续 12 个月内的同类交易已累计计算',
        '要回避表决的董事和股东已列名',
        '定价依据附可比交易或评估报告',
      ],
      steps: [
        step('related_party', 'legal.contract_reviewer', '关联方认定与关系图谱', {
          goal: '查清交易对方与控股股东、董事和高管的关系',
          profitImpact: avoids('漏认关联方，会收到监管警示函'),
        }),
        step('threshold', 'invest.investment_analyst', '交易规模与披露义务判断', {
          goal: '按金额和净资产占比，判断要不要披露',
          profitImpact: avoids('该披露的不漏，避免公开谴责和罚款'),
        }),
        step('fairness', 'finance.finance_accountant', '市场公允性分析', {
          goal: '与独立客户的售价比较，说明定价依据',
          profitImpact: avoids('价格有依据，避免被认定利益输送'),
        }),
        step('approval', 'legal.contract_reviewer', '审批权限确认', {
          goal: '确认由董事会还是股东会批准',
          profitImpact: avoids('避免表决程序有误，决议被撤销'),
        }),
        step('announcement', 'invest.investment_analyst', '公告草稿生成', {
          goal: '起草公告，写明交易金额和累计金额',
          profitImpact: saves('起草公告 1 天→30 分钟'),
        }),
        step('confirm', 'legal.civil_lawyer', '董秘/法务确认发布（HITL）', {
          goal: '董秘核对决议和公告后发布',
          mode: 'human_in_loop',
          profitImpact: avoids('避免数字有误，再发更正公告'),
        }),
      ],
      triggerPhrases: ['关联交易', '关联方', '披露义务', '股东大会审批', '关联方认定'],
    },
  ],

  scenarios: [
    scenario('oem_contract_q', 'OEM 合同风险', '📋', {
      expert: 'legal.contract_reviewer',
      prompt:
        '客户的 OEM 协议，模具费和 IP 归属怎么谈，我们最多会亏多少？请审查我上传的协议，还没上传的话先提醒我。',
      expectedOutcome: '模具费和 IP 条款的改法 + 最大损失测算 + 谈判底线',
      profitImpact: avoids('不替客户垫模具费，一单少担 10-50 万'),
    }),
    scenario('export_rebate_q', '出口退税测算', '🚢', {
      expert: 'finance.tax_consultant',
      prompt: '这个月出口能退多少税？请按出口额、退税率和进项税额来算，缺什么先问我。',
      expectedOutcome: '应退税额和免抵税额 + 计算过程 + 申报要备的单证',
      profitImpact: earns('单证一次备齐，退税早到账 1-2 个月'),
    }),
    scenario('injury_q', '工伤赔偿计算', '⛑️', {
      expert: 'legal.civil_lawyer',
      prompt:
        '工人受了工伤，公司要付多少，社保管哪些？请按伤残等级、月工资和参保情况来算，缺什么先问我。',
      expectedOutcome: '社保基金支付的项目 + 公司支付的项目和金额 + 申报期限',
      profitImpact: avoids('分清两边各付什么，公司少付 5-15 万'),
    }),
    scenario('rd_q', '研发加计扣除', '🔬', {
      expert: 'finance.tax_consultant',
      prompt: '研发费用加计扣除，能少缴多少企业所得税？请按费用明细和适用税率来算，缺什么先问我。',
      expectedOutcome: '少缴税额和算式 + 不能计入的费用 + 要留存的资料',
      profitImpact: earns('研发 800 万，税率 15%，少缴 120 万'),
    }),
    scenario('ka_q', '大客户报价策略', '🤝', {
      expert: 'sales.sales_strategist',
      prompt: '大客户要求降价，怎么回？请按要求的降幅、我们的毛利率和年供货额来谈，缺什么先问我。',
      expectedOutcome: '能让到几个点 + 要对方拿什么交换 + 回复话术',
      profitImpact: earns('降幅谈到 3%，年供 2000 万多留 100 万'),
    }),
    scenario('related_tx_q', '关联交易合规', '⚖️', {
      expert: 'invest.investment_analyst',
      prompt:
        '这笔关联交易要发公告、开股东会吗？请按交易对方、金额和公司的净资产判断，缺什么先问我。',
      expectedOutcome: '披露和审议门槛对照 + 回避表决的名单 + 公告要点',
      profitImpact: avoids('避免漏披露，被交易所公开谴责'),
    }),
  ],

  slashCommands: [
    command('/退税', '出口退税计算', '🚢', { toolId: 'export-rebate-calc' }),
    command('/工伤', '工伤赔偿计算', '⛑️', { toolId: 'injury-compensation' }),
    command('/加班费', '加班费计算', '⏰', { toolId: 'overtime-calc' }),
    command('/赔偿', '经济补偿金', '💼', { toolId: 'severance-calc' }),
    command('/研发', '研发加计扣除', '🔬', { toolId: 'rd-deduction-calc' }),
    command('/合同', 'OEM 合同审查', '📋'),
  ],

  quickActions: [
    quickAction('oem-contract', 'OEM 合同快审', '📋', '上传代工协议，8 分钟拿到风险条款和改法', {
      workflowId: 'oem_contract_review',
      cta: '上传审查',
    }),
    quickAction(
      'export-rebate',
      '出口退税申报',
      '🚢',
      '交来报关单和进项发票，算好退税额、填好申报表',
      { workflowId: 'export_tax_rebate', cta: '开始申报' },
    ),
    quickAction(
      'factory-compliance',
      '用工合规体检',
      '🏭',
      '交来花名册和考勤表，列出违规人员和整改办法',
      { workflowId: 'workforce_compliance', cta: '开始体检' },
    ),
    quickAction('rd-deduction', '研发加计扣除', '🔬', '填写项目和费用，算出能少缴多少企业所得税', {
      workflowId: 'rd_expense_deduction',
      cta: '开始测算',
    }),
    quickAction('ka-lifecycle', '大客户管理', '🤝', '说明客户和询价要求，给出底价和谈判话术', {
      workflowId: 'ka_customer_lifecycle',
      cta: '开始分析',
    }),
    quickAction('related-tx', '关联交易审查', '⚖️', '填写交易对方和金额，判断要不要公告、谁批准', {
      workflowId: 'listed_related_transaction',
      cta: '开始审查',
    }),
  ],

  safetyRules: [
    rule(
      'export-rebate-deadline',
      '退税申报截止预警',
      '距出口退税申报截止只剩 5 天以内，仍未申报',
      '红色预警，通知财务，退税任务置顶',
    ),
    rule(
      'injury-report-deadline',
      '工伤申报时效提醒',
      '工伤发生满 24 小时，还没启动申报',
      '提醒 30 日内申请工伤认定，并列出申报材料',
    ),
    rule(
      'oem-ip-alert',
      'OEM 合同 IP 条款缺失',
      'OEM 合同没有写明图纸和模具归谁所有',
      '标为高风险，必须先审 IP 条款',
    ),
    rule(
      'large-contract-dual-review',
      '大额合同双审',
      '合同金额超过月均营收的 30%',
      '法务和财务都要审过，不能跳过',
    ),
    rule(
      'labor-contract-unsigned',
      '超期未签劳动合同',
      '用工超过 1 个月，仍未签书面劳动合同',
      '提示双倍工资风险，推送补签任务',
    ),
    rule(
      'listed-related-tx',
      '关联交易阈值预警',
      '关联交易金额超过最近一期净资产的 1%',
      '启动关联交易合规审查流程（上市企业）',
    ),
  ],
} satisfies SolutionDefinition;
