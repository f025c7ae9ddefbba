/*
 * Describes, as plain data, a service for buying bookkeeping or staffing firms and running them
 * with AI afterwards. The workflows follow a purchase from finding targets through checks, signing
 * and migration to selling more to the acquired clients. Other lists lead into them by id:
 * scenarios and quick actions name a workflow, and slash commands name a tool. The agent half of
 * each step's expert matches the first argument of a `makeAgent` call. These links are plain
 * strings, so an id must be renamed in all the places that use it.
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
 * `satisfies` checks the object against `SolutionDefinition` but keeps its narrower inferred type.
 * The order of `agents` matters: `getPrimaryAgent` takes the first, here invest, and the store's
 * `currentAgentIndex` counts positions in this list. `agentRole` in a scenario repeats an agent's
 * title word for word, so the two change together. `acceleration` is written by hand: 2000 hours
 * are 120,000 minutes, and divided by 120 minutes that gives 1000x. The 5% client loss limit
 * stands both in the integration workflow and in the rule 'client-migration-loss'.
 */
export default {
  id: 'acquisition-growth',
  name: '并购增长方案',
  icon: '🏢',
  color: '#1d4ed8',
  tagline: '买→换→赚：收购后 AI 替代 60-80% 人力，利润率跃升至 65%',
  description:
    'Invest、Finance、Legal、Sales、Growth、HR 六位 AI 专家，把找标的、尽调、签约和整合接成一条链。买下一家代账或人力外包公司，重复的活交给 AI，再向原有客户卖税务、法律等新服务。',
  entrepreneurPurpose: '收购代账公司后 AI 替代 8/10 名会计，利润率从 15% 跃升至 65%',
  profitMetrics: ['尽调命中率 30%→70%', 'AI 替代省人力 ¥50-100万/标的', '单客月收入 ¥300→¥800'],
  valueEquivalent: { humanHours: 2000, kivMinutes: 120, acceleration: '1000x' },
  localScripts: ['calc_iit', 'calc_vat', 'calc_litigation_fee'],
  knowledgeCache: [],
  theme: { primary: '224 70% 53%', accent: '224 70% 53%' },
  enabledTabs: ['chat', 'tools', 'workflows', 'dashboard', 'knowledge-graph'],

  agents: [
    makeAgent('invest', 8011, '投资分析专家', '标的筛选、多维评分、估值建模'),
    makeAgent('finance', 8002, '财务尽调专家', '三表审查、税务架构、整合成本'),
    makeAgent('legal', 8003, '并购法律专家', 'M&A 合同、竞业限制、劳动安置'),
    makeAgent('sales', 8008, '渠道拓展专家', '标的发现、客户分析、交叉销售'),
    makeAgent('growth', 8009, '激活运营专家', '存量客户 RFM 分群、交叉销售文案'),
    makeAgent('hr', 8010, 'HR 整合专家', '团队优化、劳动关系、员工安置'),
  ],

  tools: [
    {
      id: 'target-scorer',
      type: 'calculator',
      name: '标的评分器',
      icon: '🎯',
      agent: 'invest',
      apiPath: '/api/invest/calc/target-score',
      description: '按客户、续费率、AI 能接手的工作量和地区打分，排出先谈哪家',
      fields: [
        field('number', 'client_count', '客户数'),
        field('currency', 'monthly_revenue', '月均收入（万元）'),
        field('number', 'retention_rate', '续费率（%）'),
        field('number', 'staff_count', '员工数'),
        select('target_type', '标的类型', [
          ['accounting', '代账公司'],
          ['law_firm', '律所'],
          ['hr_outsource', 'HR 外包'],
          ['insurance', '保险代理'],
        ]),
      ],
    },
    {
      id: 'ma-valuation',
      type: 'calculator',
      name: '并购估值计算器',
      icon: '💹',
      agent: 'invest',
      apiPath: '/api/invest/calc/ma-valuation',
      description: '按客户价值、收益法和 AI 省下的人力估算，给出收购价区间',
      fields: [
        field('currency', 'monthly_revenue', '月均收入（万元）'),
        field('number', 'client_count', '客户数'),
        field('currency', 'avg_client_ltv', '单客 LTV（万元）'),
        optionalField('number', 'ai_replacement', 'AI 可替代比例（%）', { default: 60 }),
      ],
    },
  ],

  workflows: [
    {
      id: 'target_screening',
      name: '标的筛选与评分',
      icon: '🔍',
      description: '扫描行业名录→列出候选→多维评分→排出先谈的几家',
      mode: 'parallel',
      deliverable: '标的评分排名报告，附每家的 AI 替代空间',
      successCriteria: ['评分覆盖客户、财务、AI 和地区四项', '排名先后说得出理由'],
      steps: [
        step('scan', 'sales.customer_analyst', '行业扫描与候选', {
          goal: '从机构名录、年报公示和转让信息里找候选公司',
          successCriteria: ['每家列出客户数、人数和成立年限', '许可证过期或被列入经营异常的已剔除'],
          profitImpact: saves('自己找到标的，省下成交价 3%-5% 的居间费'),
        }),
        step('score', 'invest.investment_analyst', '多维评分', {
          goal: '给候选公司打分，选出先谈的三家',
          successCriteria: [
            '做账、报税、开票各占多少工时已估算',
            '续费率低于 80% 的写明流失原因',
            '前五大客户占收入超过三成的已扣分',
          ],
          profitImpact: earns('选中续费率高 10 个点的一家，每年多留 15-30 万收入'),
        }),
      ],
      triggerPhrases: ['标的筛选', '找标的', '收购对象'],
    },
    {
      id: 'due_diligence',
      name: '尽调与估值',
      icon: '📊',
      description: '财务查账∥法律查合同和牌照∥业务查客户→合并成报价区间',
      mode: 'parallel',
      deliverable: '尽调合并报告：财务、法律、业务三部分和估值区间',
      successCriteria: ['三路审查都有结论和底稿', '估值至少用两种方法互相印证'],
      steps: [
        step('finance_dd', 'finance.finance_accountant', '财务尽调', {
          goal: '查收入是不是真的，有没有藏着的负债',
          successCriteria: [
            '近 24 个月收入与银行流水逐月对上',
            '已收未做的全年代账费算作负债',
            '少缴的税、社保和滞纳金已估算',
          ],
          profitImpact: avoids('漏扣预收的代账费，接手后白干半年，多付 10-50 万'),
        }),
        step('legal_dd', 'legal.civil_lawyer', '法律尽调', {
          goal: '查牌照、客户合同和官司会不会影响交割',
          successCriteria: [
            '代理记账、劳务派遣等许可证仍有效',
            '客户合同有没有「换股东可解约」的条款',
            '标的是律所的，受让份额的人须是执业律师',
          ],
          profitImpact: avoids('接手前任做错账的赔偿，一件 5-50 万'),
        }),
        step('valuation', 'invest.investment_analyst', '综合估值', {
          goal: '给出首次报价、目标价和放弃价',
          successCriteria: [
            '客户月费倍数和现金流折现各算一遍',
            'AI 省下的人力没有全部算进买价',
            '列出客户流失 10% 和 20% 时的价格',
          ],
          profitImpact: earns('买价压低一成，200 万的标的早 2-3 个月回本'),
        }),
      ],
      triggerPhrases: ['尽调', '估值', '尽职调查'],
    },
    {
      id: 'deal_execution',
      name: '交易执行',
      icon: '✍️',
      description: '比较买股权和买资产→起草合同→算清税负→定员工去留',
      mode: 'sequential',
      deliverable: '交割文件包：交易架构、并购合同、税务方案和员工安置方案',
      successCriteria: [
        '至少比较两种交易架构',
        '合同从定价、交割到违约条款齐全',
        '税务方案写明省多少元',
      ],
      steps: [
        step('structure', 'legal.contract_reviewer', '交易架构设计', {
          goal: '在收购股权和只买客户资产之间选一种',
          successCriteria: ['两种架构的税负、牌照和旧债并列比较', '尾款与一年后的客户续费率挂钩'],
          profitImpact: saves('架构一次选对，省下重签客户合同的 3-10 万'),
        }),
        step('contract', 'legal.civil_lawyer', 'M&A 合同起草', {
          goal: '起草转让合同，锁住客户和核心会计',
          successCriteria: [
            '原股东两三年内不得招揽客户和员工',
            '交割前的税款和赔偿由卖方承担',
            '每笔付款都有前提条件',
          ],
          profitImpact: avoids('原老板另起炉灶，会带走三到五成客户'),
        }),
        step('tax', 'finance.tax_consultant', '税务架构方案', {
          goal: '算出买卖双方各缴多少税、由谁申报',
          successCriteria: [
            '个人卖方 20% 的个税由买方代扣代缴',
            '卖方要求的到手价已换算成税前价',
            '买客户资产的，增值税单列',
          ],
          profitImpact: saves('签约前定好架构，200 万的交易少缴 5-20 万税'),
        }),
        step('hr', 'hr.hr_consultant', '员工安置方案', {
          goal: '定出留用、转岗和离职的人，算好补偿',
          successCriteria: [
            '每人的工龄连续计算，补偿算到元',
            '裁员达 20 人或一成的，提前 30 日告知职工并报人社局',
            '管大客户的会计先签留任奖金',
          ],
          profitImpact: saves('协商解除，不打仲裁，每人少花 1-3 万'),
        }),
      ],
      triggerPhrases: ['交易执行', 'M&A 合同', '并购签约', '交割'],
      estimatedTime: { human: '2 周', ai: '2 天' },
      aiRate: 60,
    },
    {
      id: 'integration_migration',
      name: '整合迁移',
      icon: '🔗',
      description: '盘点账套→告知客户→分批迁移→调整团队→逐户验收',
      mode: 'sequential',
      deliverable: '整合包：迁移 SOP、客户告知函、团队方案和验收清单',
      successCriteria: [
        '客户流失不超过 5%',
        'SOP 写到每一步操作',
        '员工的去留和补偿符合《劳动合同法》',
      ],
      steps: [
        step('plan', 'finance.finance_accountant', '账套迁移计划', {
          goal: '排出每户账套迁到新系统的批次',
          successCriteria: [
            '避开每月的申报期',
            '迁移前后的科目余额逐户相等',
            '历史凭证、发票和申报表一起搬走',
          ],
          profitImpact: saves('500 户的账套，从两个月缩到两周迁完'),
        }),
        step('notify', 'growth.content_creator', '客户通知与安抚', {
          goal: '写好告知函，先答客户最担心的几件事',
          successCriteria: [
            '写明谁来做账、价格变不变、资料在哪里',
            '月费最高的两成客户由原老板陪同拜访',
          ],
          profitImpact: earns('500 户里多留住 5%，每年保住约 9 万代账费'),
        }),
        step('team', 'hr.hr_consultant', '团队整合方案', {
          goal: '定下谁复核 AI 做的账，谁对接客户',
          successCriteria: [
            '连同负责人，专职人数仍够代账许可的要求',
            '每名复核会计负责的户数已写明',
            '调岗、调薪都签了书面变更',
          ],
          profitImpact: saves('10 名会计留 2 名复核，一年省 50-100 万'),
        }),
      ],
      triggerPhrases: ['整合迁移', '账套迁移', '客户迁移', '并购后整合'],
      estimatedTime: { human: '1 个月', ai: '3 天' },
      aiRate: 55,
    },
    {
      id: 'client_activation',
      name: '存量客户激活',
      icon: '🔗',
      description: '给老客户分群→从账里找需求→写触达文案→跟到签约',
      mode: 'sequential',
      deliverable: 'RFM 分群报告、各群的交叉销售方案和多渠道触达文案',
      successCriteria: [
        '老客户全部分进某一群',
        '推荐的服务写到名称和价格',
        '单客收入提高 30% 以上',
      ],
      steps: [
        step('rfm', 'growth.growth_consultant', 'RFM 分群', {
          goal: '按最近办事时间、次数和金额给客户分群',
          successCriteria: ['快到 500 万、要转一般纳税人的单列', '欠费三个月以上的先催收，不推销'],
          profitImpact: earns('转一般纳税人的客户，每户月费多收 200-500 元'),
        }),
        step('cross', 'sales.sales_strategist', '交叉销售方案', {
          goal: '从客户的账里找出他还缺的服务',
          successCriteria: [
            '有研发支出的推高企申报，招人多的推社保代办',
            '每户最多推荐两项',
            '每项写明价格和交付时间',
          ],
          profitImpact: earns('单客月收入从 300 元提到 500-800 元'),
        }),
        step('outreach', 'growth.content_creator', '多渠道触达文案', {
          goal: '写好微信、短信和电话的说法',
          successCriteria: ['开头用客户自己的事，不用群发腔', '说过不要打扰的客户不再联系'],
          profitImpact: earns('每 100 户多签 8-12 单，一年多收 3-10 万'),
        }),
      ],
      triggerPhrases: ['交叉销售', '存量激活', '客户增值', 'RFM'],
      estimatedTime: { human: '3 天', ai: '2 小时' },
      aiRate: 75,
    },
  ],

  scenarios: [
    scenario('target_scoring', '标的筛选评分', '🎯', {
      workflowId: 'target_screening',
      agentRole: '投资分析专家',
      prompt: '手上的几家标的先谈哪家？请按各家的收入、客户数和要价评分，缺什么先问我。',
      expectedOutcome: '评分排名 + AI 替代空间 + 首次见面要问的事',
      profitImpact: saves('少做两家白费的尽调，省 2-5 万'),
    }),
    scenario('valuation', '标的估值', '💹', {
      workflowId: 'due_diligence',
      agentRole: '投资分析专家',
      prompt: '标的公司值多少？请按近两年的收入、利润和客户数来算，缺什么先问我。',
      expectedOutcome: '两种方法的估值 + 报价区间 + 放弃价',
      profitImpact: earns('买价低一成，早 2-3 个月回本'),
    }),
    scenario('ma_contract', '并购合同审查', '📋', {
      expert: 'legal.contract_reviewer',
      prompt: '这份股权收购合同能签吗？请审查我上传的合同，还没上传的话先提醒我。',
      expectedOutcome: '不利条款 + 替换条文 + 付款的前提条件',
      profitImpact: avoids('旧税款和旧赔偿留给卖方，少担 10-50 万'),
    }),
    scenario('integration_plan', '整合迁移计划', '📊', {
      workflowId: 'integration_migration',
      agentRole: '财务尽调专家',
      prompt:
        '收购来的客户，账套怎么迁过来？请按客户数、现在的财务软件和交接日期排计划，缺什么先问我。',
      expectedOutcome: '迁移批次表 + 客户告知函 + 验收清单',
      profitImpact: saves('迁移从两个月缩到两周'),
    }),
    scenario('cross_sell', '交叉销售分析', '🔗', {
      workflowId: 'client_activation',
      agentRole: '激活运营专家',
      prompt: '老客户还能卖什么？请按客户行业、已买的服务和缴费情况分析，缺什么先问我。',
      expectedOutcome: '客户分群 + 推荐服务 + 报价',
      profitImpact: earns('每户每月多收 200-500 元'),
    }),
  ],

  slashCommands: [
    command('/评分', '标的评分', '🎯', { toolId: 'target-scorer' }),
    command('/估值', '并购估值', '💹', { toolId: 'ma-valuation' }),
  ],

  quickActions: [
    quickAction('quick-target-score', '标的快速评分', '🎯', '填客户数和续费率，看这家值不值得谈', {
      workflowId: 'target_screening',
      cta: '立即评分',
    }),
    quickAction('quick-valuation', '快速估值', '💹', '查完账和合同，给出收购价区间', {
      workflowId: 'due_diligence',
      cta: '开始估值',
    }),
    quickAction('quick-dd-checklist', '尽调清单', '📋', '列出要向卖方索取的账册、合同和许可证', {
      workflowId: 'due_diligence',
      cta: '生成清单',
    }),
    quickAction('quick-cross-sell', '交叉销售分析', '🔗', '从客户的账里找出还能卖的服务', {
      workflowId: 'client_activation',
      cta: '分析机会',
    }),
    quickAction('quick-integration', '整合计划生成', '📊', '排好账套迁移、客户告知和人员去留', {
      workflowId: 'integration_migration',
      cta: '生成计划',
    }),
  ],

  safetyRules: [
    rule(
      'ma-confidentiality',
      '并购保密义务',
      '对话涉及未公开的标的信息或谈判细节',
      '红色拦截，未经授权的对话不谈论标的',
    ),
    rule(
      'labor-law-compliance',
      '劳动法合规检查',
      '员工安置方案包含裁员、调岗或降薪',
      '自动核对是否符合劳动法，并提示 N+1 补偿义务',
    ),
    rule(
      'client-migration-loss',
      '客户流失预警',
      '迁移期间客户流失率超过 5%',
      '红色警告，暂停迁移，启动客户挽留方案',
    ),
    rule(
      'valuation-sanity',
      '估值合理性检查',
      '估值倍数偏离行业均值 50% 以上',
      '橙色警告，要求说明理由并再验证一次',
    ),
    rule(
      'antitrust-screening',
      '反垄断筛查',
      '交易后在当地的市场份额可能超过 25%',
      '橙色警告，提示经营者集中申报义务和垄断风险',
    ),
    rule(
      'financial-data-isolation',
      '标的财务数据隔离',
      '同一对话里出现不同标的的财务数据',
      '红色拦截，各标的的数据严格分开',
    ),
  ],
} satisfies SolutionDefinition;
