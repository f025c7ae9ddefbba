/*
 * Builds one solution record for insurance staff, covering claims, renewals, group policies,
 * disputes and compliance, as a single object literal put together when the module is first
 * loaded. The sections refer to one another by plain strings: a command's toolId names a
 * calculator, a quick action's workflowId names a workflow, and a calculator's agent repeats a
 * first argument of makeAgent. Four agents share the 'insurance_cs' and 8013 pair and differ only
 * in name and description, so a scenario's agentRole repeats one of those names to tell them
 * apart. Renaming an id or an agent therefore means updating the strings that refer to it.
 */
import { makeAgent } from '../../service/agents.ts';
import {
  avoids,
  command,
  earns,
  field,
  optionalField,
  optionalSelect,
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
 * The satisfies check keeps the literal's inferred type and converts nothing at run time. The
 * three claims calculators post to one apiPath and differ in their fields, so field names are part
 * of the request. Rates are string fractions, while disability_level sends only a grade, its
 * percentage being label text. By its description, claims-medical with 50000 total and the
 * defaults gives (50000 - 0 - 10000) × 0.8 = 32000; claims-auto with a 300000 loss at 0.7 gives
 * 200000 + 100000 × 0.7 = 270000. The 5000 yuan fast-claim limit appears in both the speed_claims
 * check step and a safety rule, so change them together.
 */
export default {
  id: 'insurance-operations',
  name: '保险公司智能运营方案',
  icon: '🛡️',
  color: '#0891b2',
  tagline: '综合成本率降 3 个点，续保率升 15%，团险签约快一倍',
  description:
    '保险公司总经理盯三个数：综合成本率、续保率和新单保费。Kiv 派出七位 AI 专家，分头改善这三项。',
  entrepreneurPurpose: '降低综合成本率、提升续保率和新单保费，直接改善承保利润',
  profitMetrics: ['综合成本率降 3 个点', '续保率提升 15%', '团险签约周期缩短一半'],
  valueEquivalent: { humanHours: 8, kivMinutes: 2, acceleration: '240x' },
  localScripts: ['calc_iit', 'calc_vat', 'calc_litigation_fee'],
  knowledgeCache: ['insurance_product_rates'],
  theme: { primary: '192 91% 37%', accent: '192 91% 37%', sidebarBg: '192 15% 6%' },
  enabledTabs: ['chat', 'tools', 'workflows', 'dashboard', 'knowledge-graph'],

  shortName: '保险运营',
  keywords: ['保险', '理赔', '保单', '客服'],
  agents: [
    makeAgent('insurance_cs', 8013, '理赔顾问', '报案受理、定损核赔、速赔通道、赔付跟进'),
    makeAgent('insurance_cs', 8013, '车险专家', '交强险/商业险报案、快处快赔通道、续保报价'),
    makeAgent('insurance_cs', 8013, '保单服务专员', '投保咨询、保单查询、退保计算、保单贷款'),
    makeAgent('insurance_cs', 8013, '合规守卫', '话术审查、销售误导检测、反洗钱、银保监消保'),
    makeAgent('legal', 8003, '保险法务专家', '理赔纠纷、保险合同审查、代位求偿、投诉处理'),
    makeAgent('finance', 8002, '保费财税专家', '保费收入确认、准备金计提、佣金税务处理'),
    makeAgent('sales', 8008, '团险销售顾问', 'B2B团险销售、渠道拓展、商务谈判'),
  ],

  tools: [
    litigationFeeCalculator(),
    {
      id: 'claims-medical',
      type: 'calculator',
      name: '医疗理赔计算',
      icon: '🏥',
      agent: 'insurance_cs',
      apiPath: '/api/insurance_cs/consult/calculate/claims',
      description: '医疗险：扣自费和免赔额，再乘报销比例',
      fields: [
        field('currency', 'total_medical', '医疗总费用（元）'),
        optionalField('currency', 'self_pay', '自费部分（元）', { default: 0 }),
        optionalField('currency', 'deductible', '免赔额（元）', { default: 10000 }),
        optionalSelect(
          'reimburse_rate',
          '报销比例',
          [
            ['1.0', '100%'],
            ['0.9', '90%'],
            ['0.8', '80%'],
            ['0.7', '70%'],
          ],
          { default: '0.8' },
        ),
      ],
    },
    {
      id: 'claims-disability',
      type: 'calculator',
      name: '伤残赔偿计算',
      icon: '♿',
      agent: 'insurance_cs',
      apiPath: '/api/insurance_cs/consult/calculate/claims',
      description: '意外险：保额乘伤残等级的给付比例',
      fields: [
        field('currency', 'insured_amount', '保险金额（元）'),
        select('disability_level', '伤残等级', [
          ['1', '一级（100%）'],
          ['2', '二级（90%）'],
          ['3', '三级（80%）'],
          ['4', '四级（70%）'],
          ['5', '五级（60%）'],
          ['6', '六级（50%）'],
          ['7', '七级（40%）'],
          ['8', '八级（30%）'],
          ['9', '九级（20%）'],
          ['10', '十级（10%）'],
        ]),
      ],
    },
    {
      id: 'claims-auto',
      type: 'calculator',
      name: '车险理赔计算',
      icon: '🚗',
      agent: 'insurance_cs',
      apiPath: '/api/insurance_cs/consult/calculate/claims',
      description: '车险：先用交强险限额，超出的乘责任比例',
      fields: [
        field('currency', 'loss_amount', '损失金额（元）'),
        select('liability_ratio', '责任比例', [
          ['1.0', '全责（100%）'],
          ['0.7', '主责（70%）'],
          ['0.5', '同等（50%）'],
          ['0.3', '次责（30%）'],
        ]),
        optionalField('currency', 'compulsory_limit', '交强险限额（元）', { default: 200000 }),
      ],
    },
  ],

  workflows: [
    {
      id: 'claims_processing',
      name: '理赔处理全流程',
      icon: '📋',
      description: '从报案、查勘定损、核赔到结案，每一笔赔款都留下依据',
      mode: 'sequential',
      deliverable: '理赔结案报告（定损金额、赔付依据、合规确认）',
      successCriteria: [
        '达成赔付协议后 10 日内付款',
        '定损金额有照片、票据和维修清单支持',
        '拒赔的，核定后 3 日内发出通知书并说明理由',
      ],
      steps: [
        step('report', 'insurance_cs.cs_consultant', '报案受理与初审', {
          goal: '登记出险经过，判断属不属于保险责任',
          successCriteria: [
            '出险日在保险期间内，等待期已过',
            '酒驾、无证等免责情形逐项排除',
            '还缺的材料一次列全',
          ],
          profitImpact: saves('材料一次收齐，每件少打 2-3 个电话，省 20-40 元'),
        }),
        step('assess', 'insurance_cs.cs_consultant', '查勘定损', {
          goal: '核定实际损失，剔除旧损和虚高报价',
          successCriteria: [
            '现场照片的时间、地点与报案相符',
            '配件价和工时费对过当地市场价',
            '医疗费分清医保内、自费和既往症',
          ],
          profitImpact: avoids('剔除旧损和虚报配件，每件车损少赔 300-2000 元'),
        }),
        step('approve', 'finance.finance_accountant', '核赔审批', {
          goal: '按条款算出赔款，确认付给谁',
          successCriteria: [
            '免赔额、赔付比例和分项限额逐个代入',
            '累计赔款没有超过保额',
            '收款账户属于被保险人或受益人',
          ],
          profitImpact: avoids('漏扣免赔额或算错比例，一件多赔 500-5000 元'),
        }),
        step('compliance', 'legal.civil_lawyer', '合规审查与结案', {
          goal: '核对理赔时限和单证，查有没有第三方可追偿',
          successCriteria: [
            '核定、通知和付款日期都有记录',
            '第三方有责的，已签权益转让书',
            '大额赔款的客户身份已核实',
          ],
          profitImpact: avoids('不漏代位求偿，有责方在的赔案可追回三到七成'),
        }),
      ],
      triggerPhrases: ['理赔', '报案', '出险'],
    },
    {
      id: 'renewal_activation',
      name: '续保挽留流程',
      icon: '🔄',
      description: '赶在同业报价之前，给每位到期客户备好方案、保费和话术',
      mode: 'sequential',
      deliverable: '续保方案报告（客户画像、新旧方案对比、保费明细、话术模板）',
      successCriteria: [
        '保单到期前 30 天启动',
        '新旧方案的保额和保费逐项对比',
        '话术里没有返现、送油卡一类的承诺',
      ],
      steps: [
        step('profile', 'insurance_cs.cs_consultant', '客户画像与出险分析', {
          goal: '看客户出过几次险，会不会转到别家',
          successCriteria: ['近 3 年的出险次数和赔款已列出', '按赔付率和流失可能分成三类'],
          profitImpact: earns('先联系没出过险又想走的客户，续保率高 3-5 个点'),
        }),
        step('plan', 'insurance_cs.cs_consultant', '个性化续保方案', {
          goal: '给每位客户配一个用得上的续保方案',
          successCriteria: [
            '三者险保额够赔当地一起死亡事故',
            '去年用不上的附加险已去掉',
            '提醒脱保会失去的无赔款优待',
          ],
          profitImpact: earns('三者险从 100 万加到 300 万，每单多收 100-300 元'),
        }),
        step('premium', 'finance.finance_accountant', '保费核算与佣金', {
          goal: '算准续保保费、代收税款和渠道佣金',
          successCriteria: [
            '无赔款优待系数取自行业平台的出险记录',
            '车船税单列，不计佣金',
            '佣金率没有超过报备的上限',
          ],
          profitImpact: saves('不超付渠道佣金，每万元保费省 100-300 元'),
        }),
        step('compliance', 'legal.civil_lawyer', '续保合规审查', {
          goal: '查报价和话术有没有合同以外的好处',
          successCriteria: ['免责条款已提示并说明', '由客户本人确认续保，没有默认扣费'],
          profitImpact: avoids('给客户返现被查实，一张罚单通常 5-30 万'),
        }),
      ],
      triggerPhrases: ['续保', '到期保单', '保单续期'],
    },
    {
      id: 'group_insurance_sales',
      name: '团险签约流程',
      icon: '👥',
      description: '问清企业的人员和用工风险，再配险种、报价、审合同',
      mode: 'sequential',
      deliverable: '团险方案书（需求分析、险种组合、报价、合同要点）',
      successCriteria: [
        '员工按 1-6 类职业分开报价',
        '保费附算式，注明预期赔付率',
        '增减人员何时生效写进合同',
      ],
      steps: [
        step('needs', 'sales.sales_strategist', '企业需求分析', {
          goal: '弄清企业要转移工伤风险，还是给员工发福利',
          successCriteria: [
            '拿到人数、年龄和工种清单',
            '记下现有团单的到期日和去年赔款',
            '找到拍板的人和预算上限',
          ],
          profitImpact: earns('在旧团单到期前两个月切入，签约快 2-4 周'),
        }),
        step('design', 'insurance_cs.cs_consultant', '方案设计与定价', {
          goal: '搭配团体意外、补充医疗和雇主责任险',
          successCriteria: [
            '高空、焊接等高危工种单独定保额',
            '说明雇主责任险赔企业，团意险赔员工',
            '给出两档免赔额，方便比价',
          ],
          profitImpact: earns('加上补充医疗，每名员工每年多收 200-600 元'),
        }),
        step('quote', 'finance.finance_accountant', '保费精算与佣金测算', {
          goal: '算出有承保利润的最低报价',
          successCriteria: [
            '预期赔付率加费用率低于 100%',
            '去年的大额赔案单独分析',
            '注明补充医疗在工资总额 5% 以内可税前扣除',
          ],
          profitImpact: earns('报价守住底线，每百万元保费多留 2-5 万利润'),
        }),
        step('contract', 'legal.civil_lawyer', '合同条款审查', {
          goal: '把加保、退保和受益人条款写清楚',
          successCriteria: [
            '受益人没有指定为企业',
            '保身故的，员工已同意并认可保额',
            '漏报的新员工何时开始有保障，只有一种读法',
          ],
          profitImpact: avoids('新员工加保前出险，一场官司争 20-80 万'),
        }),
      ],
      triggerPhrases: ['团险', '团体保险', '企业保险'],
    },
    {
      id: 'dispute_resolution',
      name: '理赔纠纷处理',
      icon: '⚖️',
      description: '还原赔案后，法律分析和流程回查两头并进，再定和解还是应诉',
      mode: 'sequential',
      deliverable: '纠纷处理意见（和解、调解或应诉），附和解区间、流程改进和沟通话术',
      successCriteria: [
        '每个争议点都对应条款、证据和法条',
        '和解区间写明上下限和算式',
        '投诉在 15 日内答复，延长的已告知客户',
        '查出的流程漏洞有负责人和整改日期',
      ],
      steps: [
        step('fact_gathering', 'insurance_cs.cs_consultant', '事实梳理与赔案回溯', {
          goal: '按日期还原投保、出险、核赔和拒赔的经过',
          successCriteria: [
            '健康告知、条款签收和录音录像已调出',
            '客户的每项不满单独列一条',
            '找到减赔或拒赔的原始依据',
          ],
          profitImpact: avoids('缺投保录音容易败诉，一案多赔 2-10 万'),
        }),
        step('legal_analysis', 'legal.civil_lawyer', '保险法律分析与类案参考', {
          goal: '判断拒赔理由在法院站不站得住',
          successCriteria: [
            '免责条款提示、说明过的证据已找出',
            '未如实告知的，算过 2 年不可抗辩期',
            '附 3 件以上同类判决的结果',
          ],
          profitImpact: avoids('会输的案子早和解，省下诉讼费和利息 1-5 万'),
        }),
        step('compliance_check', 'insurance_cs.cs_consultant', '理赔流程合规回查', {
          goal: '回查这件赔案有没有超期或漏通知',
          successCriteria: [
            '核定天数已算出，超过 30 日的注明原因',
            '要过几次补充材料，逐次列出日期',
            '拒赔通知书的发出日期和理由已核对',
          ],
          profitImpact: avoids('拖延理赔要赔客户损失，一案 0.2-2 万'),
        }),
        step('resolution', 'legal.civil_lawyer', '处理方案与沟通话术', {
          goal: '选定和解、调解或应诉，写好怎么跟客户谈',
          successCriteria: [
            '和解协议有金额、付款日和不再追索的约定',
            '谈不拢的，写明向哪家保险纠纷调解组织申请',
            '话术先讲结论和金额，再讲理由',
          ],
          profitImpact: avoids('调解了结一案，比打到二审省 1-3 万'),
        }),
      ],
      triggerPhrases: ['理赔纠纷', '投诉', '12378', '拒赔争议', '保险争议', '理赔不满'],
    },
    {
      id: 'speed_claims',
      name: '速赔通道自动判定',
      icon: '⚡',
      description: '小额车损凭照片定损，不等查勘员到场，当天就能赔',
      mode: 'sequential',
      deliverable: '速赔判定（通过或退回、定损单、赔付指令）',
      successCriteria: [
        '损失在速赔阈值以内',
        '没有人员受伤',
        '驾驶证、行驶证、事故照片和收款账户齐全',
      ],
      steps: [
        step('check', 'insurance_cs.cs_consultant', '要素校验', {
          goal: '查这件赔案够不够条件走速赔',
          successCriteria: [
            '损失金额低于 5000 元',
            '保单有效，两证没有过期',
            '照片看得清车牌、全车和受损部位',
          ],
          profitImpact: saves('不派查勘员到现场，每件省 80-150 元'),
        }),
        step('judge', 'insurance_cs.cs_consultant', '规则引擎判定', {
          goal: '筛出重复报案和可疑赔案，转给人工',
          successCriteria: ['30 天内同一部位再次受损的已退回', '退回的写明触发了哪条规则'],
          profitImpact: saves('八成小额案不用人工核赔，每件省 15-30 分钟'),
        }),
        step('settle', 'insurance_cs.cs_consultant', '定损出单', {
          goal: '开出定损单，生成赔付指令',
          successCriteria: ['配件和工时分行列价', '客户确认金额后才付款'],
          profitImpact: saves('赔款当天到账，每件少接 1-2 个催赔电话'),
        }),
      ],
      triggerPhrases: ['速赔', '快赔', '小额理赔'],
    },
    {
      id: 'compliance_audit',
      name: '合规自查',
      icon: '🛡️',
      description: '话术、制度、费用和人员资质四路同时查，赶在现场检查前改好',
      mode: 'parallel',
      deliverable: '自查报告（四个维度的扫描结果、整改清单、先后次序）',
      successCriteria: [
        '写明抽查了哪段时间的多少条录音和宣传材料',
        '每个问题引到具体的监管规定',
        '手续费支出与业务台账能对上',
        '会被罚款的排在最前，并定下整改日期',
      ],
      steps: [
        step('speech', 'insurance_cs.cs_consultant', '话术扫描', {
          goal: '从录音、朋友圈和宣传单里找出误导说法',
          successCriteria: [
            '把保险说成存款、理财的逐条列出',
            '每条附录音时点或截图，并给出合规说法',
          ],
          profitImpact: avoids('误导销售引来全额退保和罚款，一起 5-30 万'),
        }),
        step('regulation', 'legal.civil_lawyer', '法规比对', {
          goal: '拿公司制度逐条对照现行监管规定',
          successCriteria: ['引用已废止文件的制度已标出', '适当性、可回溯和投诉处理三项制度齐全'],
          profitImpact: avoids('制度过时被要求限期整改，补课花费 3-10 万'),
        }),
        step('finance_compliance', 'finance.finance_accountant', '财务合规', {
          goal: '查手续费有没有藏在会议费、宣传费里',
          successCriteria: [
            '车险实付费用与报备的一致（报行合一）',
            '大额宣传费、会议费有合同和签到表',
            '拖欠超过 90 天的应收保费逐笔说明',
          ],
          profitImpact: avoids('虚列费用被查实，机构和负责人合计罚 20-60 万'),
        }),
        step('hr_compliance', 'hr.hr_consultant', '资质审查', {
          goal: '核对销售人员的执业登记和培训记录',
          successCriteria: ['登记名单与在岗名单一致，离职的已注销', '未登记人员的名下没有保单'],
          profitImpact: avoids('未登记人员卖出的保单闹退保，一件赔 0.5-3 万'),
        }),
      ],
      triggerPhrases: ['合规', '自查', '银保监检查'],
    },
    {
      id: 'combined_ratio',
      name: '综合成本率分析',
      icon: '📊',
      description: '算清赔付率和费用率，找出高赔业务，再看比同业差在哪里',
      mode: 'parallel',
      deliverable: '综合成本率报告（赔付率、费用率、同业对标、优化建议）',
      successCriteria: [
        '赔付率加费用率等于综合成本率，与财报对得上',
        '亏损业务细到险种、渠道和车型',
        '每条建议写明能降几个点',
      ],
      steps: [
        step('collect', 'finance.finance_accountant', '数据归集', {
          goal: '归集已赚保费、赔款、准备金和各项费用',
          successCriteria: [
            '未决赔款准备金包含 IBNR',
            '再保前、再保后分开计算',
            '没有混用新旧保险合同准则的口径',
          ],
          profitImpact: earns('准备金提准了，定价每百元保费多留 0.5-1 元'),
        }),
        step('analyze', 'insurance_cs.cs_consultant', '高赔分析', {
          goal: '找出拉高赔付率的险种、渠道和修理厂',
          successCriteria: ['出险频率和案均赔款分开看', '赔付率超过 100% 的业务逐项列出'],
          profitImpact: saves('赔穿的业务停做或提价，成本率降 1-2 个点'),
        }),
        step('benchmark', 'finance.finance_accountant', '行业对标', {
          goal: '与规模相近的公司比赔付率和费用率',
          successCriteria: ['同业数据取自偿付能力季度报告', '车险占比不同造成的差异已剔除'],
          profitImpact: earns('费用率降 1 个点，每亿元保费多赚 100 万'),
        }),
      ],
      triggerPhrases: ['综合成本率', '赔付率', '费用率'],
    },
  ],

  scenarios: [
    scenario('claim_consult', '理赔咨询', '📞', {
      expert: 'insurance_cs.cs_consultant',
      prompt:
        '客户出险了，由哪个险种赔、能赔多少？请按保单险种、事故经过和损失金额来算，缺什么先问我。',
      expectedOutcome: '各险种的赔款 + 材料清单 + 到账时间',
      profitImpact: saves('一次答清，不必转接定损员，每件省 10-20 元'),
    }),
    scenario('policy_check', '保单查询', '📄', {
      expert: 'insurance_cs.cs_consultant',
      agentRole: '保单服务专员',
      prompt: '客户的保单保不保这种情况？请按险种、生效日期和出险原因来查，缺什么先问我。',
      expectedOutcome: '是否属于保险责任 + 等待期和免赔额 + 要留的单据',
      profitImpact: saves('查条款从 10 分钟缩到 1 分钟，人工省 90%'),
    }),
    scenario('renewal_quote', '续保方案', '🔄', {
      expert: 'insurance_cs.cs_consultant',
      agentRole: '车险专家',
      prompt:
        '客户的车险快到期了，怎么报价他才不走？请按车型、现在的保费和出险记录来定，缺什么先问我。',
      expectedOutcome: '新旧保费对比 + 保额建议 + 续保话术',
      profitImpact: earns('到期客户的续保率提高 5%-10%'),
    }),
    scenario('dispute_handle', '理赔纠纷', '⚖️', {
      expert: 'legal.civil_lawyer',
      prompt:
        '客户不认可我们的理赔结论，打官司站得住脚吗？请按保险条款、投保时的告知和出险经过分析，缺什么先问我。',
      expectedOutcome: '拒赔能否成立 + 同类判决 + 和解区间',
      profitImpact: avoids('该赔的不拖到判决，一案少付 1-5 万'),
    }),
    scenario('group_quote', '团险报价', '👥', {
      expert: 'sales.sales_consultant',
      prompt: '企业客户要买团险，怎么报价？请按行业、职业类别、人数和保额来算，缺什么先问我。',
      expectedOutcome: '职业分类 + 每人保费 + 附加险建议 + 合同要点',
      profitImpact: earns('签下 120 人的团单，年保费 4-10 万'),
    }),
    scenario('speed_claim_check', '速赔判定', '⚡', {
      expert: 'insurance_cs.cs_consultant',
      prompt: '这个案子能走速赔吗？请按事故类型、损失金额和已有的照片判断，缺什么先问我。',
      expectedOutcome: '能否速赔 + 还缺的照片 + 预计赔款',
      profitImpact: saves('免去现场查勘，每件省 80-150 元'),
    }),
    scenario('cost_ratio', '综合成本率', '📊', {
      expert: 'finance.finance_accountant',
      prompt: '本季度的综合成本率高在哪几个险种？请按各险种的保费、赔款和费用来算，缺什么先问我。',
      expectedOutcome: '赔付率和费用率 + 亏损险种 + 各项能降几个点',
      profitImpact: earns('从 103% 降到 100%，每亿元保费少亏 300 万'),
    }),
    scenario('compliance_self_check', '合规自查', '🛡️', {
      expert: 'insurance_cs.cs_consultant',
      agentRole: '合规守卫',
      prompt:
        '监管检查之前，先替我们自查一遍。请按险种、销售渠道、销售录音和手续费资料来查，缺什么先问我。',
      expectedOutcome: '问题清单 + 对应规定 + 整改次序',
      profitImpact: avoids('检查前改好，少一张 10-50 万的罚单'),
    }),
  ],

  slashCommands: [
    command('/诉讼费', '诉讼费', '⚖️', { toolId: 'litigation-fee' }),
    command('/医疗理赔', '医疗理赔计算', '🏥', { toolId: 'claims-medical' }),
    command('/车险', '车险理赔计算', '🚗', { toolId: 'claims-auto' }),
    command('/伤残', '伤残赔偿计算', '♿', { toolId: 'claims-disability' }),
    command('/速赔', '速赔判定', '⚡', { toolId: 'claims-auto' }),
    command('/合规', '合规自查', '🛡️'),
    command('/成本率', '综合成本率', '📊'),
  ],

  quickActions: [
    quickAction('new-claim', '新报案', '📋', '登记出险经过，查保单责任，开始理赔', {
      workflowId: 'claims_processing',
      cta: '录入报案',
    }),
    quickAction('speed-claim', '速赔判定', '⚡', '看这笔小额车损能不能当天赔付', {
      workflowId: 'speed_claims',
      cta: '速赔判定',
    }),
    quickAction('renewal-batch', '批量续保', '🔄', '给 30 天内到期的客户逐单配方案', {
      workflowId: 'renewal_activation',
      cta: '批量续保',
    }),
    quickAction('compliance-scan', '合规自查', '🛡️', '查话术、制度、费用和人员，列整改项', {
      workflowId: 'compliance_audit',
      cta: '开始自查',
    }),
    quickAction('group-quote', '团险报价', '👥', '填人数和工种，得到险种组合和报价', {
      workflowId: 'group_insurance_sales',
      cta: '生成方案',
    }),
    quickAction('cost-ratio', '综合成本率', '📊', '拆开赔付率和费用率，找出亏损险种', {
      workflowId: 'combined_ratio',
      cta: '查看分析',
    }),
  ],

  safetyRules: [
    rule(
      'claims-amount-limit',
      '赔付金额上限拦截',
      '赔款超过保额或交强险责任限额',
      '停止赔付指令，须核保核赔人员确认',
    ),
    rule(
      'duplicate-claims',
      '重复报案检测',
      '保单号、出险日期和事故描述都相同',
      '弹窗提醒，标为疑似重复报案',
    ),
    rule(
      'speed-claims-threshold',
      '速赔阈值拦截',
      '速赔案件的金额超过 5000 元',
      '退出速赔通道，转普通理赔',
    ),
    rule(
      'compliance-speech-block',
      '话术合规拦截',
      '出现承诺收益、夸大保障或误导性的说法',
      '不允许发送，并显示违反的条款',
    ),
    rule(
      'premium-fund-isolation',
      '保费资金隔离',
      '保费收入用于承保以外的支出',
      '拒绝操作，并引用《保险法》的资金运用规定',
    ),
    rule(
      'policy-modification-audit',
      '保单变更审计',
      '退保、减保或变更受益人',
      '记下经办人，留存客户确认的凭证',
    ),
  ],
} satisfies SolutionDefinition;
